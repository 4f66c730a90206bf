/*
 * Keeps each stat as a named property made of a base value and modifiers, and puts the limits on
 * when the stat is read. Getters turn a property into a plain number and, where the stat has
 * limits, clamp it; setters write only the base value. The element stats are arrays of the same
 * kind of property, chosen by element. The identity fields and the bonus tables are plain values
 * beside them, free of modifiers. ApplyLevelup takes its growth from the tables that were added
 * before, so those have to be in place first.
 */
#pragma once

#include "battle/entities/BattleTypes.h"
#include "battle/entities/CEntityData.h"
#include "battle/entities/character/StatBonus.h"
#include "netstate/ZObjectProperties.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

// The stat block of a character: who it is, its stats, and how they grow. The table store keeps one for each
// definition, only to be read; battles and previews work on clones.
//
// A getter gives the value with all modifiers, within the limits of the stat; a setter stores the base value.
class CCharacterData final : public CEntityData {
public:
    using Stat = ZNetworkLayer::ZObjectProperties<float>;

    // A stat that is one number, by the name of its property.
    struct PlainStat {
        // Only a pointer, so the text has to outlive the table that points to it.
        const char* name;
        // Calls go through the public getter and setter, so the limits of the stat hold here too.
        // Reading a stat and writing it back makes the limited value the base: an attack speed of
        // 3 under a maximum of 2 comes back as 2. Only float stats fit these signatures, so the
        // AoE range, the AoE flag and the stats by element stay outside.
        float (CCharacterData::*get)() const;
        void (CCharacterData::*set)(float);
    };
    // The span owns nothing, so the entries behind it must outlive every use of it.
    static std::span<const PlainStat> PlainStats();

    // What the getters give now becomes the clone's base values; it has no modifiers and no level.
    std::shared_ptr<CCharacterData> Clone() const;

    // The reference points into this object: it shows later changes by the setter and ends with
    // the object. Copy the string to keep it longer.
    const std::string& GetID() const { return mIdentity.ID; }
    void SetID(std::string value) { mIdentity.ID = std::move(value); }
    const std::string& GetName() const { return mIdentity.Name; }
    void SetName(std::string value) { mIdentity.Name = std::move(value); }
    const std::string& GetAvatarID() const { return mIdentity.AvatarID; }
    void SetAvatarID(std::string value) { mIdentity.AvatarID = std::move(value); }
    const std::string& GetModel() const { return mIdentity.Model; }
    void SetModel(std::string value) { mIdentity.Model = std::move(value); }
    const std::string& GetFSM() const { return mIdentity.FSM; }
    void SetFSM(std::string value) { mIdentity.FSM = std::move(value); }
    const std::string& GetBehaviourTree() const { return mIdentity.BehaviourTree; }
    void SetBehaviourTree(std::string value) { mIdentity.BehaviourTree = std::move(value); }
    const std::string& GetCharacterRole() const { return mIdentity.CharacterRole; }
    void SetCharacterRole(std::string value) { mIdentity.CharacterRole = std::move(value); }
    VORN::EElemental GetElemental() const { return mIdentity.Elemental; }
    void SetElemental(VORN::EElemental value) { mIdentity.Elemental = value; }
    VORN::ECharacterType GetCharacterType() const { return mIdentity.CharacterType; }
    void SetCharacterType(VORN::ECharacterType value) { mIdentity.CharacterType = value; }
    VORN::ECharacterAttackType GetCharacterAttackType() const { return mIdentity.CharacterAttackType; }
    void SetCharacterAttackType(VORN::ECharacterAttackType value) { mIdentity.CharacterAttackType = value; }
    // In the order of the slots.
    const std::vector<uint32_t>& GetSkillID() const { return mIdentity.SkillID; }
    // Replaces the whole list; the place of an ID in the vector is its slot, so sorting it would
    // move skills to other slots.
    void SetSkillID(std::vector<uint32_t> value) { mIdentity.SkillID = std::move(value); }

