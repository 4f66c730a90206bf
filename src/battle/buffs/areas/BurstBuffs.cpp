/*
 * Buffs that deal their damage in a burst: on a normal attack, at once when they begin, when they
 * end, or when a fuse runs out. InitBuff reads the parameters and works out the damage, and later
 * steps build on those figures. InstanceBuff starts the clock or strikes straight away; UpdateBuff
 * or StopBuff delivers what was held back. AddBurstBuffs ties the classes to their buff types, one
 * of them to two types that differ only in their Kind.
 */
#include "battle/buffs/BuffArea.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "core/CGameUtility.Random.h"
#include "engine/Numbers.h"
#include "match/CMatchManager.h"

using engine::Ref;
using engine::Vector3;

namespace {

// By chance, a normal attack of the carrier sets off a burst around whomever the target is fighting.
class CBuffApplyDamageAOEByNormalAttack final : public CBuffBase {
public:
    // What sets the two registered types apart: the name for CheckRead, the counter that is
    // watched, and whether a shake is read.
    struct Kind {
        const char* name;
        VORN::ECharacterStaticalField moment;  // when the attack is let go, or when it arrives
        bool readsShake = false;
    };

    CBuffApplyDamageAOEByNormalAttack(const BuffOrder& order, Kind kind) : CBuffBase(order), mKind(kind) {}

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime).Need("ChancePercent", mChance);
        mBlast.reach.Read(in).Need("Caster", mAttacker).Need("Target", mTarget);
        if (mKind.readsShake) in.May("ShakeIntensity", mBlast.hit.shakeIntensity);
        in.May("ParticleAOE", mFlare).May("Soundstart", mSound);
        if (CheckRead(in, mKind.name)) mBlast.Calculate(Values());
    }

    void InstanceBuff() override { Last(mBuffTime); }

    // The countdown comes first, so an attack noticed in the update in which the time runs out no
    // longer sets off a burst.
    void UpdateBuff(float deltaTime) override {
        if (!CountDown(deltaTime) && mAttacker && mTarget) UpdateOnAttack();
    }

    // The chance is drawn at most once per update, and only when the watched counter has changed.
    // A draw that succeeds is still lost when the target is fighting nobody, since there is no
    // centre for the burst.
    void UpdateOnAttack() {
        if (!Character().StatisticalComponent()->HasChange(mKind.moment)) return;
        if (!CGameUtility::LogicalRandomChance(mChance)) return;
        if (const CEntity* victim = mTarget->GetTargetEntity()) Burst(victim->GetPosition());
    }

    // The circle is struck in the attacker's name but lies around the given centre; the sound
    // comes from where the attacker stands. Forget has to come before the new sound and particles
    // are added, so that mLatestBurst holds those of one burst only.
    void Burst(Vector3 centre) {
        mBlast.StrikeCircle(*mAttacker, centre);
        mLatestBurst.Forget();
        mLatestBurst.Sound(CGameUtility::PlayOwnSoundAt(mAttacker->GetPosition(), mSound, *mAttacker));
        mLatestBurst.Particles(centre, mFlare);
    }

    const Kind mKind;
    Ref<CCharacter> mAttacker;
    Ref<CCharacter> mTarget;
    int mChance = 0;
    Blast mBlast;
    ParticleList mFlare;
    std::string mSound;
    BuffEffects mLatestBurst{*this};
};

// One blow at the carrier, with a bonus for each percent of health that the caster has lost. Afterwards the
// buff idles, so that its sound can play to the end.
class CBuffApplyDamageWithHPPercentLost final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("Caster", mAttacker).May("Soundstart", mSound);
        CGameUtility::CalculateDamageByCaster(Values(), mHit, 0);
        CGameUtility::CalculateBonusDamage(Values(), mBonusPerPercent);
    }

    // The bonus is added to the blow here and not in InitBuff, because it depends on the caster's
    // health at the moment of striking.
    void InstanceBuff() override {
        if (!mAttacker) return;
        CMatchManager::ShakeIntensity(mHit.shakeIntensity);
        AddDamage(mHit.damage, Bonus());
        CGameUtility::ApplyDamage(mAttacker.Get(), &Character(), mHit);
        mEffects.Sound(CGameUtility::PlaySoundAt(mAttacker->GetPosition(), mSound));
    }

    // GetHealthPercentage is used as a share of 1: at 0.35 the caster has lost 65 percent, and 4
    // damage per percent becomes a bonus of 260. The product is taken in 64 bits and then
    // saturated, so a large one can't wrap round, and a negative one becomes 0 instead of
    // weakening the blow.
    VORN::ElementDamages Bonus() const {
        const int64_t percentLost = engine::Round(100 - 100 * mAttacker->GetHealthPercentage());
        VORN::ElementDamages bonus = mBonusPerPercent;
        for (int& damage : bonus) damage = std::max(engine::Saturate<int>(percentLost * damage), 0);
        return bonus;
    }

    Ref<CCharacter> mAttacker;
    VORN::Hit mHit;
    VORN::ElementDamages mBonusPerPercent;
    std::string mSound;
};

