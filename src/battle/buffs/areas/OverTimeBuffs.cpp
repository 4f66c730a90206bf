/*
 * Buffs that act again and again for a set time: damage around a place, damage to the carrier,
 * healing, and a change of fury. InstanceBuff starts the clock with Last; UpdateBuff then gives
 * deltaTime to the countdown and to an Interval, and acts when the Interval ticks. The order of
 * those two calls differs between the classes and decides whether a tick in the very last update
 * still counts. AddOverTimeBuffs ties each class to its buff type.
 */
#include "battle/buffs/BuffArea.h"
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "match/CMatchManager.h"

using engine::Ref;

namespace {

// A whirl: strikes again and again around its carrier, or around the place where it began. A helpless carrier
// loses it.
class CBuff_ApplyDamageAOEByTime final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("Caster", mAttacker)
            .Need("BuffTime", mBuffTime)
            .Need("IntervalTime", mInterval.seconds)
            .Need("ParticleAOEs", mWhirl)
            .Need("Range", mBlast.reach.range)
            .Need("ScanMode", mBlast.reach.scanMode)
            .May("IsFollow", mIsFollow)
            .May("SoundStart", mSound);
        if (CheckRead(in, "CBuff_ApplyDamageAOEByTime")) mBlast.CalculateSilent(Values());
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime);
        // Kept even when the whirl follows its carrier, though only a whirl that stays behind
        // strikes around it.
        mStart = Character().GetPosition();
        if (mIsFollow) {
            mEffects.Particles(Character(), mWhirl);
        } else {
            mEffects.Wear(Character(), mWhirl);
        }
        mEffects.LoopSound(Character(), mSound);
    }

    // A helpless carrier ends the whirl before the tick is looked at, so no strike falls in that
    // update. The countdown comes last, so a tick that falls due in the final update still
    // strikes.
    void UpdateBuff(float deltaTime) override {
        if (IsHelpless(Character())) return Stop();
        // The blow counts as the caster's even though the circle lies around the carrier or the
        // starting place. Without a caster the interval still runs, but no blow falls.
        if (mInterval.Ticks(deltaTime) && mAttacker)
            mBlast.StrikeCircle(*mAttacker, mIsFollow ? Character().GetPosition() : mStart);
        CountDown(deltaTime);
    }

    void StopBuff() override { StopParticle(); }

    Ref<CCharacter> mAttacker;
    Interval mInterval;
    Blast mBlast{.reach = {.scanMode = VORN::EScanMode::AllEnemyAlive}};
    bool mIsFollow = false;
    engine::Vector3 mStart;
    ParticleList mWhirl;
    std::string mSound;
};

// The caster hits the carrier again and again, until the carrier becomes helpless.
class CBuff_ApplyDamageByTime final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("Caster", mAttacker).Need("BuffTime", mBuffTime).Need("IntervalTime", mInterval.seconds);
        if (CheckRead(in, "CBuff_ApplyDamageByTime"))
            CGameUtility::CalculateDamageByCaster(Values(), mHit, 0);
        // The repeated blows carry no hit sound of their own; this is cleared whether or not the
        // check above has passed.
        mHit.sound.clear();
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime);
    }

    // Here the countdown goes first, the other way round from the whirl: a tick that falls due in
    // the final update, or once the carrier is helpless, is dropped.
    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || IsHelpless(Character())) return Stop();
        if (mInterval.Ticks(deltaTime) && mAttacker) ApplyDamage();
    }

    void StopBuff() override { StopParticle(); }

    // The shake belongs to each tick, not to the start of the buff.
    void ApplyDamage() {
        CMatchManager::ShakeIntensity(mHit.shakeIntensity);
        CGameUtility::ApplyDamage(mAttacker.Get(), &Character(), mHit);
    }

    Ref<CCharacter> mAttacker;
    Interval mInterval;
    VORN::Hit mHit{.type = VORN::EHitType::AoeSkill};
};

// The caster heals the carrier again and again.
class CBuff_HealByTime final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("Caster", mHealer)
            .Need("IntervalTime", mInterval.seconds)
            .Need("Particle", mGlow);
        CGameUtility::CalculateHeal(Values(), mHeal, 0);
    }

    void InstanceBuff() override {
        StopOnDeath();
        // Duration and interval share the rule MinusOne::Over, which the other buffs here leave at
        // the default. Both places need to change together.
        Last(mBuffTime, MinusOne::Over);
        mEffects.Particles(Character(), mGlow);
    }

    // A heal due in the update in which the time runs out is not given. The healer is passed on
    // without a check, unlike the caster of the damage buffs, whose absence holds back the blow.
    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime)) return;
        if (mInterval.Ticks(deltaTime)) Character().ApplyHeal(mHealer.Get(), mHeal.value, true);
    }

    Ref<CCharacter> mHealer;
    Interval mInterval{0, MinusOne::Over};
    VORN::Heal mHeal;
    ParticleList mGlow;
};

// Changes the carrier's fury again and again: a negative amount drains it.
class CBuffPoisonFury final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        mParticles = ParticleList(in.Text("poisonparticle"));
        in.Need("intervaltime", mInterval.seconds)
            .May("udid", mSparkBearer)
            .Need("FuryLostPerSecond", mFuryPerTick)
            .May("poisonparticlehit", mSpark)
            .Need("poisontime", mBuffTime);
        CheckRead(in, "CBuffPoisonFury");
    }

    // Unlike the other buffs here, this one does not call StopOnDeath.
    void InstanceBuff() override {
        PlayParticle();
        Last(mBuffTime);
    }

    // The result of the countdown is not looked at, so a tick in the final update still changes
    // the fury.
    void UpdateBuff(float deltaTime) override {
        CountDown(deltaTime);
        if (!mInterval.Ticks(deltaTime)) return;
        if (mSparkBearer) CGameUtility::ShowParticlesOn(*mSparkBearer, mSpark, Caster());
        // The key speaks of a second, but the whole amount is applied at each tick: 10 with an
        // interval of 0.5 comes to 20 a second.
        Character().ReduceFury(mFuryPerTick);
    }

    Interval mInterval;
    float mFuryPerTick = 0;
    ParticleList mSpark;
    // Stands in when the optional "udid" is absent, so the spark is then shown on the carrier. The
    // fury changed is the carrier's in either case.
    Ref<CCharacter> mSparkBearer = &Character();
};

}  // namespace

void AddOverTimeBuffs(BuffTable& table) {
    table.Add<CBuff_ApplyDamageAOEByTime>(BuffType::Buff_ApplyDamageAOEByTime);
    table.Add<CBuff_ApplyDamageByTime>(BuffType::Buff_ApplyDamageByTime);
    table.Add<CBuff_HealByTime>(BuffType::Buff_HealByTime);
    table.Add<CBuffPoisonFury>(BuffType::PoisonFury);
}
