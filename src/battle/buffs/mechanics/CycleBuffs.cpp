/*
 * Runs two buffs that take their target through a repeating cycle of steps. UpdateBuff calls
 * UpdateStep, which carries out the current step and returns the one for the next update, so the
 * cycle moves on by one step at most each time. A step that leads into a wait sets the timer
 * first, and the waiting step only counts it down. What a phase does to characters is gathered in
 * BuffEffects groups, so that a single Undo takes it all back. When the target's OnEndPiece fires,
 * Reset puts the cycle back to its starting step.
 */
#include "battle/buffs/BuffArea.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "engine/Numbers.h"
#include "presentation/models/CGameUtility.Models.h"

using engine::Ref;
using VORN::EStatus;

namespace {

// Whenever the target has nothing to do, it takes root, gathers itself, bursts, burrows, and comes up again.
class CBuffBirdySpawning final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // The steps follow one another in this order, and Idle leads back to Active. The cycle starts
    // in Idle, so even the first round waits until the target is ready.
    enum class EStep : uint8_t { Active, Chaneling, ApplyDamage, Spawning, Sleeping, Respawn, Idle };

    void InitBuff(ParamReader& in) override {
        in.Skip<uint16_t>("Caster")
            .Need("Target", mHero)
            .Need("BuffTime", mBuffTime)
            .Need("ChannelingDuration", mChannelingDuration)
            .Need("SleepingDuration", mSleepingDuration);
        mBlast.reach.Read(in);
        for (const auto& [element, key] : FlatDamageKeys) in.May<uint16_t>(key, mBlast.hit.damage[element]);
        in.May("ShakeIntensity", mBlast.hit.shakeIntensity)
            .May("ParticleHit", mBlast.hit.particle)
            .May("ParticleAOE", mFlare)
            .May("ParticleSleeping", mMound)
            .May("ParticleChanneling", mGlow)
            .May("ParticleIntoSleeping", mDustGoingDown)
            .May("ParticleOutofSleeping", mDustComingUp)
            .May("SoundHit", mBlast.hit.sound)
            .May("SoundStart", mSound);
        mBlast.ReadFlags(in);
        CheckRead(in, "CBuffBirdySpawning");
    }

    void InstanceBuff() override {
        if (!mHero) return Stop();
        Last(mBuffTime);
        mEffects.On(mHero->OnEndPiece, &CBuffBirdySpawning::Reset);
    }

    void UpdateBuff(float deltaTime) override {
        // The step that comes due in the update in which the buff's time runs out is no longer
        // carried out.
        if (!CountDown(deltaTime)) mStep = UpdateStep(deltaTime);
    }

    // Each step answers the next one.
    EStep UpdateStep(float deltaTime) {
        using enum EStep;
        switch (mStep) {
            case Active: return StepActive();
            case Chaneling: return RunsOut(mWait, deltaTime, MinusOne::Over) ? ApplyDamage : Chaneling;
            case ApplyDamage: return StepApplyDamage();
            case Spawning: return StepSpawning();
            case Sleeping: return RunsOut(mWait, deltaTime, MinusOne::Over) ? Respawn : Sleeping;
            case Respawn: return StepRespawn();
            case Idle: break;
        }
        return IsInState(*mHero, "Ready") ? Active : Idle;
    }

    EStep StepActive() {
        mWait.SetCountDown(mChannelingDuration);
        // The tie is kept in mHold rather than with the channeling effects, so it lasts through
        // the burst and the sleep until StepRespawn or Reset.
        mHold.Status(*mHero, EStatus::Tie);
        mWhileChanneling.Particles(mHero->GetPosition(), mGlow);
        mWhileChanneling.Sound(CGameUtility::PlaySoundOn(*mHero, mSound));
        return EStep::Chaneling;
    }

    EStep StepApplyDamage() {
        mBlast.StrikeCircle(*mHero, mHero->GetPosition());
        CGameUtility::ShowParticlesAt(mHero->GetPosition(), mFlare, Caster());
        // Ends the glow and the sound only. The target stays tied.
        mWhileChanneling.Undo();
        return EStep::Spawning;
    }

