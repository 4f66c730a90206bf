#pragma once

#include "battle/buffs/CBuffBase.h"

// The base of buffs that change one stat of their carrier while a condition holds. A type reads its keys,
// says what the condition is, and gives the rules by which it is followed. The carrier's death ends them all.
class ConditionalStatBuff : public CBuffBase {
protected:
    // Which of "Damage", "Resistance" and "DamageCriticalPower" mean the stat of the carrier's element.
    enum class ByElement { None, Damage, All };

    struct Rules {
        StatUnit unit = StatUnit::Points;
        float checkSeconds = 0.25f;  // at 0, in every step
        bool comesBack = false;      // else the buff is spent once its condition has ceased to hold
        ByElement byElement = ByElement::None;
        HealthFollows health = HealthFollows::No;
        bool glowsThroughout = false;  // else only while the stat is changed
        BuffEffects::Leaving glowLeaves = BuffEffects::Leaving::Counted;
        MinusOne minusOne = MinusOne::Endless;
    };

    ConditionalStatBuff(const BuffOrder& order, Rules rules) : CBuffBase(order), mRules(rules) {}

    virtual bool ConditionHolds() const = 0;
    // Whether it held at the last check.
    bool IsOn() const { return mIsOn; }

    // "BuffTime", "DataField", and by the unit "ModifyValue" or "ModifyPercent".
    ParamReader& ReadChange(ParamReader& in);
    void InstanceBuff() override;

    Rules mRules;
    ParticleList mGlow;
    VORN::EEntityDataFields mDataField = VORN::EEntityDataFields::None;
    float mAmount = 0;
    std::shared_ptr<StatModifier> mModifier;  // none until the buff begins

private:
    void UpdateBuff(float deltaTime) final;
    VORN::EEntityDataFields ChangedStat() const;
    void ActiveModifier();
    void DeactiveModifier();

    Interval mChecks{mRules.checkSeconds};
    bool mIsOn = false;
    BuffEffects mWhileOn{*this};
};
