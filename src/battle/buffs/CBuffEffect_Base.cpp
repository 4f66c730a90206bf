/*
 * Decides by one draw whether a buff takes hold, with a chance that shifts with the carrier's
 * level and is kept between two limits.
 */
#include "battle/buffs/CBuffEffect_Base.h"

#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Random.h"
#include "engine/Numbers.h"

void CBuffEffect_Base::InitBuff(ParamReader& in) { ReadChance(in).Resume(); }

ParamReader& CBuffEffect_Base::ReadChance(ParamReader& in) {
    return in.Need("SkillLevel", mSkillLevel)
        .May("Chance", mChance)
        .May("MinChance", mMinChance)
        .May("MaxChance", mMaxChance)
        .May("LevelOffset", mLevelOffset)
        .May("BonusChanceByOffset", mBonusChanceByOffset);
}

bool CBuffEffect_Base::CanActive() const { return CanActiveAgainst(Character().GetLevel()); }

bool CBuffEffect_Base::CanActiveAgainst(int level) const {
    if (mLevelOffset == 0) return false;
    // With a skill level of 10, an offset of 5 and a bonus of -10, a level of 23 gives 13 / 5 = 2
    // steps and turns a chance of 100 into 80. Levels below the skill's count as 0 steps.
    const int64_t steps = (int64_t{level} - mSkillLevel) / mLevelOffset;
    const int chance = engine::Saturate<int>(mChance + std::max<int64_t>(steps, 0) * mBonusChanceByOffset);
    return CGameUtility::LogicalRandomChance(chance < mMinChance ? mMinChance : std::min(chance, mMaxChance));
}

bool CBuffEffect_Base::TakeHold() {
    StopOnDeath();
    if (!CanActive()) {
        Stop();
        return false;
    }
    Last(mBuffTime);
    return true;
}
