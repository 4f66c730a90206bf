#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/buffs/stats/ConditionalStatBuff.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "engine/Numbers.h"

using VORN::EEntityDataFields;

namespace {

// Changes a stat whenever its carrier is below a percentage of its full health.
class CBuffModifyDataStatByPercentHP : public ConditionalStatBuff {
public:
    explicit CBuffModifyDataStatByPercentHP(const BuffOrder& order, ByElement byElement = ByElement::None)
        : ConditionalStatBuff(order, {.comesBack = true, .byElement = byElement}) {}

protected:
    bool IsLow(const CCharacter& character) const {
        return character.GetHealthPercentage() < mPercentTrigger / 100;
    }

private:
    void InitBuff(ParamReader& in) override {
        in.May("ModifyParticle", mGlow)
            .Need("BuffTime", mBuffTime)
            .Need<int>("DataField", mDataField)
            .Need("HPPercentTrigger", mPercentTrigger)
            .Need("ModifyValue", mAmount);
    }

    bool ConditionHolds() const override { return IsLow(Character()); }

    float mPercentTrigger = 0;
};

// Changes a stat whenever the carrier's target is below a percentage of its full health.
class CBuffModifyDataStatByPercentHPEnemy final : public CBuffModifyDataStatByPercentHP {
public:
    using CBuffModifyDataStatByPercentHP::CBuffModifyDataStatByPercentHP;

private:
    bool ConditionHolds() const override {
        const CCharacter* target = TargetOf(Character());
        return target && IsLow(*target);
    }
};

// Changes a stat whenever an enemy is below a percentage of its full health. Those who join later do not
// count.
class CBuffModifyStatValueIsTriggerPercentHPOfEveryEnemys final : public CBuffModifyDataStatByPercentHP {
public:
    explicit CBuffModifyStatValueIsTriggerPercentHPOfEveryEnemys(const BuffOrder& order)
        : CBuffModifyDataStatByPercentHP(order, ByElement::All) {}

private:
    void InstanceBuff() override {
        ConditionalStatBuff::InstanceBuff();
        mEnemies = ScanAround(Character(), VORN::EScanMode::AllEnemy);
    }

    bool ConditionHolds() const override {
        return std::ranges::any_of(
            mEnemies, [this](const CCharacter* enemy) { return enemy->IsAlive() && IsLow(*enemy); });
    }

    std::vector<CCharacter*> mEnemies;
};

// Changes a stat, once, for as long as its carrier's fury or health compares well with a percentage of the
// most that it can have.
class CBuffModifyDataStatWithTriggerPercent final : public ConditionalStatBuff {
public:
    enum class Watched { Fury, Health };

    CBuffModifyDataStatWithTriggerPercent(const BuffOrder& order, Watched watched, StatUnit unit)
        : ConditionalStatBuff(order, {.unit = unit,
                                      .byElement = ByElement::All,
                                      .health = HealthFollows::WithLabel,
                                      .glowLeaves = BuffEffects::Leaving::AtOnce}),
          mWatched(watched) {}

private:
    void InitBuff(ParamReader& in) override {
        ReadChange(in)
            .Need("ModifyParticle", mGlow)
            .Need("TriggerOperator", mTriggerOperator)
            .Need("TriggerPercent", mTriggerPercent);
    }

    bool ConditionHolds() const override {
        if (mWatched == Watched::Health)
            return Holds(Character().GetHealthPercentage(), mTriggerOperator, mTriggerPercent / 100);
        const float threshold = Character().GetStat(EEntityDataFields::FuryMax) * mTriggerPercent / 100;
        return Holds(static_cast<float>(Character().GetFury()), mTriggerOperator, threshold);
    }

