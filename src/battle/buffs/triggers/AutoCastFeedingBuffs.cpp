/*
 * Feeds the carrier's auto-cast component, so that a later swing becomes a cast. Two of the buffs
 * run on a clock and the third on a count of normal attacks. The repeating clock and the counter
 * add an item to the component, whereas the native-skill clock runs once and merely writes to the
 * log. The two clocks stop during InitBuff if their parameters cannot be read.
 */
#include "battle/buffs/BuffTable.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "engine/Log.h"

#include <algorithm>

using VORN::EAutoCastType;

namespace {

constexpr float StopWatchLifeSeconds = 999;

// Every so many seconds, one swing of the carrier is a cast.
class CBuffStopWatchActivePassiveSkill final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Need("AnimState", mAnimState).Need("WaitingTime", mStopWatch.seconds);
        if (!CheckRead(in, "CBuffStopWatchActivePassiveSkill")) Stop();
    }

    void InstanceBuff() override {
        Last(StopWatchLifeSeconds);
        // Holds back the first tick, so the carrier waits a full WaitingTime before its first cast
        // as well.
        mStopWatch.PutOff(mStopWatch.seconds);
    }

    void UpdateBuff(float deltaTime) override {
        CountDown(deltaTime);
        if (mStopWatch.Ticks(deltaTime))
            Character().AutoCastComponent()->AddAutoCastItem(EAutoCastType::Skill, mAnimState, "");
    }

    int mAnimState = 0;
    // The 0 is only a placeholder: InitBuff reads WaitingTime straight into the interval's
    // seconds.
    Interval mStopWatch{0, MinusOne::Over};
};

// Casts nothing: it only tells the log that the time for the next skill has come.
class CBuffStopWatchActivePassiveNativeSkill final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    void InitBuff(ParamReader& in) override {
        in.Skip<int>("NextSkillID").Need("WaitingTime", mWaitingTime);
        if (!CheckRead(in, "CBuffStopWatchActivePassiveNativeSkill")) Stop();
    }

    void InstanceBuff() override {
        Last(StopWatchLifeSeconds);
        mStopWatch.emplace().SetCountDown(mWaitingTime);
    }

    void UpdateBuff(float deltaTime) override {
        CountDown(deltaTime);
        if (!mStopWatch || !RunsOut(*mStopWatch, deltaTime, MinusOne::Over)) return;
        // Emptied after it has run out, so the line is logged once; the buff then lives on until
        // its 999 seconds are over.
        mStopWatch.reset();
        engine::LogInfo(
            "[CBuffStopWatchActivePassiveNativeSkill] UpdateBuff(): To active passive native skill.");
    }

    float mWaitingTime = 0;
    std::optional<ZCore::ZTimer> mStopWatch;
};

// After every so many normal attacks, landed or suffered, one swing of the carrier is a cast: as long as a
// pet or a creep of its side lives.
class CBuff_Mabu_01 final : public CBuffBase {
public:
    using CBuffBase::CBuffBase;

private:
    using Counter = VORN::ECharacterStaticalField;
    static constexpr float LifeSeconds = 99999;

    void InitBuff(ParamReader& in) override {
        in.Need("SkillSlot", mSkillSlot)
            .Need<ByName>("AnimState", mAnimState)
            .Need("FieldCount", mFieldCount)
            .Need<ByName>("AutoCastType", mAutoCastType)
            .Need<ByName>("StaticalField", mCounter)
            .Need("Particle", mCue);
    }

    void InstanceBuff() override { Last(LifeSeconds); }

    void UpdateBuff(float deltaTime) override {
        if (CountDown(deltaTime) || !HasCountedUp()) return;
        CCharacter& carrier = Character();
        // A count that comes up while passive skills are locked, the slot is inactive or no
        // companion lives is not made good later: with FieldCount 3, after a miss at 3 the next
        // chance is at 6.
        if (carrier.IsLockPassiveSkill() || !carrier.IsSkillActive(mSkillSlot) || !HasCompanion()) return;
        carrier.AutoCastComponent()->AddAutoCastItem(mAutoCastType, static_cast<int>(mAnimState), mCue);
    }

    bool HasCountedUp() const {
        // Any other field ends here, before its value is read as an unsigned short.
        if (mCounter != Counter::NumberOfPosNormalAttack && mCounter != Counter::NumberOfNormalAttacked)
            return false;
        const CStatisticalCompoment& counts = *Character().StatisticalComponent();
        // FieldCount 0 is ruled out before the remainder is taken, which would divide by zero.
        // HasChange is needed because the count stands still between attacks: with FieldCount 3 it
        // would otherwise match at 3 in step after step, not just once at 3, 6 and 9.
        return mFieldCount != 0 && counts.HasChange(mCounter) &&
               counts.GetUShortStatical(mCounter) % mFieldCount == 0;
    }

    bool HasCompanion() const {
        return std::ranges::any_of(CEntityManager::Instance()->Characters, [this](const CCharacter* other) {
            return other->IsAlive() && (other->IsPet() || other->IsCreep()) &&
                   other->GetTeam() == Character().GetTeam();
        });
    }

    uint16_t mSkillSlot = 0;
    VORN::EAnimState mAnimState = VORN::EAnimState::Idle;
    uint16_t mFieldCount = 0;
    EAutoCastType mAutoCastType = EAutoCastType::Skill;
    Counter mCounter = Counter::NumberOfPosNormalAttack;
    std::string mCue;
};

}  // namespace

void AddAutoCastFeedingBuffs(BuffTable& table) {
    table.Add<CBuffStopWatchActivePassiveSkill>(BuffType::StopWatchActivePassiveSkill);
    table.Add<CBuffStopWatchActivePassiveNativeSkill>(BuffType::StopWatchActivePassiveNativeSkill);
    table.Add<CBuff_Mabu_01>(BuffType::Mabu_01);
}
