/*
 * Checks buffs that shield their carrier from damage, death, attention or harmful statuses, and
 * the buff that lends health or a shield. A test sets up a small fight, gives a buff through text
 * parameters, then strikes, lets time pass or removes the buffs and compares what is left. A
 * change that a buff makes in its own time needs steps before it can be seen. The tables use a new
 * fight for each row, except in the cleansing test, which shares one and must take its buffs off
 * in between.
 */
#include "battle/buffs/StillFight.h"

#include <gtest/gtest.h>

namespace {

using enum BuffType;
using VORN::EElemental;
using VORN::EStatus;

// 34 in all: a hero shielded from Fire alone loses the 4 Physical, and one shielded from the
// attacker loses 0.
const VORN::DamageByElement Mixed{{EElemental::Fire, 30}, {EElemental::Physical, 4}};

// merge keeps keys that params already holds, while the loop overwrites its own, so of these
// elements Fire alone is switched on. The Fire flag works with a value other than 1.
Params AgainstFire(Params params) {
    params.merge(Params{{"isIgnoreDmgFire", "2"}, {"Particle", StillFight::Glow}});
    for (const char* element : {"Physic", "Ice", "Lightning", "Poison", "Darkness", "Arcane", "Light"})
        params["isIgnoreDmg" + std::string(element)] = "0";
    return params;
}

TEST(IgnoreDamageBuffs, KeepAnElementOffUntilTheLastOfThemEnds) {
    StillFight fight;
    fight.Give(EffectIgnoreDamage, AgainstFire({{"BuffTime", "1"}}));
    fight.Give(EffectIgnoreDamage, AgainstFire({{"BuffTime", "2"}}));
    EXPECT_EQ(fight.Particles(), 2);
    // The blows fall one second apart, so the second comes when the shorter buff's time is up and
    // the longer one still runs. Fire must stay off then; the third blow lands whole, 30 + 4.
    for (const int damage : {4, 4, 34}) {
        EXPECT_EQ(fight.Strike(fight.brute, fight.hero, Mixed), damage);
        fight.Pass(1s);
    }
}

TEST(IgnoreDamageBuffs, LowHealthProtectsForAWhileAndThenRests) {
    StillFight fight;
    const auto buff = fight.Give(
        IgnoreDamageElementWithHPTrigger,
        AgainstFire({{"Target", "ally"}, {"HPThreshHold", "500"}, {"Duration", "3"}, {"CountDown", "10"}}));
    const auto isProtected = [&] { return fight.ally.IsIgnoreDamageElement(EElemental::Fire); };
    // Counts the steps until protection flips either way. The old state is captured once, when the
    // predicate is made, and isProtected() is asked anew on each call, so the wait ends at the
    // first change.
    const auto stepsUntilChange = [&] {
        const int start = fight.StepsTaken();
        fight.PassUntil([&, was = isProtected()] { return isProtected() != was; });
        return fight.StepsTaken() - start;
    };
    // The threshold is strict: 500 is not low enough, 499 is.
    fight.ally.SetHealth(500);
    fight.Step();
    EXPECT_FALSE(isProtected());
    fight.ally.SetHealth(499);
    EXPECT_EQ(stepsUntilChange(), 1);
    // At 40 steps a second, a Duration of 3 makes 120 steps. The rest of 10 seconds makes 400, and
    // protection returns on the step after, because health is still 499.
    EXPECT_EQ(stepsUntilChange(), 120);
    EXPECT_EQ(stepsUntilChange(), 401);
    EXPECT_EQ(fight.Particles(), 1);
    fight.ally.SetHealth(0);
    fight.Step(3);
    EXPECT_FALSE(buff || isProtected());
}

// The hero is weaker than the brute, and stronger than the archer.
TEST(IgnoreDamageBuffs, ProtectAgainstAStrongerOpponent) {
    // The first type turns Fire off whoever strikes, so both opponents do 4 while the condition
    // holds. The second lets the hero's target through at the full 34 and stops the archer, who is
    // not the target, at 0.
    const struct {
        BuffType type;
        int fromBrute, fromArcher;
    } cases[] = {{IgnoreDamageElementWithStatCompare, 4, 4}, {IgnoreDamageEnemyWithStatCompare, 34, 0}};
    for (const auto& [type, fromBrute, fromArcher] : cases) {
        StillFight fight;
        fight.hero.SetTargetEntity(&fight.brute);
        fight.Give(
            type, AgainstFire({{"CompareDataField", "36"}, {"CompareType", "2"}, {"ComparePercent", "100"}}));
        EXPECT_EQ(fight.Strike(fight.brute, fight.hero, Mixed), fromBrute);
        EXPECT_EQ(fight.Strike(fight.archer, fight.hero, Mixed), fromArcher);
        EXPECT_EQ(fight.Particles(), 1);

        // The hero's 100 skill power is not below 100 percent of the archer's 50, so the condition
        // fails with this target. The step lets the buff notice it and drop both protection and
        // particle.
        fight.hero.SetTargetEntity(&fight.archer);
        fight.Step();
        EXPECT_EQ(fight.Strike(fight.archer, fight.hero, Mixed), 34);
        EXPECT_EQ(fight.Particles(), 0);

        // With the archer listed, the brute, who is not, does 0. The entry must outlive
        // RemoveBuffs, so a buff may take off the list just what it put there itself.
        fight.hero.AddSpecialAttacker(fight.archer.UDID());  // by somebody else
        fight.RemoveBuffs();
        EXPECT_EQ(fight.Strike(fight.brute, fight.hero, Mixed), 0);
    }
}

TEST(SurvivalBuffs, TheImmortalKeepOnePointOfHealth) {
    StillFight fight;
    const auto buff = fight.Give(Buff_Immortal, {{"Particles", StillFight::Glow}});
    // Strike returns the health lost, not the damage sent: 5000 against 1000 health costs 999 and
    // leaves 1.
    EXPECT_EQ(fight.Strike(fight.brute, fight.hero, {{EElemental::Physical, 5000}}), 999);
    EXPECT_EQ(fight.Particles(), 1);
    // Once the status is taken from the hero, the buff ends by itself within three steps.
    fight.hero.CleanStatus(EStatus::Immortal);
    fight.Step(3);
    EXPECT_FALSE(buff);

    // With both chances at 0 the buff does not save. The one point left is lost, so a blow of 34
    // returns 1.
    fight.Give(Buff_Immortal, {{"Particles", ""}, {"Chance", "0"}, {"MinChance", "0"}});
    EXPECT_EQ(fight.Strike(fight.brute, fight.hero, Mixed), 1);
}

TEST(SurvivalBuffs, TheIgnoredAreLeftAlone) {
    Skirmish fight({{.name = "shy", .standsStill = true}}, {{"brute"}});
    fight.Pass(4s);
    fight.Buff("shy", Buff_Ignore, {{"BuffTime", "4"}, {"Particles", ""}});
    // The mark is taken one second into the buff, so blows within that second are allowed. The
    // next three seconds complete the buff's four and must cost nothing; after that the brute
    // hurts again.
    fight.Pass(1s);
    const int lost = fight.HealthLost("shy");
    EXPECT_GT(lost, 0);
    fight.Pass(3s);
    EXPECT_EQ(fight.HealthLost("shy"), lost);
    fight.Pass(3s);
    EXPECT_GT(fight.HealthLost("shy"), lost);
}

TEST(SetProperty, LendsHealthOrGivesItForGood) {
    // 900 + 200 stops at the full 1000, yet the whole 200 is taken back, leaving 800. 12.9 counts
    // as 12, and apply 1 keeps it. Taking 200 from the 100 left after a wound stops at 1, but a
    // hero at 0 stays at 0, and one killed by -500 does not get it back.
    const struct {
        float health;
        const char *value, *apply;
        int with;
        float wound;
        int after;
    } cases[] = {{500, "200", "0", 700, 0, 500},  {900, "200", "0", 1000, 0, 800},
                 {500, "12.9", "1", 512, 0, 512}, {500, "200", "0", 700, 600, 1},
                 {500, "200", "0", 700, 700, 0},  {500, "-500", "0", 0, 0, 0}};
    for (const auto& [health, value, apply, with, wound, after] : cases) {
        StillFight fight;
        fight.hero.SetHealth(health);
        fight.Give(SetProperty, {{"datafield", "9"}, {"propertyvalue", value}, {"apply", apply}});
        EXPECT_EQ(fight.hero.GetHealth(), with);
        fight.hero.SetHealth(static_cast<float>(with) - wound);
        fight.RemoveBuffs();
        EXPECT_EQ(fight.hero.GetHealth(), after);
    }
}

TEST(SetProperty, AShieldLastsUntilItIsUsedUp) {
    // The 77 is replaced, not added to: 500 less 200 leaves 300, and nothing of the 77 returns
    // afterwards. A blow of 600 uses the shield up, which ends the buff. With apply 1 the buff
    // leaves by itself and its shield stays; 70000 is cut to 65535, so 35 damage leaves 65500.
    const struct {
        const char *value, *apply;
        int damage, shieldLeft;
        bool goesOn;
        int shieldAfter;
    } cases[] = {{"500", "0", 200, 300, true, 0},
                 {"500", "0", 600, 0, false, 0},
                 {"70000", "1", 35, 65500, false, 65500}};
    for (const auto& [value, apply, damage, shieldLeft, goesOn, shieldAfter] : cases) {
        StillFight fight;
        fight.hero.SetShield(EElemental::Fire, 77);
        const auto buff =
            fight.Give(SetProperty, {{"datafield", "38"}, {"propertyvalue", value}, {"apply", apply}});
        fight.Strike(fight.brute, fight.hero, {{EElemental::Fire, damage}});
        fight.Step();
        EXPECT_EQ(fight.hero.GetShield(EElemental::Fire), shieldLeft);
        EXPECT_EQ(bool(buff), goesOn);
        fight.RemoveBuffs();
        EXPECT_EQ(fight.hero.GetShield(EElemental::Fire), shieldAfter);
    }
}

TEST(CleansingBuffs, TakeTheStatusesOfTheChosenFamilies) {
    using enum EStatus;
    const std::vector<EStatus> all{Stun, Silent, Poison, Mark, LockPassiveSkill, LockHpRegen, LockInput};
    // The statuses left must be in the order of the full list, since the vectors are compared as
    // they stand. A flag of 1 counts and 2 does not. Poison also takes LockHpRegen. All spares
    // LockInput and outweighs Stun, so Stun 1 with All 0 takes nothing. In the last row All is 1,
    // yet LockPassiveSkill alone goes.
    const struct {
        Params families;
        std::vector<EStatus> left;
    } cases[] = {
        {{}, all},
        {{{"Stun", "2"}}, all},
        {{{"Poison", "1"}}, {Stun, Silent, Mark, LockPassiveSkill, LockInput}},
        {{{"Entangle", "1"}, {"Mark", "1"}}, {Silent, Poison, LockInput}},
        {{{"Stun", "0"}, {"All", "1"}}, {LockInput}},
        {{{"Stun", "1"}, {"All", "0"}}, all},
        {{{"Disarm", "1"}, {"Tie", "256"}, {"All", "1"}},
         {Stun, Silent, Poison, Mark, LockHpRegen, LockInput}},
    };
    StillFight fight;
    const auto inflictAll = [&] {
        fight.hero.SetStunPhysicalValue({{"stuntype", "0"}});
        for (const EStatus status : all) fight.hero.AddStatus(status);
    };
    const auto present = [&] {
        std::vector<EStatus> statuses = all;
        std::erase_if(statuses, [&](EStatus status) { return !fight.hero.HasStatus(status); });
        return statuses;
    };
    for (const auto& [families, left] : cases) {
        for (const BuffType type : {Buff_CleanDebuff, Buff_ImmuneDebuff}) {
            SCOPED_TRACE(testing::PrintToString(families));
            Params params;
            for (const auto& [family, flag] : families)
                params[(type == Buff_CleanDebuff ? "isClean" : "isImmune") + family] = flag;
            inflictAll();
            EXPECT_EQ(present(), all);
            fight.Give(type, params);
            EXPECT_EQ(present(), left);
            // Both buffs take off what is there when they begin. A second round tells them apart:
            // after Buff_CleanDebuff the statuses come back in full, while Buff_ImmuneDebuff goes
            // on keeping the chosen ones off.
            inflictAll();
            EXPECT_EQ(present(), type == Buff_CleanDebuff ? all : left);
            // The rows share the fight, so an immunity left on would spoil the next inflictAll.
            fight.RemoveBuffs();
        }
    }
}

}  // namespace
