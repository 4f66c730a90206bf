/*
 * Checks buffs that work while the hero channels: how much they do when left alone, and which
 * events break them off. Rows for RunTrials let a callback stun, silence, move or kill someone a
 * quarter of a second in, when the first tick has already counted, so a broken channel shows as
 * one tick instead of four. Others set up positions or fury beforehand, so that sweeps and random
 * choices have one possible outcome. Two cases step their own TrialGround, to look at the laser
 * lines and to cast again after the buff.
 */
#include "battle/buffs/Trials.h"
#include "battle/entities/character/CCharacter.h"
#include "presentation/effects/CCustomLineRenderer.h"
#include "presentation/pools/CPooler.h"

#include <gtest/gtest.h>

namespace {

using enum BuffType;

void SilenceHero(TrialGround& ground) { ground["hero"].AddSilent(); }
void WalkHero(TrialGround& ground) { ground.Walk("hero"); }

TEST(ChannelledDamageBuffs, EachIsBrokenOffByItsOwnCauses) {
    // Two seconds at 0.5 s give four ticks of 10. Silence and walking break this one off, but a
    // stun does not.
    const Params hail =
        FlatHits(10) + Enemies(50) + Params{{"bufftime", "2"}, {"intervaltime", "0.5"}, {"Target", "ahead"}};
    // Right is 141 from ahead, so RangeToApplyDamage takes it in where Range alone would not. Here
    // a stun breaks the channel and silence does not. When ahead leaves, right is no longer hit
    // either, though it has not moved: the whole channel ends.
    const Params bombs =
        Hits(10) + Enemies(50) +
        Params{
            {"BuffTime", "2"}, {"IntervalTime", "0.5"}, {"Target", "ahead"}, {"RangeToApplyDamage", "150"}};
    const auto dodge = [](TrialGround& ground) { ground.Place("ahead", {-300, 0, 100}); };
    RunTrials({
        {ChannelingApplyDamageAOE, hail, {{"ahead", -40}}, StunHero},
        {ChannelingApplyDamageAOE, hail, {{"ahead", -10}}, SilenceHero},
        {ChannelingApplyDamageAOE, hail, {{"ahead", -10}}, WalkHero},
        {ChannelingApplyDamageAOE, hail, {{"ahead", -10}}, dodge},
        {ChannelingApplyDamageAOE, hail + Params{{"IsFollow", "1"}}, {{"ahead", -40}}, dodge},
        {ChannelingApplyDamageAOERandomWithAOE, bombs, {{"ahead", -40}, {"right", -40}}, SilenceHero},
        {ChannelingApplyDamageAOERandomWithAOE, bombs, {{"ahead", -10}, {"right", -10}}, StunHero},
        {ChannelingApplyDamageAOERandomWithAOE, bombs, {{"ahead", -10}, {"right", -10}}, dodge},
    });
}

TEST(ChannelledDamageBuffs, AWindUpCastsOrGoesOffEarlyButNeverBoth) {
    // Both products are cut to whole numbers. Stunned at a quarter: 202 * 0.25 = 50.5, so 50, and
    // 50 * 0.75 = 37.5, so 37. Dead a step sooner: 202 * 0.225 = 45.45, so 45, and 45 * 0.75 =
    // 33.75, so 33. Left to finish, it casts the sub-skill without a target, which costs the hero
    // 7.
    const Params windUp = Hits(202) + Enemies(200) +
                          Params{{"BuffTime", "1"}, {"MinPercentOfDamage", "50"}, {"SubSkill", "1|1"}};
    // The second death must not set it off again, or the two enemies would lose 33 twice.
    const auto dieTwice = [](TrialGround& ground) {
        KillHero(ground);
        ground["hero"].SetHealth(TrialGround::FirstHealth);
        KillHero(ground);
    };
    // A quarter is wound up, and three quarters of that reach half the range. Death comes a step sooner.
    RunTrials({
        {ChannelingApplyDamageAOERadiusOrActiveSkill, windUp, {{"hero", -7}}},
        {ChannelingApplyDamageAOERadiusOrActiveSkill, windUp, {}, SilenceHero},
        {ChannelingApplyDamageAOERadiusOrActiveSkill, windUp, {{"ahead", -37}, {"right", -37}}, StunHero},
        {ChannelingApplyDamageAOERadiusOrActiveSkill,
         windUp,
         {{"hero", -500}, {"ahead", -33}, {"right", -33}},
         dieTwice},
    });
}

TEST(SweepBuffs, HitWhomTheyPass) {
    const Params jets = Hits(10) + Enemies(150) + Params{{"RotateTime", "2.4"}};
    const Params tail = Hits(10) + Enemies(150) + Params{{"rotatetime", "0"}, {"durationtime", "1.2"}};
    const auto standLeftAndRight = [](TrialGround& ground) {
        // Both stand about 100 away, ahead some 30 degrees to the left and right some 25 to the
        // right, so a sweep from the left meets ahead first.
        ground.Place("ahead", {-50, 0, 87});
        ground.Place("right", {42, 0, 91});
    };
    RunTrials({
        {ChannelingApplyDamageAOERotate, jets, {{"ahead", -40}, {"right", -40}}},
        {ChannelingApplyDamageAOERotate, jets, {{"right", -10}}, StunHero},
        {ChannelingApplyDamageAOERotateLeftToRight, tail, {{"ahead", -10}}, StunHero},
        // The sweep is past the left one before the right one steps away.
        {ChannelingApplyDamageAOERotateLeftToRight,
         tail,
         {{"ahead", -10}},
         [](TrialGround& ground) {
             ground.Place("right", {300, 0, 0});
         },
         standLeftAndRight},
        {ChannelingApplyDamageAOERotateLeftToRight,
         tail + Params{{"AngleOffset", "20"}, {"AngleRotate", "240"}},
         {{"ahead", -10}},
         nullptr,
         [](TrialGround& ground) {
             // Straight behind the hero lies the gap that a sweep of 240 degrees leaves.
             ground.Place("right", {0, 0, -100});
         }},
    });
}

TEST(SweepBuffs, TwoJetsAreSeenAsFarAsTheyReach) {
    TrialGround ground;
    ground.Buff("hero", ChannelingApplyDamageAOERotate,
                Hits(10) + Enemies(150) + Params{{"RotateTime", "2.4"}});
    ground.Pass(1s);
    const CPooler& lines = *CPoolerManager::Instance()->Pooler("LaserSweep");
    // Without lines the loop below would check nothing and still pass, so the test has to stop
    // here.
    ASSERT_EQ(lines.PoolerOccupied().size(), 2u);
    // The length is measured from a point 10 above the hero's feet.
    for (const auto& line : lines.PoolerOccupied())
        EXPECT_NEAR(Distance(line->Get<CCustomLineRenderer>()->endPosition, {0, 10, 0}), 150, 0.1);
    ground.Stun("hero");
    ground.Step(2);
    EXPECT_TRUE(lines.PoolerOccupied().empty());
}

TEST(ChannelledCastBuffs, CastAsOftenAsTheyShould) {
    // A level pairs a percentage of fury with a number of casts. It has to be exceeded, not just
    // met: 600 fury still gives the 4 casts of Mid, 601 the 6 of High, and the row that sets no
    // fury gives none.
    const Params byFury{
        {"BuffTime", "3"}, {"SubSkill", "1|1"}, {"Low", "0|2"}, {"Mid", "40|4"}, {"High", "60|6"}};
    // Four beats fit into the 2 s. The random buff casts twice on a beat, so 8 times in all, and
    // twice if it is broken off after the first.
    const Params rhythm{{"BuffTime", "2"}, {"IntervalTime", "0.5"}, {"SubSkill", "1|1|1"}, {"Target", "far"}};
    // Around far nobody else stands within 120, so with NTarget 3 it takes all three casts. A
    // range of 500 spreads them over three enemies.
    const Params bolts = rhythm + Enemies(120);
    // The bonus goes by the number of hits, not their size: the hits cost 1 + 2 + 3, the cast 7,
    // and three stored hits 3 * 50.
    const Params store{
        {"BuffTime", "1"}, {"SubSkill", "1|1"}, {"KeyOfStackDamage", "hit.Stored"}, {"BonusDamage", "50"}};
    // With right out of range the random choice can fall on ahead alone, which makes the result
    // certain.
    const auto leaveOne = [](TrialGround& ground) { ground.Place("right", {300, 0, 0}); };
    const auto takeThreeHits = [](TrialGround& ground) {
        for (const int damage : {1, 2, 3}) ground.Hit("ahead", "hero", damage);
    };
    RunTrials({
        {ChannelingActiveSkillByFuryPercent, byFury, {}},
        {ChannelingActiveSkillByFuryPercent,
         byFury,
         {{"hero", -4 * 7}},
         nullptr,
         [](TrialGround& ground) { ground["hero"].SetFury(600); }},
        {ChannelingActiveSkillByFuryPercent,
         byFury,
         {{"hero", -6 * 7}},
         nullptr,
         [](TrialGround& ground) { ground["hero"].SetFury(601); }},
        {ChannelingActiveSkillRandom, bolts, {{"ahead", -8 * 7}}, nullptr, leaveOne},
        {ChannelingActiveSkillRandom, bolts, {{"ahead", -2 * 7}}, WalkHero, leaveOne},
        {ChannelingActiveSkillRandom, bolts, {{"ahead", -2 * 7}}, StunHero, leaveOne},
        {ChannelingActiveSkillRandomWithNTarget, bolts + Params{{"NTarget", "3"}}, {{"far", -3 * 7}}},
        {ChannelingActiveSkillRandomWithNTarget,
         rhythm + Enemies(500) + Params{{"NTarget", "3"}},
         {{"ahead", -7}, {"right", -7}, {"far", -7}}},
        {ChannelingActiveSkillRandomWithNTarget, bolts, {}},
        {ChannelingStackDamageByReceiveDamageAndActiveSkill,
         store,
         {{"hero", -6 - 7 - 3 * 50}},
         takeThreeHits},
    });
}

TEST(ChannelledCastBuffs, WhatWasStoredServesOneCastOnly) {
    TrialGround ground;
    ground.Buff("hero", ChannelingStackDamageByReceiveDamageAndActiveSkill,
                {{"BuffTime", "0.1"},
                 {"SubSkill", "1|1"},
                 {"KeyOfStackDamage", "hit.Stored"},
                 {"BonusDamage", "50"}});
    ground.Step(2);
    ground.Hit("ahead", "hero", 1);
    // So many casts that skill objects are used again; one that kept the stored 50 would hurt far
    // by more than 7.
    constexpr int MoreThanThePoolHolds = 30;
    for (int cast = 0; cast < MoreThanThePoolHolds; ++cast) {
        ground.Pass(0.5s);
        ground.Cast("hero", 1, "far");
    }
    ground.Pass(0.5s);
    // The hero's 58 are the hit of 1, the sub-skill's 7 and 50 for one stored hit.
    EXPECT_EQ(ground.HealthChanges(),
              (TrialGround::Changes{{"hero", -58}, {"far", -7 * MoreThanThePoolHolds}}));
}

}  // namespace
