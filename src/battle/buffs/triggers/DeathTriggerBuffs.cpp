#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "battle/skills/SubSkills.h"

using VORN::EScanMode;

namespace {

// The carrier casts sub-skills on itself for each other one of a side who dies. It listens for three steps
// only, whatever its time: long enough for the blow that it comes with.
class CBuffActiveSkillWhenOthersDie final : public CBuffBase {
public:
    CBuffActiveSkillWhenOthersDie(const BuffOrder& order, EScanMode side) : CBuffBase(order), mSide(side) {}

private:
    void InitBuff(ParamReader& in) override { in.Skip<float>("BuffTime").Need("SubSkillIDs", mSubSkills); }

    void InstanceBuff() override {
        PlayParticle();
        for (CCharacter* other : ScanAround(Character(), mSide)) {
            if (other != &Character()) mEffects.On(other->OnKilled, &CBuffActiveSkillWhenOthersDie::OnDeath);
        }
        Last(0);
    }

    void OnDeath() { mSubSkills.Cast(Character(), &Character()); }

    const EScanMode mSide;
    SubSkills mSubSkills;
};

// Rewards its carrier for killing one character in time. It ends with that one, whoever kills it.
class Bounty : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

protected:
    void InstanceBuff() override {
        Last(mBuffTime);
        if (mQuarry) mEffects.On(mQuarry->OnKilled, &Bounty::OnKilled);
    }
    virtual void Reward() = 0;

    engine::Ref<CCharacter> mQuarry;

private:
    void OnKilled(CCharacter* killer) {
        if (killer == &Character()) Reward();
        Stop();
    }
};

// The reward: it casts the skill of one of its slots.
class CBuffResetSkillWhenTargetDie final : public Bounty {
public:
    using Bounty::Bounty;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("skillindex", mSkillIndex).Need("targetudid", mQuarry).Need("bufftime", mBuffTime);
        if (!CheckRead(in, "CBuffResetSkillWhenTargetDie")) Stop();
    }

    void InstanceBuff() override {
        PlayParticle();
        Bounty::InstanceBuff();
    }

    void Reward() override { Character().ActiveSkillIndex(mSkillIndex); }

    int mSkillIndex = 0;
};

// The reward: its very next swing is a cast.
class CBuffResetAutoCastWhenTargetDie final : public Bounty {
public:
    using Bounty::Bounty;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("Particle", mCue)
            .Need("TriggerTarget", mQuarry)
            .Need<ByName>("AutoCastType", mAutoCastType)
            .Need("AnimState", mAnimState);
    }

    void Reward() override {
        Character().AutoCastComponent()->AddTopAutoCastItem(mAutoCastType, mAnimState, mCue);
    }

    VORN::EAutoCastType mAutoCastType = VORN::EAutoCastType::Skill;
    int mAnimState = 0;
    std::string mCue;
};

}  // namespace

void AddDeathTriggerBuffs(BuffTable& table) {
    table.Add<CBuffActiveSkillWhenOthersDie>(BuffType::ActiveSkillWhenAllyDie, EScanMode::AllAlliance);
    table.Add<CBuffActiveSkillWhenOthersDie>(BuffType::ActiveSkillWhenEnemyDie, EScanMode::AllEnemy);
    table.Add<CBuffResetSkillWhenTargetDie>(BuffType::ResetSkillWhenTargetDie);
    table.Add<CBuffResetAutoCastWhenTargetDie>(BuffType::ResetAutoCastWhenTargetDie);
}
