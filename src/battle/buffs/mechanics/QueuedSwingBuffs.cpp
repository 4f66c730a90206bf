#include "battle/buffs/BuffTable.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "core/CGameUtility.Text.h"

using VORN::EAnimState;
using VORN::EAutoCastType;
using VORN::ECharacterStaticalField;

namespace {

// A buff that, now and then, turns a coming swing of its carrier into another animation, whose events cast.
class SwingBuff : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

protected:
    void QueueSwing() const {
        Character().AutoCastComponent()->AddAutoCastItem(EAutoCastType::Skill, static_cast<int>(mAnimState),
                                                         "");
    }

    EAnimState mAnimState = EAnimState::Idle;
};

// Marks that a growing amount passes one after the other: "100|250".
class Milestones {
public:
    static std::optional<Milestones> Parse(std::string_view text) {
        std::optional<std::vector<int>> marks = CGameUtility::ConvertStringToArrayInt(text, '|');
        if (!marks) return std::nullopt;
        Milestones milestones;
        milestones.mMarks = std::move(*marks);
        return milestones;
    }

    // One at a time, however far the amount has come.
    bool PassesNext(double amount) {
        if (mPassed == mMarks.size() || amount < mMarks[mPassed]) return false;
        ++mPassed;
        return true;
    }

private:
    std::vector<int> mMarks;
    size_t mPassed = 0;
};

// The very next swing, before all that wait.
class CBuffSetAutoCastAnim final : public SwingBuff {
public:
    using SwingBuff::SwingBuff;

private:
    void InitBuff(ParamReader& in) override {
        mParticles = ParticleList(in.Text("animparticle"));
        in.Need<uint16_t>("animstate", mAnimState);
        if (!CheckRead(in, "CBuffSetAutoCastAnim")) Stop();
    }

    void InstanceBuff() override {
        Character().AutoCastComponent()->AddTopAutoCastItem(EAutoCastType::Skill,
                                                            static_cast<int>(mAnimState), "");
        Stop();
    }

    void StopBuff() override { StopParticle(); }
};

// A swing after each count-down, if the carrier has learnt the skill of a slot.
class CBuffSetAnimStateCountdown final : public SwingBuff {
public:
    using SwingBuff::SwingBuff;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("SkillIndex", mSkillIndex)
            .Need<uint16_t>("AnimState", mAnimState)
            .Need("BuffTime", mBuffTime)
            .Need("CountDown", mPeriod);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        mWait.SetCountDown(mPeriod);
    }

    // Being ready takes a step of its own.
    void UpdateBuff(float deltaTime) override {
        CountDown(deltaTime);
        if (!std::exchange(mIsReady, false)) {
            mIsReady = RunsOut(mWait, deltaTime, MinusOne::Over);
            return;
        }
        if (Character().IsSkillActive(mSkillIndex)) QueueSwing();
        mWait.SetCountDown(mPeriod);
    }

    uint16_t mSkillIndex = 0;
    float mPeriod = 0;
    ZCore::ZTimer mWait;
    bool mIsReady = false;
};

// A swing when the carrier has taken a first amount of damage, and after each further amount. Where that is
// negative, only the first.
class CBuffTriggerReceiveDamagetoSetAnim final : public SwingBuff {
public:
    using SwingBuff::SwingBuff;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need<int>("FirstDamageTrigger", mDamageLeft)
            .Need("DamageTrigger", mFurtherDamage)
            .Need<uint16_t>("Animstate", mAnimState);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        mEffects.On(Character().OnReceiveDamage, &CBuffTriggerReceiveDamagetoSetAnim::OnReceiveDamage);
    }

    void OnReceiveDamage(CCharacter& /*attacker*/, int damage, VORN::EHitType) {
        mDamageLeft -= damage;
        if (mDamageLeft > 0 || BuffState() == EBuffState::Stop) return;
        mDamageLeft += mFurtherDamage;
        QueueSwing();
        if (mFurtherDamage < 0) Stop();
    }

    int64_t mDamageLeft = std::numeric_limits<int>::max();
    int mFurtherDamage = -1;
};

// A swing for each listed amount that the damage taken so far has reached.
class CBuffTriggerReceiveListDamagetoSetAnim final : public SwingBuff {
public:
    using SwingBuff::SwingBuff;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("ListDamageTrigger", mAmounts)
            .Need<uint16_t>("Animstate", mAnimState);
    }

    void InstanceBuff() override {
        Last(mBuffTime);
        mEffects.On(Character().OnReceiveDamage, &CBuffTriggerReceiveListDamagetoSetAnim::OnReceiveDamage);
    }

    void OnReceiveDamage(CCharacter& /*attacker*/, int damage, VORN::EHitType) {
        mTotalDamage += damage;
        if (mAmounts.PassesNext(mTotalDamage)) QueueSwing();
    }

    Milestones mAmounts;
    double mTotalDamage = 0;
};

