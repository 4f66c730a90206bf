/*
 * Watches a figure of a character and casts sub-skills when it reaches a mark. ThresholdTrigger
 * holds the cycle of waiting, casting and resting; the health and fury buffs derive from it and
 * supply what to compare, in IsTrigger, and what to do, in OnActive. The damage buff is driven by
 * an event instead and adds up what it is told. CBuff_Joker_02 keeps its carrier from dying and
 * decides in UpdateBuff, at intervals, between a cast and death.
 */
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/BuffTable.h"
#include "battle/buffs/CBuffEffect_Base.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/skills/SubSkills.h"

using VORN::EHitType;

namespace {

// Casts one step after a share has met its threshold, rests, and watches again.
class ThresholdTrigger : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

protected:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("CoolDown", mCoolDown)
            .Need("TriggerOperator", mOperator)
            .Need("PercentTrigger", mPercentTrigger);
    }
    virtual bool IsTrigger() const = 0;
    virtual void OnActive() = 0;
    // `share` runs from 0 to 1.
    bool Meets(float share) const {
        // The parameter is a whole percentage: 30 becomes 0.3 before it is compared with the
        // share.
        return Holds(share, mOperator, static_cast<float>(mPercentTrigger) / 100);
    }

private:
    enum class EStep : uint8_t { Ready, Active, Cooldown };

    void InstanceBuff() override { Last(mBuffTime); }

    void UpdateBuff(float deltaTime) override {
        // The buff's own time runs on in all three steps, the rest included.
        CountDown(deltaTime);
        switch (mStep) {
            case EStep::Ready:
                // Only marks the step; the cast follows in the next update, without asking
                // IsTrigger again.
                if (IsTrigger()) mStep = EStep::Active;
                break;
            case EStep::Active:
                OnActive();
                mCoolDownTimer.SetCountDown(mCoolDown);
                mStep = EStep::Cooldown;
                break;
            case EStep::Cooldown:
                // The update in which the rest runs out does not watch yet; the next one does.
                if (RunsOut(mCoolDownTimer, deltaTime, MinusOne::Over)) mStep = EStep::Ready;
                break;
        }
    }

    float mCoolDown = 0;
    ECompareOperator mOperator = ECompareOperator::None;
    int mPercentTrigger = 0;

    EStep mStep = EStep::Ready;
    ZCore::ZTimer mCoolDownTimer;
};

// Watches the carrier's health; the carrier casts on itself.
class CBuffTriggerHPPercentToActiveSkill final : public ThresholdTrigger {
public:
    using ThresholdTrigger::ThresholdTrigger;

private:
    void InitBuff(ParamReader& in) override {
        // The shared keys must be read too, or the base would keep its defaults, among them the
        // operator None.
        ThresholdTrigger::InitBuff(in);
        in.Need("SubSkillIDs", mSubSkills);
    }

    bool IsTrigger() const override { return Meets(Character().GetHealthPercentage()); }
    void OnActive() override { mSubSkills.Cast(Character(), &Character()); }

    SubSkills mSubSkills;
};

// Watches the target's fury; the caster casts on itself.
class CBuffTriggerFuryPercenttoActiveSkill final : public ThresholdTrigger {
public:
    using ThresholdTrigger::ThresholdTrigger;

private:
    void InitBuff(ParamReader& in) override {
        ThresholdTrigger::InitBuff(in);
        in.Need("SkillToMySelfs", mSubSkills)
            .Skip<std::string>("SkillToTargets")
            .Need("Caster", mWatcher)
            .Need("Target", mWatched);
    }

    bool IsTrigger() const override { return mWatched && Meets(mWatched->GetFuryPercentage()); }
    void OnActive() override {
        // Without a caster nothing is cast, yet the trigger still goes into its rest.
        if (mWatcher) mSubSkills.Cast(*mWatcher, mWatcher.Get());
    }

    SubSkills mSubSkills;
    engine::Ref<CCharacter> mWatcher;
    engine::Ref<CCharacter> mWatched;
};

// The carrier casts on itself each time its wounds add up to a total. What is over does not count.
class CBuffTriggerReceiveDamagetoActiveSkill final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("DamageTrigger", mDamageTrigger)
            .Need("SkillToMySelfs", mSubSkills);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        mEffects.On(Character().OnReceiveDamage, &CBuffTriggerReceiveDamagetoActiveSkill::OnReceiveDamage);
    }

    void OnReceiveDamage(CCharacter& /*attacker*/, int damage, EHitType) {
        mTotalDamage += damage;
        if (mTotalDamage < mDamageTrigger) return;
        // Starts from zero, so the surplus is dropped: with DamageTrigger 100, wounds of 60 and 70
        // make 130, one cast, and 0 carried over rather than 30.
        mTotalDamage = 0;
        mSubSkills.Cast(Character(), &Character());
    }

    int mDamageTrigger = std::numeric_limits<int>::max();
    SubSkills mSubSkills;
    // Wider than the single damage figures, so that their sum has room beyond the range of int.
    int64_t mTotalDamage = 0;
};

// The last stand: the carrier is held at 1 health, and there tries its luck against the level of whoever hit
// it last. With luck it casts on itself; without, it dies.
class CBuff_Joker_02 final : public CBuffEffect_Base {
public:
    using CBuffEffect_Base::CBuffEffect_Base;

private:
    static constexpr float SecondsBetweenTries = 5;

    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime).Skip<std::string>("Particles");
        ReadChance(in).Need("SubSkillIDs", mSubSkills);
    }

    void InstanceBuff() override {
        StopOnDeath();
        Last(mBuffTime, MinusOne::Over);
        mEffects.On(Character().OnAttacked, &CBuff_Joker_02::OnAttacked);
        mImmortality.Status(Character(), VORN::EStatus::Immortal);
    }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime)) return;
        // RunsOut stands first so that the rest timer moves on in each step, whatever the health
        // is.
        if (!RunsOut(mRestTimer, deltaTime, MinusOne::Over) || Character().GetHealth() != 1) return;
        Trigger1HP();
        mRestTimer.SetCountDown(SecondsBetweenTries);
    }

    void OnAttacked(CCharacter& attacker, EHitType, const VORN::DamageByElement&) {
        mLastHitEnemy = &attacker;
    }

    void Trigger1HP() {
        // With no attacker on record, the level of the skill itself takes the place of the
        // attacker's.
        if (CanActiveAgainst(mLastHitEnemy ? mLastHitEnemy->GetLevel() : mSkillLevel)) {
            mSubSkills.Cast(Character(), &Character());
        } else {
            // Immortality has to go before the health is set to 0, since it is what holds the
            // carrier at 1.
            mImmortality.Undo();
            Character().SetHealth(0);
            Stop();
        }
    }

    SubSkills mSubSkills;
    engine::Ref<CCharacter> mLastHitEnemy;
    ZCore::ZTimer mRestTimer;
    // Kept apart from mEffects so that Undo lifts the immortality alone.
    BuffEffects mImmortality{*this};
};

}  // namespace

void AddThresholdTriggerBuffs(BuffTable& table) {
    table.Add<CBuffTriggerHPPercentToActiveSkill>(BuffType::TriggerHPPercenttoActiveSkill);
    table.Add<CBuffTriggerFuryPercenttoActiveSkill>(BuffType::TriggerFuryPercenttoActiveSkill);
    table.Add<CBuffTriggerReceiveDamagetoActiveSkill>(BuffType::TriggerReceiveDamagetoActiveSkill);
    table.Add<CBuff_Joker_02>(BuffType::Joker_02);
}
