/*
 * Checks buffs that hurt or heal over time, in a zone, in one burst or by projectiles, by the
 * health they leave behind. Most cases are rows for RunTrials, whose numbers tell how many ticks
 * counted and whom they reached: with ticks of 10, -30 means three. A shared set of keys is built
 * first, and a row adds the key it is about. Cases about fury, a log message, particles or the
 * caster's wounds run a TrialGround of their own.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/Trials.h"
#include "battle/entities/character/CCharacter.h"
#include "support/TestLog.h"

#include <gtest/gtest.h>

namespace {

using enum BuffType;

// The third tick falls into the last step: it counts for those that tick before they look at the time.
const Params Rhythm{
    {"BuffTime", "1.025"}, {"IntervalTime", "0.5"}, {"bufftime", "1.025"}, {"intervaltime", "0.5"}};

// From here far is 50 away and ahead 250, so a circle of 120 that goes with the hero changes its
// victims.
void MoveHeroToFar(TrialGround& ground) { ground.Place("hero", {0, 0, 350}); }
void FightAhead(TrialGround& ground) { ground["hero"].SetTargetEntity(&ground["ahead"]); }

TEST(OverTimeBuffs, TickUntilTheirTimeOrTheirCarrierEndsThem) {
    // Ticks come at 0, 0.5 and 1 s. A fixed circle hits ahead and right three times; with IsFollow
    // the move at a quarter of a second leaves them one tick and gives far the other two.
    const Params whirl = Rhythm + Hits(10) + Enemies(120) + Params{{"ParticleAOEs", "131-0"}};
    // This buff looks at the time before it ticks, so the third tick is lost and 20 remains. With
    // an interval of 0 it ticks in every update: 1.025 s are 41 steps of 0.025 s, the last of
    // which ends it, and 40 ticks make 400.
    const Params wound = Rhythm + Hits(10) + Params{{"Caster", "ahead"}};
    const Params heal =
        Rhythm + Params{{"HealMode", "0"}, {"Percent", "10"}, {"HealValue", "5"}, {"Particle", "142-0"}};
    RunTrials({
        {Buff_ApplyDamageAOEByTime, whirl, {{"ahead", -30}, {"right", -30}}, MoveHeroToFar},
        {Buff_ApplyDamageAOEByTime,
         whirl + Params{{"IsFollow", "1"}},
         {{"ahead", -10}, {"right", -10}, {"far", -20}},
         MoveHeroToFar},
        {Buff_ApplyDamageAOEByTime, whirl, {{"ahead", -10}, {"right", -10}}, StunHero},
        {Buff_ApplyDamageAOEByTime, whirl, {{"hero", -500}, {"ahead", -10}, {"right", -10}}, KillHero},
        {Buff_ApplyDamageByTime, wound, {{"hero", -20}}},
        {Buff_ApplyDamageByTime, wound + Params{{"IntervalTime", "0"}}, {{"hero", -400}}},
        {Buff_ApplyDamageByTime, wound, {{"hero", -10}}, StunHero},
        {Buff_HealByTime, heal, {{"hero", 30}}, StunHero},
        {Buff_HealByTime, heal + Params{{"BuffTime", "-1"}}, {}},
    });
}

TEST(OverTimeBuffs, FuryPoisonDrainsWithEveryTick) {
    TrialGround ground;
    ground["hero"].SetFury(100);
    // The full 10 goes with each of the three ticks: 100 - 3 * 10 = 70. Shared out by the second
    // it would be 5 a tick and leave 85.
    ground.Buff("hero", PoisonFury,
                {{"intervaltime", "0.5"}, {"FuryLostPerSecond", "-10"}, {"poisontime", "1.025"}});
    ground.Pass(2s);
    EXPECT_EQ(ground["hero"].GetFury(), 70);
}

TEST(OverTimeBuffs, ABadKeyIsNamedAndLeavesTheBuffHarmless) {
    ExpectError("[CBuff_ApplyDamageAOEByTime] InitBuff(). Please check: ParticleAOEs.");
    TrialGround ground;
    // These are the keys of the whirl above without ParticleAOEs. Ahead and right stand within
    // 120, so a buff that went on regardless would show in their health.
    ground.Buff("hero", Buff_ApplyDamageAOEByTime, Rhythm + Hits(10) + Enemies(120));
    ground.Pass(2s);
    EXPECT_TRUE(ground.HealthChanges().empty());
}

TEST(ZoneBuffs, StayWhereTheyBeganButPoisonGoesWithItsCarrier) {
    // The damage zones look at the time first, so two ticks of 10 count. A critical one does 15,
    // and the hero's death leaves just the first.
    const Params circle = Rhythm + FlatHits(10) + Enemies(120);
    // The band runs the way the hero looks, where ahead and far stand in line; turned by 90
    // degrees it finds right instead.
    const Params band = Rhythm + FlatHits(10) + Enemies(500) + Params{{"Width", "30"}};
    // The spring lies around friend and ticks before it looks at the time, so it heals 3 * 25
    // although the hero dies after the first tick.
    const Params spring = Rhythm + Allies(50) + Params{{"HealHP", "25"}, {"Target", "friend"}};
    // The first kind has no tick at the start: the hero has moved before it comes, so far takes
    // both ticks and ahead none.
    const Params poison = circle + Params{{"poisonaoetime", "1"}, {"target", "1"}};
    RunTrials({
        {DurationApplyDamageAOE, circle, {{"ahead", -20}, {"right", -20}}, MoveHeroToFar},
        {DurationApplyDamageAOE,
         circle + Params{{"isCritical", "1"}},
         {{"hero", -500}, {"ahead", -15}, {"right", -15}},
         KillHero},
        {DurationApplyDamageAOE, circle + Params{{"Caster", "0"}}, {}},
        {DurationApplyDamageAOEWithStraight, band, {{"ahead", -20}, {"far", -20}}},
        {DurationApplyDamageAOEWithStraight, band + Params{{"AngleOffset", "90"}}, {{"right", -20}}},
        {DurationApplyHealHPAOE, spring, {{"hero", -500}, {"friend", 75}}, KillHero},
        {PoisonAOEType1, poison, {{"far", -20}}, MoveHeroToFar},
        {PoisonAOEType2, poison, {{"ahead", -20}, {"right", -20}}},
    });
}

TEST(ZoneBuffs, APoolOrACloudIsShownWhileItLasts) {
    for (const BuffType type : {PoisonAOEType1, PoisonAOEType2}) {
        TrialGround ground;
        ground.Buff("hero", type,
                    Rhythm + FlatHits(1) + Enemies(50) +
                        Params{{"poisonaoetime", "5"}, {"target", "1"}, {"poisonaoeparticle", "124-1"}});
        // The bufftime of 1.025 s is long over by now. It is poisonaoetime, 5 s, that decides how
        // long the particle stays out.
        ground.Pass(4s);
        EXPECT_EQ(ParticlesOut(124), 1);
        ground.Pass(5s);
        EXPECT_EQ(ParticlesOut(124), 0);
    }
}

TEST(BurstBuffs, GoOffAtTheirMoment) {
    // The blast lies around the hero's target. Right is 141 away from ahead, well outside the 50,
    // and without a target nothing goes off.
    const Params burst = Hits(10) + Enemies(50) + Params{{"BuffTime", "1"}, {"ChancePercent", "100"}};
    const Params stacks = Hits(10) + Params{{"BuffTime", "1"}, {"Caster", "ahead"}};
    const Params fuse = Hits(40) + Enemies(120) + Params{{"BuffTime", "1"}};
    const auto letGo = [](TrialGround& ground) { ground.LetGo("hero", "ahead"); };
    const auto land = [](TrialGround& ground) { ground.Land("hero", "ahead"); };
    const auto landAndDie = [](TrialGround& ground) {
        ground.Land("hero", "ahead");
        KillHero(ground);
    };
    // Three of these four blows land on ahead, the Caster of the stacks, and make 3 * 10. The one
    // on right does not count.
    const auto hitAround = [](TrialGround& ground) {
        for (const char* victim : {"ahead", "right", "ahead", "ahead"}) ground.Land("hero", victim);
    };
    const auto removeBuffs = [](TrialGround& ground) { ground["hero"].ActionRemoveAllBuff(); };
    RunTrials({
        {ApplyDamageAOEByPosNormalAttack, burst, {{"ahead", -10}}, land, FightAhead},
        {ApplyDamageAOEByPosNormalAttack, burst, {}, letGo, FightAhead},
        {ApplyDamageAOEByPosNormalAttack, burst, {}, land},
        {ApplyDamageAOEByPosNormalAttack, burst + Params{{"ChancePercent", "0"}}, {}, land, FightAhead},
        {ApplyDamageAOEByPosNormalAttack, burst, {{"hero", -500}, {"ahead", -10}}, landAndDie, FightAhead},
        {ApplyDamageAOEByPreNormalAttack, burst, {{"ahead", -10}}, letGo, FightAhead},
        {StackDamageToBoom, stacks, {{"hero", -30}}, hitAround},
        {StackDamageToBoom, stacks, {}},
        {Suicide, fuse, {{"hero", -500}, {"ahead", -40}, {"right", -40}}},
        {Suicide, fuse, {}, removeBuffs},
    });
}

TEST(BurstBuffs, ABlowGrowsWithTheCastersWounds) {
    const struct {
        float casterHealth;
        const char* bonus;
        int damage;
    } cases[] = {{1000, "2", 10}, {10, "2", 10 + 99 * 2}, {10, "-2", 10}, {10, "662", 500}};
    // Each percent of health that the caster lacks adds the bonus once: at 10 of 1000 that is 99 *
    // 2 on top of 10. A negative bonus takes nothing off. With 662 the sum is 65548, which cut to
    // 16 bits would be 12; it has to cost the victim its whole 500.
    for (const auto& [casterHealth, bonus, damage] : cases) {
        TrialGround ground;
        ground["hero"].SetHealth(casterHealth);
        const auto buff = ground.Buff("ahead", ApplyDamageWithHPPercentLost,
                                      Hits(10) + Params{{"Caster", "hero"}, {"BonusDamage", bonus}});
        ground.Pass(1s);
        EXPECT_EQ(ground.HealthChanges()["ahead"], -damage) << bonus;
        EXPECT_TRUE(buff);
    }
}

TEST(VolleyBuffs, ReachEverybodyInTurn) {
    // The hero's own target, ahead, is spared. Five projectiles still hit nobody twice, a single
    // one goes to right, which is nearer than far, and a cone of 60 degrees leaves far alone.
    const Params shots =
        Hits(10) +
        Params{{"AOEType", "0"}, {"ProjectileCount", "5"}, {"ProjectileID", "103"}, {"Range", "500"}};
    // NTarget counts the one it starts from: ahead, right, ahead, right are three casts of 7, two
    // on right and one on ahead. With 1 there is nobody to pass on to. Far is 300 from ahead, out
    // of range.
    const Params chain =
        Enemies(150) + Params{{"Target", "ahead"},     {"IntervalTime", "0.5"}, {"BuffTime", "3"},
                              {"ProjectileID", "103"}, {"SubSkill", "1-1"},     {"NTarget", "4"}};
    const auto killRight = [](TrialGround& ground) { ground["right"].SetHealth(0); };
    RunTrials({
        {ApplyDamageClosetByProjectile, shots, {{"right", -10}, {"far", -10}}, nullptr, FightAhead},
        {ApplyDamageClosetByProjectile,
         shots + Params{{"ProjectileCount", "1"}},
         {{"right", -10}},
         nullptr,
         FightAhead},
        {ApplyDamageClosetByProjectile,
         shots + Params{{"AOEType", "1"}, {"Angle", "60"}},
         {{"far", -10}},
         nullptr,
         FightAhead},
        {ApplyDamageClosetByProjectile, shots, {}},
        {ApplyDamageAOEWithProjectile,
         Enemies(120) + Params{{"SubSkill", "1-1"}},
         {{"ahead", -7}, {"right", -7}}},
        {DurationActiveSkillRandomWithNTarget, chain, {{"right", -14}, {"ahead", -7}}},
        {DurationActiveSkillRandomWithNTarget, chain, {{"right", -500}, {"ahead", -14}}, killRight},
        {DurationActiveSkillRandomWithNTarget, chain + Params{{"NTarget", "1"}}, {}},
    });
}

}  // namespace
