/*
 * Keeps a character's stats as properties whose current value can include modifiers. Several
 * getters round or bound that value on every read, so modifiers can't push such a stat past its
 * limits for callers. One table pairs getters with setters and drives cloning; a separate list
 * hands out the properties themselves, and the lookup by field searches it. Levelling up goes
 * through that lookup to hang a modifier of level times growth on the stats that the star's bonus
 * table names. Bonus tables are immutable and shared between clones, while the stats are each
 * clone's own.
 */
#include "battle/entities/character/CCharacterData.h"

#include "battle/rules/CGameUtility.Attributes.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

using namespace VORN;
using ZNetworkLayer::ZSerializeProperties;

namespace {

using Stat = CCharacterData::Stat;

// Compared with the ID in GetHPRegen, which holds these to at most 1 however high the stat itself
// stands.
constexpr std::string_view PetsThatHardlyRegenerate[] = {"p101", "p102", "p103", "p104", "p106"};

// The element's numeric value is the index into the stats. Anything that IsElement rejects reads
// as 0, so callers needn't check first.
float ValueOf(std::span<const Stat> stats, EElemental element) {
    return IsElement(element) ? stats[static_cast<size_t>(element)].CurrentValue() : 0;
}

// A value for something that isn't an element is dropped silently, which matches ValueOf reading
// it as 0.
void Store(std::span<Stat> stats, EElemental element, float value) {
    if (IsElement(element)) stats[static_cast<size_t>(element)].SetValue(value);
}

// A missing table becomes a null pointer rather than being left out, so that the tables after it
// keep their rank.
std::shared_ptr<const StatBonus> Share(std::optional<StatBonus> bonus) {
    return bonus ? std::make_shared<const StatBonus>(std::move(*bonus)) : nullptr;
}

// Ranks count from 1: rank 1 is tables[0], and with three tables rank 0 or 4 gives null. Null also
// comes back for a rank whose table was added empty, so callers must check the answer.
const StatBonus* TableOf(const std::vector<std::shared_ptr<const StatBonus>>& tables, int rank) {
    return rank >= 1 && rank <= std::ssize(tables) ? tables[static_cast<size_t>(rank - 1)].get() : nullptr;
}

}  // namespace

