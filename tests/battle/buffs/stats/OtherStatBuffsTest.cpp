/*
 * Checks stat buffs that go by health lost, by a place, by a comparison with each new opponent, or
 * by deaths. The tests give a buff, alter health, position or target, let the fight step where the
 * buff needs it, and read the stat or current health again. Expected values rest on the fight's
 * fixed stats: 100 skill power for hero, ally and tower, 50 for the archer, 200 for the brute, and
 * 1000 health and 10 Fire damage for the hero. Table rows get a fight of their own, except in the
 * first test, where one buff must follow the wounds up and down.
 */
#include "battle/buffs/StillFight.h"

#include <gtest/gtest.h>

namespace {

using enum BuffType;
using Stat = VORN::EEntityDataFields;

// The gain is 5 for each 10 percent of health lost, in proportion, once more than 50 whole percent
// are gone. At 310 of 1000 that is 69 percent, 6.9 times 5, or 34.5. At 495 the 50.5 percent lost
// counts as 50 and gives nothing; at 490 it is 51 and gives 25.5.
TEST(HealthLostBuff, GrowsWithTheWoundsAndShowsHowDeepTheyAre) {
    StillFight fight;
    fight.Give(ModifyDataStatByPercentHPLost, {{"DataField", "36"},
                                               {"PercentTrigger", "50"},
                                               {"PercentValue", "10"},
                                               {"ModifyValue", "5"},
                                               {"ParticleLevel_01", "131-0"},
                                               {"ParticleLevel_03", "133-0"}});
    // Particle 133 shows at losses of 51 to 70 percent and 131 at 86. No ParticleLevel_02 is
    // given, and 200 and 150 health show neither. Going from 140 back to 490 checks that the
    // deepest particle gives way again.
    const struct {
        float health, gain;
        int particle;
    } cases[] = {{495, 0, 0},     {310, 34.5f, 133}, {300, 35, 133},    {200, 40, 0},
                 {150, 42.5f, 0}, {140, 43, 131},    {490, 25.5f, 133}, {505, 0, 0}};
    for (const auto& [health, gain, particle] : cases) {
        SCOPED_TRACE(health);
        fight.hero.SetHealth(health);
        fight.Step(2);
        EXPECT_EQ(fight.Power(fight.hero), 100 + gain);
        EXPECT_EQ(fight.Particles(131), particle == 131);
        EXPECT_EQ(fight.Particles(133), particle == 133);
    }
}

TEST(CircleBuff, HelpsThoseWhoStandWhereItsCarrierStood) {
    StillFight fight;
    fight.Give(ModifyDataStatPercentTriggerAOE, {{"DataField", "36"},
                                                 {"ModifyPercent", "20"},
                                                 {"Range", "250"},
                                                 {"ScanMode", "3"},
                                                 {"ParticleAOE", StillFight::Glow}});
    const auto powers = [&] {
        return std::array{fight.Power(fight.hero), fight.Power(fight.ally), fight.Power(fight.brute)};
    };
    // 20 percent of 100 for the hero and the ally; the brute, an enemy in the same circle, keeps
    // its 200.
    EXPECT_EQ(powers(), (std::array<float, 3>{120, 120, 200}));
    EXPECT_EQ(fight.Particles(), 1);
    // The circle stays around 0, where the hero was when the buff began. At 250.5 the hero has
    // left it and loses the bonus, while the ally at -250 stands exactly on the edge and keeps
    // 120.
    fight.Place("hero", {250.5f, 0, 0});
    fight.Place("ally", {-250, 0, 0});
    fight.Pass(0.1s);
    EXPECT_EQ(powers(), (std::array<float, 3>{100, 120, 200}));
}

// The hero's 100 skill power against the brute's 200 and the archer's 50.
TEST(ComparingStatBuffs, CompareOnceForEachOpponent) {
    // Fire damage starts at 10, so 50 means that the 40 points were added and 15 that the 50
    // percent were. Type 2 with 80 percent holds for 100 against 200 and fails against 50. Type 1
    // with 200 percent holds against the archer, whose 50 doubled is exactly 100. The rows with
    // types 6 and 3 hold against neither.
    const struct {
        BuffType type;
        Params params;
        float againstBrute, againstArcher;
    } cases[] = {
        {ModifyDataStatWithStatCompare, {{"CompareType", "2"}, {"ComparePercent", "80"}}, 50, 10},
        {ModifyDataStatWithStatCompare, {{"CompareType", "1"}, {"ComparePercent", "200"}}, 10, 50},
        {ModifyDataStatWithStatCompare, {{"CompareType", "6"}, {"ComparePercent", "100"}}, 10, 10},
        {ModifyDataStatPercentWithStatCompare, {{"CompareType", "5"}, {"CompareValue", "1"}}, 10, 15},
        {ModifyDataStatPercentWithStatCompare, {{"CompareType", "3"}, {"CompareValue", "1"}}, 10, 10},
    };
    for (auto [type, params, againstBrute, againstArcher] : cases) {
        SCOPED_TRACE(testing::PrintToString(params));
        StillFight fight;
        // Both amounts are passed to both types; how to compare comes from the row.
        params.merge(Params{{"Particle", ""},
                            {"DataField", "65"},
                            {"CompareDataField", "36"},
                            {"ModifyValue", "40"},
                            {"ModifyPercent", "50"}});
        fight.Give(type, params);
        const auto damageAgainst = [&](CCharacter* target) {
            fight.hero.SetTargetEntity(target);
            fight.Step();
            return fight.hero.GetStat(Stat::Damage_Fire);
        };
        EXPECT_EQ(damageAgainst(&fight.brute), againstBrute);
        // The brute falls to 10, far below the hero, yet the result must not move: the comparison
        // is made for a new target and not repeated while that target stays.
        fight.brute.AddAtrributeValue("SkillPower_Physical", -190);
        EXPECT_EQ(damageAgainst(&fight.brute), againstBrute);
        EXPECT_EQ(damageAgainst(&fight.archer), againstArcher);
        // With no target the change is lifted.
        EXPECT_EQ(damageAgainst(nullptr), 10);
    }
}

TEST(ComparingStatBuffs, TakeBackOnlyHealthThatTheyLentAndWakeNoDead) {
    const Params params{{"Particle", ""},     {"DataField", "9"},        {"CompareDataField", "36"},
                        {"CompareType", "2"}, {"ComparePercent", "100"}, {"ModifyValue", "300"}};
    // Adding 300 lifts health from 1000 to 1300. After a fall to 200, taking 300 back would go
    // below zero and stops at 1, but a hero at 0 stays dead. Against the weaker archer nothing was
    // lent, so 900 remains 900.
    const struct {
        const char* target;
        int healthWithIt;
        float healthBeforeTheEnd;
        int healthAfterwards;
    } cases[] = {{"brute", 1300, 1300, 1000},
                 {"brute", 1300, 200, 1},
                 {"brute", 1300, 0, 0},
                 {"archer", 1000, 900, 900}};
    for (const auto& [target, healthWithIt, healthBeforeTheEnd, healthAfterwards] : cases) {
        StillFight fight;
        fight.hero.SetTargetEntity(&fight[target]);
        fight.Give(ModifyDataStatWithStatCompare, params);
        EXPECT_EQ(fight.hero.GetHealth(), healthWithIt);
        fight.hero.SetHealth(healthBeforeTheEnd);
        fight.RemoveBuffs();
        EXPECT_EQ(fight.hero.GetHealth(), healthAfterwards);
    }
}

// The archer starts at 50 and gains 7 for a death that counts. The brute's death is a loss on its
// own side and gives 57; the hero and the ally are its two enemies and give 64. The AllTeam type
// raises the tower too, from 100 to 107, and puts a second particle in the fight.
TEST(DeathStatBuffs, GrowWithEachDeathUntilThePieceEnds) {
    // The archer carries them, beside the tower and the brute.
    const struct {
        BuffType type;
        float archerAfterOwnLoss, archerAfterAll, tower;
    } cases[] = {
        {ModifyDataStatWhenAllianceDie, 57, 57, 100},
        {ModifyDataStatWhenEnemyDie, 50, 64, 100},
        {ModifyDataStatAllTeamWhenTeammateDie, 57, 57, 107},
    };
    for (const auto& [type, archerAfterOwnLoss, archerAfterAll, tower] : cases) {
        SCOPED_TRACE(static_cast<int>(type));
        StillFight fight;
        const auto buff = fight.Buff("archer", type,
                                     {{"BuffTime", "-1"},
                                      {"DataField", "36"},
                                      {"ModifyValue", "7"},
                                      {"ModifyParticle", StillFight::Glow},
                                      {"passive", "1"}});
        // The steps let the buff begin, so that the first death finds it at work.
        fight.Step(2);
        fight.brute.SetHealth(0);
        // Read without a step in between: the gain comes with the death itself.
        EXPECT_EQ(fight.Power(fight.archer), archerAfterOwnLoss);
        fight.hero.SetHealth(0);
        fight.ally.SetHealth(0);
        fight.Step();
        EXPECT_EQ(fight.Power(fight.archer), archerAfterAll);
        EXPECT_EQ(fight.Power(fight.tower), tower);
        EXPECT_EQ(fight.Power(fight.brute), 200);
        EXPECT_EQ(fight.Particles(), tower > 100 ? 2 : 1);

        // The end of a piece takes the gains back, to 50 + 100 for archer and tower, but the buff
        // lives on until its carrier dies.
        fight.archer.OnTriggerEndPiece();
        fight.Step(2);
        EXPECT_EQ(fight.Power(fight.archer) + fight.Power(fight.tower), 150);
        EXPECT_TRUE(buff);
        fight.archer.SetHealth(0);
        fight.Step(2);
        EXPECT_FALSE(buff);
    }
}

TEST(DeathStatBuffs, HoldUntilOneOfTwoDies) {
    const struct {
        BuffType type;
        const char* dying;
        float before, after;
    } cases[] = {
        {ModifyDataStatUntilAllDie, "ally", 107, 100},
        {ModifyDataStatUntilAllDie, "hero", 107, 100},
        {ModifyDataStatUntilAllDie, "brute", 107, 107},
        {ModifyDataStatPercentUntilAllDie, "ally", 125, 100},
        {ModifyDataStatPercentUntilAllDie, "brute", 125, 100},
        {ModifyDataStatPercentUntilAllDie, "hero", 125, 125},
    };
    for (const auto& [type, dying, before, after] : cases) {
        SCOPED_TRACE(dying);
        StillFight fight;
        // One set of parameters names owner, caster and target for both types, yet they watch
        // different pairs. The value type ends with the ally or with the hero, its carrier; the
        // percent type ends with the ally or the brute, so the hero's own death leaves its 125
        // standing.
        fight.Give(type, {{"datafield", "36"},
                          {"modifyvalue", "7"},
                          {"modifypercent", "25"},
                          {"ownerudid", fight.UDID(fight.ally)},
                          {"Caster", "ally"},
                          {"Target", "brute"}});
        EXPECT_EQ(fight.Power(fight.hero), before);
        fight[dying].SetHealth(0);
        fight.Step();
        EXPECT_EQ(fight.Power(fight.hero), after);
    }
}

}  // namespace
