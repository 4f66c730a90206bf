#pragma once

#include "battle/buffs/CBuffBase.h"

// The base of buffs that their carrier may shrug off. The chance changes with every few levels by which the
// carrier stands above the skill.
class CBuffEffect_Base : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

protected:
    // Reads the keys of the chance. A type calls it first and then reads its own, whatever became of these.
    void InitBuff(ParamReader& in) override;

    // The same keys, where a bad one is to end the reading.
    ParamReader& ReadChance(ParamReader& in);

    // One draw, unless "LevelOffset" is 0, which always fails. The level is the carrier's, or this one.
    bool CanActive() const;
    bool CanActiveAgainst(int level) const;
    // How such a buff begins: it stops with its carrier's death, and lasts `mBuffTime` when the draw goes
    // well. Otherwise it stops at once, and the answer is false.
    bool TakeHold();
    // On the carrier until the buff stops. They leave then even when another buff shows them too.
    void SpawnParticle(const ParticleList& particles) {
        mEffects.Particles(Character(), particles, BuffEffects::Leaving::AtOnce);
    }

    int mSkillLevel = 0;

private:
    int mChance = 100;
    int mMinChance = 30;
    int mMaxChance = 100;
    int mLevelOffset = 5;
    int mBonusChanceByOffset = 0;
};
