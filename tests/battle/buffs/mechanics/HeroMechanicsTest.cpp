/*
 * Runs buffs that work in phases or watch other characters, and checks health, ties, visibility
 * and poses around each change. The tests move time on with Step and Pass, often checking once
 * just before a change and once a step after it. HealthChanges adds up from the start of the
 * ground, where characters begin at 500 health. Some buffs are broken off midway, since whatever
 * they tied, hid or posed must be given back.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/Trials.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "battle/entities/controller/CCharacterController.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Skin.h"
#include "support/Dummies.h"

#include <gtest/gtest.h>

namespace {

using enum BuffType;
using Changes = TrialGround::Changes;
using VORN::EAnimState;

// A hidden character stays on the scene; its skin is switched off.
bool IsSeen(const CCharacter& character) { return engine::Skin::Of(*character.SceneObject())->IsEnabled(); }
EAnimState Shown(const CCharacter& character) { return character.CharController()->GetAnimState(); }

const Params Burrow = Enemies(120) + Params{{"BuffTime", "20"},
                                            {"ChannelingDuration", "2"},
                                            {"SleepingDuration", "3"},
                                            {"PhysicDamage", "10"}};

// One round is 2 seconds of gathering in sight, a burst of 10 damage, then 3 seconds tied and
// hidden. The hero comes up just after 5 seconds, and the next 2.5 seconds take in the second
// burst, so the losses double to 20.
TEST(Burrowing, GathersBurstsHidesAndBeginsAgain) {
    TrialGround ground;
    CCharacter& hero = ground["hero"];
    ground.Buff("hero", BirdySpawning, Burrow);
    ground.Pass(2s);
    EXPECT_TRUE(hero.IsTie() && IsSeen(hero));
    EXPECT_EQ(ground.HealthChanges(), Changes());
    ground.Pass(3s);
    EXPECT_TRUE(hero.IsTie() && !IsSeen(hero));
    EXPECT_EQ(ground.HealthChanges(), (Changes{{"ahead", -10}, {"right", -10}}));
    EXPECT_TRUE(ground.PassUntil([&] { return IsSeen(hero); }, 0.25s));
    EXPECT_FALSE(hero.IsTie());
    ground.Pass(2.5s);
    EXPECT_EQ(ground.HealthChanges(), (Changes{{"ahead", -20}, {"right", -20}}));
}

TEST(Burrowing, NobodyStaysUnderground) {
    // Both interrupts come 3 seconds in, when the hero is under the ground, and a single step must
    // bring it back.
    for (const auto interrupt : {&CCharacter::OnTriggerEndPiece, &CCharacter::ActionRemoveAllBuff}) {
        TrialGround ground;
        ground.Buff("hero", BirdySpawning, Burrow + Params{{"passive", "1"}});
        ground.Pass(3s);
        (ground["hero"].*interrupt)();
        ground.Step();
        EXPECT_TRUE(!ground["hero"].IsTie() && IsSeen(ground["hero"]));
    }
}

const Params Raise = Allies(1) + Params{{"BuffTime", "20"},
                                        {"CoolDown", "2"},
                                        {"Channeling", "1"},
                                        {"HealthPercent", "0.3"},
                                        {"passive", "1"}};

// The buff's immortality keeps a dying ally at 1 health until the channel raises it. During the
// rest that follows, the ally is mortal until CoolDown is over.
class Revival : public testing::Test {
protected:
    void SetUp() override {
        buff = ground.Buff("hero", DragonyRevival, Raise);
        ground.Step(4);
    }

    // One hold is enough for true, so expecting false demands that all three were released.
    bool IsHeld(const CCharacter& character) {
        return character.IsTie() || character.IsSetAnim() || character.IsSilent();
    }

    // The references below look into ground, so it must be declared before them.
    TrialGround ground;
    CCharacter& hero = ground["hero"];
    CCharacter& ally = ground["friend"];
    engine::Ref<CBuffBase> buff;
};

TEST_F(Revival, RaisesWhoWouldHaveDiedAndThenRests) {
    ground.Hit("ahead", "friend", 9999);
    ground.Step(9);
    EXPECT_FALSE(IsHeld(ally));
    ground.Step();
    EXPECT_TRUE(ally.IsTie() && ally.IsSilent() && hero.IsTie());
    EXPECT_EQ(Shown(ally), EAnimState::Die);
    EXPECT_EQ(Shown(hero), EAnimState::PassiveSkill_2);
    ground.Pass(1s);
    EXPECT_EQ(ally.GetHealth(), 1);
    ground.Step();
    // HealthPercent is a fraction of full health: 0.3 of 1000 adds 300 to the 1 that was left.
    EXPECT_EQ(ally.GetHealth(), 301);
    EXPECT_FALSE(IsHeld(ally) || IsHeld(hero));
    ground.Pass(2s);
    EXPECT_FALSE(ally.IsImmortal());
    ground.Step();
    EXPECT_TRUE(ally.IsImmortal());
}

// A health of 1 is the sign of a fall, so 2 must not start the channel or be healed.
TEST_F(Revival, WhoHasTwoHealthIsLeftAlone) {
    ally.SetHealth(2);
    ground.Pass(3s);
    EXPECT_EQ(ally.GetHealth(), 2);
}

TEST_F(Revival, EndsWhenTheReviverIsDownAndLetsEverybodyGo) {
    ground.Hit("ahead", "friend", 9999);
    ground.Pass(0.5s);
    // The channel is still running here. The blow leaves the hero at 1 as well, which ends the
    // buff before the friend is healed: both have lost 499 of 500.
    ground.Hit("ahead", "hero", 9999);
    ground.Pass(2s);
    EXPECT_FALSE(buff);
    EXPECT_EQ(ground.HealthChanges(), (Changes{{"hero", -499}, {"friend", -499}}));
    EXPECT_FALSE(IsHeld(ally) || IsHeld(hero) || ally.IsImmortal() || hero.IsImmortal());
}

TEST_F(Revival, TheEndOfAPieceBreaksTheChannelOff) {
    ground.Hit("ahead", "friend", 9999);
    ground.Pass(0.5s);
    hero.OnTriggerEndPiece();
    EXPECT_FALSE(IsHeld(ally) || IsHeld(hero) || ally.IsImmortal());
    // Breaking off costs no rest: the ally is immortal again one step later, not after the 2
    // seconds of CoolDown.
    ground.Step();
    EXPECT_TRUE(ally.IsImmortal());
}

// Wherever in their swings the fall finds them.
TEST(RevivalInAFight, BothGetUpAndFightOn) {
    for (const int steps : {100, 110, 120, 130}) {
        SCOPED_TRACE(steps);
        Skirmish fight({{.name = "archer", .position = engine::Vector3{-100, 0, 0}},
                        {.name = "guard", .position = engine::Vector3{0, 0, 0}}},
                       {Dummy("foe", {}, engine::Vector3{60, 0, 0})});
        fight.Buff("archer", DragonyRevival, Raise);
        fight.Step(steps);
        // A health of 1 starts the raising without a hit. The 1.5 seconds cover the short wait and
        // the 1 second of Channeling.
        fight["guard"].SetHealth(1);
        fight.Pass(1.5s);
        const auto attacksOf = [&fight](const char* name) {
            return fight[name].StatisticalComponent()->NumberOfPosNormalAttack;
        };
        const int ofGuard = attacksOf("guard"), ofArcher = attacksOf("archer");
        fight.Pass(4s);
        // More than one new attack is asked for, so a swing already under way is not enough.
        EXPECT_GT(attacksOf("guard"), ofGuard + 1);
        EXPECT_GT(attacksOf("archer"), ofArcher + 1);
        EXPECT_NE(Shown(fight["guard"]), EAnimState::Die);
    }
}

TEST(RecoveryBuffs, HealTheirCarrierForWhatHappensToOthers) {
    // All elements start switched off, so the first echo trial heals nothing. In the second,
    // Physic replaces its 0, and 20 damage at HealPercent 2 heals 40.
    Params echo{{"BuffTime", "1"}, {"HealPercent", "2"}, {"Target", "friend"}};
    for (const char* element :
         {"Aracene", "Darkness", "Fire", "Ice", "Light", "Lightning", "Physic", "Poison"})
        echo[std::string("IsTriggerDamage") + element] = "0";
    const Params lastStand{{"BuffTime", "3"}, {"CountDown", "1"},      {"Duration", "0.25"},
                           {"Health", "30"},  {"HPThreshHold", "500"}, {"Target", "friend"}};
    const Params feast{{"bufftime", "1"}, {"heal", "40"}, {"particle", "140-0"}};
    const auto hitFriend = [](TrialGround& ground) { ground.Hit("ahead", "friend", 20); };
    // The first hit wakes it, the third falls into its rest.
    const auto hitFriendFourTimes = [](TrialGround& ground) {
        // The hits fall at about 0, 0.1, 0.6 and 1.4 seconds. The 60 healed is twice the Health of
        // 30.
        for (const auto pause : {0.1s, 0.5s, 0.8s, 0.0s}) {
            ground.Hit("ahead", "friend", 1);
            ground.Pass(pause);
        }
    };
    // Three enemies at 40 each make 120; the friend's death pays nothing. With CountTrigger 1 the
    // two that die together pay once and the last one once, which makes 80.
    const auto killInTwoWaves = [](TrialGround& ground) {
        for (const char* name : {"friend", "ahead", "right"}) ground[name].SetHealth(0);
        ground.Step(2);
        ground["far"].SetHealth(0);
    };
    const auto withAllDead = [](int healed) {
        return Changes{{"hero", healed}, {"friend", -500}, {"ahead", -500}, {"right", -500}, {"far", -500}};
    };
    RunTrials({
        {HealHPEachTimeBeBeatenByPercentDamage, echo, {{"friend", -20}}, hitFriend},
        {HealHPEachTimeBeBeatenByPercentDamage,
         echo + Params{{"IsTriggerDamagePhysic", "1"}},
         {{"hero", 40}, {"friend", -20}},
         hitFriend},
        {HealHPEachTimeBeBeatenWithHPTrigger, lastStand, {{"hero", 60}, {"friend", -4}}, hitFriendFourTimes},
        {HealHPWhenEnemyDie, feast, withAllDead(120), killInTwoWaves},
        {HealHPWhenEnemyDie, feast + Params{{"CountTrigger", "1"}}, withAllDead(80), killInTwoWaves},
    });
}

TEST(LookBuffs, TheFirstPoseIsHeldUntilTheLastLetsGo) {
    TrialGround ground;
    CCharacter& hero = ground["hero"];
    ground.Buff("hero", SetAnim, {{"animstate", "5"}, {"animtime", "1"}});
    ground.Buff("hero", SetAnim, {{"animstate", "21"}, {"animtime", "2"}});
    // The first buff's second is over by now, but the pose stays while the other buff still runs.
    ground.Pass(1.5s);
    EXPECT_EQ(Shown(hero), EAnimState::Swirl);
    EXPECT_TRUE(hero.IsSetAnim());
    ground.Buff("hero", SetAnim, {{"animstate", "255"}, {"animtime", "-1"}});
    ground.Pass(1s);
    EXPECT_EQ(Shown(hero), EAnimState::Die);
    EXPECT_FALSE(hero.IsSetAnim());
}

TEST(LookBuffs, ScalesMultiplyAndAreTakenBackInAnyOrder) {
    TrialGround ground;
    const engine::SceneObject& model = *ground["hero"].SceneObject();
    const float size = model.LocalScale().y;
    ground.Buff("hero", SetScale, {{"BuffTime", "1"}, {"Scale", "2"}});
    ground.Buff("hero", SetScale, {{"BuffTime", "9"}, {"Scale", "1.5"}});
    // A Scale of 0 has to be ignored: as a factor it would wipe out the product, and no division
    // could take it back. What remains is 2 * 1.5 = 3, then 1.5.
    ground.Buff("hero", SetScale, {{"BuffTime", "1"}, {"Scale", "0"}});
    ground.Pass(1s);
    EXPECT_FLOAT_EQ(model.LocalScale().y, size * 3);
    ground.Pass(1s);
    EXPECT_FLOAT_EQ(model.LocalScale().y, size * 1.5f);
    ground["hero"].SetHealth(0);
    ground.Step();
    EXPECT_FLOAT_EQ(model.LocalScale().y, size);
}

// The third particle is due after 5 seconds but the buff ends after 3, so it never comes. The
// second outlasts the buff, and the first is spawned just once.
TEST(LookBuffs, TimedParticlesComeEachInItsTimeOrNever) {
    TrialGround ground;
    const CCharacter& hero = ground["hero"];
    ground.Buff("hero", SpawnParticleByTime,
                {{"bufftime", "3"},
                 {"intervaltime_1", "0"},
                 {"intervaltime_2", "1"},
                 {"intervaltime_3", "5"},
                 {"particle_1", "130-0"},
                 {"particle_2", "131-0"},
                 {"particle_3", "132-0"}});
    ground.Pass(1s);
    EXPECT_TRUE(hero.IsParticleExists(130, 0) && !hero.IsParticleExists(131, 0));
    ground.Pass(5s);
    EXPECT_TRUE(hero.IsParticleExists(131, 0) && !hero.IsParticleExists(132, 0));
    EXPECT_EQ(CCharacter::GetParticleCount(hero.GetParticleByIDProfile(130, 0)), 1);
}

}  // namespace
