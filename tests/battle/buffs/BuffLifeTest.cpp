/*
 * Follows single buffs from their first step to their end and checks that they undo exactly what
 * they did. Sampler is stepped by hand, apart from the manager, and writes a diary that shows the
 * order of its steps. The manager's own test adds its buffs through the battle and lets the battle
 * step them. The other tests look at the helpers of buffs: intervals, shuffling and the reading of
 * buff data. Where chance plays a part, the generator is seeded twice alike and the draws are
 * compared.
 */
#include "battle/buffs/BuffRules.h"
#include "battle/buffs/CBuffData.h"
#include "battle/buffs/CBuffEffect_Base.h"
#include "battle/buffs/CBuffManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/skills/TestSkills.h"
#include "core/CGameUtility.Random.h"

#include <gtest/gtest.h>

namespace {

using VORN::EEntityDataFields;
using VORN::EStatus;

// Uses one effect of each kind, and writes its steps down.
class Sampler final : public CBuffEffect_Base {
public:
    Sampler(CCharacter& carrier, Params values)
        : CBuffEffect_Base({carrier, BuffType::None, std::make_shared<Params>(std::move(values))}) {}
    using CBuffEffect_Base::CanActive;

    void Steps(int count) {
        for (int i = 0; i < count; ++i) Step(Skirmish::StepSeconds);
    }

    std::string diary;

private:
    void InitBuff(ParamReader& in) override {
        diary += "init ";
        CBuffEffect_Base::InitBuff(in);
        in.May("BuffTime", mBuffTime);
    }
    void InstanceBuff() override {
        diary += "begin ";
        // Must come before all effects: a buff that does not take hold has then put nothing on its
        // carrier that would need undoing.
        if (!TakeHold()) return;
        constexpr EStatus Locks[] = {EStatus::LockMove};
        mEffects.Status(Character(), EStatus::Tie, Locks);
        mEffects.Modify(Character(), EEntityDataFields::SkillPower_Physical, StatUnit::Percent, 50);
        mEffects.Icon(Character(), VORN::EDebuff::Tie);
        PlayParticle();
        mMore.On(Character().OnDamaged, &Sampler::Hear);
    }
    void UpdateBuff(float deltaTime) override {
        diary += "update ";
        CountDown(deltaTime);
    }
    void StopBuff() override { diary += "stop "; }
    void Hear(int damage) { diary += std::to_string(damage) + " "; }