// A swing at each listed second.
class CBuffTriggerReceiveListTimeToSetAnim final : public SwingBuff {
public:
    using SwingBuff::SwingBuff;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("BuffTime", mBuffTime)
            .Need("ListTimeTrigger", mSeconds)
            .Need<uint16_t>("Animstate", mAnimState);
    }

    void InstanceBuff() override { Last(mBuffTime); }

    void UpdateBuff(float deltaTime) override {
        CountDown(deltaTime);
        mTime += deltaTime;
        if (mSeconds.PassesNext(mTime)) QueueSwing();
    }

    Milestones mSeconds;
    float mTime = 0;
};

// A swing after a first time, and after each further period. Where that is negative, only the first.
class CBuffTriggerReceiveTimeToSetAnim final : public SwingBuff {
public:
    using SwingBuff::SwingBuff;

private:
    void InitBuff(ParamReader& in) override {
        int onlyInFreeTime = 0;
        in.Need("BuffTime", mBuffTime)
            .Need("FirstTimeTrigger", mTimeLeft)
            .Need("TimeTrigger", mPeriod)
            .Need<uint16_t>("Animstate", mAnimState)
            .May("OnlyCountInFreeTime", onlyInFreeTime);
        mIsOnlyCountInFreeTime = onlyInFreeTime >= 1;
    }

    void InstanceBuff() override { Last(mBuffTime); }

    void UpdateBuff(float deltaTime) override {
        CountDown(deltaTime);
        if (!mIsOnlyCountInFreeTime || IsCarrierFree()) OnUpdateTime(deltaTime);
    }

    void OnUpdateTime(float deltaTime) {
        mTimeLeft -= deltaTime;
        if (mTimeLeft > 0) return;
        mTimeLeft += mPeriod;
        QueueSwing();
        if (mPeriod < 0) Stop();
    }

    bool IsCarrierFree() const {
        const CCharacterController* controller = Character().CharController();
        const EAnimState shown = controller ? controller->GetAnimState() : EAnimState::Die;
        return shown == EAnimState::Idle || shown == EAnimState::Run;
    }

    float mTimeLeft = std::numeric_limits<float>::max();
    float mPeriod = -1;
    bool mIsOnlyCountInFreeTime = false;
};

// For each of the three passive slots, the swing of that slot after every so many normal attacks that the
// carrier has dealt, or suffered. It has no end of its own.
class CBuffStatistical final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    struct Counter {
        int slot;
        EAnimState swing;
        uint16_t period = 0;  // 0 for never
        EAutoCastType type = EAutoCastType::None;
        ECharacterStaticalField counts = ECharacterStaticalField::NumberOfPreNormalAttack;
        std::string cue = "";  // particles, shown while the swing is the next one

        std::string Key(const char* stem) const { return stem + engine::ToText(slot); }
    };

    void InitBuff(ParamReader& in) override {
        for (Counter& counter : mCounters) in.Need(counter.Key("field_count_"), counter.period);
        for (Counter& counter : mCounters) in.Need<ByName>(counter.Key("autocasttype_"), counter.type);
        for (Counter& counter : mCounters) in.Need<ByName>(counter.Key("staticalfield_"), counter.counts);
        for (Counter& counter : mCounters) in.Need(counter.Key("particle_"), counter.cue);
        CheckRead(in, "CBuffStatistical");
    }

    void UpdateBuff(float /*deltaTime*/) override {
        if (Character().IsLockPassiveSkill()) return;
        QueueThoseDue(ECharacterStaticalField::NumberOfPosNormalAttack);
        QueueThoseDue(ECharacterStaticalField::NumberOfNormalAttacked);
    }

    void QueueThoseDue(ECharacterStaticalField field) {
        const CStatisticalCompoment& statistics = *Character().StatisticalComponent();
        if (!statistics.HasChange(field)) return;
        for (const Counter& counter : mCounters) {
            if (counter.counts != field || counter.period == 0 || !Character().IsSkillActive(counter.slot))
                continue;
            if (statistics.GetUShortStatical(field) % counter.period != 0) continue;
            Character().AutoCastComponent()->AddAutoCastItem(counter.type, static_cast<int>(counter.swing),
                                                             counter.cue);
        }
    }

    std::array<Counter, 3> mCounters{{
        {1, EAnimState::PassiveSkill_1},
        {2, EAnimState::PassiveSkill_2},
        {3, EAnimState::PassiveSkill_3},
    }};
};

}  // namespace

void AddQueuedSwingBuffs(BuffTable& table) {
    table.Add<CBuffSetAutoCastAnim>(BuffType::SetAutoCastAnim);
    table.Add<CBuffSetAnimStateCountdown>(BuffType::SetAnimStateCountdown);
    table.Add<CBuffTriggerReceiveDamagetoSetAnim>(BuffType::TriggerReceiveDamageToSetAnim);
    table.Add<CBuffTriggerReceiveListDamagetoSetAnim>(BuffType::TriggerReceiveListDamageToSetAnim);
    table.Add<CBuffTriggerReceiveListTimeToSetAnim>(BuffType::TriggerReceiveListTimeToSetAnim);
    table.Add<CBuffTriggerReceiveTimeToSetAnim>(BuffType::TriggerReceiveTimeToSetAnim);
    table.Add<CBuffStatistical>(BuffType::Statistical);
}