// Every hit of the carrier on the caster adds a stack. However the buff ends, the caster pays them all back.
class CBuffStackDamageToBoom final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("Caster", mAvenger)
            .Need("BuffTime", mBuffTime)
            .May("ParticleSignal", mMark)
            .May("ParticleBoom", mBoom);
        CGameUtility::CalculateDamageByCaster(Values(), mPayback, 0);
        // The reckoned damage becomes the size of one stack, and the payback starts out empty.
        // With 40 per stack, three hits make a payback of 120.
        mOneStack = std::exchange(mPayback.damage, {});
        mPayback.sound.clear();
    }

    void InstanceBuff() override {
        FlashParticles(mParticles);
        Last(mBuffTime);
        mEffects.On(Character().OnPosAttack, &CBuffStackDamageToBoom::OnPosAttack);
        mEffects.Wear(Character(), mMark);
    }

    // A buff that is stopped before it has begun shows no boom and strikes no blow. Otherwise the
    // payback is dealt here, whether the time ran out or the buff was taken away early.
    void StopBuff() override {
        if (!HasBegun()) return;
        mEffects.Undo();
        CGameUtility::ShowParticlesOn(Character(), mBoom, Caster());
        if (mAvenger) CGameUtility::ApplyDamage(mAvenger.Get(), &Character(), mPayback);
    }

    // Without a caster the comparison fails for any victim, so no stack is added.
    void OnPosAttack(CCharacter& victim, VORN::EHitType) {
        if (mAvenger == &victim) AddDamage(mPayback.damage, mOneStack);
    }

    Ref<CCharacter> mAvenger;
    VORN::ElementDamages mOneStack;
    VORN::Hit mPayback{.type = VORN::EHitType::Normal};
    ParticleList mMark;
    ParticleList mBoom;
};

// A fuse: when it has burnt down, the carrier strikes all around it and dies. Removing the buff saves both.
class CBuffSuicide final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime);
        mBlast.reach.Read(in).May("ParticleAOE", mFlare).May("SoundAOE", mSound);
        if (CheckRead(in, "CBuffSuicide")) mBlast.Calculate(Values());
    }

    void InstanceBuff() override { Last(mBuffTime); }

    // The end of the countdown is the one way into OnSuicide. StopBuff is not overridden, so
    // stopping the buff early does not set off the blast.
    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime)) OnSuicide();
    }

    // The place is taken first, so that blow and sound share one spot. The carrier strikes before
    // its health is set to 0, while it can still stand as the striker.
    void OnSuicide() {
        const Vector3 place = Character().GetPosition();
        mBlast.StrikeCircle(Character(), place);
        Character().SetHealth(0);
        CGameUtility::SpawnParticles(Character(), mFlare, &Character());
        CGameUtility::PlaySoundAt(place, mSound);
    }

    Blast mBlast;
    ParticleList mFlare;
    std::string mSound;
};

}  // namespace

void AddBurstBuffs(BuffTable& table) {
    using OnAttack = CBuffApplyDamageAOEByNormalAttack;
    using enum VORN::ECharacterStaticalField;
    table.Add<OnAttack>(BuffType::ApplyDamageAOEByPosNormalAttack,
                        OnAttack::Kind{"CBuffApplyDamageAOEByPosNormalAttack", NumberOfPosNormalAttack});
    table.Add<OnAttack>(BuffType::ApplyDamageAOEByPreNormalAttack,
                        OnAttack::Kind{.name = "CBuffApplyDamageAOEByPreNormalAttack",
                                       .moment = NumberOfPreNormalAttack,
                                       .readsShake = true});
    table.Add<CBuffApplyDamageWithHPPercentLost>(BuffType::ApplyDamageWithHPPercentLost);
    table.Add<CBuffStackDamageToBoom>(BuffType::StackDamageToBoom);
    table.Add<CBuffSuicide>(BuffType::Suicide);
}
