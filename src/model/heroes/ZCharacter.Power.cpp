/*
 * Works out a hero's power and caches it in mPower. UpdatePower gathers the shown stats that the
 * PowerInfo table names, turns them into effective health and attack, raises the weighted sum by
 * the score of skills and tablet, and tells its listeners. The formulas share one map of stats in
 * which a missing one counts as 0, so a stat that the table does not name drops out of them. Their
 * weights come from ZGeneralInfo.
 */
#include "model/heroes/ZCharacter.h"

#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "engine/Numbers.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/skills/ZSkill.h"
#include "tables/CDataManager.h"

using enum VORN::EEntityDataFields;

namespace {

// The skills that tablets grant.
constexpr uint32_t FirstRecipeAbility = 200'000;
constexpr uint32_t LastRecipeAbility = 299'999;

const ZGeneralInfo::PowerInfo& Weights() { return CDataManager::Instance()->GeneralInfo().Power; }

float Of(const ZCharacter::Stats& stats, VORN::EEntityDataFields field) {
    const auto found = stats.find(field);
    return found == stats.end() ? 0 : found->second;
}

// Computed in double and narrowed only at the end.
float Raised(float base, float exponent) {
    return static_cast<float>(std::pow(static_cast<double>(base), static_cast<double>(exponent)));
}

// What speed, critical hits and piercing make of a plain attack: 1 without any of them.
float AttackMultiplier(const ZCharacter::Stats& stats) {
    const float critical = Of(stats, Chance_Critical);
    const float pierce = Of(stats, Chance_PierceRes);
    const float bySpeed = Of(stats, AttackSpeed) / Weights().DefaultATS;
    const float byCritical = (1 - critical) + critical * Of(stats, DamageCriticalPower);
    const float byPierce = (1 - pierce) + pierce * (Weights().AverageDEF / 100 + 1);
    // The three gains are added, not multiplied; each part is 1 when it changes nothing, hence the
    // 2 taken off. Default speed, a critical chance of 0.5 at power 2 and no piercing give 1 +
    // (1.5 + 1) - 2 = 1.5.
    return bySpeed + (byCritical + byPierce) - 2;
}

}  // namespace

StatBonus ZCharacter::GetGradeBonus() const {
    const auto info = Info();
    return info ? info->GetGradeAttributesData(mGrade) : StatBonus();
}

StatBonus ZCharacter::GetCheerBonus() const {
    StatBonus sum;
    for (const std::optional<StatBonus>& slot : mListCheerTeam) {
        // An empty place in the cheer team adds nothing; heroes who raise the same stat add up.
        if (!slot) continue;
        for (const auto& [stat, points] : *slot) sum[stat] += points;
    }
    return sum;
}

void ZCharacter::UpdatePower(bool mandatory) {
    // The cached power is kept while nothing has marked it as outdated. A power of 0 counts as not
    // yet worked out.
    if (!mandatory && !mIsShouldUpdatePower && mPower > 0) return;
    const auto wanted = CDataManager::Instance()->PowerInfo();
    // Leaves the old power and the flag untouched, so an update that was due is still due at the
    // next call.
    if (!wanted || !LevelData()) return;

    // Brings the level data to the present level and star before any stat is evaluated.
    LevelData()->ApplyLevelup(mLevel, mStar);
    const Stats stats = EvaluateStats(*wanted);
    const ZGeneralInfo::PowerInfo& weights = Weights();
    const float body = weights.ScoreHP * GetEffectiveHP(stats) + weights.ScoreATK * GetEffectiveATK(stats);
    // The ability score works as a percentage: a body of 1000, a score of 20 and a factor of 50
    // give 1000 * 120 / 100 - 50 = 1150.
    const float power = body * (GetEffectiveAbility() + 100) / 100 - weights.Factor;
    // MinPower is the floor, and also the answer when a formula yields infinity or no number,
    // which could not be rounded.
    mPower = engine::Round(std::isfinite(power) ? std::max(weights.MinPower, power) : weights.MinPower);
    // Cleared before the event, so a listener that asks for an optional update does not start the
    // work again while the power is above 0.
    mIsShouldUpdatePower = false;
    OnPowerChange.Raise();
}