    EStep StepSpawning() {
        CGameUtility::HideSkinMeshRenderer(mHero.Get(), true);
        // The way back into view hangs on mHold, so whichever undoes it, StepRespawn or Reset,
        // also shows the model again. Hiding it without this entry would leave it hidden after a
        // round that is broken off.
        mHold.AtEnd([this] { CGameUtility::HideSkinMeshRenderer(mHero.Get(), false); });
        mWait.SetCountDown(mSleepingDuration);
        mWhileSleeping.Particles(mHero->GetPosition(), mMound);
        CGameUtility::ShowParticlesAt(mHero->GetPosition(), mDustGoingDown, Caster());
        return EStep::Sleeping;
    }

    EStep StepRespawn() {
        mHold.Undo();
        mWhileSleeping.Undo();
        CGameUtility::ShowParticlesAt(mHero->GetPosition(), mDustComingUp, Caster());
        return EStep::Idle;
    }

    // Frees the target and shows it again if it was hidden. The timer needs no clearing, since
    // StepActive sets it anew before the next wait.
    void Reset() {
        mStep = EStep::Idle;
        mHold.Undo();
    }

    Ref<CCharacter> mHero;
    float mChannelingDuration = 0;
    float mSleepingDuration = 0;
    Blast mBlast;
    ParticleList mGlow, mFlare, mDustGoingDown, mMound, mDustComingUp;
    std::string mSound;

    EStep mStep = EStep::Idle;
    // One timer is enough, as the two waits never overlap: StepActive sets it for Chaneling,
    // StepSpawning for Sleeping.
    ZCore::ZTimer mWait;
    BuffEffects mHold{*this};  // tied, and later hidden as well
    BuffEffects mWhileChanneling{*this};
    BuffEffects mWhileSleeping{*this};
};

