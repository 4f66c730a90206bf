/*
 * Deals damage in circles while a channel lasts or when it breaks. Two of the classes act on the
 * ticks of an Interval, one at a fixed or moving place, the other at a newly drawn character. The
 * third does no damage of its own while its wind-up goes well, and blasts only when that is broken
 * off. In each, InitBuff fills a Blast, and the later steps choose where it goes off.
 */
#include "battle/buffs/BuffArea.h"
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "battle/skills/SubSkills.h"
#include "engine/Numbers.h"

using engine::Ref;
using engine::Vector3;

namespace {

// Hail on the target, or on the place where it stood, until the caster dies, walks or is silenced.
class CBuffChannelingApplyDamageAOE final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("intervaltime", mInterval.seconds)
            .Need("bufftime", mBuffTime)
            .Need("Caster", mChanneller)
            .Need("Target", mTarget);
        mBlast.ReadFlatDamage(in);
        mBlast.reach.Read(in)
            .May<uint16_t>("IsFollow", mIsFollow)
            .May("ParticleAOE", mHail)
            .May("ParticleHit", mBlast.hit.particle)
            .May("soundstart", mSound)
            .May("soundhit", mBlast.hit.sound)
            .May("ShakeIntensity", mBlast.hit.shakeIntensity);
        mBlast.ReadFlags(in);
        CheckRead(in, "CBuffChannelingApplyDamageAOE");
        if (!mChanneller || !mTarget) return Stop();
        // Taken once, so hail that does not follow keeps falling here after the target has moved.
        // The check above has to come first, because a missing target has no position.
        mPlace = mTarget->GetPosition();
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        mEffects.Sound(CGameUtility::PlaySoundOn(*mChanneller, mSound));
        // mIsFollow chooses here where the hail is seen, and in UpdateBuff where it strikes. Both
        // must choose alike, or the damage falls beside the picture.
        if (mIsFollow) {
            mEffects.Wear(*mTarget, mHail);
        } else {
            mEffects.Particles(mPlace, mHail);
        }
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || IsBroken()) return Stop();
        if (mInterval.Ticks(deltaTime))
            mBlast.StrikeCircle(*mChanneller, mIsFollow ? mTarget->GetPosition() : mPlace);
    }

    bool IsBroken() const {
        return !mChanneller->IsAlive() || IsWalking(*mChanneller) || mChanneller->IsSilent();
    }

    Ref<CCharacter> mChanneller;
    Ref<CCharacter> mTarget;
    Interval mInterval;
    Blast mBlast;
    bool mIsFollow = false;
    Vector3 mPlace;
    ParticleList mHail;
    std::string mSound;
};

