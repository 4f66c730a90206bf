/*
 * Plays small fights step by step and checks when blows land, how characters walk, fall and are
 * thrown, what the radar sees and what animation events set off. Most tests put fighters at chosen
 * places, move time on and compare health, position or state. Expected steps are exact, with 40
 * steps to a second, so a change in the order of work inside a step shows up as a number that is
 * off by one. The last test runs whole battles and compares their courses by seed.
 */
#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CAnimEventController.h"
#include "battle/entities/controller/CAnimStateConfig.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "battle/skills/CSkillComponentData.h"
#include "core/CGameUtility.Battle.h"
#include "core/CJobScheduler.h"
#include "engine/scene/Animator.h"
#include "engine/scene/SceneObject.h"
#include "presentation/models/CDummyMapping.h"
#include "presentation/pools/CPoolerObjectLineRenderer.h"
#include "support/Dummies.h"
#include "support/Sight.h"
#include "support/Skirmish.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

namespace {

using engine::Vector3;
using testing::ElementsAre;

// A target without stats of its own that does nothing by itself, so whatever happens to it comes
// from the other side.
Fighter Post(const char* name, Vector3 position) { return Dummy(name, {}, position); }

// The steps in which its first three swings let go, when it stands before its target from the start.
std::vector<int> SwingSteps(Fighter attacker) {
    // At 50 from the post the attacker need not walk first, which would shift the counts.
    attacker.position = Vector3{-50, 0, 0};
    Skirmish fight({attacker}, {Post("post", {})});
    std::vector<int> steps;
    CCharacter& character = fight[attacker.name];
    // The event is raised while a step is still running and not yet counted, hence the 1 added.
    character.OnPreAttack.Add(&character,
                              [&](CCharacter&, VORN::EHitType) { steps.push_back(fight.StepsTaken() + 1); });
    fight.PassUntil([&] { return steps.size() == 3; });
    return steps;
}

// The mind wakes in step 1 and picks in step 2, so the attack begins in step 3. A hero waits 4 steps, a creep
// its rest times its speed. The blow falls in the middle of a swing; a round takes swing and rest, and at
// times a step more.
TEST(Attack, SwingsKeepTheirRhythm) {
    EXPECT_THAT(SwingSteps({.name = "hero", .like = "h2"}), ElementsAre(26, 86, 147));
    EXPECT_THAT(SwingSteps({.name = "bowman", .like = "h18"}), ElementsAre(26, 86, 147));
    // The creep's swing and rest take 40 steps each: 2 + 40 + 20 = 62, then rounds of 80. At
    // double speed both take 20, but the first wait is 40 * 2 = 80, so 2 + 80 + 10 = 92 and then
    // rounds of 40.
    EXPECT_THAT(SwingSteps({"creep"}), ElementsAre(62, 142, 223));
    EXPECT_THAT(SwingSteps({"creep", {{"AttackSpeed", "2"}}}), ElementsAre(92, 132, 173));
}

TEST(Attack, ABlowLandsInTheNextStepAndAShotWhenItArrives) {
    Skirmish fight({{.name = "sword", .position = Vector3{-50, 0, 0}},
                    {.name = "archer", .position = Vector3{-250, 0, 200}}},
                   {Post("near", {}), Post("far", {0, 0, 200})});
    fight.Step(62);
    EXPECT_EQ(fight.HealthLost("near"), 0);
    fight.Step();
    EXPECT_EQ(fight.HealthLost("near"), 10);

    // The shot has started in that step. It flies for 0.4 s; one step finds that it is there, one deals its
    // damage, and the next takes that.
    ASSERT_TRUE(fight.PassUntil([&] { return fight.HealthLost("far") > 0; }, 1s));
    // The flight of 0.4 s takes 16 steps of 0.025 s.
    EXPECT_EQ(fight.StepsTaken(), 63 + 16 + 3);
    EXPECT_EQ(fight.HealthLost("far"), 10);
}

TEST(Attack, IsBrokenOffByAnythingThatHoldsTheAttacker) {
    using enum VORN::EStatus;
    const std::pair<VORN::EStatus, const char*> cases[] = {
        {Stun, "Stun"}, {Sleep, "Sleep"}, {Freeze, "Freeze"}, {Confine, "Confine"}};
    for (const auto& [status, state] : cases) {
        Skirmish fight({{.name = "sword", .position = Vector3{-50, 0, 0}}}, {Post("post", {})});
        CCharacter& sword = fight["sword"];
        // The blow would fall in step 62, so step 55 lies inside the swing and before the blow.
        fight.Step(55);
        // Type 0 leaves the victim where it is; the other types throw it and would carry the sword
        // away from its target.
        sword.SetStunPhysicalValue({{"stuntype", "0"}});
        sword.AddStatus(status);
        fight.Pass(3s);
        EXPECT_TRUE(sword.CharController()->IsState(state)) << state;
        EXPECT_EQ(fight.HealthLost("post"), 0) << state;
        sword.RemoveStatus(status, 1);
        // Two seconds are 80 steps, enough for one new blow but not for a second.
        fight.Pass(2s);
        EXPECT_EQ(fight.HealthLost("post"), 10) << state;
    }
}

TEST(Stun, ThrowsItsVictimUpOrAway) {
    Skirmish fight({Post("up", {0, 0, 100}), Post("away", {})}, {Post("ram", {50, 0, 0})});
    fight["up"].SetStunPhysicalValue({{"stuntype", "1"}});
    // Being thrown away needs a direction, so the caster is named: the ram stands at x = 50 and
    // the victim flies to the negative side.
    fight["away"].SetStunPhysicalValue({{"stuntype", "2"}, {"Caster", std::to_string(fight["ram"].UDID())}});
    fight["up"].AddStun();
    fight["away"].AddStun();
    fight.Step(22);
    // After 22 steps the one is up in the air and the other has slid 20. A second later the first
    // is on the ground again.
    EXPECT_NEAR(fight["up"].GetPosition().y, 50, 1);
    EXPECT_NEAR(fight["away"].GetPosition().x, -20, 0.01);
    fight.Pass(1s);
    EXPECT_NEAR(engine::Distance(fight["up"].GetPosition(), {-1, 0, 100}), 0, 0.01);
}

TEST(Death, TheBodySinksAndGoesUnlessItIsRevived) {
    Skirmish fight({Post("lucky", {}), Post("lost", {0, 0, 100})}, {Post("witness", {200, 0, 0})});
    CCharacter &lucky = fight["lucky"], &lost = fight["lost"];
    lucky.AddPoison();
    lucky.SetHealth(0);
    lost.SetHealth(0);
    fight.Pass(3s);
    // For the first 3 s the body lies still, and after 5.6 s it is about 25 below the ground. It
    // is not yet gone then, so a revival can still bring it back.
    EXPECT_EQ(lost.GetPosition().y, 0);
    fight.Pass(2600ms);
    EXPECT_NEAR(lucky.GetPosition().y, -25, 1);

    lucky.SetRevival(true);
    fight.Pass(3s);
    // Revival also lifts the body to its old place and clears the poison from before the death.
    EXPECT_TRUE(lucky.IsAlive() && lucky.CharController()->IsState("Ready") && !lucky.IsPoison());
    EXPECT_EQ(lucky.GetPosition(), Vector3());
    EXPECT_FALSE(lost.SceneObject()->IsActive());
}

TEST(Walking, FindsAWayAroundAWall) {
    Skirmish fight({{"walker"}}, {Post("post", {160, 0, 0})});
    for (ZNode& node : PathFindSystem::Instance()->Grid()->nodes) {
        // Rank 0 closes a node. The wall has no lower end, so the only way past it is above z =
        // 100.
        if (std::abs(node.Position.x) <= 20 && node.Position.z <= 100) node.RankStatic = 0;
    }
    float crossedAt = 0;
    EXPECT_TRUE(fight.PassUntil(
        [&] {
            // Overwritten as long as the walker is left of the wall's middle, so it ends as the z
            // at which he crossed.
            if (fight["walker"].GetPosition().x < 0) crossedAt = fight["walker"].GetPosition().z;
            return fight.HealthLost("post") > 0;
        },
        8s));
    EXPECT_GT(crossedAt, 100);
}

TEST(Walking, EndsEvenWhenThePointLiesOffTheField) {
    Skirmish fight({Post("walker", {})}, {Post("post", {160, 0, 0})});
    fight["walker"].Order(VORN::EAction::CHARACTER_MOVE, Vector3{-47, 0, 999}, VORN::ETargetType::None);
    fight.Pass(3s);
    EXPECT_TRUE(fight["walker"].CharController()->IsState("Ready"));
    // Walks end on a node of the grid: -47 becomes -40, and 999 is cut to 260.
    EXPECT_EQ(fight["walker"].GetPosition(), (Vector3{-40, 0, 260}));
}

TEST(Walking, EndsAtAnySpeed) {
    // The stride of a step changes with the speed and need not fit the distance, but the runner
    // must still come to rest exactly on the node and not swing around it.
    for (const char* speed : {"120", "280", "300", "320", "340", "360"}) {
        Fighter runner = Post("runner", {});
        runner.stats = {{"MovementSpeed", speed}};
        Skirmish fight({runner}, {Post("post", {160, 0, 0})});
        fight["runner"].Order(VORN::EAction::CHARACTER_MOVE, Vector3{-200, 0, 9}, VORN::ETargetType::None);
        fight.Pass(3s);
        EXPECT_TRUE(fight["runner"].CharController()->IsState("Ready")) << speed;
        EXPECT_EQ(fight["runner"].GetPosition(), (Vector3{-200, 0, 0})) << speed;
    }
}

TEST(Walking, NobodyIsHeldUpByAnAllyRightBehind) {
    // Both walk to the left, so the second follows 30 behind the first to the same point. Only the
    // one in front is measured.
    Skirmish fight({Post("first", {}), Post("second", {30, 0, 0})}, {Post("post", {160, 0, 200})});
    for (const char* name : {"first", "second"}) {
        fight[name].Order(VORN::EAction::CHARACTER_MOVE, Vector3{-200, 0, 0}, VORN::ETargetType::None);
    }
    fight.Pass(1s);
    EXPECT_LT(fight["first"].GetPosition().x, -130);
}

TEST(Walking, WhoArrivesKeepsFacingItsVictim) {
    Skirmish fight({{"walker"}}, {Post("post", {160, 0, 0})});
    ASSERT_TRUE(fight.PassUntil([&] { return fight["walker"].CharController()->IsState("AdjustPosition"); }));
    fight.Step();
    // The post lies in the direction of positive x, so 1 means that the walker looks straight at
    // it.
    EXPECT_NEAR(fight["walker"].SceneObject()->Forward().x, 1, 0.001);
}

TEST(Walking, ACrowdSpreadsAroundItsVictim) {
    const std::vector<Fighter> crowd = {{"a"}, {"b"}, {"c"}, {"d"}, {"e"}};
    Skirmish fight(crowd, {Post("post", {300, 0, 0})});
    fight.Pass(8s);
    for (const Fighter& one : crowd) {
        EXPECT_TRUE(fight[one.name].CharController()->IsState("NormalAttack")) << one.name;
        for (const Fighter& other : crowd) {
            // Compares each pair once and nobody with himself.
            if (one.name >= other.name) continue;
            EXPECT_GE(engine::Distance(fight[one.name].GetPosition(), fight[other.name].GetPosition()), 20)
                << one.name << other.name;
        }
    }
}

TEST(Radar, SeesOnlyIntoTheFightingZone) {
    Skirmish fight({Post("scout", {})}, {Post("inside", {100, 0, 0}), Post("caged", {100, 0, 80}),
                                         Post("outside", {300, 0, 0}), Post("far", {-1021, 0, 0})});
    // A confined creep is hidden from the first query, although it stands as near as the one
    // inside. The second query, which has a border and the scout as a third argument, does find
    // it.
    fight["caged"].AddConfineCount();
    CRadaComponent& radar = *fight["scout"].CharController()->RadaComponent();
    radar.QueryMode = VORN::EScanMode::AllEnemyAlive;
    const std::array creeps{VORN::ECharacterType::Creep};
    std::vector<CCharacter*> seen;
    radar.Query(seen, creeps);
    EXPECT_THAT(seen, ElementsAre(&fight["inside"], &fight["outside"]));

    for (const Vector3 corner : {Vector3{-200, 0, -200}, Vector3{200, 0, 200}}) {
        // Two opposite corners span the zone from -200 to 200, which shuts out the creep at x =
        // 300.
        radar.BoundaryList.emplace_back(engine::SceneObject::Create("Corner"))->SetPosition(corner);
    }
    radar.Query(seen, creeps, &fight["scout"]);
    // The one at 300 is no longer in the list, so Query replaces what an earlier call left there.
    EXPECT_THAT(seen, ElementsAre(&fight["inside"], &fight["caged"]));
}

void Happen(CCharacter& character, const char* event, const char* arguments) {
    // The callback takes no parameters and reads them from this shared place, so they must be set
    // right before the call.
    CJobScheduler::Args = arguments;
    character.CharController()->GetAnimationCallback(event)();
}

TEST(AnimationEvents, HitOneOrManyAndWaitForCutScenes) {
    Fighter sword = Post("sword", {-50, 0, 0});
    sword.stats = {{"AOERange", "60"}};
    Skirmish fight({sword}, {Post("target", {}), Post("beside", {0, 0, 60})});
    fight["sword"].SetTargetEntity(&fight["target"]);
    // Fills up both healths first, so each call measures its own event alone. The step is needed
    // because damage is taken only there.
    const auto lostTo = [&](const char* event, const char* arguments) {
        for (const char* name : {"target", "beside"}) fight[name].SetHealth(1000);
        Happen(fight["sword"], event, arguments);
        fight.Step();
        return std::pair(fight.HealthLost("target"), fight.HealthLost("beside"));
    };
    EXPECT_EQ(lostTo("OnAttack", "Skill"), std::pair(10, 0));
    // The other creep stands 60 from the target, exactly the range of the area, and is still hit.
    EXPECT_EQ(lostTo("OnAttack", "AoeSkill"), std::pair(10, 10));
    EXPECT_EQ(lostTo("OnAttackOrSkillOnSlowTarget", "Normal-2"), std::pair(10, 0));
    fight["target"].AddSlow();
    // On a slowed target the same event takes its other branch, which does no damage here.
    EXPECT_EQ(lostTo("OnAttackOrSkillOnSlowTarget", "Normal-2"), std::pair(0, 0));
    ExpectError("SpawnParticle \"447\" of c1: too few parts");
    Happen(fight["sword"], "SpawnParticle", "447");

    // Holds the action phase still, as during a cut scene: the event does nothing and the animator
    // is switched off. It comes last because no blow would land after it.
    CGameUtility::isUpdateActionPhase = false;
    EXPECT_EQ(lostTo("OnAttack", "Skill"), std::pair(0, 0));
    EXPECT_FALSE(fight["sword"].CharController()->CharAnimator()->IsEnabled());
}

TEST(AnimationEvents, AParticleEndsWithItsAnimation) {
    Skirmish fight({Post("glow", {})}, {Post("post", {160, 0, 0})});
    CCharacter& glow = fight["glow"];
    Happen(glow, "SpawnParticle", "447-0-idle");
    fight.Step();
    EXPECT_EQ(glow.Particles().size(), 1u);
    // Sleep makes the character leave the animation named in the third part of the arguments, and
    // the particle goes with it.
    glow.AddSleep();
    fight.Step(2);
    EXPECT_EQ(glow.Particles().size(), 0u);
}

// Where the lines that are drawn just now end.
std::vector<engine::SceneObject*> LineEnds() {
    std::vector<engine::SceneObject*> ends;
    for (const auto* line : Sight::AllShown<CPoolerObjectLineRenderer>())
        ends.push_back(line->endTransform.Get());
    return ends;
}

TEST(AnimationEvents, BeamsAndLinesReachTheTargetAndPass) {
    const struct {
        const char *body, *event, *arguments;
        size_t lines;
    } cases[] = {
        {"h8", "OnAttack", "Normal", 1},
        {"h2", "OnAttack", "Normal", 0},
        {"h2", "SpawnLineRenderer", "BeamFire-0.3-2", 1},
    };
    for (const auto& [body, event, arguments, lines] : cases) {
        SCOPED_TRACE(std::string(body) + " " + event);
        Skirmish fight({{.name = "caster", .like = body, .standsStill = true}}, {Post("post", {})});
        fight["caster"].SetTargetEntity(&fight["post"]);
        Happen(fight["caster"], event, arguments);
        CDummyMapping& points = *fight["post"].CharController()->DummyMapping();
        // The vector holds the target's point as often as lines are expected, so 0 gives an empty
        // one and a single comparison serves all cases.
        EXPECT_EQ(LineEnds(), std::vector(lines, points.GetDummy(EDummyType::ProjectileInput)));
        fight.Pass(2s);
        EXPECT_TRUE(LineEnds().empty());
    }
}

TEST(AnimationEvents, SubSkillsAreCastUpToTheFirstUnreadable) {
    Skirmish fight({{.name = "h2", .standsStill = true, .skillLevel = 4}}, {Post("post", {})});
    ExpectError("no number: next");
    Happen(fight["h2"], "OnPlaySubSkill", "10200|10300|next|10201");
    // The numbers are read from left to right until "next". 10300 was cast last, and 10201 behind
    // the fault is never reached.
    const CSkillComponentData* last = fight["h2"].SubSkillData();
    ASSERT_NE(last, nullptr);
    EXPECT_EQ(last->SkillID, 10300u);
    EXPECT_EQ(last->GetSkillLevel(), 4) << "a skill that it lacks gets the level of the main one";
}

TEST(AnimationEvents, FollowAChangeOfSpeedWhenAsked) {
    Skirmish fight({Post("sword", {-50, 0, 0})}, {Post("post", {})});
    fight["sword"].SetTargetEntity(&fight["post"]);
    const CCharacterController& controller = *fight["sword"].CharController();
    controller.AnimEventController()->EnterState("NormalAttack_1");
    fight.Step(10);
    controller.CharAnimator()->speed = 2;
    // UpdateEvents moves the blow that is still to come to the new speed.
    controller.AnimEventController()->UpdateEvents(0);
    fight.PassUntil([&] { return fight.HealthLost("post") > 0; });
    // The blow lies 20 steps into the swing. After 10 of them the other 10 take 5 at double speed,
    // and 1 more step takes the health.
    EXPECT_EQ(fight.StepsTaken(), 10 + 10 / 2 + 1);
}

TEST(AnimationEvents, TakenOverFromAnotherFileMaySoundDifferent) {
    const auto states = CDataManager::Instance()->ParseListStateAnim(
        R"({"Like": "Fighter", "Sounds": {"sfx_hit": "sfx_bell"}})", "x1");
    EXPECT_EQ(states->at(0).Events.at(0).Args, "sfx_bell");
    // Only the full name is replaced, so sfx_hit_2 keeps its sound although it begins like
    // sfx_hit.
    EXPECT_EQ(states->at(1).Events.at(0).Args, "sfx_hit_2");
}

TEST(AnimationEvents, ABadFileGivesNoneAndTellsTheStep) {
    ExpectError("Configs/AnimationEvents/animEvent_x1: NormalizedTime is missing or wrong");
    const auto states = CDataManager::Instance()->ParseListStateAnim(
        R"({"AnimationEvents": [{"StateName": "Run", "ClipName": "run", "Events": [{"Function": "Hit"}]}]})",
        "x1");
    // A faulty file gives an empty list and not a null pointer, so callers can go through it
    // without asking.
    EXPECT_TRUE(states->empty());
    EXPECT_THAT(TestLog::Text(),
                testing::HasSubstr("ParseListStateAnim(x1): Parsing error with exception value = 5bHit."));
}

// Everybody's health in each step, until one side has fallen.
std::vector<int> FiveAgainstFive(int seed) {
    std::vector<Fighter> ours = {{"h2"}, {"h3"}, {"h18"}, {"p1"}, {"p2"}},
                         theirs = {{"c3"}, {"c4"}, {"c5"}, {"c6"}, {"c1"}};
    for (auto* side : {&ours, &theirs}) {
        for (Fighter& fighter : *side) fighter.castsByItself = true;
    }
    Skirmish fight(ours, theirs, seed);
    std::vector<int> course;
    const auto stands = [&](const std::vector<Fighter>& side) {
        // Looking at a side also writes down its health, so the course grows by ten numbers a
        // check. If our side has fallen, the other is no longer asked and the last entry has only
        // five.
        for (const Fighter& fighter : side) course.push_back(fight.Health(fighter.name));
        return std::ranges::any_of(side,
                                   [&](const Fighter& fighter) { return fight[fighter.name].IsAlive(); });
    };
    EXPECT_TRUE(fight.PassUntil([&] { return !stands(ours) || !stands(theirs); }, 90s));
    return course;
}

TEST(Fight, FiveAgainstFiveGoesTheSameForTheSameSeed) {
    const std::vector<int> first = FiveAgainstFive(7);
    // A fight with another seed lies between the two equal ones, so anything it left behind in
    // shared state would show in the next line.
    EXPECT_TRUE(FiveAgainstFive(8) != first);
    EXPECT_TRUE(FiveAgainstFive(7) == first);
}

}  // namespace
