/*
 * Switches one stat change on and off as the condition supplied by a derived type comes and goes.
 * InstanceBuff registers a modifier that starts at 0, and UpdateBuff then sets or clears its
 * amount when a due check finds the condition different from the last known state. A derived
 * InstanceBuff that lets the buff go on has to call this one, because UpdateBuff dereferences the
 * modifier made here.
 */
#include "battle/buffs/stats/ConditionalStatBuff.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Attributes.h"

using VORN::EEntityDataFields;

ParamReader& ConditionalStatBuff::ReadChange(ParamReader& in) {
    return in.Need("BuffTime", mBuffTime)
        .Need<int>("DataField", mDataField)
        .Need(mRules.unit == StatUnit::Points ? "ModifyValue" : "ModifyPercent", mAmount);
}

void ConditionalStatBuff::InstanceBuff() {
    StopOnDeath();
    Last(mBuffTime, mRules.minusOne);
    if (mRules.glowsThroughout) mEffects.Particles(Character(), mGlow, mRules.glowLeaves);
    mModifier = mEffects.Modify(Character(), ChangedStat(), mRules.unit, 0, mRules.health);
}

void ConditionalStatBuff::UpdateBuff(float deltaTime) {
    if (CountDown(deltaTime)) return;
    const bool canChangeStat = bool(*mModifier);
    // Ticks comes before ConditionHolds, so the condition is worked out only in steps where a
    // check is due.
    if (!canChangeStat || !mChecks.Ticks(deltaTime) || ConditionHolds() == mIsOn) return;
    if (mIsOn) {
        DeactiveModifier();
    } else {
        ActiveModifier();
    }
}

EEntityDataFields ConditionalStatBuff::ChangedStat() const {
    const bool isByElement = mRules.byElement == ByElement::All || (mRules.byElement == ByElement::Damage &&
                                                                    mDataField == EEntityDataFields::Damage);
    return isByElement ? CGameUtility::ConverDataField(mDataField, Character().GetElement()) : mDataField;
}

void ConditionalStatBuff::ActiveModifier() {
    mIsOn = true;
    mModifier->Set(mAmount);
    if (!mRules.glowsThroughout) mWhileOn.Particles(Character(), mGlow, mRules.glowLeaves);
}

void ConditionalStatBuff::DeactiveModifier() {
    mIsOn = false;
    mModifier->Set(0);
    mIsSpent = !mRules.comesBack;
    if (mIsSpent) mModifier->Remove();
    mWhileOn.Undo();
}