    // There is no limit on this one, so callers get whatever base and modifiers add up to.
    float GetBodyRadius() const { return mBodyRadius; }
    void SetBodyRadius(float value) { mBodyRadius.SetValue(value); }
    float GetSight() const { return mSight; }
    void SetSight(float value) { mSight.SetValue(value); }
    // The full health.
    float GetHP() const { return mHP; }
    void SetHP(float value) { mHP.SetValue(value); }
    // Each second; at most 1 for some pets.
    float GetHPRegen() const;
    void SetHPRegen(float value) { mHPRegen.SetValue(value); }
    // A fraction of the full health.
    float GetHPRegenOnNewPiece() const { return mHPRegenOnNewPiece; }
    // With a full health of 800, a value of 0.25 stands for 200 points.
    void SetHPRegenOnNewPiece(float value) { mHPRegenOnNewPiece.SetValue(value); }

    // The most fury that it holds.
    float GetFury() const { return mFuryMax; }
    // Writes the property FuryMax, so this moves the ceiling and neither gives nor takes fury.
    void SetFury(float value) { mFuryMax.SetValue(value); }
    float GetFuryRegen() const { return mFuryRegen; }
    // In points, not as a share of the maximum: CFuryCompoment adds it as it is, once a second.
    void SetFuryRegen(float value) { mFuryRegen.SetValue(value); }
    float GetFuryRegenOnNewPiece() const { return mFuryRegenOnNewPiece; }
    void SetFuryRegenOnNewPiece(float value) { mFuryRegenOnNewPiece.SetValue(value); }
    float GetFuryChargeForEveryAttack() const { return mFuryChargeForEveryAttack; }
    void SetFuryChargeForEveryAttack(float value) { mFuryChargeForEveryAttack.SetValue(value); }
    // For losing the full health.
    float GetFuryChargeForEveryPercentHPLost() const { return mFuryChargeForEveryPercentHPLost; }
    // CFuryCompoment multiplies this by the lost fraction of the full health, not by a count of
    // percents. With a value of 40, a hit for a quarter of the health gives 10 fury.
    void SetFuryChargeForEveryPercentHPLost(float value) { mFuryChargeForEveryPercentHPLost.SetValue(value); }
    float GetFuryChargeForEveryLastHit() const { return mFuryChargeForEveryLastHit; }
    void SetFuryChargeForEveryLastHit(float value) { mFuryChargeForEveryLastHit.SetValue(value); }

    float GetAttackRange() const { return mAttackRange; }
    void SetAttackRange(float value) { mAttackRange.SetValue(value); }
    float GetBaseAttackTime() const { return mBaseAttackTime; }
    void SetBaseAttackTime(float value) { mBaseAttackTime.SetValue(value); }
    // In milliseconds.
    float GetDelayAttackTime() const { return mDelayAttackTime; }
    void SetDelayAttackTime(float value) { mDelayAttackTime.SetValue(value); }
    // The limits are properties as well, so a modifier on the minimum or maximum moves the range.
    // All three start at 0: a speed of 1.5 reads as 0 until the maximum is raised.
    float GetAttackSpeed() const { return Between(mAttackSpeed, mAttackSpeedMin, mAttackSpeedMax); }
    // Stored without a limit, so the speed and its two limits can be set in any order, and a
    // higher maximum later brings back what it had cut off.
    void SetAttackSpeed(float value) { mAttackSpeed.SetValue(value); }
    float GetAttackSpeedMax() const { return mAttackSpeedMax; }
    void SetAttackSpeedMax(float value) { mAttackSpeedMax.SetValue(value); }
    float GetAttackSpeedMin() const { return mAttackSpeedMin; }
    void SetAttackSpeedMin(float value) { mAttackSpeedMin.SetValue(value); }

