/*
 * Casts made-up skills in small staged fights and checks the damage, healing, fury, buffs and
 * particles that come of them. A case first describes its skill as text, by a named graph and its
 * figures or by a graph written out on the spot, then has the mage cast it and lets half a second
 * pass before it looks. The fight outlives a cast while the skill table is replaced, so losses add
 * up from one cast to the next within a test. Expected numbers rest on the mage's 100 skill power,
 * with which a percentage equals the points it yields.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/CBuffManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/skills/TestSkills.h"
#include "battle/skills/actions/SkillArea.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"

#include <gtest/gtest.h>

namespace {

using engine::Vector3;
using VORN::EEntityDataFields;

// The mage stands at the origin, and aims at somebody east of her. Places count from where the shape has its
// centre.
TEST(SkillArea, HitsAndBuffsThoseJustInsideAndSparesThoseJustOutside) {
    // The places lie close to both sides of each edge. The circle of 100 reaches a body of radius
    // 20 at 120.9 but not at 121, while the sector of 150 takes no account of the body: 149 is
    // hit, 151 is not. The band reaches 30 + 20 = 50 to its side, so z = 49 is in and -51 is out.
    // An offset of 90 degrees turns the band towards negative z.
    const struct {
        std::string graph, area;
        std::vector<Vector3> inside, outside;
    } cases[] = {
        {"circle", R"("area.Range": 100)", {{120.9f, 0, 0}, {0, 0, -120}}, {{121, 0, 0}, {-86, 0, 86}}},
        {"sector",
         R"("area.Range": 150, "area.Angle": 90)",
         {{149, 0, 0}, {70, 0, 69}},
         {{151, 0, 0}, {70, 0, -71}, {-50, 0, 0}}},
        {"band",
         R"("area.Range": 300, "area.Width": 30)",
         {{319, 0, 0}, {60, 0, 49}},
         {{322, 0, 0}, {60, 0, -51}, {-41, 0, 0}}},
        {"band", R"("area.Range": 300, "area.AngleOffset": 90)", {{0, 0, -150}}, {{0, 0, 150}}},
        {"cross",
         R"("area.Range": 150, "area.Thick": 10)",
         {{59, 0, 100}, {-100, 0, -59}, {169, 0, 0}},
         {{61, 0, 61}, {172, 0, 0}}},
    };
    for (const auto& [graph, area, inside, outside] : cases) {
        SCOPED_TRACE(graph + " " + area);
        // The target itself is foes[0], so the foe for places[i] is foes[i + 1] throughout. What
        // the target loses is not checked.
        std::vector<Fighter> foes{Post("aim", {200, 0, 0})};
        std::vector<Vector3> places = inside;
        places.insert(places.end(), outside.begin(), outside.end());
        for (size_t i = 0; i < places.size(); ++i) foes.push_back(Post("foe" + std::to_string(i), {}));
        Skirmish fight({Post("mage", {})}, foes);
        // A circle lies around the target and a cross around the target's grid position, while
        // sector and band start from the mage at the origin.
        const Vector3 centre = graph == "circle"  ? Vector3{200, 0, 0}
                               : graph == "cross" ? OnGrid({200, 0, 0}).value()
                                                  : Vector3();
        for (size_t i = 0; i < places.size(); ++i) fight.Place(foes[i + 1].name, centre + places[i]);

        DefineSkill(graph, area + R"(, "hit": 30, "buff": 30)");
        fight.Cast("mage", TestSkill, "aim");
        fight.Pass(0.5s);
        // The places inside come first in the list, so an index below inside.size() tells who must
        // have lost 30 and got the buff.
        for (size_t i = 0; i < places.size(); ++i) {
            const std::string& foe = foes[i + 1].name;
            EXPECT_EQ(fight.HealthLost(foe), i < inside.size() ? 30 : 0) << foe;
            EXPECT_EQ(fight[foe].BuffManager()->ToString(), i < inside.size() ? "30, " : "") << foe;
        }
        EXPECT_EQ(fight.HealthLost("mage"), 0);
        // Half a second is enough for the cast to end and leave the pool's collection of skills in
        // use.
        EXPECT_EQ(CastsUnderWay(), 0);
    }
}

// Gives each test a fresh fight with everybody on the x axis: friend at -100, mage at 0, foe at
// 200 and other at 240. The gap of 40 between the two foes decides who is reached in several
// tests.
class SkillEffects : public testing::Test {
protected:
    // Replaces the skill table before it casts, so the skill of an earlier call is gone, but
    // health, fury and buffs stay as that call left them.
    void Cast(std::string_view graph, std::string_view figures, std::string_view target, uint16_t level = 1) {
        DefineSkill(graph, figures);
        fight.Cast("mage", TestSkill, target, level);
        fight.Pass(0.5s);
    }

    Skirmish fight{{Post("mage", {0, 0, 0}), Post("friend", {-100, 0, 0})},
                   {Post("foe", {200, 0, 0}), Post("other", {240, 0, 0})}};
};

// The foe is the centre and takes the full 16. The other stands 40 away from it, within the range
// of 100, and takes 9.
TEST_F(SkillEffects, AFadingCircleHurtsLessFartherOut) {
    Cast("circle", R"("hit": 16, "fades": 1, "area.Range": 100)", "foe");
    EXPECT_EQ(fight.HealthLost("foe"), 16);
    EXPECT_EQ(fight.HealthLost("other"), 9);
}

TEST_F(SkillEffects, ACircleMayLieWhereTheTargetStood) {
    // This first skill only stores the target's position under "spot" and ends. It must run before
    // the foe is moved, and the entry has to outlast the skill, since the next cast reads it.
    Cast(DefineGraph(R"("OnActivate": {"> FuncSaveTargetPositionToLibrary": "True"}, "FuncDestroy": {},
        "FuncSaveTargetPositionToLibrary": {"Key": "spot", "Target": "{targetudid}", "> FuncDestroy": "True"})"),
         "", "foe");
    fight.Place("foe", {-300, 0, 0});
    // The circle is aimed at the foe, now at -300, yet lies around the stored 200. So the foe goes
    // free and the other, 40 from the spot, is hit.
    Cast("circle", R"("hit": 10, "area.TargetPosKey": "spot")", "foe");
    EXPECT_EQ(fight.HealthLost("foe"), 0);
    EXPECT_EQ(fight.HealthLost("other"), 10);
}

TEST_F(SkillEffects, AHitMayCountTheTargetsStatsOrFailItsChance) {
    fight["foe"].SetPropertyValue(EEntityDataFields::SkillPower_Physical, 300);
    // 10% of the target's own 300 gives 30, and the flat 5 makes it 35. With the mage's 100 it
    // would be 15.
    Cast("one", R"("hit": 10, "hit.ByTargetAttribute": 1, "hit.Damage": 5)", "foe");
    EXPECT_EQ(fight.HealthLost("foe"), 35);
    Cast("one", R"("hit": 10, "hit.Chance": 0)", "foe");
    // Still 35, the loss of the first cast, because the one with no chance added nothing.
    EXPECT_EQ(fight.HealthLost("foe"), 35);
}

TEST_F(SkillEffects, HealsAndFury) {
    fight["friend"].SetHealth(100);
    // 20% of 100 skill power and a flat 50 heal 70 points, from 100 to 170.
    Cast("one", R"("heal": 20, "heal.HealValue": 50)", "friend");
    EXPECT_EQ(fight.Health("friend"), 170);

    fight["friend"].SetFury(0);
    // The circle around the friend also covers the mage, 100 away, who ends with 260. The friend
    // then loses 10.5 to the second cast and is left with 250, the amount the next heal depends
    // on.
    Cast("circle", R"("fury": 260.5)", "friend");
    Cast("one", R"("fury": -10.5)", "friend");
    EXPECT_EQ(fight["friend"].GetFury(), 250);
    EXPECT_EQ(fight["mage"].GetFury(), 260);
    EXPECT_EQ(fight["foe"].GetFury(), 0);

    // The friend has 250 of 1000 fury, so 75% is missing, and each percent heals 3 points: 225 on
    // top of 170. A change to the fury figures above changes this result too.
    Cast(DefineGraph(R"("OnActivate": {"> FuncApplyHealByPercentFuryLost": "True"}, "FuncDestroy": {},
        "FuncApplyHealByPercentFuryLost": {"Caster": "{mc}", "Target": "{targetudid}", "HealMode": 0, "Percent": 0,
                                           "HealValue": 3, "> FuncDestroy": "True"})"),
         "", "friend");
    EXPECT_EQ(fight.Health("friend"), 170 + 75 * 3);
}

TEST_F(SkillEffects, BuffsGetTheLevelAndTheirOwnKeys) {
    // Keys behind "buff." go to the first buff alone, and those behind "buff2." to the second,
    // whose target is thereby the mage instead of the foe.
    Cast("one", R"("buff": 30, "buff.Colour": "red", "buff2": 52, "buff2.Target": "{mc}")", "foe", 4);
    const auto udid = [this](std::string_view name) { return std::to_string(fight[name].UDID()); };
    // Has to stop the test when it fails, because the next line takes the first buff without
    // looking whether there is one.
    ASSERT_EQ(fight["foe"].BuffManager()->ToString(), "30, ");
    EXPECT_EQ(fight["foe"].BuffManager()->Buffs()[0]->Values(), (Params{{"SkillLevel", "4"},
                                                                        {"BuffID", "30"},
                                                                        {"Caster", udid("mage")},
                                                                        {"Target", udid("foe")},
                                                                        {"Colour", "red"}}));
    EXPECT_EQ(fight["mage"].BuffManager()->ToString(), "52, ");
}

TEST_F(SkillEffects, ABuffForATeamLiesAroundTheSkill) {
    // Turned by 90 degrees she faces east, so the offset of 150 puts the centre at x = 150. The
    // foe is 50 from there and gets the buff, the other is 90 from there and does not.
    fight["mage"].SetRotation(engine::Quaternion::FromEuler({0, 90, 0}));
    Cast(DefineGraph(R"("OnActivate": {"> FuncSetPositionOffset": "True"}, "FuncDestroy": {},
        "FuncSetPositionOffset": {"offset": 150, "> FuncAddBuffAOE": "True"},
        "FuncAddBuffAOE": {"range": 40, "scanmode": 1, "id": 30, "> FuncDestroy": "True"})"),
         "", "foe");
    EXPECT_EQ(fight["foe"].BuffManager()->ToString(), "30, ");
    EXPECT_EQ(fight["other"].BuffManager()->ToString(), "");
}

TEST_F(SkillEffects, AKeptParticleStaysUntilItIsTakenAway) {
    // The raw string needs its own delimiter, since "WaitTimeDone()" contains a bracket followed
    // by a quote, which would end a plain one. Both particle actions name the same CacheID, by
    // which the later one finds what the earlier one spawned.
    Cast(DefineGraph(R"json("OnActivate": {"> FuncSpawnParticleAtPosition": "True"}, "FuncDestroy": {},
        "FuncSpawnParticleAtPosition": {"Caster": "{mc}", "Target": "{targetudid}", "Particle": "130-0", "CacheID": 1,
                                        "> FuncSetWaitTime": "True"},
        "FuncSetWaitTime": {"time": 5, "> FuncUnspawnParticle": "WaitTimeDone()"},
        "FuncUnspawnParticle": {"Caster": "{mc}", "CacheID": 1, "> FuncDestroy": "True"})json"),
         "", "foe");
    const engine::Ref<engine::SceneObject> particle = CPoolerManager::Instance()->FindParticle("130");
    // Cast has already let 0.5 s pass, so this makes 4.5 of the 5 s wait and the particle is still
    // there. The next 4 s go past the end, and the reference turns false.
    fight.Pass(4s);
    ASSERT_TRUE(particle);
    EXPECT_EQ(particle->Position().x, 200);
    fight.Pass(4s);
    EXPECT_FALSE(particle);
}

TEST_F(SkillEffects, ASubSkillHasTheLevelOfItsSkill) {
    const std::string graph = DefineGraph(R"("OnActivate": {"> FuncActiveSkill": "True"}, "FuncDestroy": {},
        "FuncActiveSkill": {"Caster": "{mc}", "Target": "{targetudid}", "SubSkill": "1-2", "> FuncDestroy": "True"})");
    // Two skills are needed at once, so the table is written out here instead of through
    // DefineSkill, which would leave just one.
    CDataManager::Instance()->ParseSkillConfig(R"([
        {"Skill_ID": 2, "Skill_FSM": "one", "Data": [{"size": 0, "hit": 10}], "LevelData": [{"hit": 5}]},
        {"Skill_ID": 1, "Skill_Type": "UNIT", "Data": [{"size": 0}], "Target_Selector": [{"type": "FarthestSelector", "mode": 1}],
         "Skill_FSM": ")" + graph + R"("}])");
    // No target is named, so the selector picks the farthest foe, the other at 240. At level 3 the
    // sub-skill hits for 10 + 3 * 5 = 25; at level 1 it would be 15.
    fight.Cast("mage", 1, "", 3);
    fight.Pass(0.5s);
    EXPECT_EQ(fight.HealthLost("other"), 25);
}

}  // namespace