    const Watched mWatched;
    ECompareOperator mTriggerOperator = ECompareOperator::None;
    float mTriggerPercent = 0;
};

// Below a percentage of its health, the carrier gains in a stat for every so many percent that it has lost,
// and shows one of three particles for how low it is.
class CBuffModifyDataStatByPercentHPLost final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // Level1 is the lowest health; at Level0 the carrier is above the trigger.
    enum EBuffLevel { Level0, Level1, Level2, Level3 };
    // In tenths of the trigger, which are exact: 0.6f of 50 is more than 30.
    static constexpr float Level1Tenths = 3;
    static constexpr float Level2Tenths = 6;

    struct Glow {
        explicit Glow(CBuffBase& buff) : shown(buff) {}

        ParticleList particle;
        BuffEffects shown;
    };

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need<int>("DataField", mDataField)
            .Need("PercentTrigger", mPercentTrigger)
            .Need("PercentValue", mPercentValue)
            .Need("ModifyValue", mModifyValue)
            .May("ParticleLevel_01", mGlows[Level1].particle)
            .May("ParticleLevel_02", mGlows[Level2].particle)
            .May("ParticleLevel_03", mGlows[Level3].particle);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        StopOnDeath();
        mModifier = mEffects.Modify(Character(), mDataField, StatUnit::Points, 0);
        mDefaultHP = CGameUtility::ReadStat(Character(), EEntityDataFields::HP).value_or(0);
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || !*mModifier || mDefaultHP == 0) return;
        const float share = static_cast<float>(Character().GetHealth()) / mDefaultHP;
        const auto percent = static_cast<float>(engine::Round(share * 100));
        const bool gains = percent < mPercentTrigger && mPercentValue != 0;
        mModifier->Set(gains ? mModifyValue * (100 - percent) / mPercentValue : 0);
        UpdateLevel(LevelAt(percent));
    }

    EBuffLevel LevelAt(float percent) const {
        if (percent * 10 < Level1Tenths * mPercentTrigger) return Level1;
        if (percent * 10 < Level2Tenths * mPercentTrigger) return Level2;
        return percent < mPercentTrigger ? Level3 : Level0;
    }

    void UpdateLevel(EBuffLevel level) {
        if (level == mLevel) return;
        // On the way down the new particle comes first, so one that both levels show burns on.
        const bool isSinking = level < mLevel;
        if (!isSinking) mGlows[mLevel].shown.Undo();
        mGlows[level].shown.Particles(Character(), mGlows[level].particle);
        if (isSinking) mGlows[mLevel].shown.Undo();
        mLevel = level;
    }

    EEntityDataFields mDataField = EEntityDataFields::None;
    float mPercentTrigger = 0;
    float mPercentValue = 0;
    float mModifyValue = 0;
    float mDefaultHP = 0;  // the full health when it began
    std::shared_ptr<StatModifier> mModifier;
    EBuffLevel mLevel = Level0;
    std::array<Glow, 4> mGlows{Glow(*this), Glow(*this), Glow(*this), Glow(*this)};
};

}  // namespace

void AddThresholdStatBuffs(BuffTable& table) {
    using enum BuffType;
    table.Add<CBuffModifyDataStatByPercentHP>(ModifyDataStatByPercentHP);
    table.Add<CBuffModifyDataStatByPercentHPEnemy>(ModifyDataStatByPercentHPEnemy);
    table.Add<CBuffModifyStatValueIsTriggerPercentHPOfEveryEnemys>(ModifyDataStatByPercentHPOneOfEnemys);
    table.Add<CBuffModifyDataStatByPercentHPLost>(ModifyDataStatByPercentHPLost);

    using Trigger = CBuffModifyDataStatWithTriggerPercent;
    using enum Trigger::Watched;
    using enum StatUnit;
    table.Add<Trigger>(ModifyDataStatWithFuryTriggerPercent, Fury, Points);
    table.Add<Trigger>(ModifyDataStatPercentWithFuryTriggerPercent, Fury, Percent);
    table.Add<Trigger>(ModifyDataStatWithHealthTriggerPercent, Health, Points);
    table.Add<Trigger>(ModifyDataStatPercentWithHealthTriggerPercent, Health, Percent);
}
