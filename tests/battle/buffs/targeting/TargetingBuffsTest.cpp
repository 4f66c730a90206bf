/*
 * Checks buffs that decide whom their carrier attacks: a new pick after its own normal blows, one
 * fixed opponent in a duel, an enemy found at the start, or two characters set on each other. The
 * tests try to pull the target elsewhere, or kill or freeze somebody, and then look at targets,
 * stats, particles and whether the buff still lives. The last test builds its buff by hand, so it
 * can read the state of a buff that has stopped.
 */
#include "battle/buffs/StillFight.h"
#include "battle/buffs/targeting/CBuffSetTarget.h"

#include <gtest/gtest.h>

#include <set>

namespace {

using enum BuffType;
using Stat = VORN::EEntityDataFields;
using VORN::EHitType;

// How many times its base value the stat is.
float Factor(const CCharacter& character, Stat stat) {
    // 1 means unchanged and 1.2 means 20 percent more; the base must not be 0.
    return character.GetStat(stat) / character.GetBaseStat(stat);
}

TEST(TargetingBuffs, ABerserkIsFastAndTurnsOnAnybodyWhoLives) {
    StillFight fight;
    // Dead from the start, so the tower must not turn up among the targets.
    fight.tower.SetHealth(0);
    fight.Give(Buff_Berserk, {{"Particles", StillFight::Glow}});
    EXPECT_FLOAT_EQ(Factor(fight.hero, Stat::AttackSpeed), 1.2f);
    EXPECT_FLOAT_EQ(Factor(fight.hero, Stat::MovementSpeed), 1.2f);
    EXPECT_EQ(fight.Particles(), 1);

    // A skill blow picks no target, while the normal blows below do. With empty damage, twenty of
    // them pass without killing the brute.
    fight.Strike(fight.hero, fight.brute, {}, EHitType::Skill);
    EXPECT_EQ(fight.hero.GetTargetEntity(), nullptr);
    std::set<CEntity*> targets;
    // If both living enemies are equally likely, twenty blows miss one of them about once in half
    // a million runs.
    for (int blow = 0; blow < 20; ++blow) {
        fight.Strike(fight.hero, fight.brute, {});
        targets.insert(fight.hero.GetTargetEntity());
    }
    EXPECT_EQ(targets, (std::set<CEntity*>{&fight.brute, &fight.archer}));
}

TEST(TargetingBuffs, ADuelHoldsItsCarrierToOneEnemyUntilEitherCannotGoOn) {
    // The opponent dies, the carrier dies, or the carrier is frozen: each of these must end the
    // duel.
    void (*const endings[])(StillFight&) = {
        [](StillFight& fight) { fight.archer.SetHealth(0); },
        [](StillFight& fight) { fight.hero.SetHealth(0); },
        [](StillFight& fight) { fight.hero.AddFreeze(); },
    };
    for (const auto end : endings) {
        StillFight fight;
        fight.hero.SetPropertyValue(Stat::ResistancePower, 10.0f);
        const auto duel = fight.Give(Buff_Duel, {{"TargetToAttack", fight.UDID(fight.archer)},
                                                 {"ParticleDuel", "131-0"},
                                                 {"ParticleSignal", StillFight::Glow}});
        // The duel must pull the hero back from the brute within one step.
        fight.hero.SetTargetEntity(&fight.brute);
        fight.Step();
        EXPECT_EQ(fight.hero.GetTargetEntity(), &fight.archer);
        EXPECT_EQ(fight.hero.GetStat(Stat::ResistancePower), 40);
        EXPECT_FLOAT_EQ(Factor(fight.hero, Stat::AttackSpeed), 1.2f);
        EXPECT_TRUE(fight.archer.IsParticleExists(130, 0));

        end(fight);
        fight.Step(3);
        EXPECT_FALSE(duel);
        // The signal particle goes with the duel, while the one from ParticleDuel is still there.
        EXPECT_EQ(fight.Particles(), 0);
        EXPECT_EQ(fight.Particles(131), 1);
    }
}

TEST(TargetingBuffs, NobodyDuelsWithTheDead) {
    StillFight fight;
    fight.archer.SetHealth(0);
    EXPECT_FALSE(fight.Give(Buff_Duel, {{"TargetToAttack", fight.UDID(fight.archer)},
                                        {"ParticleDuel", "131-0"},
                                        {"ParticleSignal", StillFight::Glow}}));
    EXPECT_NE(fight.hero.GetTargetEntity(), &fight.archer);
}

TEST(TargetingBuffs, AFocusShowsItsSignalOnceItHasFoundAnEnemy) {
    StillFight fight;
    const auto focus = [&](const char* type) {
        const auto buff =
            fight.Give(Buff_FocusToTarget, {{"FocusType", type}, {"ParticleSignal", "130-0|131-0"}});
        fight.Step(2);
        return buff;
    };
    // Type 0 finds nobody here and its buff leaves. Type 1 finds an enemy and stays, even when the
    // enemies have died, but a new one then has nobody to find.
    EXPECT_FALSE(focus("0"));
    const auto found = focus("1");
    for (CCharacter* enemy : {&fight.brute, &fight.archer, &fight.tower}) enemy->SetHealth(0);
    fight.Step(3);
    EXPECT_TRUE(found);
    EXPECT_EQ(fight.Particles(130) + fight.Particles(131), 2);
    EXPECT_FALSE(focus("1"));
}

TEST(TargetingBuffs, TwoAreSetOnEachOtherUntilTheOtherDies) {
    StillFight fight;
    const Params params{{"targetudid", fight.UDID(fight.archer)}, {"bufftime", "9"}};
    // Built outside the fight, so it moves when the test steps it. Its 9 seconds are far from over
    // after five steps, so the stop at the end comes from the archer's death.
    CBuffSetTarget buff({fight.hero, None, std::make_shared<Params>(params)});
    for (int step = 0; step < 4; ++step) buff.Step(Skirmish::StepSeconds);
    EXPECT_EQ(fight.hero.GetTargetEntity(), &fight.archer);
    EXPECT_EQ(fight.archer.GetTargetEntity(), &fight.hero);
    fight.archer.SetHealth(0);
    buff.Step(Skirmish::StepSeconds);
    EXPECT_EQ(buff.BuffState(), EBuffState::Stop);
}

}  // namespace
