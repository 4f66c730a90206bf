/*
 * Takes hits, heals, shields and fury for a character and raises the events that follow.
 * ApplyDamage lets Fend decide whether the hit lands, then passes each element to
 * mDamageComponent. No health is written on that path: UpdateHealth later subtracts what the
 * component calculates and stores the result through SetHealth, which clamps it and fires the
 * change and kill triggers. Fury takes a similar way, from ApplyFury through mFuryComponent to
 * SetFury. The two DirtySet methods write the raw property and skip both limits and events.
 */
#include "battle/entities/character/CCharacter.h"

#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/CDamageComponent.h"
#include "battle/entities/character/CFuryCompoment.h"
#include "battle/entities/character/CHealthCompoment.h"
#include "core/CGameUtility.Random.h"
#include "engine/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"

using namespace VORN;

namespace {

// Gives a share of one, not of a hundred: 150 of 200 is 0.75. A zero maximum gives 0 instead of a
// division by zero.
float Fraction(int value, float full) { return full == 0 ? 0 : static_cast<float>(value) / full; }

}  // namespace

void CCharacter::ApplyDamage(CCharacter* attacker, EHitType hitType, const DamageByElement& dicDamage,
                             EApllyDamageCondition applyDmgCondition, bool isShowLabel) {
    if (!CMatchManager::IsPlaying() || !attacker || !attacker->mData || !mData) return;
    // Counted before Fend, as is the attacker's trigger below, so missed and ignored hits count
    // too.
    ++mCountHit;
    attacker->OnPosAttackTrigger(*this, hitType);

    if (const EHitStatus failure = Fend(*attacker, hitType, applyDmgCondition); failure != EHitStatus::None) {
        if (isShowLabel) ShowApplyDamageStatus(failure);
        return;
    }
    for (const auto& [element, damage] : dicDamage) {
        // Elements below one point, or in which the attacker has no damage power, are passed over
        // without a label.
        if (damage < 1 || attacker->mData->GetDamagePower(element) <= 0) continue;
        if (!IsIgnoreDamageElement(element)) {
            ApplyDamageWithElemental(*attacker, hitType, element, damage, applyDmgCondition, isShowLabel);
        } else if (isShowLabel) {
            ShowApplyDamageStatus(EHitStatus::IgnoreDamage);
        }
    }
    // Raised once per hit that got past Fend, with the full damage table, even if single elements
    // were skipped or ignored above.
    OnAttacked.Raise(*attacker, hitType, dicDamage);
}

EHitStatus CCharacter::Fend(const CCharacter& attacker, EHitType hitType,
                            EApllyDamageCondition condition) const {
    // An empty list lets everyone through; once it has an entry, attackers that are not on it do
    // no damage.
    if (!mSpecialAttackers.empty() && std::ranges::count(mSpecialAttackers, attacker.UDID()) == 0) {
        return EHitStatus::IgnoreDamage;
    }
    // Only weapon hits can miss, and isAccuracy spares them the roll.
    if (!IsWeaponHit(hitType) || HasFlag(condition, EApllyDamageCondition::isAccuracy))
        return EHitStatus::None;
    // Accuracy 0.9 against evasion 0.2 leaves a 0.7 chance to hit. The clamp keeps large
    // differences within 0 to 1.
    const float chance =
        std::clamp(attacker.mData->GetChanceAccuracy() - mData->GetChanceEvasion(), 0.0f, 1.0f);
    return CGameUtility::LogicalRandomChance(chance) ? EHitStatus::None : EHitStatus::Miss;
}

void CCharacter::ApplyDamageWithElemental(CCharacter& attacker, EHitType hitType, EElemental damageType,
                                          int damage, EApllyDamageCondition condition, bool isShowLabel) {
    // Asked for each element, since the triggers of an earlier one may have ended this character
    // or hidden its model.
    if (!IsAlive()) return;
    const auto [received, status] =
        mDamageComponent->ApplyDamage(hitType, attacker, damageType, damage, condition);
    OnReceiveDamageTrigger(attacker, received, hitType);
    if (isShowLabel) ShowApplyDamageStatus(status, received, damageType, hitType);
}

void CCharacter::RemoveSpecialAttacker(int udid) {
    const auto found = std::ranges::find(mSpecialAttackers, udid);
    // Erases one entry, so an attacker listed twice stays on the list. Once the last entry goes,
    // Fend lets everyone through again.
    if (found != mSpecialAttackers.end()) mSpecialAttackers.erase(found);
}

void CCharacter::ApplyHeal(CEntity* healer, int value, bool isDisplay) {
    const int received = mHealthComponent->Heal(healer, value);
    if (isDisplay && received != 0)
        ShowLabel("_ap_txtHP Increased", "+" + std::to_string(std::llabs(received)));
}

void CCharacter::ReduceHeal(CEntity* healer, int value, bool isDisplay) {
    const int received = mHealthComponent->Reduce(healer, value);
    if (isDisplay && received != 0) ShowLabel("_ap_txtHP Decreased", std::to_string(received));
}

bool CCharacter::IsAlive() const {
    const engine::SceneObject* model = SceneObject();
    return GetHealth() > 0 && model && model->IsActive();
}

float CCharacter::GetHealthPercentage() const { return mData ? Fraction(GetHealth(), mData->GetHP()) : 1; }

void CCharacter::SetHealth(float value) {
    // Compared after rounding but before clamping, so changes that round to the present health
    // raise nothing.
    const int wanted = engine::Round(value);
    if (wanted == GetHealth() || !mData) return;
    const int health = std::max(std::min(wanted, engine::Round(mData->GetHP())), 0);
    // Stored before the triggers, so that listeners reading the health or its percentage get the
    // new value.
    mHealth.SetValue(health);
    OnHPChangeTrigger();
    OnPercentHPChange.Raise(GetHealthPercentage());
    if (health > 0) return;

    CCharacter* killer = mDamageComponent->KillerEntity.Get();
    OnKilledTrigger(killer);
    if (killer) killer->OnKillTrigger(*this);
}

void CCharacter::DirtySetHealth(float value) { mHealth.SetValue(engine::Round(value)); }

uint16_t CCharacter::GetShield(EElemental element) const {
    return IsElement(element) ? mShields[static_cast<size_t>(element)].CurrentValue() : 0;
}

float CCharacter::GetShieldPercentage(EElemental element) const {
    const int full = mData ? mData->GetShield(element) : 0;
    return full == 0 ? 0 : static_cast<float>(GetShield(element) / full);
}

void CCharacter::SetShield(EElemental element, uint16_t value) {
    if (!IsElement(element)) return;
    // The event below is raised even if the value is the same as before.
    mShields[static_cast<size_t>(element)].SetValue(value);
    OnShieldChange(element).Raise(value);
}

void CCharacter::ApplyFury(float value) { mFuryComponent->Heal(static_cast<float>(engine::Round(value))); }

float CCharacter::GetFuryPercentage() const { return mData ? Fraction(GetFury(), mData->GetFury()) : 0; }

void CCharacter::SetFury(float value) {
    const int wanted = engine::Round(value);
    if (wanted == GetFury() || !mData) return;
    const int full = engine::Round(mData->GetFury());
    const int fury = std::max(std::min(wanted, full), 0);
    mFury.SetValue(fury);
    OnFuryChangeTrigger();
    (fury < full ? OnFuryNotFull : OnFuryFull).Raise(UDID());
}

void CCharacter::DirtySetFurry(float value) { mFury.SetValue(engine::Round(value)); }
