/*
 * Buffs that turn a place into a zone which hurts or heals at each tick. InitBuff or InstanceBuff
 * settles the place, and each tick searches the zone afresh, so those who walk in are reached and
 * those who leave are not. The damaging ground and the healing circle stay where they began, while
 * poison moves with its carrier. Two of the classes serve two buff types each, told apart by a
 * Kind that AddZoneBuffs passes along with the type.
 */
#include "battle/buffs/BuffArea.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "battle/rules/Ground.h"

using engine::Ref;
using engine::Vector3;

namespace {

// Ground that hurts: a circle around the place where the caster stood, or a band that starts there.
class CBuffDurationApplyDamageAOE final : public CBuffBase {
public:
    struct Kind {
        const char* name;
        bool isBand = false;
    };

    CBuffDurationApplyDamageAOE(const BuffOrder& order, Kind kind) : CBuffBase(order), mKind(kind) {}

private:
    void InitBuff(ParamReader& in) override {
        in.Need("intervaltime", mInterval.seconds).Need("bufftime", mBuffTime).Need("Caster", mAttacker);
        mBlast.ReadFlatDamage(in);
        mBlast.reach.Read(in);
        // Only the band has a width, so it is asked for in that kind alone and at this place among
        // the keys.
        if (mKind.isBand) in.Need("Width", mHalfWidth);
        in.May("ParticleAOE", mFlare)
            .May("ParticleHit", mBlast.hit.particle)
            .May("ShakeIntensity", mBlast.hit.shakeIntensity)
            .May("AngleOffset", mAngleOffset);
        mBlast.ReadFlags(in);
        CheckRead(in, mKind.name);
    }

    // Place and direction are taken once, so the zone stays put when the caster later walks off or
    // turns. The Stop here is what lets ApplyDamage use the caster without asking again.
    void InstanceBuff() override {
        if (!mAttacker) return Stop();
        StopOnDeath();
        Last(mBuffTime);
        mPlace = mAttacker->GetPosition();
        mDirection = Turned(FacingOf(*mAttacker), mAngleOffset);
    }

    // A tick that falls due in the update in which the time runs out no longer strikes; the
    // healing circle and the poison below do it the other way round.
    void UpdateBuff(float deltaTime) override {
        if (!CountDown(deltaTime) && mInterval.Ticks(deltaTime)) ApplyDamage();
    }

    void ApplyDamage() {
        if (mKind.isBand) {
            mBlast.StrikeBand(*mAttacker, mPlace, mDirection, mHalfWidth);
        } else {
            mBlast.StrikeCircle(*mAttacker, mPlace);
        }
        // Shown once per tick at the starting place, for the band as well, and whether or not
        // anybody was hit.
        CGameUtility::ShowParticlesAt(mPlace, mFlare, Caster());
    }

    const Kind mKind;
    Ref<CCharacter> mAttacker;
    Interval mInterval;
    Blast mBlast;
    uint16_t mHalfWidth = 0;
    uint16_t mAngleOffset = 0;  // of the band from where the caster looks
    Vector3 mPlace;
    Vector3 mDirection;
    ParticleList mFlare;
};

// Ground that heals: a circle around the place where the target stood. It outlasts its carrier.
class CBuffDurationApplyHealHPAOE final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // The target serves only to find the place and is not kept, so its later moves or death don't
    // shift the circle. The place is taken while reading, before the buff begins. Without healer
    // or target the buff stops here, and Heal relies on that.
    void InitBuff(ParamReader& in) override {
        Ref<CCharacter> target;
        in.Need("intervaltime", mInterval.seconds)
            .Need("bufftime", mBuffTime)
            .Need("Caster", mHealer)
            .Need("Target", target)
            .Need("HealHP", mHealHP);
        mReach.Read(in).May("ParticleAOE", mFlare).May("ParticleHeal", mSparkle);
        CheckRead(in, "CBuffDurationApplyHealHPAOE");
        if (!mHealer || !target) return Stop();
        mPlace = target->GetPosition();
    }

    void InstanceBuff() override { Last(mBuffTime); }

    // The tick comes before the countdown, so a heal due in the final update is still given.
    void UpdateBuff(float deltaTime) override {
        if (mInterval.Ticks(deltaTime)) Heal();
        CountDown(deltaTime);
    }