    // Limited on reading just as the attack speed is, with a maximum that also starts at 0; a
    // character without one reads as unable to move.
    float GetMovementSpeed() const { return Between(mMovementSpeed, mMovementSpeedMin, mMovementSpeedMax); }
    void SetMovementSpeed(float value) { mMovementSpeed.SetValue(value); }
    float GetMovementSpeedMax() const { return mMovementSpeedMax; }
    void SetMovementSpeedMax(float value) { mMovementSpeedMax.SetValue(value); }
    float GetMovementSpeedMin() const { return mMovementSpeedMin; }
    void SetMovementSpeedMin(float value) { mMovementSpeedMin.SetValue(value); }
    // Speed, minimum and maximum of this stat start at 1, so an untouched one reads 1. A modifier
    // that lowers it to 0.4 has no effect until the minimum is lowered too.
    float GetMovementPower() const { return Between(mMovementPower, mMovementPowerMin, mMovementPowerMax); }
    void SetMovementPower(float value) { mMovementPower.SetValue(value); }
    float GetMovementPowerMax() const { return mMovementPowerMax; }
    void SetMovementPowerMax(float value) { mMovementPowerMax.SetValue(value); }
    float GetMovementPowerMin() const { return mMovementPowerMin; }
    void SetMovementPowerMin(float value) { mMovementPowerMin.SetValue(value); }

    // Accuracy and evasion have a floor of 0 but no ceiling, unlike the chances below, so the
    // result can be above 1 and must not be taken for a finished probability.
    float GetChanceAccuracy() const { return AtLeast(0, mChanceAccuracy); }
    void SetChanceAccuracy(float value) { mChanceAccuracy.SetValue(value); }
    float GetChanceEvasion() const { return AtLeast(0, mChanceEvasion); }
    void SetChanceEvasion(float value) { mChanceEvasion.SetValue(value); }
    // Limited again after the modifiers: a base of 0.9 raised by 0.3 reads 1, and goes back to 0.9
    // when the modifier is gone.
    float GetChanceCritical() const { return Chance(mChanceCritical); }
    // The base is limited on its own, so no surplus is hidden in it. A value of 1.4 is stored as
    // 1, and a modifier that takes away 0.3 then shows as 0.7, not as 1.
    void SetChanceCritical(float value) { mChanceCritical.SetValue(Chance(value)); }
    float GetChanceLifeSteal() const { return Chance(mChanceLifeSteal); }
    void SetChanceLifeSteal(float value) { mChanceLifeSteal.SetValue(Chance(value)); }
    float GetChancePierceResistance() const { return Chance(mChancePierceResistance); }
    void SetChancePierceResistance(float value) { mChancePierceResistance.SetValue(Chance(value)); }
    float GetChancePierceShield() const { return Chance(mChancePierceShield); }
    void SetChancePierceShield(float value) { mChancePierceShield.SetValue(Chance(value)); }

    float GetHealingPower() const { return AtLeast(0, mHealingPower); }
    // This is a bonus on top of the heal: 0.2 turns a heal of 100 into 120. The floor of 0 keeps
    // it from making a heal smaller.
    void SetHealingPower(float value) { mHealingPower.SetValue(AtLeast(0, value)); }
    float GetLifeStealPower() const { return AtLeast(0, mLifeStealPower); }
    // The share of the received damage that goes back to the attacker; 0.1 of a hit of 200 gives
    // 20.
    void SetLifeStealPower(float value) { mLifeStealPower.SetValue(AtLeast(0, value)); }
    // The base starts at 0, yet an untouched stat reads 0.5 because of the floor. Since a clone
    // takes what the getter gives, its base becomes 0.5.
    float GetSkillPower() const { return AtLeast(0.5f, mSkillPower); }
    void SetSkillPower(float value) { mSkillPower.SetValue(value); }
    float GetResistancePower() const { return mResistancePower; }
    void SetResistancePower(float value) { mResistancePower.SetValue(value); }
    float GetResistanceFactor() const { return mResistanceFactor; }
    void SetResistanceFactor(float value) { mResistanceFactor.SetValue(value); }
    uint16_t GetAoeRange() const { return mAoeRange; }
    void SetAoeRange(uint16_t value) { mAoeRange.SetValue(value); }
    bool GetIsNormalHitAOE() const { return mIsNormalHitAOE; }
    void SetIsNormalHitAOE(bool value) { mIsNormalHitAOE.SetValue(value); }

