#pragma once

#include "battle/buffs/BuffRules.h"
#include "battle/buffs/CBuffBase.h"

// The base of buffs that measure the character under "Target" against each opponent that it takes on. They
// compare one stat, once for each opponent. No death ends them, and neither does a time of -1 make them
// endless.
class StatComparisonBuff : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

protected:
    // What the own stat is compared with.
    virtual float Threshold(float opponentsStat) const { return opponentsStat * mComparePercent / 100; }
    // The comparison holds. What is done through `mAgainstOpponent` lasts until the target changes.
    virtual void Grant(CCharacter& subject, CCharacter& opponent) = 0;

    // "CompareDataField", "CompareType" and "ComparePercent".
    ParamReader& ReadComparison(ParamReader& in);

    engine::Ref<CCharacter> mSubject;
    VORN::EEntityDataFields mCompareField = VORN::EEntityDataFields::None;
    ECompareOperator mCompareType = ECompareOperator::None;
    BuffEffects mAgainstOpponent{*this};

private:
    void InstanceBuff() final { Last(mBuffTime, MinusOne::Over); }
    void UpdateBuff(float deltaTime) final;
    bool HoldsAgainst(const CCharacter& opponent) const;

    float mComparePercent = 0;
    engine::Ref<CCharacter> mOpponent;  // of the last comparison
};