// The target watches over those around it: nobody can die. The first who is down to 1 health falls, is raised
// again, and then all are mortal until the reviver has rested. It cannot raise itself.
class CBuffDragonyRevival final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // The steps follow one another in this order, and CoolDown leads back to Active, where the
    // cycle also starts.
    enum class EStep : uint8_t { Active, TriggerRevival, Channeling, Revival, CoolDown };
    static constexpr uint16_t WatchedRange = 1000;  // whatever "Range" says
    static constexpr int StepsBetweenLooks = 10;

    static bool IsDown(const CCharacter& character) { return character.GetHealth() <= 1; }

    void InitBuff(ParamReader& in) override {
        in.Skip<uint16_t>("Caster")
            .Need("Target", mReviver)
            .Need("BuffTime", mBuffTime)
            .Need("CoolDown", mCoolDown)
            .Need("Channeling", mChanneling);
        mWatched.Read(in)
            .Need("HealthPercent", mShareOfHealth)
            .May("ParticleRevival", mRevivalGlow)
            .May("ParticleActive", mWatchGlow)
            .May("SoundHit", mRevivalSound)
            .May("SoundStart", mChannelSound);
        // Set after Read, so that this range wins over one from the parameters.
        mWatched.range = WatchedRange;
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime);
        if (mReviver) mEffects.On(mReviver->OnEndPiece, &CBuffDragonyRevival::Reset);
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || !mReviver) return;
        // An immortal reviver who is down ends the buff here, before the step below could choose
        // it as the one to be raised.
        if (mReviver->IsImmortal() && IsDown(*mReviver)) return Stop();
        mStep = UpdateStep(deltaTime);
    }

    // Each step answers the next one.
    EStep UpdateStep(float deltaTime) {
        using enum EStep;
        switch (mStep) {
            case Active: return StepActive();
            // The question also moves the counter between looks forward, so it must be asked once
            // per update and no more.
            case TriggerRevival: return IsTriggerRevival() ? StepHold() : TriggerRevival;
            case Channeling: return RunsOut(mWait, deltaTime, MinusOne::Over) ? Revival : Channeling;
            case Revival: return StepRevival();
            case CoolDown: break;
        }
        return RunsOut(mWait, deltaTime, MinusOne::Over) ? Active : CoolDown;
    }

    EStep StepActive() {
        // Immortality goes to those within reach at this moment. Whoever comes closer later gets
        // none from this buff until the next round.
        for (CCharacter* ward : mWatched.Scan(*mReviver, mReviver->GetPosition()))
            mCycle.Status(*ward, EStatus::Immortal);
        mEffects.Particles(mReviver->GetPosition(), mWatchGlow);
        return EStep::TriggerRevival;
    }

    bool IsTriggerRevival() {
        // The count runs 1, 2, up to 9 and then 0, and only at 0 is there a search, which spares
        // nine scans out of ten. Reset leaves the count as it is, so the first look after it may
        // come sooner than ten updates.
        mStepsSinceLook = (mStepsSinceLook + 1) % StepsBetweenLooks;
        if (mStepsSinceLook != 0) return false;
        mFallen = CGameUtility::FindTargetMinHealth(mReviver.Get(), mReviver->GetPosition(),
                                                    mWatched.scanMode, mWatched.range);
        // Looking at the one with the least health is enough: if that one is above 1, nobody found
        // is down. The choice stays in mFallen for StepHold and StepRevival.
        return mFallen && IsDown(*mFallen);
    }

    EStep StepHold() {
        mWait.SetCountDown(mChanneling);
        // Poses, ties, silence and sound join the immortality in mCycle, so that they end together
        // with it.
        mCycle.Pose(*mFallen, VORN::EAnimState::Die);
        mCycle.Pose(*mReviver, VORN::EAnimState::PassiveSkill_2);
        mCycle.Status(*mFallen, EStatus::Tie);
        mCycle.Status(*mReviver, EStatus::Tie);
        mCycle.Status(*mFallen, EStatus::Silent);
        mCycle.Sound(CGameUtility::PlaySoundOn(*mReviver, mChannelSound));
        return EStep::Channeling;
    }

    EStep StepRevival() {
        mWait.SetCountDown(mCoolDown);
        // This ends what holds the two and also everybody's immortality, which is given out again
        // only when Active comes round after the cool-down.
        mCycle.Undo();
        mEffects.Particles(mReviver->GetPosition(), mRevivalGlow);
        CGameUtility::PlaySoundAt(mFallen->GetPosition(), mRevivalSound);
        // Despite its key, "HealthPercent" works as a factor: 0.25 of a full health of 3001 is
        // 750.25, and the fraction is dropped, so 750 is healed. A full health that can't be read
        // counts as 0.
        const int fullHealth = mFallen->GetPropertyValue(VORN::EEntityDataFields::HP).To<int>().value_or(0);
        mFallen->ApplyHeal(mReviver.Get(), engine::Truncate(static_cast<float>(fullHealth) * mShareOfHealth),
                           true);
        return EStep::CoolDown;
    }

    // Also cuts a cool-down short, since Active doesn't look at the timer. The wards that are then
    // in reach become immortal at the next step.
    void Reset() {
        mStep = EStep::Active;
        mCycle.Undo();
    }

    Ref<CCharacter> mReviver;
    float mCoolDown = 0;
    float mChanneling = 0;
    Reach mWatched;
    float mShareOfHealth = 0;
    ParticleList mWatchGlow, mRevivalGlow;
    std::string mChannelSound, mRevivalSound;

    EStep mStep = EStep::Active;
    ZCore::ZTimer mWait;
    int mStepsSinceLook = 0;
    Ref<CCharacter> mFallen;
    BuffEffects mCycle{*this};  // everybody's immortality, and what holds the two during a revival
};

}  // namespace

void AddCycleBuffs(BuffTable& table) {
    table.Add<CBuffBirdySpawning>(BuffType::BirdySpawning);
    table.Add<CBuffDragonyRevival>(BuffType::DragonyRevival);
}
