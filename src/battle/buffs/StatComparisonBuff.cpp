/*
 * Watches the subject's target and, when it changes, takes back what the last one brought and
 * compares the two characters' stats anew.
 */
#include "battle/buffs/StatComparisonBuff.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Attributes.h"

ParamReader& StatComparisonBuff::ReadComparison(ParamReader& in) {
    return in.Need("CompareDataField", mCompareField)
        .Need("CompareType", mCompareType)
        .Need("ComparePercent", mComparePercent);
}

void StatComparisonBuff::UpdateBuff(float deltaTime) {
    if (CountDown(deltaTime) || !mSubject) return;
    CCharacter* opponent = TargetOf(*mSubject);
    if (mOpponent == opponent) return;
    // Noted before the comparison and whatever its outcome, so one that fails is not repeated in
    // each step.
    mOpponent = opponent;
    mAgainstOpponent.Undo();
    if (opponent && HoldsAgainst(*opponent)) Grant(*mSubject, *opponent);
}

bool StatComparisonBuff::HoldsAgainst(const CCharacter& opponent) const {
    const std::optional<float> own = CGameUtility::ReadStat(*mSubject, mCompareField);
    const std::optional<float> theirs = CGameUtility::ReadStat(opponent, mCompareField);
    // By default, 50 percent of an opponent's 80 gives a threshold of 40. A stat that cannot be
    // read grants nothing.
    return own && theirs && Holds(*own, mCompareType, Threshold(*theirs));
}