// Clone copies what stands in this table, so a new plain stat needs a row here or clones won't
// carry it over. Stats that come per element, and the two about area hits, are copied by hand
// there instead.
std::span<const CCharacterData::PlainStat> CCharacterData::PlainStats() {
    // Static, because the span that is returned points into it and must outlive the call.
    static constexpr PlainStat Stats[] = {
        {"BodyRadius", &CCharacterData::GetBodyRadius, &CCharacterData::SetBodyRadius},
        {"Sight", &CCharacterData::GetSight, &CCharacterData::SetSight},
        {"HP", &CCharacterData::GetHP, &CCharacterData::SetHP},
        {"HPRegen", &CCharacterData::GetHPRegen, &CCharacterData::SetHPRegen},
        {"HPRegenOnNewPiece", &CCharacterData::GetHPRegenOnNewPiece, &CCharacterData::SetHPRegenOnNewPiece},
        {"FuryMax", &CCharacterData::GetFury, &CCharacterData::SetFury},
        {"FuryRegen", &CCharacterData::GetFuryRegen, &CCharacterData::SetFuryRegen},
        {"FuryRegenOnNewPiece", &CCharacterData::GetFuryRegenOnNewPiece,
         &CCharacterData::SetFuryRegenOnNewPiece},
        {"FuryChargeForEveryAttack", &CCharacterData::GetFuryChargeForEveryAttack,
         &CCharacterData::SetFuryChargeForEveryAttack},
        {"FuryChargeForEveryPercentHPLost", &CCharacterData::GetFuryChargeForEveryPercentHPLost,
         &CCharacterData::SetFuryChargeForEveryPercentHPLost},
        {"FuryChargeForEveryLastHit", &CCharacterData::GetFuryChargeForEveryLastHit,
         &CCharacterData::SetFuryChargeForEveryLastHit},
        {"AttackRange", &CCharacterData::GetAttackRange, &CCharacterData::SetAttackRange},
        {"BaseAttackTime", &CCharacterData::GetBaseAttackTime, &CCharacterData::SetBaseAttackTime},
        {"DelayAttackTime", &CCharacterData::GetDelayAttackTime, &CCharacterData::SetDelayAttackTime},
        {"AttackSpeed", &CCharacterData::GetAttackSpeed, &CCharacterData::SetAttackSpeed},
        {"AttackSpeedMax", &CCharacterData::GetAttackSpeedMax, &CCharacterData::SetAttackSpeedMax},
        {"AttackSpeedMin", &CCharacterData::GetAttackSpeedMin, &CCharacterData::SetAttackSpeedMin},
        {"MovementSpeed", &CCharacterData::GetMovementSpeed, &CCharacterData::SetMovementSpeed},
        {"MovementSpeedMax", &CCharacterData::GetMovementSpeedMax, &CCharacterData::SetMovementSpeedMax},
        {"MovementSpeedMin", &CCharacterData::GetMovementSpeedMin, &CCharacterData::SetMovementSpeedMin},
        {"MovementPower", &CCharacterData::GetMovementPower, &CCharacterData::SetMovementPower},
        {"MovementPowerMax", &CCharacterData::GetMovementPowerMax, &CCharacterData::SetMovementPowerMax},
        {"MovementPowerMin", &CCharacterData::GetMovementPowerMin, &CCharacterData::SetMovementPowerMin},
        {"Chance_Accuracy", &CCharacterData::GetChanceAccuracy, &CCharacterData::SetChanceAccuracy},
        {"Chance_Evasion", &CCharacterData::GetChanceEvasion, &CCharacterData::SetChanceEvasion},
        {"Chance_Critical", &CCharacterData::GetChanceCritical, &CCharacterData::SetChanceCritical},
        {"Chance_LifeSteal", &CCharacterData::GetChanceLifeSteal, &CCharacterData::SetChanceLifeSteal},
        {"Chance_PierceRes", &CCharacterData::GetChancePierceResistance,
         &CCharacterData::SetChancePierceResistance},
        {"Chance_PierceShield", &CCharacterData::GetChancePierceShield,
         &CCharacterData::SetChancePierceShield},
        {"HealingPower", &CCharacterData::GetHealingPower, &CCharacterData::SetHealingPower},
        {"LifeStealPower", &CCharacterData::GetLifeStealPower, &CCharacterData::SetLifeStealPower},
        {"SkillPower_Physical", &CCharacterData::GetSkillPower, &CCharacterData::SetSkillPower},
        {"ResistancePower", &CCharacterData::GetResistancePower, &CCharacterData::SetResistancePower},
        {"ResistanceFactor", &CCharacterData::GetResistanceFactor, &CCharacterData::SetResistanceFactor},
    };
    return Stats;
}

// Each property is named prefix plus element, so a prefix "X" gives "XFire"; GetAttribute finds
// stats by these names.
CCharacterData::ElementStats CCharacterData::MakeElementStats(const std::string& prefix) {
    const auto stat = [&prefix](EElemental element) { return Stat(prefix + engine::EnumName(element), 0); };
    using enum EElemental;
    // The order has to follow the numeric values of EElemental, since ValueOf and Store index by
    // them.
    return {stat(Physical), stat(Fire),     stat(Ice),    stat(Lightning),
            stat(Poison),   stat(Darkness), stat(Arcane), stat(Light)};
}