    // By element. What is none of the eight has 0 of everything, and a critical power of 1.
    int GetDamage(VORN::EElemental element) const;
    // Kept in a float property, which holds whole numbers exactly only up to 16777216.
    void SetDamage(VORN::EElemental element, int value);
    float GetDamagePower(VORN::EElemental element) const;
    // A factor on the incoming value. At 0 or less, CDamageComponent ends the hit for this element
    // before any hook or shield is touched.
    void SetDamagePower(VORN::EElemental element, float value);
    float GetCriticalPower(VORN::EElemental element) const;
    // A factor on critical hits alone; 1 leaves them as strong as others.
    void SetCriticalPower(VORN::EElemental element, float value);
    float GetResistance(VORN::EElemental element) const;
    // In points and not as a fraction: when 100 arrive in the formula for hits, half of the damage
    // passes.
    void SetResistance(VORN::EElemental element, float value);
    float GetCounterResistance(VORN::EElemental element) const;
    // At 0 it changes nothing. With 0.5, a resistance of 40, a resistance power of 10 and a factor
    // of 2, a hit meets 1.5 × 60 = 90. Its sign also decides whether a hit is marked Greater or
    // Less.
    void SetCounterResistance(VORN::EElemental element, float value);
    int GetShield(VORN::EElemental element) const;
    // The parameter type holds the base to 0 to 65535, while the getter returns an int.
    void SetShield(VORN::EElemental element, uint16_t value);
    // What a hit meets: (counter-resistance + 1) × (resistance + resistance power × factor).
    float GetRealResistance(VORN::EElemental element) const;

    // The property of a stat, or none. Damage is that of the own element.
    Stat* GetAttribute(VORN::EEntityDataFields field);
    // The result points into this object and must not be used after it is gone; check it for null
    // first.
    const Stat* GetAttribute(VORN::EEntityDataFields field) const;
    // Those that a character replicates, in the order of its messages.
    std::vector<ZNetworkLayer::ZSerializeProperties*> ReplicatedProperties();

    // The table of the next star or quality; none leaves a gap.
    void AddLevelBonusData(std::optional<StatBonus> bonus);
    // The tables are found by their place, so they must be added in rising order, starting with
    // the first quality.
    void AddQualityBonusData(std::optional<StatBonus> bonus);
    // Counted from 1; none where there is no table.
    const StatBonus* GetLevelBonusData(int star) const;
    // The pointer belongs to the stored table; do not delete it, and expect null for a gap.
    const StatBonus* GetQualityBonus(int quality) const;
    // Each stat of the star's table becomes base + level × growth and loses all other modifiers. False when
    // nothing changed.
    bool ApplyLevelup(int level, int star);

private:
    using ElementStats = std::array<Stat, VORN::ElementCount>;
    using BonusTables = std::vector<std::shared_ptr<const StatBonus>>;

    // What a clone takes over as it is.
    struct Identity {
        // Kept in one struct so that a single assignment copies all of it; a field added here goes
        // along by itself.
        std::string ID, Name, AvatarID, Model, FSM, BehaviourTree, CharacterRole;
        VORN::EElemental Elemental = VORN::EElemental::Unknown;
        VORN::ECharacterType CharacterType = VORN::ECharacterType::Hero;
        VORN::ECharacterAttackType CharacterAttackType = VORN::ECharacterAttackType::Melee;
        std::vector<uint32_t> SkillID;
        // Copying these vectors copies only the pointers, so clones share the tables, and const
        // keeps one clone from changing the growth of the others.
        BonusTables LevelBonus, QualityBonus;
    };

