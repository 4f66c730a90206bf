/*
 * Runs skills as state graphs from the cast to their return to the pool, and watches health, fury
 * and the number of casts under way. A graph maps each state to its fields and to transitions,
 * whose keys begin with ">" and whose values are conditions. DefineSkill joins a graph with the
 * figures that fill its placeholders, and time moves only when a test steps the fight. Since casts
 * are pooled, several tests first wear out a cast in some way and then check that the next one
 * starts without its leftovers.
 */
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/CSkillController.h"
#include "battle/skills/TestSkills.h"
#include "core/CGameUtility.Battle.h"
#include "presentation/pools/CPoolerSkill.h"
#include "support/TestLog.h"

#include <gtest/gtest.h>

namespace {

using State = VORN::ESkillControllerState;

// Needs at least one cast in use. The reference points at the pooled object, so it can still be
// read after the cast has ended, until another cast takes the object over.
CSkill& LastCast() { return *CPoolerSkill::Instance()->Pooler().UsingCollection().back(); }

class Cast : public testing::Test {
protected:
    Skirmish fight{{Post("mage", {0, 0, 0}), Post("friend", {-200, 0, 0})}, {Post("foe", {200, 0, 0})}};
};

TEST_F(Cast, BeginsLandsAndReturnsOneStateAStep) {
    DefineSkill("hit_one", R"("damage": 40)");
    fight.Cast("mage", TestSkill, "foe");
    const CSkillController& cast = *LastCast().SkillController();
    // Casting only queues the skill; it becomes active with the next step.
    EXPECT_FALSE(cast.IsActive());
    fight.Step();
    EXPECT_EQ(cast.GetState(), State::Activate);
    EXPECT_EQ(cast.Skill().GetTeam(), fight["mage"].GetTeam());

    fight.Step(4);  // the event is raised, is entered, the caster turns, the blow falls
    // The hit is counted when the blow falls, but health follows one step later.
    EXPECT_EQ(fight["foe"].CountHit(), 1);
    EXPECT_EQ(fight.HealthLost("foe"), 0);
    fight.Step();
    EXPECT_EQ(fight.HealthLost("foe"), 40);
    EXPECT_EQ(cast.GetState(), State::End);
    // A cast in its End state still occupies its place and gives it back in the following step.
    EXPECT_EQ(CastsUnderWay(), 1);
    fight.Step();
    EXPECT_EQ(CastsUnderWay(), 0);
    EXPECT_FALSE(cast.IsActive());
}

TEST_F(Cast, OneThatIsDestroyedEarlyLeavesNothingToTheNext) {
    // "gives_up" picks the path. Above 0, the cast attaches itself to its caster, waits no time
    // and is destroyed; otherwise it waits one second and deals 7. The early path thus leaves an
    // attachment, a wait time and a figure behind, each of which would show in the other path.
    const std::string graph = DefineGraph(R"json(
        "OnActivate": {"> FuncAttachSkillToCharacter": "gives_up > 0", "> FuncSetWaitTime#2": "True"},
        "FuncAttachSkillToCharacter": {"> FuncSetWaitTime": "True"},
        "FuncSetWaitTime": {"time": 0, "> FuncDestroy": "WaitTimeDone()"},
        "FuncSetWaitTime#2": {"time": 1, "> FuncApplyDamage": "WaitTimeDone()"},
        "FuncApplyDamage": {"> FuncDestroy": "True",
                            "Caster": "{mc}", "Target": "{targetudid}", "UseDamageMode": 0, "Percent": 0, "Damage": 7},
        "FuncDestroy": {"> FuncDestroy": "True"})json");
    DefineSkill(graph, R"("gives_up": 1)");
    const int poolSize = CPoolerSkill::Instance()->Pooler().Count();
    // As many casts as the pool has objects, so that each of them has gone through the early end
    // before the real check.
    for (int i = 0; i < poolSize; ++i) fight.Cast("mage", TestSkill, "foe");
    fight.Pass(0.5s);
    ASSERT_EQ(CastsUnderWay(), 0);

    // Defined anew without "gives_up". If the old 1 survived in the pooled cast, it would give up
    // again and never deal damage.
    DefineSkill(graph);
    fight.Cast("friend", TestSkill, "foe");
    // An unchanged size proves that the cast below reuses an old object; a new one would prove
    // nothing.
    EXPECT_EQ(CPoolerSkill::Instance()->Pooler().Count(), poolSize);
    fight.Step();
    // The friend walks from -200 to -100 after casting. A leftover attachment would pull the cast
    // along, but it stays at -200.
    fight.Place("friend", {-100, 0, 0});
    // A step and a second are not quite enough, as the states before the wait take steps too.
    // Damage at this point would mean that an old clock or an old wait time was still in use.
    fight.Pass(1s);
    EXPECT_EQ(LastCast().GetPosition().x, -200) << "it follows nobody";
    EXPECT_EQ(fight.HealthLost("foe"), 0);
    fight.Pass(0.25s);
    EXPECT_EQ(fight.HealthLost("foe"), 7);
}

TEST_F(Cast, EachWaitTakesItsOwnTimeAndACutSceneStopsTheClock) {
    DefineSkill(DefineGraph(R"json(
        "OnActivate": {"> FuncSetWaitTime": "True"},
        "FuncSetWaitTime": {"time": 0.5, "> FuncSetWaitTime#2": "WaitTimeDone()"},
        "FuncSetWaitTime#2": {"time": 1, "> FuncDestroy": "WaitTimeDone()"},
        "FuncDestroy": {})json"));
    fight.Cast("mage", TestSkill, "foe");
    // Ten steps end inside the first wait, so the pause cuts into a running clock.
    fight.Step(10);
    // A global switch, which outlives the test: it must be true again before the test ends, or the
    // skills of later tests would stand still.
    CGameUtility::isUpdateActionPhase = false;
    fight.Step(100);
    CGameUtility::isUpdateActionPhase = true;
    fight.PassUntil([] { return CastsUnderWay() == 0; });
    // At 40 steps a second the waits take 20 and 40 steps, and one more each to be noticed. With 3
    // steps before and 2 after them that makes 67, the 100 paused steps not counted.
    EXPECT_EQ(fight.StepsTaken() - 100, 3 + 21 + 41 + 2);
}

TEST_F(Cast, AnAuraNoticesWhoComesAndWhoGoes) {
    // Whoever enters must be an enemy, a target and alive to get 100 fury, and only an ally who
    // leaves gets 5. The different amounts tell which event has fired.
    DefineSkill(DefineGraph(R"json(
        "OnActivate": {"> FuncAttachSkillToCharacter": "True"}, "FuncAttachSkillToCharacter": {},
        "OnTriggerEnemyEnter": {"> FuncApplyFury": "IsTriggerEnemy() & IsTriggerTarget() & IsTriggerAlive()"},
        "FuncApplyFury": {"Caster": "{mc}", "Target": "{triggerUDID}", "fury": 100},
        "OnTriggerExit": {"> FuncApplyFury#2": "IsTriggerAlly()", "> Done": "True"}, "Done": {},
        "FuncApplyFury#2": {"Caster": "{mc}", "Target": "{triggerUDID}", "fury": 5})json"));
    fight.Cast("mage", TestSkill, "foe");
    CSkill& aura = LastCast();
    // 71 is just outside the aura and 70 just inside.
    fight.Place("foe", {71, 0, 0});
    fight.Pass(0.5s);
    EXPECT_EQ(fight["foe"].GetFury(), 0);

    fight.Place("foe", {70, 0, 0});
    fight.Place("friend", {-60, 0, 0});
    fight.Pass(0.5s);
    EXPECT_EQ(fight["foe"].GetFury(), 100) << "once, however long he stays";
    EXPECT_EQ(fight["friend"].GetFury(), 0);

    // The caster moves and the aura with him: the friend is now 80 away and has left, while the
    // foe at 50 is still inside and gets nothing more.
    fight.Place("mage", {20, 0, 0});
    fight.Pass(0.5s);
    EXPECT_EQ(fight["friend"].GetFury(), 5);

    aura.Order(VORN::EAction::SKILL_UNSPAWN);
    fight.Step(3);
    EXPECT_EQ(CastsUnderWay(), 0);
}

TEST_F(Cast, AnAuraEndsOnTimeHoweverManyComeAndGo) {
    // Two waits run side by side: the 2 seconds of the aura itself and 0.2 seconds for each foe
    // who enters. If they shared a clock, an entry would shift the end of the aura.
    DefineSkill(DefineGraph(R"json("Wait": {"> FuncAttachSkillToCharacter": "True"},
        "FuncAttachSkillToCharacter": {"> FuncSetWaitTime": "True"},
        "FuncSetWaitTime": {"time": 2, "> FuncDestroy": "WaitTimeDone()"}, "FuncDestroy": {},
        "OnTriggerEnemyEnter": {"> FuncSetWaitTime#2": "True"},
        "FuncSetWaitTime#2": {"time": 0.2, "> FuncApplyFury": "WaitTimeDone()"},
        "FuncApplyFury": {"Caster": "{mc}", "Target": "{triggerUDID}", "fury": 100})json"));
    fight.Cast("mage", TestSkill, "foe");
    // Four halves of a second make the 2 seconds. The foe enters in the second and the fourth,
    // which gives 2 x 100 fury.
    for (const float place : {200.0f, 60.0f, 200.0f, 60.0f}) {
        fight.Place("foe", {place, 0, 0});
        fight.Pass(0.5s);
    }
    EXPECT_EQ(fight["foe"].GetFury(), 200);
    EXPECT_EQ(CastsUnderWay(), 1);
    fight.Pass(0.25s);
    EXPECT_EQ(CastsUnderWay(), 0);
}

TEST_F(Cast, WhatItsCasterHandsOverIsNotLeftToTheNext) {
    DefineSkill("one", R"("hit": 10)");
    const CPoolerSkill::Parameters harder{{"hit", 50}};
    // Goes straight to the pool in order to hand parameters over with the cast. It returns only
    // the health lost during its own ten casts, so the calls below can follow one another.
    const auto damageOfTen = [this](uint32_t skillID, const CPoolerSkill::Parameters* parameters) {
        const int lostBefore = fight.HealthLost("foe");
        for (int i = 0; i < 10; ++i) {
            CPoolerSkill::Instance()->SpawnSkill(fight["mage"].UDID(), skillID, 1, fight["foe"].UDID(),
                                                 VORN::EAction::SKILL_SPAWN_TARGETENTITY, parameters);
        }
        fight.Pass(0.5s);
        return fight.HealthLost("foe") - lostBefore;
    };
    // The handed value replaces the skill's own: 10 x 50 instead of 10 x 10.
    EXPECT_EQ(damageOfTen(TestSkill, &harder), 500);
    EXPECT_EQ(damageOfTen(TestSkill, nullptr), 100);
    ExpectError("Something wrong here! SkillID: 77");
    // These casts receive the harder value and then fail to begin. The 100 below shows that it did
    // not stay in the pooled objects.
    EXPECT_EQ(damageOfTen(77, &harder), 0);
    EXPECT_EQ(damageOfTen(TestSkill, nullptr), 100);
}

TEST_F(Cast, ABadParameterEndsItsActionAndNothingElse) {
    const std::string parties = R"("Caster": "{mc}", "Target": "{targetudid}")";
    // A row gives one action just enough good fields to reach the bad or absent one. Fields that
    // follow the shared parties begin with a comma, because the texts are simply joined.
    const struct {
        std::string state, fields, complaint;
    } cases[] = {
        {"FuncApplyDamage", R"("Caster": "{nobody}")",
         "[CSkillController] ApplyDamage(). SkillID: 1. Caster: {nobody}"},
        {"FuncApplyDamage", R"("Caster": "{mc}", "Target": 250)",
         "[CSkillController] ApplyDamage(): TargetID=250 is null."},
        {"FuncApplyDamageAOE", parties + R"(, "Range": 12.5)",
         "ApplyDamageAOE(). SkillID: 1. Please check config: Range. "},
        {"FuncApplyBuff", parties, "ApplyBuff() Missing critical paramaters. SkillID: 1"},
        {"FuncApplyBuff", parties + R"(, "BuffID": 4, "SkillLevel": 9)",
         "ApplyBuff(). SkillID: 1. Please check: Target. "},
        {"FuncApplyBuffAOEWithArc", parties + R"(, "BuffID": 4)",
         "[CSkillController] ApplyBuffAOEWithArc(). SkillID: 1. Range"},
        {"FuncApplyHeal", R"("Caster": 0, "Target": 0)", "ApplyHeal(): CasterID =0 is null."},
        {"FuncApplyFury", R"("Caster": 0, "Target": 0, "fury": 5)", "FuncApplyFury(). SkillID: 1. fury: 5"},
        {"FuncActiveSkill", parties + R"(, "SubSkill": "7")",
         "FuncActiveSkill(). SkillID: 1. ActiveSubSkill: "},
        {"FuncSaveTargetToLibrary", R"("Target": 3)", R"(Params Error: {"Target":"3"})"},
        {"FuncDance", parties, "Does not contain Function FuncDance"},
    };
    AllowErrors();
    for (const auto& [state, fields, complaint] : cases) {
        DefineSkill(DefineOneAction(state, fields));
        ExpectError(complaint);
        fight.Cast("mage", TestSkill, "foe");
        fight.Pass(0.25s);
        // A complaint alone is not enough: the cast must also be gone, or it would hold its place
        // for good and run into the next row.
        EXPECT_EQ(CastsUnderWay(), 0) << complaint;
    }
    EXPECT_EQ(fight.HealthLost("foe"), 0);
}

TEST_F(Cast, OneThatCannotBeginGoesBackToItsPool) {
    // Called right after a cast, while that is still waiting for its first step; the two steps let
    // it fail and return.
    const auto expectReturn = [this](std::string_view complaint) {
        ExpectError(complaint);
        fight.Step(2);
        EXPECT_EQ(CastsUnderWay(), 0) << complaint;
    };
    AllowErrors();
    fight.Cast("mage", 77, "foe");
    expectReturn("Step 1 -> Something wrong here! SkillID: 77");
    DefineSkill("one", R"("size": 12.5)");
    fight.Cast("mage", TestSkill, "foe");
    expectReturn("whole \"size\"");
    // 250 is the UDID of nobody in this fight.
    CPoolerSkill::Instance()->SpawnSkill(250, TestSkill, 1, 0, VORN::EAction::SKILL_SPAWN_INSTANCE);
    expectReturn("Nobody casts it");
    DefineSkill("no_such_graph");
    fight.Cast("mage", TestSkill, "foe");
    expectReturn("There is no state machine");
}

TEST_F(Cast, AFullRegistryCostsOnlyTheCastsThatFindNoPlace) {
    AllowErrors();
    ExpectError("No place for UDID");
    DefineSkill("one", R"("fury": 1)");
    // More casts than the registry has places for. The characters are registered too, so the casts
    // get fewer places than its size.
    for (int i = 0; i < 300; ++i) fight.Cast("mage", TestSkill, "foe");
    const int started = CastsUnderWay();
    EXPECT_LT(started, CEntityManager::LOOKUPTABLE_SIZE);
    fight.Pass(0.5s);
    // Each cast that started gives 1 fury, so the fury counts the casts that did their work.
    EXPECT_EQ(fight["foe"].GetFury(), started);
    EXPECT_EQ(CastsUnderWay(), 0);
    // One more cast succeeds only if the finished ones have given their places back.
    fight.Cast("mage", TestSkill, "foe");
    fight.Pass(0.5s);
    EXPECT_EQ(fight["foe"].GetFury(), started + 1);
}

}  // namespace
