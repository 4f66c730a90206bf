/*
 * Delivers finished hits and heals to one character, to a list or to those whom a scan finds.
 * Conditions such as critical are settled once per call and then passed on, so all targets of an
 * area share them. Each damage path ends in the ApplyDamage that takes a condition, which checks
 * both sides, shows the effects and hands the damage by element to the target. The scanning
 * variants fill a list of their own and leave the rest to the variants with a list.
 */
#include "battle/rules/CGameUtility.Damage.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "battle/rules/CasterAndTarget.h"
#include "core/CGameUtility.Random.h"
#include "engine/Numbers.h"
#include "presentation/effects/CLineRendererUtility.h"
#include "presentation/models/CGameUtility.Models.h"

using namespace VORN;
using engine::Vector3;

namespace CGameUtility {
namespace {

// A caster without stats gives None, even where the hit presets a flag to Yes.
EApllyDamageCondition DrawCondition(const CCharacter& caster, const Hit& hit) {
    const CCharacterData* stats = caster.GetCharacterData();
    return stats ? CalculateApllyDamageCondition(*stats, hit.type, hit.flags) : EApllyDamageCondition::None;
}

// Every hit of a caster that fights with a beam shows it.
void ShowBeam(const CCharacter& caster, const CCharacter& target) {
    constexpr EDummyType From = EDummyType::ProjectileOutput;
    constexpr EDummyType To = EDummyType::ProjectileInput;
    const CCharacterData* stats = caster.GetCharacterData();
    if (!stats || stats->GetCharacterAttackType() != ECharacterAttackType::RangeLineRenderer) return;
    engine::SceneObject* start = FindDummy(&caster, From);
    engine::SceneObject* end = FindDummy(&target, To);
    // A model without one of the two points shows no beam and logs nothing, while a missing line
    // for the caster's ID is an error.
    if (!start || !end) return;
    const EntityLineRenderer* lines = CLineRendererUtility::GetEntityLineRenderer(stats->GetID());
    if (!lines) {
        engine::LogError("[CGameUtility] ApplyDamage(): " + stats->GetID() + " has no line.");
        return;
    }

    const engine::Ref<engine::SceneObject> beam = SpawnFreeLineRenderer(start, end, lines->normal, 0);
    RecordLine(beam.Get(), {caster, From}, {target, To}, 0);
}

float ShareAtDistance(float distance, uint16_t range, uint16_t minPercent) {
    // No range means no fading, and the division below must not see a 0.
    if (range == 0) return 1;
    const float least = static_cast<float>(minPercent) / 100;
    // Falls in a straight line from the full damage at the centre to the least share at the edge.
    // With range 10 and 40 percent: 1 at distance 0, 0.4 + 0.5 * 0.6 = 0.7 at distance 5, and 0.4
    // at distance 10.
    return least + (1 - distance / static_cast<float>(range)) * (1 - least);
}

}  // namespace

// Draws the three chances ahead of a hit, for a caller that wants to fix them in its flags.
// isAccuracy keeps its default.
HitFlags DrawFlags(const CCharacterData& attackerData) {
    HitFlags flags;
    flags.isCritical = LogicalRandomChance(attackerData.GetChanceCritical());
    flags.isPierceShield = LogicalRandomChance(attackerData.GetChancePierceShield());
    flags.isPierceResistance = LogicalRandomChance(attackerData.GetChancePierceResistance());
    return flags;
}

EApllyDamageCondition CalculateApllyDamageCondition(const CCharacterData& attackerData, EHitType hitType,
                                                    HitFlags flags) {
    EApllyDamageCondition condition = EApllyDamageCondition::None;
    const auto settle = [&](uint8_t preset, float chance, EApllyDamageCondition flag) {
        // Chance decides only for an open flag of a weapon hit. In all other cases the flag counts
        // just when it is preset to Yes, so an open flag of a hit that is no weapon hit stays off.
        const bool isDrawn = preset == HitFlags::Open && IsWeaponHit(hitType);
        if (isDrawn ? LogicalRandomChance(chance) : preset == HitFlags::Yes) condition |= flag;
    };
    using enum EApllyDamageCondition;
    settle(flags.isCritical, attackerData.GetChanceCritical(), isCritical);
    settle(flags.isPierceShield, attackerData.GetChancePierceShield(), isPierceShield);
    settle(flags.isPierceResistance, attackerData.GetChancePierceResistance(), isPierceResistance);
    // Accuracy is not drawn: it holds only when the hit says so.
    if (flags.isAccuracy == HitFlags::Yes) condition |= isAccuracy;
    return condition;
}

void ApplyDamage(CCharacter* caster, CCharacter* target, const Hit& hit) {
    // The caster is checked before it is dereferenced. The overload below checks again, because it
    // is also called directly.
    if (HasCaster(caster)) ApplyDamage(caster, target, hit, DrawCondition(*caster, hit));
}

void ApplyDamage(CCharacter* caster, CCharacter* target, const Hit& hit,
                 EApllyDamageCondition eApplyDmgCondition) {
    // Checked for each target when its turn comes, so one that has died earlier in the same area
    // shows no particle, sound or beam.
    if (!HasCaster(caster) || !HasTarget(target) || !target->IsAlive()) return;
    SpawnParticle(target, hit.particle, caster);
    // A sound that was not heard is asked for once more.
    if (!PlaySoundAt(target->GetPosition(), hit.sound)) PlaySoundAt(target->GetPosition(), hit.sound);
    ShowBeam(*caster, *target);

    // Each hit has a table of its own: the target may hit back while it reads it.
    DamageByElement dicDamage;
    // One entry per element, in the order of ElementsByName, including those with 0 damage.
    dicDamage.reserve(ElementCount);
    for (const EElemental element : ElementsByName) dicDamage.emplace_back(element, hit.damage[element]);
    target->ApplyDamage(caster, hit.type, dicDamage, eApplyDmgCondition, hit.isShowLabel);
}

void ApplyHeal(CCharacter* caster, CCharacter* target, const Heal& heal) {
    if (!HasCaster(caster) || !HasTarget(target) || !target->IsAlive()) return;
    if (heal.value >= 0) {
        target->ApplyHeal(caster, heal.value, true);
    } else {
        // A negative heal takes health away, and the amount is passed as a positive number.
        // Negated in 64 bits, because -2147483648 has no positive counterpart in int; it becomes
        // 2147483647.
        target->ReduceHeal(caster, engine::Saturate<int>(-int64_t{heal.value}), true);
    }
    SpawnParticle(target, heal.particle, caster);
    PlaySoundAt(target->GetPosition(), heal.sound);
}

void ApplyDamageAOE(CCharacter* caster, const Targets& lsTarget, const Hit& hit) {
    if (!HasCaster(caster) || lsTarget.empty()) return;
    // Drawn once for the whole list, so either all targets take a critical hit or none does. An
    // empty list has returned before this and draws nothing.
    const EApllyDamageCondition condition = DrawCondition(*caster, hit);
    // By index, because the owner of the list may change it when it hears of a hit.
    for (size_t i = 0; i < lsTarget.size(); ++i) ApplyDamage(caster, lsTarget[i], hit, condition);
}

void ApplyDamageAOEWithRadius(CCharacter* caster, const Targets& lsTarget, Vector3 actionPosition,
                              uint16_t range, uint16_t minPercentOfDamage, const Hit& hit) {
    if (!HasCaster(caster) || lsTarget.empty()) return;
    const EApllyDamageCondition condition = DrawCondition(*caster, hit);
    for (size_t i = 0; i < lsTarget.size(); ++i) {
        CCharacter* target = lsTarget[i];
        // The position is read next, so the target has to be checked here and not only in
        // ApplyDamage.
        if (!HasTarget(target)) continue;
        const float distance = engine::Distance(actionPosition, target->GetPosition());
        const float share = ShareAtDistance(distance, range, minPercentOfDamage);
        // A fresh copy per target, or each one would fade the damage already faded for the one
        // before. At range 10, distance 5 and a least share of 0, a damage of 101 becomes 50, the
        // fraction cut off.
        Hit faded = hit;
        for (int& damage : faded.damage) damage = engine::Truncate(static_cast<float>(damage) * share);
        ApplyDamage(caster, target, faded, condition);
    }
}

void ApplyDamageAOE(CCharacter* caster, IgnoredUDIDs lsIgnore, Vector3 actionPosition, EScanMode scanMode,
                    uint16_t range, const Hit& hit) {
    // The list belongs to this call, so nothing that a hit sets off can change it.
    Targets targets;
    FindTargetAOE(caster, actionPosition, scanMode, targets, lsIgnore, range);
    ApplyDamageAOE(caster, targets, hit);
}

void ApplyDamageAOEWithRadius(CCharacter* caster, IgnoredUDIDs lsIgnore, Vector3 actionPosition,
                              EScanMode scanMode, uint16_t range, uint16_t minPercentOfDamage,
                              const Hit& hit) {
    Targets targets;
    FindTargetAOE(caster, actionPosition, scanMode, targets, lsIgnore, range);
    // The same point and range serve the scan and the fading, so the least share belongs to the
    // edge of the scanned area.
    ApplyDamageAOEWithRadius(caster, targets, actionPosition, range, minPercentOfDamage, hit);
}

void ApplyDamageAOERandom(CCharacter* caster, IgnoredUDIDs lsIgnore, Vector3 actionPosition,
                          EScanMode scanMode, uint16_t range, const Hit& hit) {
    if (!HasCaster(caster)) return;
    CCharacter* target = FindTargetRandom(caster, lsIgnore, actionPosition, scanMode, range);
    // The scan may find nobody, and then nothing happens. The condition is drawn only after a
    // target is known.
    if (target) ApplyDamage(caster, target, hit);
}

void ApplyDamageAOEWithArc(CCharacter* caster, IgnoredUDIDs lsIgnore, Vector3 actionPosition,
                           EScanMode scanMode, uint16_t range, uint16_t arcAngle, engine::Quaternion quat,
                           const Hit& hit) {
    Targets targets;
    // Distance does not matter within the arc: each target takes the full damage, as with the plus
    // and the straight line.
    FindTargetAOEWithArc(caster, targets, lsIgnore, actionPosition, scanMode, arcAngle, quat, range);
    ApplyDamageAOE(caster, targets, hit);
}

void ApplyDamageAOEWithPlus(CCharacter* caster, IgnoredUDIDs lsIgnore, Vector3 actionPosition,
                            EScanMode scanMode, uint16_t range, uint16_t thick, const Hit& hit) {
    Targets targets;
    FindTargetAOEWithPlus(caster, targets, lsIgnore, actionPosition, scanMode, thick, range);
    ApplyDamageAOE(caster, targets, hit);
}

void ApplyDamageAOEWithStraight(CCharacter* caster, IgnoredUDIDs lsIgnore, Vector3 actionPosition,
                                EScanMode scanMode, uint16_t range, Vector3 direction, uint16_t thick,
                                const Hit& hit) {
    Targets targets;
    // The direction belongs to the scan alone; the hit itself does not learn where it came from.
    FindTargetAOEWithStraight(caster, targets, lsIgnore, actionPosition, scanMode, direction, thick, range);
    ApplyDamageAOE(caster, targets, hit);
}

}  // namespace CGameUtility