    static float AtLeast(float least, float value) { return std::max(value, least); }
    // The most wins where the two cross.
    static float Between(float value, float least, float most) {
        // The order matters when the limits cross: a value of 5 with a minimum of 8 and a maximum
        // of 3 gives 3. std::clamp has undefined behaviour in that case, and modifiers can bring
        // it about.
        return std::min(AtLeast(least, value), most);
    }
    static float Chance(float value) { return Between(value, 0, 1); }
    // Static because it runs in the member initialisers, while the object is still being built.
    static ElementStats MakeElementStats(const std::string& prefix);

    Identity mIdentity;
    int mLevel = -1;
    // Stars are counted from 1, so -1 cannot be mistaken for one.
    int mStar = -1;

    Stat mBodyRadius{"BodyRadius", 0};
    Stat mSight{"Sight", 0};
    Stat mHP{"HP", 0};
    Stat mHPRegen{"HPRegen", 0};
    Stat mHPRegenOnNewPiece{"HPRegenOnNewPiece", 0};
    Stat mFuryMax{"FuryMax", 0};
    Stat mFuryRegen{"FuryRegen", 0};
    Stat mFuryRegenOnNewPiece{"FuryRegenOnNewPiece", 0};
    Stat mFuryChargeForEveryAttack{"FuryChargeForEveryAttack", 0};
    Stat mFuryChargeForEveryPercentHPLost{"FuryChargeForEveryPercentHPLost", 0};
    Stat mFuryChargeForEveryLastHit{"FuryChargeForEveryLastHit", 0};
    Stat mAttackRange{"AttackRange", 0};
    Stat mBaseAttackTime{"BaseAttackTime", 0};
    Stat mDelayAttackTime{"DelayAttackTime", 0};
    Stat mAttackSpeed{"AttackSpeed", 0};
    Stat mAttackSpeedMax{"AttackSpeedMax", 0};
    Stat mAttackSpeedMin{"AttackSpeedMin", 0};
    Stat mMovementSpeed{"MovementSpeed", 0};
    Stat mMovementSpeedMax{"MovementSpeedMax", 0};
    Stat mMovementSpeedMin{"MovementSpeedMin", 0};
    Stat mMovementPower{"MovementPower", 1};
    Stat mMovementPowerMax{"MovementPowerMax", 1};
    Stat mMovementPowerMin{"MovementPowerMin", 1};
    Stat mChanceAccuracy{"Chance_Accuracy", 0};
    Stat mChanceEvasion{"Chance_Evasion", 0};
    Stat mChanceCritical{"Chance_Critical", 0};
    Stat mChanceLifeSteal{"Chance_LifeSteal", 0};
    // The property name is not always that of the member. This one, SkillPower_Physical and
    // DamageCriticalPower_ must be looked up by the text given here.
    Stat mChancePierceResistance{"Chance_PierceRes", 0};
    Stat mChancePierceShield{"Chance_PierceShield", 0};
    Stat mHealingPower{"HealingPower", 0};
    Stat mLifeStealPower{"LifeStealPower", 0};
    Stat mSkillPower{"SkillPower_Physical", 0};
    Stat mResistancePower{"ResistancePower", 0};
    Stat mResistanceFactor{"ResistanceFactor", 0};
    // These two have value types of their own, so they cannot be handed out as a Stat.
    ZNetworkLayer::ZObjectProperties<uint16_t> mAoeRange{"AoeRange", 0};
    ZNetworkLayer::ZObjectProperties<bool> mIsNormalHitAOE{"IsNormalHitAOE", false};
    // The prefix keeps the properties of the six families apart, as the elements are the same in
    // each.
    ElementStats mDamage = MakeElementStats("Damage_");
    ElementStats mDamagePower = MakeElementStats("DamagePower_");
    ElementStats mCriticalPower = MakeElementStats("DamageCriticalPower_");
    ElementStats mResistance = MakeElementStats("Resistance_");
    ElementStats mCounterResistance = MakeElementStats("CounterResistance_");
    ElementStats mShield = MakeElementStats("Shield_");
};
