/*
 * Changes damage and healing while the amounts are being worked out. The buffs hook a calculation
 * event of a damage or health component and add their share to an amount passed by reference, so
 * several of them can work on the same hit. Bonuses for an attacker have to sit on the possible
 * victims, which is why their handlers first check that the carrier is the one who strikes. The
 * correction by input sits on the carrier's own components instead.
 */
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/buffs/TriggerConditions.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CDamageComponent.h"
#include "battle/entities/character/CHealthCompoment.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "core/CGameUtility.Random.h"
#include "core/SaturatedSum.h"
#include "engine/Numbers.h"

using VORN::EHitType;

namespace {

// A hook's share counts in whole points.
void AddShare(int& amount, float share) { amount = SaturatedSum(amount, engine::Round(share)); }

// While its conditions hold, the carrier's normal attacks on its target have a chance to add a percentage of
// one of its stats.
class CBuff_CalculateDamageByNormalAttackIsTrigger final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // Target and conditions are looked at four times a second, not at each hit, so a hit is judged
    // by the state at the last check. Before the first check mIsOn is false and no hit gets a
    // bonus.
    static constexpr float CheckSeconds = 0.25f;

    void InitBuff(ParamReader& in) override {
        in.May("ModifyParticle", mGlow).Need("BuffTime", mBuffTime).Need("ChanceActive", mChanceActive);
        mConditions.ReadSwitches(in);
        mConditions.ReadFigures(in);
        in.Resume().Need("PercentOfStat", mPercentOfStat).Need("DamageByStat", mDamageByStat);
    }

    void InstanceBuff() override {
        StopOnDeath();
        mEffects.Particles(Character(), mGlow);
        Last(mBuffTime, MinusOne::Over);
        mConditions.TakeSides();
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || !mChecks.Ticks(deltaTime)) return;
        UpdateTarget();
        mIsOn = mConditions.Hold();
    }

    void UpdateTarget() {
        CCharacter* target = TargetOf(Character());
        // The hook follows the target. An unchanged target keeps the hook it has; otherwise the
        // old one is undone before a new one is set, so that hits on a former target no longer
        // count. Without a target no hook is left.
        if (mTarget == target) return;
        mTarget = target;
        mOnTarget.Undo();
        if (!target) return;
        mOnTarget.On(target->GetDamageComponent()->PreDamageCalculate,
                     &CBuff_CalculateDamageByNormalAttackIsTrigger::CalculateDamage);
    }

    void CalculateDamage(const DamageCalculation& hit, int& amount) {
        // The hook belongs to the target, whom others may hit as well, so the attacker is compared
        // by address.
        if (!mIsOn || &hit.attacker != &Character() || !IsNormalHit(hit.attacktype)) return;
        const std::optional<float> stat = CGameUtility::ReadStat(
            Character(), CGameUtility::ConverDataField(mDamageByStat, Character().GetElement()));
        // The stat is read at the moment of the hit. With a stat of 200 and a percentage of 15,
        // the share is 200 * 0.15 = 30. The chance is drawn last, only for a hit that has passed
        // all other tests.
        if (stat && CGameUtility::LogicalRandomChance(int{mChanceActive}))
            AddShare(amount, *stat * (static_cast<float>(mPercentOfStat) / 100));
    }

    ParticleList mGlow;
    uint16_t mChanceActive = 0;
    uint16_t mPercentOfStat = 0;
    VORN::EEntityDataFields mDamageByStat = VORN::EEntityDataFields::None;
    TriggerConditions mConditions{Character(), TriggerConditions::TargetElements::List};
    Interval mChecks{CheckSeconds};
    bool mIsOn = false;
    engine::Ref<CCharacter> mTarget;  // at the last check
    // Kept apart from mEffects, so that a change of target undoes this hook alone and leaves the
    // glow in place.
    BuffEffects mOnTarget{*this};
};