// The caster winds up a sub-skill. When a stun, sleep, a walk or the carrier's death breaks that off, as much
// of a blast goes off as was wound up; silence and the caster's death smother it.
class CBuffChannelingApplyDamageAOERadiusOrActiveSkill final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("Caster", mChanneller).Need("BuffTime", mBuffTime);
        mBlast.reach.Read(in)
            .Need("MinPercentOfDamage", mPercentAtEdge)
            .Need("SubSkill", mSubSkill)
            .May("ParticleAOE", mFlare)
            .May("ParticleChanneling", mGlow);
        mBlast.CalculateSilent(Values());
    }

    void InstanceBuff() override {
        FlashParticles(mParticles);
        if (!mChanneller) return Stop();
        // A timer of its own instead of Last, because ApplyDamageAOERadius reads from it how far
        // the wind-up has come.
        mWindUp.SetCountDown(mBuffTime);
        mEffects.Wear(Character(), mGlow, BuffEffects::Fading::No);
        mEffects.On(Character().OnKilled,
                    &CBuffChannelingApplyDamageAOERadiusOrActiveSkill::OnCharacterKilled);
    }

    void UpdateBuff(float deltaTime) override {
        // The order decides when several things happen at once. A finished wind-up is cast even if
        // the caster has just been stunned, and silence or death wins over a stun, so a caster
        // both silenced and stunned sets off no blast.
        if (RunsOut(mWindUp, deltaTime, MinusOne::Endless)) {
            Stop();
            mSubSkill.Cast(*mChanneller, nullptr);
        } else if (mChanneller->IsSilent() || !mChanneller->IsAlive()) {
            Stop();
        } else if (mChanneller->IsStun() || mChanneller->IsSleep() || IsWalking(*mChanneller)) {
            ApplyDamageAOERadius();
        }
    }

    void OnCharacterKilled() {
        if (BuffState() != EBuffState::Stop) ApplyDamageAOERadius();
    }

    void ApplyDamageAOERadius() {
        // Stopping first keeps the blast single: if it kills the carrier, OnCharacterKilled finds
        // the buff stopped. A second run would also scale the damage again, since it is changed in
        // place.
        Stop();
        FlashParticles(mFlare);
        // With GetPercent at 0.5, a damage of 75 becomes 37.5 and is cut to 37.
        for (int& damage : mBlast.hit.damage)
            damage = engine::Truncate(static_cast<float>(damage) * mWindUp.GetPercent());
        mBlast.StrikeFadingCircle(*mChanneller, mChanneller->GetPosition(), mPercentAtEdge);
    }

    Ref<CCharacter> mChanneller;
    ZCore::ZTimer mWindUp;
    Blast mBlast;
    uint16_t mPercentAtEdge = 0;
    OneSubSkill<'|'> mSubSkill;
    ParticleList mFlare;
    ParticleList mGlow;
};

// Bombs, each on a drawn character near the place where the target stood, until the caster dies or becomes
// helpless.
class CBuffChannelingApplyDamageAOERandomWithAOE final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("IntervalTime", mInterval.seconds)
            .Need("BuffTime", mBuffTime)
            .Need("Caster", mChanneller)
            .Need("Target", mTarget);
        mAim.Read(in).Need("RangeToApplyDamage", mBomb.reach.range).May("ParticleAOE", mCrater);
        // The bomb reads no scan mode of its own, so it looks for the same kind of characters that
        // mAim draws from. The copy must come after mAim.Read.
        mBomb.reach.scanMode = mAim.scanMode;
        mBomb.CalculateSilent(Values());
    }

    void InstanceBuff() override {
        if (!mChanneller || !mTarget) return Stop();
        Last(mBuffTime);
        mPlace = mTarget->GetPosition();
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || !mChanneller->IsAlive() || IsHelpless(*mChanneller)) return Stop();
        if (mInterval.Ticks(deltaTime)) ApplyDamage();
    }

    void ApplyDamage() {
        const CCharacter* victim = mAim.PickOne(*mChanneller, mPlace);
        // Nobody near the place means no bomb on this tick; the channel goes on and draws again on
        // the next.
        if (!victim) return;
        mBomb.StrikeCircle(*mChanneller, victim->GetPosition());
        mEffects.Particles(victim->GetPosition(), mCrater);
    }

    Ref<CCharacter> mChanneller;
    Ref<CCharacter> mTarget;
    Interval mInterval;
    // mAim finds the victim around mPlace, while mBomb.reach is the circle around that victim, so
    // a bomb can hit characters who stand outside the range of mAim.
    Reach mAim;
    Blast mBomb;
    Vector3 mPlace;
    ParticleList mCrater;
};

}  // namespace

void AddChannelledDamageBuffs(BuffTable& table) {
    table.Add<CBuffChannelingApplyDamageAOE>(BuffType::ChannelingApplyDamageAOE);
    table.Add<CBuffChannelingApplyDamageAOERadiusOrActiveSkill>(
        BuffType::ChannelingApplyDamageAOERadiusOrActiveSkill);
    table.Add<CBuffChannelingApplyDamageAOERandomWithAOE>(BuffType::ChannelingApplyDamageAOERandomWithAOE);
}
