/*
 * Casts sub-skills in answer to normal attacks, in two ways. The first class hooks an attack event
 * of the caster and rolls its chance inside the handler. The second hooks nothing: in UpdateBuff
 * it asks the carrier's statistics whether the count of landed attacks has changed, and joins that
 * with conditions that it tests less often.
 */
#include "battle/buffs/BuffTable.h"
#include "battle/buffs/TriggerConditions.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "battle/skills/SubSkills.h"
#include "core/CGameUtility.Random.h"

using VORN::EHitType;

namespace {

// With each normal attack, the caster may cast sub-skills on itself and on whom it attacks. The carrier only
// bounds how long that lasts.
class CBuffActiveSkillByNormalAttackWithChance final : public CBuffBase {
public:
    // When the attack is let go, or when it lands.
    using Moment = engine::Event<CCharacter&, EHitType> CCharacterEvents::*;

    // The event is chosen by a pointer to member, so one class serves both the attack let go and
    // the attack that lands.
    CBuffActiveSkillByNormalAttackWithChance(const BuffOrder& order, Moment moment)
        : CBuffBase(order), mMoment(moment) {}

private:
    void InitBuff(ParamReader& in) override {
        in.Need("Caster", mAttacker)
            .Need("BuffTime", mBuffTime)
            .Need("Chance", mChance)
            .Need("SkillToMySelfs", mOnItself)
            .Need("SkillToTargets", mOnTarget);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        StopOnDeath();
        // Without a caster nothing is hooked, and the buff just runs out its time.
        if (mAttacker) mEffects.On(*mAttacker.*mMoment, &CBuffActiveSkillByNormalAttackWithChance::OnAttack);
    }

    void OnAttack(CCharacter& target, EHitType hitType) {
        if (!VORN::IsNormalHit(hitType) || !CGameUtility::LogicalRandomChance(mChance)) return;
        mOnItself.Cast(*mAttacker, mAttacker.Get());
        // What is cast on itself comes first, as its endsEarly flag can call off the cast on the
        // target.
        if (!mOnItself.endsEarly) mOnTarget.Cast(*mAttacker, &target);
    }

    const Moment mMoment;
    engine::Ref<CCharacter> mAttacker;
    int mChance = 0;
    SubSkills mOnItself;
    SubSkills mOnTarget;
};

// While its conditions hold, the carrier may cast sub-skills in each step in which it has landed a normal
// attack. They choose their own targets.
class CBuff_ActiveSkillByNormalAttackIsTrigger final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    static constexpr float CheckSeconds = 0.25f;

    void InitBuff(ParamReader& in) override {
        mParticles = ParticleList(in.Text("ModifyParticle"));
        in.Need("BuffTime", mBuffTime).Need<uint16_t>("ChanceActive", mChance).Need("SubSkillID", mSubSkills);
        mConditions.ReadSwitches(in);
        mConditions.ReadFigures(in);
    }

    void InstanceBuff() override {
        PlayParticle();
        Last(mBuffTime, MinusOne::Over);
        StopOnDeath();
        mConditions.TakeSides();
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime)) return;
        // The conditions are tested once per CheckSeconds, and mIsArmed keeps the answer for the
        // steps between: with 0.25 a cast may rest on an answer that is about a quarter of a
        // second old.
        if (mInterval.Ticks(deltaTime)) mIsArmed = mConditions.Hold();
        const bool hasLanded = Character().StatisticalComponent()->HasChange(
            VORN::ECharacterStaticalField::NumberOfPosNormalAttack);
        // One roll per step, however many attacks landed in it.
        if (mIsArmed && hasLanded && CGameUtility::LogicalRandomChance(mChance))
            mSubSkills.Cast(Character(), nullptr);
    }

    int mChance = 0;
    SubSkills mSubSkills;
    TriggerConditions mConditions{Character(), TriggerConditions::TargetElements::List};

    Interval mInterval{CheckSeconds};
    // Starts false, so nothing is cast before the first test.
    bool mIsArmed = false;
};

}  // namespace

void AddAttackTriggerBuffs(BuffTable& table) {
    using WithChance = CBuffActiveSkillByNormalAttackWithChance;
    table.Add<WithChance>(BuffType::ActiveSkillByPreNormalAttackWithChance, &CCharacterEvents::OnPreAttack);
    table.Add<WithChance>(BuffType::ActiveSkillByPosNormalAttackWithChance, &CCharacterEvents::OnPosAttack);
    table.Add<CBuff_ActiveSkillByNormalAttackIsTrigger>(BuffType::ActiveSkillByNormalAttackIsTrigger);
}
