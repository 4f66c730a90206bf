/*
 * Passes strikes and heals through buffs in a StillFight and compares what arrives with amounts
 * worked out by hand. Each test gives the buff first and strikes afterwards, reading the result
 * from Strike, GetHealth or HealthLost. The tables that name an attacker build a new fight for
 * each row, so no buff or lost health carries over.
 */
#include "battle/buffs/StillFight.h"

#include <gtest/gtest.h>

namespace {

using enum BuffType;
using VORN::EElemental;
using VORN::EHitType;

VORN::DamageByElement Physical(int damage) { return {{EElemental::Physical, damage}}; }

// Half of a stat of 101 is 50.5 and adds 50. From the Combo row on, each row breaks one condition
// and must add nothing: hit type, victim, attacker, chance, element or time.
TEST(CalculationBuffs, NormalAttacksOnTheTargetAddAShareOfAStat) {
    const struct {
        Params params;
        const char *attacker, *victim;
        EHitType type;
        int bonus;
    } cases[] = {
        {{}, "hero", "archer", EHitType::Normal, 50},  // of 50.5
        {{{"DamageByStat", "138"}}, "hero", "archer", EHitType::AoeNormal, 5},
        {{}, "hero", "archer", EHitType::Combo, 0},
        {{}, "hero", "brute", EHitType::Normal, 0},
        {{}, "ally", "archer", EHitType::Normal, 0},
        {{{"ChanceActive", "0"}}, "hero", "archer", EHitType::Normal, 0},
        {{{"ElementOfTarget", "1|3"}}, "hero", "archer", EHitType::Normal, 0},
        {{{"BuffTime", "-1"}}, "hero", "archer", EHitType::Normal, 0},
    };
    for (auto [params, attacker, victim, type, bonus] : cases) {
        SCOPED_TRACE(testing::PrintToString(params) + attacker + victim);
        StillFight fight;
        fight.hero.AddAtrributeValue("SkillPower_Physical", 1);
        fight.hero.SetTargetEntity(&fight.brute);
        // merge keeps the keys already present, so a row's own value wins over these defaults. The
        // x must not spoil the entries beside it.
        params.merge(Params{{"ChanceActive", "100"},
                            {"PercentOfStat", "50"},
                            {"DamageByStat", "36"},
                            {"IsCheckElementOfTarget", "1"},
                            {"ElementOfTarget", "5|x|2"}});
        fight.Give(CalculateDamageByNormalAttackIsTrigger, params);
        // The target changes after the buff was given, and the bonus must follow it to the archer.
        fight.hero.SetTargetEntity(&fight.archer);
        fight.Pass(0.25s);
        EXPECT_EQ(fight.Strike(fight[attacker], fight[victim], Physical(10), type), 10 + bonus);
    }
}

// The share is taken from current health and then capped: 5 percent of 1000 is 50, cut to 30,
// while 5 percent of 400 is 20 and passes whole.
TEST(CalculationBuffs, SkillsAddAShareOfTheVictimsHealth) {
    const struct {
        BuffType type;
        const char *event, *attacker;
        EHitType hit;
        float health;
        int bonus;
    } cases[] = {
        {Buff_AttackerPreDamageCalculate, "1", "hero", EHitType::Skill, 1000, 30},
        {Buff_AttackerPreDamageCalculate, "1", "hero", EHitType::AoeSkill, 400, 20},
        {Buff_AttackerPreDamageCalculate, "1", "hero", EHitType::Normal, 400, 0},
        {Buff_AttackerPreDamageCalculate, "1", "ally", EHitType::Skill, 400, 0},
        {Buff_AttackerPreDamageCalculate, "0", "hero", EHitType::Skill, 400, 0},
        {Buff_AttackerPosDamageCalculate, "1", "hero", EHitType::Skill, 400, 0},
    };
    for (const auto& [type, event, attacker, hit, health, bonus] : cases) {
        StillFight fight;
        fight.Give(type, {{"BuffEvent", event}, {"PercentOfHealth", "5"}, {"LimitDamage", "30"}});
        fight.brute.SetHealth(health);
        EXPECT_EQ(fight.Strike(fight[attacker], fight.brute, Physical(10), hit), 10 + bonus);
    }
}

// Each limit belongs to the band above it: 99 gives OutputMin, 100 already gives OutputMid, and
// 1000 already gives OutputMax.
TEST(CalculationBuffs, HitsAndHealsBecomeOneOfThreeAmounts) {
    const Params bands{{"InputMin", "100"},
                       {"InputMax", "1000"},
                       {"OutputMin", "1"},
                       {"OutputMid", "50"},
                       {"OutputMax", "500"}};
    StillFight fight;
    fight.Give(ValidateDamageByInput, bands);
    fight.Give(ValidateHealthByInput, bands);
    const std::pair<int, int> outputByInput[] = {{99, 1}, {100, 50}, {999, 50}, {1000, 500}};
    for (const auto& [input, output] : outputByInput) {
        EXPECT_EQ(fight.Strike(fight.brute, fight.hero, Physical(input)), output);
        // From 200 the largest heal ends at 700, short of the 1000 set below, so a cap cannot cut
        // the sum.
        fight.hero.SetHealth(200);
        fight.hero.ApplyHeal(&fight.ally, input, false);
        fight.Step();
        EXPECT_EQ(fight.hero.GetHealth(), 200 + output);
        fight.hero.SetHealth(1000);
    }
}

TEST(HitBuffs, OnlyNormalAttacksOfOneKindAreReflected) {
    const struct {
        const char *attackerType, *attacker;
        EHitType hit;
        int reflected;  // 7 in each of the hero's two elements
    } cases[] = {{"0", "brute", EHitType::Normal, 14},
                 {"0", "brute", EHitType::AoeNormal, 0},
                 {"0", "archer", EHitType::Normal, 0},
                 {"1", "archer", EHitType::Normal, 14}};
    for (const auto& [attackerType, attacker, hit, reflected] : cases) {
        StillFight fight;
        // The attacker reflects too, so a reflection that set off another one could show in the
        // sums.
        fight.Buff(attacker, Buff_ReflectDamage, {{"bufftime", "9"}, {"AttackerType", "0"}, {"Damage", "7"}});
        fight.Give(Buff_ReflectDamage, {{"AttackerType", attackerType}, {"Damage", "7"}});
        EXPECT_EQ(fight.Strike(fight[attacker], fight.hero, Physical(10), hit), 10);
        EXPECT_EQ(fight.HealthLost(attacker), reflected);
    }
}

TEST(HitBuffs, WhoeverHitsTheCarrierIsHealed) {
    StillFight fight;
    fight.Give(HealForAttacker, {{"HealValue", "25"}, {"Particles", StillFight::Glow}});
    fight.brute.SetHealth(500);
    fight.Strike(fight.brute, fight.hero, Physical(10));
    // A blow of 0 damage still heals the striker, so the two on the hero make 500 + 2 * 25 = 550.
    fight.Strike(fight.brute, fight.hero, Physical(0), EHitType::Skill);
    fight.Strike(fight.brute, fight.ally, Physical(10));
    EXPECT_EQ(fight.brute.GetHealth(), 550);
    EXPECT_TRUE(fight.brute.IsParticleExists(130, 0));
}

TEST(HitBuffs, EachJokerGoesRoundThreeDudsAndARealBlow) {
    StillFight fight;
    const auto trickOf = [&](const char* caster) {
        fight.hero.SetHealth(1000);
        fight.Give(Joker_01, {{"Caster", caster},
                              {"Key", "tricks"},
                              {"Value01", "1"},
                              {"Value02", "2"},
                              {"Value03", "3"},
                              {"UseDamageMode", "0"},
                              {"Percent", "50"},
                              {"Damage", "0"}});
        return fight.HealthLost("hero") / 2;  // it lands in two elements
    };
    std::vector<int> round;
    // The archer's casts are mixed in between the brute's: with one cycle for both, the brute
    // would meet only every second blow.
    for (int cast = 0; cast < 4; ++cast) {
        round.push_back(trickOf("brute"));
        trickOf("archer");
    }
    // The fifth cast must repeat the first. This is checked before the rotation puts another value
    // in front.
    EXPECT_EQ(trickOf("brute"), round.front());
    // The cycle may begin at any of its blows, so it is turned until the 1 leads: 3, 100, 1, 2
    // becomes 1, 2, 3, 100. Without a 1 nothing moves and the comparison fails.
    std::ranges::rotate(round, std::ranges::find(round, 1));
    EXPECT_EQ(round, (std::vector{1, 2, 3, 100}));
}

}  // namespace
