#pragma once

#include "battle/buffs/BuffEffects.h"
#include "battle/buffs/BuffTime.h"
#include "battle/rules/ParamReader.h"

namespace engine {
class Sprite;
}

// What a buff is built from.
struct BuffOrder {
    CCharacter& carrier;
    BuffType type;
    SharedParams values;
    bool isBack = false;  // the carrier had it before his fall, and has been revived
};

// Something that a character carries for a while. It takes one step of its life in each step of the battle:
// it reads its parameters, begins, rests for a step, is updated until it is told to stop, stops, and leaves.
//
// A type says what it reads and what it does. What it does through `mEffects` is undone for it, however it
// comes to stop. By itself a buff does nothing, and stays until it is removed.
class CBuffBase : public engine::Object {
public:
    using EBuffState = ::EBuffState;

    explicit CBuffBase(const BuffOrder& order);
    CBuffBase(const CBuffBase&) = delete;
    virtual ~CBuffBase();

    // For the buff manager: the step of its state.
    void Step(float deltaTime);
    // It stops with its next step, whatever its state.
    void Stop() { mBuffState = EBuffState::Stop; }

    uint16_t BuffID() const { return mBuffID; }
    ::BuffType BuffType() const { return mBuffType; }
    EBuffState BuffState() const { return mBuffState; }
    const Params& Values() const { return *mValues; }
    // The key at which it could not read on; empty when all was well. For checks of the content.
    const std::string& BadKey() const { return mBadKey; }
    // Who carries it.
    CCharacter& Character() const { return mCharacter; }
    // The same again, for the carrier's next life.
    BuffOrder OrderAgain() const { return {mCharacter, mBuffType, mValues, true}; }
    bool IsBack() const { return mIsBack; }
    bool IsSpent() const { return mIsSpent; }
    // Whom the parameter "Caster" names; may be none.
    CCharacter* Caster() const { return mCaster.Get(); }

protected:
    virtual void InitBuff(ParamReader& /*in*/) {}
    virtual void InstanceBuff() {}
    virtual void UpgradeBuff() {}
    virtual void UpdateBuff(float deltaTime) { CountDown(deltaTime); }
    // Once, before the effects are undone; also for a buff that has not begun, or not even read its keys.
    virtual void StopBuff() {}
    virtual void DestroyBuff() {}

    // For the types whose reading ends where "Caster" is missing.
    ParamReader& NeedCaster(ParamReader& in) { return in.Need("Caster", mCaster); }
    // Whether InstanceBuff has run.
    bool HasBegun() const { return mHasBegun; }
    // Gives it a duration, or a new one. 0 is for a buff that has done its one job.
    void Last(float seconds, MinusOne minusOne = MinusOne::Endless);
    // Lets its duration pass, if it has one. True when that stops it.
    bool CountDown(float deltaTime);
    // From now on the carrier's death stops it, or that of another.
    void StopOnDeath() { StopOnDeath(mCharacter); }
    void StopOnDeath(CCharacter& character);
    // A handler for any event that is to stop it.
    void OnStopBuff() { Stop(); }
    // Shows `mParticles` on the carrier until it stops.
    void PlayParticle() { mEffects.Particles(mCharacter, mParticles); }
    // For a StopBuff: takes `mParticles` off the carrier, where somebody else has shown them. Those of a buff
    // that has not begun stay: they are another's.
    void StopParticle();
    // Shows these on the carrier and leaves them there, to end by themselves.
    void FlashParticles(const ParticleList& particles) const;
    // For the types that tell of a bad key: logs it, and answers whether all was read.
    static bool CheckRead(const ParamReader& in, std::string_view className);

private:
    friend class BuffEffects;

    struct StatusIcon {
        engine::Ref<engine::Sprite> Sprite;
        int Count = 1;
    };

    static uint16_t NextID();
    void RunStep(float deltaTime);
    void AddIconStatus(CCharacter& target, VORN::EDebuff kind);
    void RemoveIconStatus(CCharacter& target, VORN::EDebuff kind);

    // All that most buffs need in most of their steps.
    EBuffState mBuffState = EBuffState::Init;
    std::optional<ZCore::ZTimer> mBuffTimer;
    MinusOne mMinusOne = MinusOne::Endless;

    CCharacter& mCharacter;
    engine::Ref<CCharacter> mCaster;
    SharedParams mValues;
    ::BuffType mBuffType;
    const bool mIsBack;
    uint16_t mBuffID = NextID();
    bool mHasBegun = false;
    bool mHasStopped = false;
    std::string mBadKey;
    std::map<VORN::EDebuff, StatusIcon> mIconStatus;
    std::vector<BuffEffects*> mAllEffects;  // before them, because each enters itself

protected:
    BuffEffects mEffects{*this};
    // The seconds that it is to last, for the types that read them and hand them to Last.
    float mBuffTime = 0;
    // From the parameter "particle", unless the type reads another into it.
    ParticleList mParticles;
    // It has done all that it does in a battle, so nobody has it back with a revival.
    bool mIsSpent = false;
};
