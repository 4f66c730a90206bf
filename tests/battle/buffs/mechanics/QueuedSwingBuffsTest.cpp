/*
 * Checks which animations buffs put into the hero's auto-cast queue, and when. SwingGround
 * prepares the skill slots and drains the queue with TakeSwings, so a test that drains after each
 * update or hit knows which one queued a swing. The triggers are time, damage taken, counted
 * attacks or simply the start of the buff. A step is 0.025 seconds, so half a second is 20
 * updates.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/Trials.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "battle/skills/CSkillComponentData.h"
#include "battle/skills/TestSkills.h"
#include "tables/CDataManager.h"

#include <gtest/gtest.h>

namespace {

using enum BuffType;
using Numbers = std::vector<int>;

// The hero has learnt the skills of slots 1 and 3, and has that of slot 2 at level 0.
class SwingGround : public TrialGround {
public:
    SwingGround() {
        const auto skill = CDataManager::Instance()->GetSkillData(TestSkill);
        for (const int slot : {1, 2, 3}) hero.SetSkillComponent(slot, *skill, slot == 2 ? 0 : 1);
    }

    // Empties the hero's queue.
    Numbers TakeSwings() {
        Numbers swings;
        // Each call takes an item off the queue, and the first that is not a skill ends the loop,
        // as happens when nothing is left.
        for (;;) {
            const auto item = hero.AutoCastComponent()->GetAutoCastItem();
            if (item.AutoCastType != VORN::EAutoCastType::Skill) return swings;
            swings.push_back(item.AnimState);
        }
    }

    CCharacter& hero = (*this)["hero"];
};

const Params Swing{{"BuffTime", "2"}, {"Animstate", "12"}, {"AnimState", "12"}};

// BuffTime 2 is 80 updates and the loop runs to 149, so swings after the end would be caught. A
// FirstTimeTrigger of 0.11 lies between 4 and 5 updates and fires in the fifth; steps of 20 then
// give 25, 45 and 65. The countdown needs one update more per round, hence 21, 42 and 63. In a
// list, equal times take an update each, and an unreadable entry voids the whole list.
TEST(QueuedSwingBuffs, ThoseThatWatchTheTimeQueueInTheirUpdates) {
    const Params everyHalfSecond{{"FirstTimeTrigger", "0.11"}, {"TimeTrigger", "0.5"}};
    const struct {
        BuffType type;
        Params params;
        Numbers updates;
        VORN::EAnimState shown = VORN::EAnimState::Idle;
    } cases[] = {
        {SetAnimStateCountdown, {{"SkillIndex", "1"}, {"CountDown", "0.5"}}, {21, 42, 63}},
        {SetAnimStateCountdown, {{"SkillIndex", "2"}, {"CountDown", "0.5"}}, {}},
        {TriggerReceiveListTimeToSetAnim, {{"ListTimeTrigger", "0|0|3"}}, {1, 2}},
        {TriggerReceiveListTimeToSetAnim, {{"ListTimeTrigger", "1"}}, {41}},
        {TriggerReceiveListTimeToSetAnim, {{"ListTimeTrigger", "0|x"}}, {}},
        {TriggerReceiveTimeToSetAnim, everyHalfSecond, {5, 25, 45, 65}, VORN::EAnimState::Stun},
        {TriggerReceiveTimeToSetAnim, everyHalfSecond + Params{{"TimeTrigger", "-1"}}, {5}},
        {TriggerReceiveTimeToSetAnim,
         everyHalfSecond + Params{{"OnlyCountInFreeTime", "2"}},
         {5, 25, 45, 65}},
        {TriggerReceiveTimeToSetAnim,
         everyHalfSecond + Params{{"OnlyCountInFreeTime", "1"}},
         {},
         VORN::EAnimState::Stun},
    };
    for (const auto& [type, params, updates, shown] : cases) {
        SCOPED_TRACE(testing::PrintToString(params));
        SwingGround ground;
        ground.Buff("hero", type, Swing + params);
        ground.Step(3);
        // With OnlyCountInFreeTime 1 a stunned hero's time does not count; without the key it
        // does.
        ground.hero.CharController()->SetAnimState(shown);
        Numbers queuedIn;
        for (int update = 1; update < 150; ++update) {
            ground.Step();
            if (ground.TakeSwings() == Numbers{12}) queuedIn.push_back(update);
        }
        EXPECT_EQ(queuedIn, updates);
    }
}

// Damage beyond a threshold is kept. 60 + 60 passes 100 and leaves 20, so 29 more fall one short
// of 50 and 1 completes it. The 200 covers four thresholds but queues one swing, and the next hit
// queues one that is owed.
TEST(QueuedSwingBuffs, ThoseThatWatchTheDamageQueueOnceAHitAtMost) {
    const struct {
        BuffType type;
        Params params;
        Numbers hits;
        Numbers swings;  // after each hit
    } cases[] = {
        {TriggerReceiveDamageToSetAnim,
         {{"FirstDamageTrigger", "100"}, {"DamageTrigger", "50"}},
         {60, 60, 29, 1, 200, 1},
         {0, 1, 0, 1, 1, 1}},
        {TriggerReceiveDamageToSetAnim,
         {{"FirstDamageTrigger", "100"}, {"DamageTrigger", "-1"}},
         {100, 100},
         {1, 0}},
        {TriggerReceiveDamageToSetAnim, {{"FirstDamageTrigger", "100"}}, {150, 100}, {1, 0}},
        {TriggerReceiveListDamageToSetAnim,
         {{"ListDamageTrigger", "100|250"}},
         {99, 201, 1, 100},
         {0, 1, 1, 0}},
    };
    for (const auto& [type, params, hits, swings] : cases) {
        SwingGround ground;
        ground.Buff("hero", type, Swing + params);
        ground.Step(2);
        Numbers queued;
        for (const int damage : hits) {
            ground.Hit("ahead", "hero", damage);
            queued.push_back(static_cast<int>(ground.TakeSwings().size()));
        }
        EXPECT_EQ(queued, swings) << testing::PrintToString(params);
    }
}

TEST(QueuedSwingBuffs, OneGoesBeforeAllThatWait) {
    SwingGround ground;
    ground.hero.AutoCastComponent()->AddAutoCastItem(VORN::EAutoCastType::Skill, 11, "");
    const auto buff = ground.Buff("hero", SetAutoCastAnim, {{"animstate", "14"}});
    // The buff puts 14 ahead of the waiting 11 and is gone after that.
    ground.Step(4);
    EXPECT_EQ(ground.TakeSwings(), (Numbers{14, 11}));
    EXPECT_FALSE(buff);
}

TEST(QueuedSwingBuffs, EachLearntSlotCountsAttacksByItsOwnPeriod) {
    SwingGround ground;
    Params params;
    for (const auto& [slot, period] : {std::pair{"1", "3"}, {"2", "1"}, {"3", "2"}}) {
        params[std::string("field_count_") + slot] = period;
        params[std::string("autocasttype_") + slot] = "skill";
        params[std::string("staticalfield_") + slot] = "NumberOfPosNormalAttack";
        params[std::string("particle_") + slot] = "";
    }
    ground.Buff("hero", Statistical, params);
    ground.Step(3);
    const auto attack = [&ground](int times) {
        for (int count = 0; count < times; ++count) {
            ground.Land("hero", "ahead");
            ground.Step(2);
        }
        return ground.TakeSwings();
    };
    // Slot 3 queues on attacks 2, 4 and 6, slot 1 on 3 and 6. Slot 2 has a period of 1 but level
    // 0, so it stays out.
    EXPECT_EQ(attack(6), (Numbers{13, 11, 13, 11, 13}));
    ground.hero.AddLockPassiveSkill();
    // Without the lock, attacks 7 to 9 would queue swings of both slots. None of them is made up
    // once the lock is gone.
    EXPECT_EQ(attack(3), Numbers());
    ground.hero.CleanLockPassiveSkill();
    EXPECT_EQ(attack(2), Numbers{13});
}

}  // namespace