// Copies what the getters report, not the raw properties: rounding and limits are already applied,
// and the effect of modifiers is carried over as a plain number without the modifiers themselves.
// Level and star aren't copied.
std::shared_ptr<CCharacterData> CCharacterData::Clone() const {
    auto clone = std::make_shared<CCharacterData>();
    // Copies the lists of bonus tables but shares the tables, which is sound because they are
    // const.
    clone->mIdentity = mIdentity;
    for (const PlainStat& stat : PlainStats()) std::invoke(stat.set, clone, std::invoke(stat.get, this));
    clone->SetAoeRange(GetAoeRange());
    clone->SetIsNormalHitAOE(GetIsNormalHitAOE());
    for (const EElemental element : Elements) {
        clone->SetDamage(element, GetDamage(element));
        clone->SetDamagePower(element, GetDamagePower(element));
        clone->SetCriticalPower(element, GetCriticalPower(element));
        clone->SetResistance(element, GetResistance(element));
        clone->SetCounterResistance(element, GetCounterResistance(element));
        // The getter answers with an int but the setter takes 16 bits; saturating turns 70000 into
        // 65535, where a plain conversion would wrap to 4464.
        clone->SetShield(element, engine::Saturate<uint16_t>(GetShield(element)));
    }
    return clone;
}

float CCharacterData::GetHPRegen() const {
    const bool isCapped = std::ranges::count(PetsThatHardlyRegenerate, GetID()) > 0;
    return isCapped ? std::min(mHPRegen.CurrentValue(), 1.0f) : mHPRegen.CurrentValue();
}

// Rounds first and then cuts off at 0, so modifiers that outweigh the damage give no damage
// instead of a negative hit.
int CCharacterData::GetDamage(EElemental element) const {
    return std::max(engine::Round(ValueOf(mDamage, element)), 0);
}

void CCharacterData::SetDamage(EElemental element, int value) {
    Store(mDamage, element, static_cast<float>(value));
}

// Bounded here as well as in the setter, because modifiers can still pull a valid stored value
// below 0.
float CCharacterData::GetDamagePower(EElemental element) const {
    return AtLeast(0, ValueOf(mDamagePower, element));
}

void CCharacterData::SetDamagePower(EElemental element, float value) {
    Store(mDamagePower, element, AtLeast(0, value));
}

// Never below 1, so a critical hit can't be made weaker by this factor. For something that isn't
// an element the answer is therefore 1, not 0.
float CCharacterData::GetCriticalPower(EElemental element) const {
    return AtLeast(1, ValueOf(mCriticalPower, element));
}

void CCharacterData::SetCriticalPower(EElemental element, float value) {
    Store(mCriticalPower, element, AtLeast(1, value));
}

// Has no lower bound, unlike the powers above: a negative resistance stays negative and carries
// through to GetRealResistance.
float CCharacterData::GetResistance(EElemental element) const { return ValueOf(mResistance, element); }

void CCharacterData::SetResistance(EElemental element, float value) { Store(mResistance, element, value); }

float CCharacterData::GetCounterResistance(EElemental element) const {
    return ValueOf(mCounterResistance, element);
}

void CCharacterData::SetCounterResistance(EElemental element, float value) {
    Store(mCounterResistance, element, value);
}

// Drops the fraction instead of rounding as GetDamage does: 12.9 gives 12.
int CCharacterData::GetShield(EElemental element) const {
    return engine::Truncate(ValueOf(mShield, element));
}

void CCharacterData::SetShield(EElemental element, uint16_t value) { Store(mShield, element, value); }

// The general part, power times factor, is added to the element's own resistance before the
// counter scales the sum. With resistance 20, power 10, factor 2 and counter 0.5 this is 1.5 * (20
// + 20) = 60. A counter of -1 cancels all resistance.
float CCharacterData::GetRealResistance(EElemental element) const {
    return (GetCounterResistance(element) + 1) *
           (GetResistance(element) + GetResistancePower() * GetResistanceFactor());
}

