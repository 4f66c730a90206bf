/*
 * Checks buffs that change a stat depending on a condition, such as health, fury, who is alive,
 * who is targeted or where the hero stands. Small Switch functions bring a condition to either
 * side of its limit, parameter constants describe it, and Rows joins the two with the change,
 * rhythm and glow expected. The first test drives each row through the same sequence of on and
 * off. The later tests cover what that sequence leaves out: other stats, current health, endless
 * buffs, rounding, auras and the edge of a zone.
 */
#include "battle/buffs/StillFight.h"

#include <gtest/gtest.h>

namespace {

using enum BuffType;
using Stat = VORN::EEntityDataFields;

// Makes a condition hold, or fail by as little as can be.
using Switch = void (*)(StillFight& fight, bool holds);

// Full health is 1000, so 300 is exactly the 30 percent of Below30 and fails, as less is asked
// for.
void OwnHealth(StillFight& fight, bool holds) { fight.hero.SetHealth(holds ? 299 : 300); }
// Here the limit itself counts: 500 of 1000 fury meets the 50 percent of HalfFull.
void OwnFury(StillFight& fight, bool holds) { fight.hero.SetFury(holds ? 500 : 499); }
void ArchersHealth(StillFight& fight, bool holds) { fight.archer.SetHealth(holds ? 299 : 300); }
// Sets the target on each call, because this condition looks at whomever the hero is targeting.
void TargetsHealth(StillFight& fight, bool holds) {
    fight.hero.SetTargetEntity(&fight.archer);
    ArchersHealth(fight, holds);
}
void AgainstBrute(StillFight& fight, bool holds) {
    fight.hero.SetTargetEntity(holds ? &fight.brute : &fight.archer);
}
void AgainstArcher(StillFight& fight, bool holds) { AgainstBrute(fight, !holds); }
void AgainstTower(StillFight& fight, bool holds) {
    fight.hero.SetTargetEntity(holds ? &fight.tower : nullptr);
}
// Health 0 takes the ally out of the count and 1000 brings it back, so the same character serves
// for both states.
void AllyPresent(StillFight& fight, bool holds) { fight.ally.SetHealth(holds ? 1000 : 0); }
void ArcherPresent(StillFight& fight, bool holds) { fight.archer.SetHealth(holds ? 1000 : 0); }
// The ally stands at -100.
void NearAlly(StillFight& fight, bool holds) { fight.Place("hero", {holds ? -0.1f : 1, 0, 0}); }

// 40 points, or 25 percent, of the hero's 100 skill power.
Params Changing(Params params, const char* stat = "36") {
    // Both amounts are passed, and a type uses either the points or the percentage. merge leaves a
    // key that params already holds as it is.
    params.merge(Params{{"DataField", stat},
                        {"ModifyValue", "40"},
                        {"ModifyPercent", "25"},
                        {"ModifyParticle", StillFight::Glow},
                        {"ZoneUDID", "2"}});
    return params;
}

const Params Below30{{"HPPercentTrigger", "30"}, {"TriggerOperator", "2"}, {"TriggerPercent", "30"}};
const Params HalfFull{{"TriggerOperator", "5"}, {"TriggerPercent", "50"}};
// The hero counts as well: together with the ally there are two, and without it the condition
// fails.
const Params TwoOfFire{{"IsCheckAllianceOfElement", "1"}, {"AllianceCount", "2"}, {"AllianceElement", "1"}};
const Params OneOfIce{{"IsCheckEnemiesOfElement", "1"}, {"EnemyCount", "1"}, {"EnemyElement", "2"}};
const Params TargetOfIce{{"IsCheckElementOfTarget", "1"}, {"ElementOfTarget", "2"}};
// The hero's 100 is 50 percent below the brute's 200, more than the 20 asked for. Against the
// archer's 50 it is not below at all.
const Params Weaker{{"IsCheckStatOfTarget", "1"}, {"PercentToCompare", "20"}, {"CompareOperator", "1"}};
// Around the ally at -100 a range of 100 ends at 0, so -0.1 is inside and 1 is outside.
const Params Zone{{"ZoneRange", "100"}};

// Once: after the condition has held and failed, the change does not return. Again: it follows the
// condition back.
enum Coming { Once, Again };
// WhileOn: the particle comes and goes with the change. Throughout: it is there from the start,
// even before the condition first holds, and stays when the change is gone.
enum Glowing { WhileOn, Throughout };

const struct Row {
    BuffType type;
    Params params;
    Switch set;
    float change;
    Coming comes;
    Glowing glows;
    // The buff must react on exactly this step after a switch, neither earlier nor later.
    int stepsBetweenChecks = 10;
} Rows[] = {
    {ModifyDataStatByPercentHP, Below30, OwnHealth, 40, Again, WhileOn},
    {ModifyDataStatByPercentHPEnemy, Below30, TargetsHealth, 40, Again, WhileOn},
    {ModifyDataStatByPercentHPOneOfEnemys, Below30, ArchersHealth, 40, Again, WhileOn},
    {ModifyDataStatWithFuryTriggerPercent, HalfFull, OwnFury, 40, Once, WhileOn},
    {ModifyDataStatPercentWithFuryTriggerPercent, HalfFull, OwnFury, 25, Once, WhileOn},
    {ModifyDataStatWithHealthTriggerPercent, Below30, OwnHealth, 40, Once, WhileOn},
    {ModifyDataStatPercentWithHealthTriggerPercent, Below30, OwnHealth, 25, Once, WhileOn},
    {ModifyStatValueIsTrigger, TwoOfFire, AllyPresent, 40, Once, Throughout},
    {ModifyStatPercentIsTrigger, OneOfIce, ArcherPresent, 25, Once, Throughout},
    {AuraModifyStatValueIsTrigger, TargetOfIce, AgainstArcher, 40, Once, Throughout},
    {AuraModifyStatPercentIsTrigger, Weaker, AgainstBrute, 25, Once, Throughout},
    {ModifyDataStatTriggerTower, {}, AgainstTower, 40, Once, Throughout, 20},
    {ModifyDataStatTriggerMeleeCharacter, {}, AgainstBrute, 40, Once, Throughout, 1},
    {ModifyDataStatTriggerRangeCharacter, {}, AgainstArcher, 40, Once, Throughout, 1},
    {TriggerStaticZoneToModifyDataStat, Zone, NearAlly, 40, Again, Throughout, 20},
    {TriggerStaticZoneToModifyDataStatPercent, Zone, NearAlly, 25, Again, Throughout, 20},
};

TEST(ConditionalStatBuffs, FollowTheirConditionInTheirRhythm) {
    for (const Row& row : Rows) {
        SCOPED_TRACE(static_cast<int>(row.type));
        StillFight fight;
        // Each call spans one whole interval: power must stand still until the last step and may
        // change on that one. The calls follow each other without a gap, since an extra step
        // between them would shift the checks.
        const auto powerAtNextCheck = [&](bool holds) {
            const float before = fight.Power(fight.hero);
            row.set(fight, holds);
            fight.Step(row.stepsBetweenChecks - 1);
            EXPECT_EQ(fight.Power(fight.hero), before);
            fight.Step();
            return fight.Power(fight.hero);
        };
        row.set(fight, false);
        fight.Give(row.type, Changing(row.params));
        EXPECT_EQ(powerAtNextCheck(false), 100);
        EXPECT_EQ(fight.Particles(), row.glows == Throughout);
        EXPECT_EQ(powerAtNextCheck(true), 100 + row.change);
        // A condition that goes on holding must not add the change a second time.
        EXPECT_EQ(powerAtNextCheck(true), 100 + row.change);
        EXPECT_EQ(fight.Particles(), 1);
        EXPECT_EQ(powerAtNextCheck(false), 100);
        // This tells Once from Again: a row of 40 that returns gives 140, one that does not gives
        // 100.
        EXPECT_EQ(powerAtNextCheck(true), row.comes == Again ? 100 + row.change : 100);
        EXPECT_EQ(powerAtNextCheck(false), 100);
        fight.Step(2);
        EXPECT_EQ(fight.Particles(), row.glows == Throughout) << "the glow goes with the change";
    }
}

TEST(ConditionalStatBuffs, DifferInElementsHealthAndEndlessness) {
    // The first type leaves Fire damage at 10 but lifts HP to 1040. The 25 percent turns 10 into
    // 12.5 and 1000 into 1250. The zone's row changes neither. Current health may rise with the
    // maximum, and what it gained is lost again at the end, except for the melee type, which keeps
    // its 40.
    const struct {
        BuffType type;
        Params params;
        Switch set;
        float fireDamage;  // for "Damage"; the hero has 10
        float fullHealth;  // for "HP"
        int healthGained;
        int healthKept = 0;
        bool canBeEndless = true;
    } cases[] = {
        {ModifyDataStatByPercentHPEnemy, Below30, TargetsHealth, 10, 1040, 0},
        {ModifyDataStatByPercentHPOneOfEnemys, Below30, ArchersHealth, 50, 1040, 0},
        {ModifyDataStatPercentWithFuryTriggerPercent, HalfFull, OwnFury, 12.5, 1250, 250},
        {ModifyStatValueIsTrigger, {}, AllyPresent, 50, 1040, 40, 0, false},
        {ModifyDataStatTriggerMeleeCharacter, {}, AgainstBrute, 50, 1040, 40, 40},
        {TriggerStaticZoneToModifyDataStat, Zone, NearAlly, 10, 1000, 0},
    };
    // A copy, because BuffTime is added to params below.
    for (auto [type, params, set, fireDamage, fullHealth, healthGained, healthKept, canBeEndless] : cases) {
        SCOPED_TRACE(static_cast<int>(type));
        StillFight fight;
        fight.hero.SetHealth(500);
        set(fight, true);
        fight.Give(type, Changing(params, "138"));
        fight.Give(type, Changing(params, "9"));
        EXPECT_EQ(fight.hero.GetStat(Stat::Damage_Fire), fireDamage);
        EXPECT_EQ(fight.hero.GetStat(Stat::HP), fullHealth);
        EXPECT_EQ(fight.hero.GetHealth(), 500 + healthGained);
        fight.RemoveBuffs();
        EXPECT_EQ(fight.hero.GetHealth(), 500 + healthKept);

        params["BuffTime"] = "-1";
        const auto endless = fight.Give(type, Changing(params));
        fight.Step(2);
        // ModifyStatValueIsTrigger does not accept -1 and is gone within two steps. The other
        // types run on until the hero dies.
        EXPECT_EQ(bool(endless), canBeEndless);
        fight.hero.SetHealth(0);
        fight.Step(2);
        EXPECT_FALSE(endless);
    }
}

// 60 against 50 is 20 percent more, which is not above 20. 60.125 is 20.25 percent more and still
// counts as 20, while 60.5 gives 21 and holds. Against 200, 160 is 20 percent less and fails; 158
// is 21 percent less and holds.
TEST(ConditionalStatBuffs, AStatIsComparedInWholePercentAndStrictly) {
    // Against the archer's 50, or the brute's 200.
    const struct {
        float power;
        const char* comparison;
        bool holds;
    } cases[] = {{60, "2", false},  {60.125f, "2", false}, {60.5f, "2", true},
                 {160, "1", false}, {158, "1", true},     {158, "0", false}};
    for (const auto& [power, comparison, holds] : cases) {
        StillFight fight;
        // Brings the hero's 100 to the wanted power. Values under 100 are measured against the
        // archer, the rest against the brute.
        fight.hero.AddAtrributeValue("SkillPower_Physical", power - 100);
        AgainstArcher(fight, power < 100);
        Params params = Changing(Weaker);
        params["CompareOperator"] = comparison;
        fight.Give(ModifyStatValueIsTrigger, params);
        EXPECT_EQ(fight.Power(fight.hero), holds ? power + 40 : power) << power;
    }
}

TEST(ConditionalStatBuffs, AnAuraCanEndWithItsCasterAndStaysCounted) {
    StillFight fight;
    fight.Give(AuraModifyStatValueIsTrigger, Changing({{"Caster", "ally"}, {"IsRemoveWhenCasterDie", "1"}}));
    fight.Give(AuraModifyStatPercentIsTrigger, Changing({{"Caster", "ally"}}));
    // 100 + 40 + 25: the percentage is taken of the base 100, not of 140, which would give 175.
    EXPECT_EQ(fight.Power(fight.hero), 165);
    fight.ally.SetHealth(0);
    fight.Step();
    // The caster's death ends just the aura that asked for it; the other keeps its 25.
    EXPECT_EQ(fight.Power(fight.hero), 125);
    fight.RemoveBuffs();
    // IsAura still answers true when both auras have been removed.
    EXPECT_TRUE(fight.hero.IsAura());
}

TEST(ConditionalStatBuffs, OnTheEdgeOfAZoneNothingChanges) {
    StillFight fight;
    fight.Give(TriggerStaticZoneToModifyDataStat, Changing(Zone));
    fight.Place("ally", {-500, 0, 0});  // the zone stays
    // The order matters: at 0.5 the hero has 100 if the change was off before and 140 if it was
    // on, because so close to the edge the state stays as it was. At 1 the change is taken back.
    // Half a second is 20 steps, one interval of the zone's checks.
    const std::pair<float, float> powerByPlace[] = {{0.5f, 100}, {-0.1f, 140}, {0.5f, 140}, {1, 100}};
    for (const auto& [place, power] : powerByPlace) {
        fight.Place("hero", {place, 0, 0});
        fight.Pass(0.5s);
        EXPECT_EQ(fight.Power(fight.hero), power) << place;
    }
}

}  // namespace