ZCharacter::Stats ZCharacter::EvaluateStats(const ZPowerInfo& wanted) const {
    const StatBonus grade = GetGradeBonus();
    const StatBonus gem = mGemTabletData.DisplayCalculateAttributeBonus(*this);
    const StatBonus cheer = GetCheerBonus();
    // Points to the locals above, which have to outlive the loop below. LevelData() must not be
    // null here; UpdatePower has checked it.
    const CGameUtility::DisplayBonuses bonuses{.grade = &grade,
                                               .quality = LevelData()->GetQualityBonus(mQuality),
                                               .item = &GetItemBonus(),
                                               .gem = &gem,
                                               .train = &GetTrainingBonus(),
                                               .cheer = &cheer};
    Stats stats;
    for (const auto& [name, weight] : wanted.Data()) {
        // Only the names matter here, not the weights. A name that is no entity field becomes None
        // and is skipped.
        const auto field = engine::ParseEnum<VORN::EEntityDataFields>(name).value_or(None);
        if (field != None) stats[field] = CGameUtility::GetDisplayValue(this, field, bonuses).valueExtra;
    }
    return stats;
}

float ZCharacter::GetEffectiveHP(const Stats& stats) {
    const float resistances = Of(stats, Resistance_Arcane) + Of(stats, Resistance_Fire) +
                              Of(stats, Resistance_Ice) + Of(stats, Resistance_Lightning) +
                              Of(stats, Resistance_Poison);
    const float health = Of(stats, HP) + Weights().WeightHPRegen * Of(stats, HPRegen) +
                         Weights().WeightHPLeech * (Of(stats, Damage) * Of(stats, LifeStealPower));
    // The mean of the five resistances is a percentage on top, and evasion shrinks the divisor.
    // Health 1000, resistances of 100 in sum and evasion 51 give 1000 * 120 / 100 * 100 / 50 =
    // 2400.
    return health * (resistances / 5 + 100) / 100 * 100 / (101 - Of(stats, Chance_Evasion));
}

float ZCharacter::GetEffectiveATK(const Stats& stats) const {
    const auto info = Info();
    if (!info) return 0;
    const VORN::EEntityDataFields ownDamage = CGameUtility::ConverDataField(Damage, info->Element());
    // If the element has no damage field of its own, Damage comes back unchanged and hits count
    // for nothing; skill power still does.
    const float damage = ownDamage == Damage ? 0 : Of(stats, ownDamage);
    const float byHits = damage * Raised(AttackMultiplier(stats), Weights().FactorATK);
    // Without any fury regeneration the base is 1, and so is the factor.
    const float byFury = Raised((100 + Of(stats, FuryRegen)) / 100, Weights().DefaultFR);
    return (Weights().ScoreSP * Of(stats, SkillPower_Physical) + byHits) * byFury;
}

float ZCharacter::GetEffectiveAbility() const {
    float score = 0;
    for (const auto& skill : mListSkill) {
        // The first skill in the list is the ultimate and has its own weight.
        const bool isUltimate = skill == mListSkill.front();
        if (skill->Info())
            score += (isUltimate ? Weights().WeightUlti : Weights().WeightSkill) * skill->Level();
    }
    const std::vector<uint32_t>& abilities = mGemTabletData.ListAbilityID();
    for (size_t i = 0; i < abilities.size(); ++i) {
        // Both ends of the range belong to it. Other granted abilities count only through the
        // stats that they raise in EvaluateStats.
        if (abilities[i] < FirstRecipeAbility || abilities[i] > LastRecipeAbility) continue;
        score += Weights().WeightRecipe * mGemTabletData.ListAbilityLevel()[i];
    }
    return score;
}