    void Heal() {
        for (CCharacter* patient : mReach.Scan(*mHealer, mPlace)) {
            // The amount is not shared out: with "HealHP" at 50, three patients are given 50 each.
            patient->ApplyHeal(mHealer.Get(), mHealHP, true);
            CGameUtility::SpawnParticles(*patient, mSparkle, Caster());
        }
        CGameUtility::ShowParticlesAt(mPlace, mFlare, Caster());
    }

    Ref<CCharacter> mHealer;
    Interval mInterval;
    uint16_t mHealHP = 0;
    Reach mReach;
    Vector3 mPlace;
    ParticleList mFlare;
    ParticleList mSparkle;
};

// Poison around the carrier, wherever it goes. It is seen as a cloud that follows the carrier, or as a pool
// that stays where the target stood.
class CBuffPoisonAOE final : public CBuffBase {
public:
    // The two types spell the key of the target differently, "Target" and "target", so the key is
    // part of the Kind.
    struct Kind {
        const char* name;
        const char* targetKey;
        bool isCloud = false;
    };

    CBuffPoisonAOE(const BuffOrder& order, Kind kind) : CBuffBase(order), mKind(kind) {}

private:
    void InitBuff(ParamReader& in) override {
        Ref<CCharacter> target;
        in.Need("intervaltime", mInterval.seconds);
        mBlast.reach.Read(in);
        mBlast.ReadFlatDamage(in)
            .May("poisonaoeparticlehit", mBlast.hit.particle)
            .May("poisonaoeparticle", mZone)
            .May("ShakeIntensity", mBlast.hit.shakeIntensity);
        mBlast.ReadFlags(in).Need(mKind.targetKey, target).Need("poisonaoetime", mBuffTime);
        CheckRead(in, mKind.name);
        // Both kinds need a target, though only the pool makes use of its place afterwards.
        if (!target) return Stop();
        mPool = target->GetPosition();
    }

    void InstanceBuff() override {
        // Puts the first dose off by one interval, so the poison doesn't strike the moment it
        // appears. It has to come after InitBuff, which reads the interval.
        mInterval.PutOff(mInterval.seconds);
        Last(mBuffTime);
        if (mKind.isCloud) {
            mEffects.Wear(Character(), mZone);
        } else {
            mEffects.Particles(mPool, mZone);
        }
    }

    // As with the healing circle, a dose due in the final update is still dealt before the time
    // runs out.
    void UpdateBuff(float deltaTime) override {
        if (mInterval.Ticks(deltaTime)) Poison();
        CountDown(deltaTime);
    }

    // The damage falls around the carrier in both kinds, and the carrier counts as the striker.
    // The particles are placed around the pool in the other kind than the cloud, so the two
    // circles part once the carrier walks away. They come before the strike, so the blow can't yet
    // have changed who is found for them.
    void Poison() {
        const Vector3 here = Character().GetPosition();
        CGameUtility::SpawnParticleAOE(&Character(), mKind.isCloud ? here : mPool, mBlast.reach.range,
                                       mBlast.reach.scanMode, mBlast.hit.particle);
        mBlast.StrikeCircle(Character(), here);
    }

    const Kind mKind;
    Interval mInterval;
    Blast mBlast;
    Vector3 mPool;
    ParticleList mZone;
};

}  // namespace

// A new kind of ground or poison needs only another Add with its own Kind, as long as the keys
// keep the order that InitBuff reads.
void AddZoneBuffs(BuffTable& table) {
    using Ground = CBuffDurationApplyDamageAOE;
    table.Add<Ground>(BuffType::DurationApplyDamageAOE, Ground::Kind{"CBuffDurationApplyDamageAOE"});
    table.Add<Ground>(BuffType::DurationApplyDamageAOEWithStraight,
                      Ground::Kind{.name = "CBuffDurationApplyDamageAOEWithStraight", .isBand = true});
    table.Add<CBuffDurationApplyHealHPAOE>(BuffType::DurationApplyHealHPAOE);

    using Poison = CBuffPoisonAOE;
    table.Add<Poison>(BuffType::PoisonAOEType1,
                      Poison::Kind{.name = "CBuffPoisonAOEType1", .targetKey = "Target"});
    table.Add<Poison>(BuffType::PoisonAOEType2,
                      Poison::Kind{.name = "CBuffPoisonAOEType2", .targetKey = "target", .isCloud = true});
}