// The carrier's skills add a percentage of the health that their victim has left, up to a limit.
class CBuff_AttackerPreDamageCalculate final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    // Which bonus it gives.
    enum class EBuffEvent { None, Thor700803 };

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime).Need("BuffEvent", mBuffEvent);
        // The two figures are needed for this event only. With any other event they are not asked
        // for, and InstanceBuff stops the buff before it sets a hook.
        if (mBuffEvent == EBuffEvent::Thor700803)
            in.Need("PercentOfHealth", mPercentOfHealth).Need("LimitDamage", mLimitDamage);
    }

    void InstanceBuff() override {
        if (mBuffEvent != EBuffEvent::Thor700803) return Stop();
        StopOnDeath();
        Last(mBuffTime);
        // The enemies are gathered once, when the buff begins. One who appears later carries no
        // hook, so skills that hit it get no bonus from this buff.
        for (CCharacter* enemy : ScanAround(Character(), VORN::EScanMode::AllEnemy)) {
            mEffects.On(enemy->GetDamageComponent()->PreDamageCalculate,
                        &CBuff_AttackerPreDamageCalculate::AddShareOfHealth);
        }
    }

    void AddShareOfHealth(const DamageCalculation& hit, int& amount) {
        const bool isSkill = hit.attacktype == EHitType::Skill || hit.attacktype == EHitType::AoeSkill;
        if (&hit.attacker != &Character() || !isSkill) return;
        const auto health = static_cast<float>(hit.target.GetHealth());
        // With 10 percent and a limit of 500, a victim with 3000 health left adds 300, while one
        // with 8000 would add 800 and is cut to 500.
        AddShare(amount, std::min(mPercentOfHealth * health / 100, mLimitDamage));
    }

    EBuffEvent mBuffEvent = EBuffEvent::None;
    float mPercentOfHealth = 0;
    float mLimitDamage = 0;
};

// For bonuses that count behind shield and resistance. There are none, so it stops as soon as it begins.
class CBuff_AttackerPosDamageCalculate final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InstanceBuff() override { Stop(); }
};

// Turns every hit on its carrier, or every heal, into one of three amounts, by how much it would have been.
class CBuff_ValidateByInput final : public CBuffBase {
public:
    enum class Input { Damage, Heal };

    // The table hands over the input as an extra argument, so one class serves two buff types.
    CBuff_ValidateByInput(const BuffOrder& order, Input input) : CBuffBase(order), mInput(input) {}

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("InputMax", mInputMax)
            .Need("InputMin", mInputMin)
            .Need("OutputMax", mOutputMax)
            .Need("OutputMid", mOutputMid)
            .Need("OutputMin", mOutputMin);
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime);
        // Both components have an event of the same name. The one on the damage component reports
        // hits, the one on the health component reports heals.
        if (mInput == Input::Damage) {
            mEffects.On(Character().GetDamageComponent()->PosDamageCalculate,
                        &CBuff_ValidateByInput::ValidateDamage);
        } else {
            mEffects.On(Character().GetHealthComponent()->PosDamageCalculate,
                        &CBuff_ValidateByInput::ValidateHealth);
        }
    }

    void ValidateDamage(const DamageCalculation& hit, int& amount) {
        AddShare(amount, Correction(hit.damage));
    }
    void ValidateHealth(const HealCalculation& heal, int& amount) { AddShare(amount, Correction(heal.heal)); }

    // Gives the difference between the wanted output and the input, because the handlers can only
    // add to an amount. With InputMin 100, InputMax 500 and the outputs 1, 50 and 900, an input of
    // 80 gives 1 - 80 = -79, one of 100 gives 50 - 100 = -50, and one of 500 gives 900 - 500 =
    // 400. Each limit thus belongs to the range above it.
    float Correction(int points) const {
        const auto input = static_cast<float>(points);
        if (input < mInputMin) return mOutputMin - input;
        return (input < mInputMax ? mOutputMid : mOutputMax) - input;
    }

    const Input mInput;
    float mInputMax = 0;
    float mInputMin = 0;
    float mOutputMax = 0;
    float mOutputMid = 0;
    float mOutputMin = 0;
};

}  // namespace

void AddCalculationBuffs(BuffTable& table) {
    using enum BuffType;
    table.Add<CBuff_CalculateDamageByNormalAttackIsTrigger>(CalculateDamageByNormalAttackIsTrigger);
    table.Add<CBuff_AttackerPreDamageCalculate>(Buff_AttackerPreDamageCalculate);
    table.Add<CBuff_AttackerPosDamageCalculate>(Buff_AttackerPosDamageCalculate);
    table.Add<CBuff_ValidateByInput>(ValidateDamageByInput, CBuff_ValidateByInput::Input::Damage);
    table.Add<CBuff_ValidateByInput>(ValidateHealthByInput, CBuff_ValidateByInput::Input::Heal);
}