    // A second set of effects beside mEffects. The test raises OnDamaged again after the end, and
    // the 8 that is absent from the diary shows that this set is released too.
    BuffEffects mMore{*this};
};

class BuffLife : public testing::Test {
protected:
    // Has to be declared before hero and buffs, whose initialisers look into it.
    Skirmish fight{{Post("hero", {})}, {Post("foe", {200, 0, 0})}};
    CCharacter& hero = fight["hero"];
    CBuffManager& buffs = *hero.BuffManager();
};

TEST_F(BuffLife, WhatWasDoneIsUndoneOnce) {
    hero.AddStatus(EStatus::LockMove);  // somebody else's
    Sampler buff(hero, {{"BuffTime", "0.05"}, {"particle", "130-0"}});
    // The first step reads the values and the second begins. The battle's own step does not move
    // this buff, so no update stands between "begin" and 7 in the diary.
    buff.Steps(2);
    fight.Step();
    EXPECT_TRUE(hero.IsTie());
    EXPECT_TRUE(hero.IsParticleExists(130, 0));
    EXPECT_EQ(hero.GetStat(EEntityDataFields::SkillPower_Physical), 150);
    hero.OnDamagedTrigger(7);

    // The 0.05 seconds are enough for two updates. Whether time or the call of Stop ends the buff,
    // "stop" is written once, and the steps after it add nothing.
    buff.Steps(4);
    buff.Stop();
    buff.Steps(2);
    hero.OnDamagedTrigger(8);
    fight.Step();
    EXPECT_EQ(buff.diary, "init begin 7 update update stop ");
    EXPECT_EQ(buff.BuffState(), EBuffState::Idle);
    // The values had no SkillLevel, yet the buff began: a missing key is noted and does not keep
    // it from running.
    EXPECT_EQ(buff.BadKey(), "SkillLevel");
    EXPECT_FALSE(hero.IsTie() || hero.IsParticleExists(130, 0));
    // Locks are counted. The buff takes back the one that came with its tie, and the one added at
    // the start remains.
    EXPECT_TRUE(hero.IsLockMove());
    EXPECT_EQ(hero.GetStat(EEntityDataFields::SkillPower_Physical), 100);
}

TEST_F(BuffLife, WhatWasNotDoneIsNotUndone) {
    hero.AddStatus(EStatus::LockMove);
    // Three ways to leave no mark: stopped before the first step, not taking hold because of the
    // level, and a carrier who is immune to the tie.
    Sampler early(hero, {}), shruggedOff(hero, {{"SkillLevel", "1"}, {"LevelOffset", "0"}}),
        refused(hero, {});
    early.Stop();
    early.Steps(2);
    shruggedOff.Steps(4);
    hero.SetImmune(EStatus::Tie, true);
    refused.Steps(6);
    EXPECT_EQ(early.diary, "stop ");
    EXPECT_EQ(shruggedOff.diary, "init begin stop ");
    EXPECT_EQ(refused.diary, "init begin update stop ");
    EXPECT_TRUE(hero.IsLockMove());
}

TEST_F(BuffLife, TheChanceFallsWithTheCarriersLevel) {
    // The skill level is 10, and five levels above it cost one bonus of -10: level 14 still has
    // 50, 15 has 40 and 20 has 30. At 40 it is still 30, so no more than two are counted.
    const std::pair<int, int> chanceByLevel[] = {{1, 50}, {14, 50}, {15, 40}, {20, 30}, {40, 30}};
    for (const auto& [level, chance] : chanceByLevel) {
        hero.ApplyLevelUp(level, 1);
        Sampler buff(hero, {{"SkillLevel", "10"}, {"Chance", "50"}, {"BonusChanceByOffset", "-10"}});
        buff.Steps(1);
        int taken = 0, expected = 0;
        // Both loops start from the same seed, so the sums agree as long as CanActive draws once
        // per call and with the expected chance.
        CGameUtility::SetRandomSeed(3);
        for (int draw = 0; draw < 200; ++draw) taken += buff.CanActive();
        CGameUtility::SetRandomSeed(3);
        for (int draw = 0; draw < 200; ++draw) expected += CGameUtility::LogicalRandomChance(chance);
        EXPECT_EQ(taken, expected) << level;
    }
}

TEST_F(BuffLife, TheManagerStopsWhomItIsToldAndSkipsNobody) {
    const auto add = [this](int type, Params params) {
        return fight.Buff("hero", BuffType{type}, std::move(params));
    };
    add(30, {});
    const auto passive = add(52, {{"passive", "1"}});
    add(-1, {{"passive", "true"}});
    // The first and the last buff go while the one between them stays, so a loop that skips a
    // neighbour after a removal would be noticed. They are still listed after one step and gone
    // after the second.
    buffs.RemoveNonePassiveBuff();
    fight.Step();
    EXPECT_EQ(buffs.ToString(), "30, 52, -1, ");
    EXPECT_EQ(buffs.GetAmountStackBuff(BuffType{30}), 1);
    fight.Step();
    EXPECT_EQ(buffs.ToString(), "52, ");
    EXPECT_EQ(passive->BuffState(), EBuffState::Upgrade);

    fight.Pass(1s);
    buffs.RemoveBuff(passive->BuffID());
    fight.Step(2);
    EXPECT_FALSE(passive);
}

TEST(Interval, TicksAtOnceAndThenInItsRhythm) {
    // Takes a copy, so that the interval of the caller does not move on. With steps of 0.025, an
    // interval of 0.075 ticks in steps 0, 3 and 6; put off by 0.05 it ticks in steps 1 and 4. An
    // interval of -1 ticks once, or in each step with MinusOne::Over.
    const auto ticks = [](Interval interval) {
        std::string marks;
        for (int step = 0; step < 7; ++step) marks += interval.Ticks(0.025f) ? 'x' : '.';
        return marks;
    };
    Interval late(0.075f);
    late.PutOff(0.05f);
    EXPECT_EQ(ticks(Interval(0.075f)), "x..x..x");
    EXPECT_EQ(ticks(late), ".x..x..");
    EXPECT_EQ(ticks(Interval(-1)), "x......");
    EXPECT_EQ(ticks(Interval(-1, MinusOne::Over)), "xxxxxxx");
}

TEST_F(BuffLife, AShuffleDrawsTwiceForEachTarget) {
    std::vector<CCharacter*> targets{&hero, &fight["foe"], nullptr};
    const std::vector<CCharacter*> before = targets;
    CGameUtility::SetRandomSeed(5);
    ShuffleNTarget(targets);
    // The next number tells how far the generator has come. Three targets, the null among them,
    // make six draws, which are repeated below from the same seed.
    const float next = CGameUtility::LogicalRandom();
    EXPECT_TRUE(std::ranges::is_permutation(targets, before));
    CGameUtility::SetRandomSeed(5);
    for (int draw = 0; draw < 6; ++draw) CGameUtility::LogicalRandomInRange(0, 100);
    EXPECT_EQ(CGameUtility::LogicalRandom(), next);
}

TEST(BuffData, TheLastObjectCountsAndABadNumberSpoilsAll) {
    CBuffData data;
    // Damage stands only in the first object and is not taken over. The result is false although
    // levels and health were read, so false does not mean that the data is untouched.
    EXPECT_FALSE(data.LoadJson(
        *engine::ParseShared(R"([{"Damage": 5}, {"Level": "10_20", "HP": 100.5, "ResistancePower": ""}])")));
    EXPECT_EQ(data.CharBuffData.LevelList, (std::vector<float>{10, 20}));
    EXPECT_EQ(data.CharBuffData.HPList, std::vector<float>{100.5f});
    EXPECT_TRUE(data.CharBuffData.DamageList.empty() && data.CharBuffData.ResistancePowerList.empty());
    EXPECT_TRUE(data.LoadJson(*engine::ParseShared(R"([{"HP": "100_"}])")));
}

}  // namespace
