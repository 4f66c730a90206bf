/*
 * Three buffs that steer or sharpen whom their carrier fights, with a function that enters them in
 * the table. In each, InitBuff fills the fields that InstanceBuff then uses to set the time and to
 * hook events or start particles. After that, Berserk acts on attack events alone, while Duel and
 * FocusToTarget do their work in UpdateBuff. The random and the weakest enemy are sought within
 * SearchRange.
 */
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Targets.h"

using VORN::EEntityDataFields;
using VORN::EScanMode;

namespace {

constexpr uint16_t SearchRange = 1000;

// Who has one thing on its mind strikes and runs faster.
void Hasten(CCharacter& character, BuffEffects& effects) {
    constexpr float HastePercent = 20;
    effects.Modify(character, EEntityDataFields::AttackSpeed, StatUnit::Percent, HastePercent);
    effects.Modify(character, EEntityDataFields::MovementSpeed, StatUnit::Percent, HastePercent);
}

// Its carrier is hastened, and after every normal attack turns on an enemy at random.
class CBuff_Berserk final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        NeedCaster(in.Need("BuffTime", mBuffTime)).Need("Particles", mGlow);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        mEffects.On(Character().OnPosAttack, &CBuff_Berserk::NextTarget);
        Hasten(Character(), mEffects);
        mEffects.Wear(Character(), mGlow);
    }

    void NextTarget(CCharacter& /*victim*/, VORN::EHitType hitType) {
        // Only a normal hit makes the carrier turn; after any other hit type its target stays.
        if (!IsNormalHit(hitType)) return;
        // The search is centred on the carrier as it stands now, not on the victim, and the pick
        // replaces the old target at once.
        Character().SetTargetEntity(CGameUtility::FindTargetRandom(
            &Character(), {}, Character().GetPosition(), EScanMode::AllEnemyAlive, SearchRange));
    }

    void StopBuff() override { StopParticle(); }

    ParticleList mGlow;
};

// Its carrier, hardened and hastened, fights one enemy and no other, until either dies or the carrier is
// helpless.
class CBuff_Duel final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    static constexpr float ResistancePercent = 300;

    void InitBuff(ParamReader& in) override {
        NeedCaster(in.Need("BuffTime", mBuffTime))
            .Need("TargetToAttack", mEnemy)
            .Need("ParticleDuel", mFlash)
            .Need("ParticleSignal", mSignal);
    }

    void InstanceBuff() override {
        // Checked before anything else, so that a duel without a living opponent leaves no target,
        // particles or changed figures behind.
        if (!mEnemy || mEnemy->IsDead()) return Stop();
        Last(mBuffTime);
        FlashParticles(mFlash);
        mEffects.Particles(*mEnemy, mSignal, BuffEffects::Leaving::AtOnce);
        // UpdateBuff does not look for deaths, so these two calls are what ends the duel when
        // either side falls.
        StopOnDeath(*mEnemy);
        StopOnDeath();
        Character().SetTargetEntity(mEnemy.Get());
        Character().SetTargetType(VORN::ETargetType::ENEMY);
        mEffects.Modify(Character(), EEntityDataFields::ResistancePower, StatUnit::Percent,
                        ResistancePercent);
        Hasten(Character(), mEffects);
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || IsHelpless(Character())) return Stop();
        // Written anew in each step, so that a target chosen elsewhere in between does not last.
        Character().SetTargetEntity(mEnemy.Get());
    }

    engine::Ref<CCharacter> mEnemy;
    ParticleList mFlash;
    ParticleList mSignal;
};

// Shows a signal on its carrier, provided that it finds an enemy to focus on. The carrier's target stays as
// it is.
class CBuff_FocusToTarget final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    enum class EFocusType : uint8_t { None, LowestHealth };

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime).Need("FocusType", mFocusType).Need("ParticleSignal", mSignal);
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime);
        mEffects.Particles(Character(), mSignal, BuffEffects::Leaving::AtOnce);
    }

    void UpdateBuff(float deltaTime) override {
        // Once an enemy is held, the steps that follow only count down; the search is not
        // repeated.
        if (CountDown(deltaTime) || mFocusTarget) return;
        // FocusType None searches for nobody, so the check below stops the buff in its first
        // update.
        if (mFocusType == EFocusType::LowestHealth) {
            mFocusTarget = CGameUtility::FindTargetMinHealth(&Character(), Character().GetPosition(),
                                                             EScanMode::AllEnemyAlive, SearchRange);
        }
        if (!mFocusTarget) Stop();
    }

    EFocusType mFocusType = EFocusType::None;
    ParticleList mSignal;
    engine::Ref<CCharacter> mFocusTarget;
};

}  // namespace

void AddTargetingBuffs(BuffTable& table) {
    table.Add<CBuff_Berserk>(BuffType::Buff_Berserk);
    table.Add<CBuff_Duel>(BuffType::Buff_Duel);
    table.Add<CBuff_FocusToTarget>(BuffType::Buff_FocusToTarget);
}