// The pointers lead into this object and are good only as long as it lives. A property that isn't
// listed here can't be found by GetAttribute, and so can't grow with the level either.
std::vector<ZSerializeProperties*> CCharacterData::ReplicatedProperties() {
    std::vector<ZSerializeProperties*> properties;
    const auto add = [&properties](auto&... stats) { (properties.push_back(&stats), ...); };
    const auto addElements = [&properties](ElementStats& stats) {
        for (Stat& stat : stats) properties.push_back(&stat);
    };
    add(mBodyRadius, mSight, mHP, mHPRegen, mFuryMax, mFuryRegen);
    add(mFuryChargeForEveryAttack, mFuryChargeForEveryPercentHPLost, mFuryChargeForEveryLastHit);
    addElements(mDamage);
    add(mAttackRange, mBaseAttackTime, mDelayAttackTime, mHealingPower, mLifeStealPower);
    add(mAoeRange, mIsNormalHitAOE, mAttackSpeed, mAttackSpeedMax, mAttackSpeedMin);
    add(mMovementSpeed, mMovementSpeedMax, mMovementSpeedMin);
    add(mMovementPower, mMovementPowerMax, mMovementPowerMin);
    add(mChanceAccuracy, mChanceEvasion, mChanceCritical, mChanceLifeSteal);
    add(mChancePierceResistance, mChancePierceShield, mSkillPower);
    addElements(mDamagePower);
    addElements(mCriticalPower);
    addElements(mResistance);
    addElements(mCounterResistance);
    add(mResistancePower, mResistanceFactor);
    addElements(mShield);
    return properties;
}

// Plain Damage has no property of its own to look for, so it is first turned into the damage field
// of the character's element, or of Physical when it has none. Null means that no listed property
// bears the field's name.
Stat* CCharacterData::GetAttribute(EEntityDataFields field) {
    if (field == EEntityDataFields::Damage) {
        field = CGameUtility::ConverDataField(
            field, IsElement(GetElemental()) ? GetElemental() : EElemental::Physical);
    }
    // A stat's property bears its name, and all that have such a name are floats.
    const std::string name = engine::EnumName(field);
    for (ZSerializeProperties* property : ReplicatedProperties()) {
        // The cast is unchecked: a field named like a listed property that isn't a float would
        // make it undefined behaviour.
        if (property->Name() == name) return static_cast<Stat*>(property);
    }
    return nullptr;
}

// Casting const away is harmless here, as the other overload changes nothing and the result is
// const again.
const Stat* CCharacterData::GetAttribute(EEntityDataFields field) const {
    return const_cast<CCharacterData*>(this)->GetAttribute(field);
}

// The order of the calls sets the star: the first table is for star 1. A star without bonuses
// still needs its call, with an empty optional, or later tables would move down by one.
void CCharacterData::AddLevelBonusData(std::optional<StatBonus> bonus) {
    mIdentity.LevelBonus.push_back(Share(std::move(bonus)));
}

void CCharacterData::AddQualityBonusData(std::optional<StatBonus> bonus) {
    mIdentity.QualityBonus.push_back(Share(std::move(bonus)));
}

const StatBonus* CCharacterData::GetLevelBonusData(int star) const {
    return TableOf(mIdentity.LevelBonus, star);
}

const StatBonus* CCharacterData::GetQualityBonus(int quality) const {
    return TableOf(mIdentity.QualityBonus, quality);
}

// Tells whether a stat was given its growth, which is false for an unchanged level and star and
// for a star without a table.
bool CCharacterData::ApplyLevelup(int level, int star) {
    if (level == mLevel && star == mStar) return false;
    // Recorded before the table is looked up, so repeating a call that found no table ends at the
    // check above.
    mLevel = level;
    mStar = star;
    const StatBonus* growths = GetLevelBonusData(star);
    if (!growths) return false;

    bool hasGrown = false;
    for (const auto& [name, growth] : *growths) {
        const std::optional<EEntityDataFields> field = engine::ParseEnum<EEntityDataFields>(name);
        // Names that aren't fields are passed over quietly; a field without a property is logged
        // below.
        if (!field) continue;
        Stat* stat = GetAttribute(*field);
        if (!stat) {
            engine::LogError("[CCharacterData] Could not find levelup Prop " + name);
            continue;
        }
        const ZSerializeProperties::Modifier modifier = stat->CreateBaseModifier(false);
        // Clearing first makes the growth replace the earlier one instead of piling up: at 12.5 a
        // level, going from level 4 to 5 moves the bonus from 50 to 62.5, not to 112.5. Other
        // modifiers on the stat go as well.
        stat->RemoveAllModifier();
        stat->RemoveAllBaseModifier();
        stat->AddBaseModifier(modifier);
        modifier->SetValue(static_cast<float>(level) * growth);
        hasGrown = true;
    }
    return hasGrown;
}
