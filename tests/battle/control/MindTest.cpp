/*
 * Stages small battles and checks whom a fighter picks, how it obeys an order, when it casts, and
 * whom the radar and the JSON-described selectors find. A test gives Skirmish two teams of
 * fighters, lets the battle run by steps or by time, and then compares targets, states or health
 * lost. Fighters are fetched by name, so a name must be unique within its battle. Several tests
 * set health, fury or locks by hand first, so that only one answer is right.
 */
#include "battle/control/ai/TargetPicks.h"
#include "battle/control/selectors/CSelectCharacterFactory.h"
#include "battle/control/trees/CGraphData.h"
#include "battle/control/trees/IOData.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "core/CGameUtility.Battle.h"
#include "engine/scene/SceneObject.h"
#include "support/Skirmish.h"

namespace {

using engine::Vector3;
using VORN::EAction;
using VORN::ETargetType;

// Stands still on the x axis, so the distance between two posts is simply the difference of their
// x. The stats replace single values by name, written as text.
Fighter Post(const char* name, float x, std::map<std::string, std::string> stats = {}) {
    return {.name = name, .stats = std::move(stats), .position = Vector3{x, 0, 0}, .standsStill = true};
}

TEST(Mind, AThirdMeleeFighterTakesAnotherEnemyButArchersDoNotMind) {
    Skirmish fight({{"first"}, {"second"}, {"third"}, {"archer"}}, {Post("near", 100), Post("far", 300)});
    fight.Step(3);
    for (const char* name : {"first", "second", "archer"})
        EXPECT_EQ(fight[name].GetTargetEntity(), &fight["near"]) << name;
    // Two melee fighters are on "near" already, so the third goes to the farther enemy. The archer
    // comes after it in the list and still takes "near", so the limit does not bind it.
    EXPECT_EQ(fight["third"].GetTargetEntity(), &fight["far"]);

    // With "far" dead only "near" is left, and the third joins the other two: the limit is a
    // preference, not a ban.
    fight["far"].SetHealth(0);
    fight.Step(2);
    EXPECT_EQ(fight["third"].GetTargetEntity(), &fight["near"]);
}

TEST(Mind, PicksTheLastOfEqualsAndPassesOverTheIgnored) {
    Skirmish fight({Post("me", 0)},
                   {Post("a", 4.2f), Post("b", 4.9f, {{"HP", "400"}}), Post("c", 7), Post("ghost", 1)});
    // At distance 1 the ghost would be the closest of all if it were not ignored.
    fight["ghost"].AddIgnore();
    fight["a"].SetHealth(500);
    const std::vector<CCharacter*> all{&fight["a"], &fight["b"], &fight["c"], &fight["ghost"]};
    using namespace VORN::NPC;
    // The distances 4.2 and 4.9 count as equal, having the same whole part 4, so the later "b"
    // wins over "a".
    EXPECT_EQ(GetClosestCharacter(fight["me"], all), &fight["b"]);
    EXPECT_EQ(GetFarthestCharacter(fight["me"], all), &fight["c"]);
    // In points "b" is lowest, with 400 against the 500 of "a". In percent "a" is lowest, because
    // "b" is full at 400.
    EXPECT_EQ(GetLowestHealthCharacter(all), &fight["b"]);
    EXPECT_EQ(GetLowestPercentHPCharacter(all), &fight["a"]);
    // Both "b" and "c" are at full health, and again the later one wins.
    EXPECT_EQ(GetHighestPercentHPCharacter(all), &fight["c"]);
}

TEST(Mind, WaitsUntilThePlayersOrderIsDone) {
    Skirmish fight({{"knight"}}, {Post("near", 0), Post("far", 200)});
    CCharacter& knight = fight["knight"];
    // Lets the mind get to work first, so that the order has to interrupt it.
    fight.Step(5);
    knight.Order(EAction::CHARACTER_INPUT_MOVE, Vector3{-300, 0, 100}, ETargetType::None);
    ASSERT_TRUE(fight.PassUntil([&] { return knight.CharController()->DoReachTargetWP; }, 3s));
    // The exact spot shows that the mind did not draw the knight aside on the way.
    EXPECT_EQ(knight.SceneObject()->Position(), (Vector3{-300, 0, 100}));

    // From here "near" is about 316 away and "far" about 510, so a mind left to choose the closest
    // would not take "far".
    knight.Order(EAction::CHARACTER_INPUT_SELECT_TARGET, fight["far"].UDID(), ETargetType::ENEMY);
    EXPECT_TRUE(fight.PassUntil([&] { return fight.HealthLost("far") > 0; }, 8s));
    EXPECT_EQ(fight.HealthLost("near"), 0);
}

TEST(Mind, CastsAtFullFuryOnlyWhenItMay) {
    // With both fury gains at 0, fury changes only through SetFury and the cast. Otherwise 999
    // could creep up to 1000 while the test waits. The post's 9000 HP let it outlast the hero's
    // attacks.
    Skirmish fight({{.name = "h2",
                     .stats = {{"SkillID", "30200"}, {"FuryRegen", "0"}, {"FuryChargeForEveryAttack", "0"}},
                     .castsByItself = true}},
                   {Post("post", 0, {{"HP", "9000"}})});
    CCharacter& hero = fight["h2"];
    // Waits at most 3 seconds for the skill's state, so each expected "no" takes the full time.
    const auto casts = [&] {
        return fight.PassUntil([&] { return hero.CharController()->IsState("UltimateSkill"); }, 3s);
    };
    hero.SetHealth(100);
    hero.SetFury(999);
    EXPECT_FALSE(casts());
    hero.SetFury(1000);
    // Fury is now full, so the lock alone holds the cast back. Once it is removed, the same fury
    // is enough.
    hero.AddLockActiveSkill();
    EXPECT_FALSE(casts());
    hero.RemoveLockActiveSkill(1);
    EXPECT_TRUE(casts());
    EXPECT_EQ(hero.GetFury(), 0);
    // Leaves time for the heal to take effect and for the hero to return to its normal attack.
    fight.Pass(1100ms);
    EXPECT_GT(hero.GetHealth(), 100) << "the skill is a heal";
    EXPECT_TRUE(hero.CharController()->IsState("NormalAttack"));
}

TEST(Mind, ATowerTurnsToWhoeverComesInRange) {
    Skirmish fight({Post("near", -300), Post("far", -500)}, {{.name = "t1", .position = Vector3{100, 0, 0}}});
    fight.Pass(3s);
    // A post does not move by itself, so the order brings "far" from 600 away to 100 away from the
    // tower. "near" stays 400 away and must remain unhurt.
    fight["far"].Order(EAction::CHARACTER_MOVE, Vector3(), ETargetType::None);
    EXPECT_TRUE(fight.PassUntil([&] { return fight.HealthLost("far") > 0; }, 8s));
    EXPECT_EQ(fight.HealthLost("near"), 0);
    EXPECT_EQ(fight["t1"].GetPosition(), (Vector3{100, 0, 0}));
}

TEST(Mind, LeavesATraceForWhoAsks) {
    Skirmish fight({{"c1"}}, {Post("post", 0)});
    // Asking for the entry creates it, and it must be there before the steps that are to be
    // recorded.
    const CGraphData::Trace& trace = CGraphData::behaviorTreeDataRecorder["c1"];
    fight.Step(4);
    std::vector<std::string> names;
    // The names are copied because clear() destroys the trace that the reference points to. The
    // recorder is static, so it is emptied for the tests that follow.
    for (const auto& box : trace) names.push_back(box->Name);
    CGraphData::behaviorTreeDataRecorder.clear();
    EXPECT_THAT(names, testing::ElementsAre("IsCanCastSkill", "IsCompleteUserAction", "HaveTargetInput",
                                            "IsTargetOutOfSight"));
}

TEST(Radar, FindsWhoIsInRangeAndInsideTheZone) {
    Skirmish fight({Post("me", 0), Post("friend", -50)},
                   {Post("foe", 115), Post("far", 125), Post("caged", 60)});
    // Being confined takes "caged" out of the AllEnemyAlive answer but leaves it in AllEnemy.
    fight["caged"].AddConfineCount();
    CRadaComponent& radar = *fight["me"].CharController()->RadaComponent();
    // "foe" at 115 is still found and "far" at 125 is not, so the reach is somewhat more than the
    // bare 100 between positions.
    radar.DetectedRange = 100;
    const auto query = [&](VORN::EScanMode mode) {
        radar.QueryMode = mode;
        std::vector<CCharacter*> found;
        radar.Query(found, std::array{VORN::ECharacterType::Creep});
        return found;
    };
    using enum VORN::EScanMode;
    using testing::ElementsAre;
    EXPECT_THAT(query(AllEnemy), ElementsAre(&fight["foe"], &fight["caged"]));
    EXPECT_THAT(query(AllEnemyAlive), ElementsAre(&fight["foe"]));
    EXPECT_THAT(query(AllAllianceAlive), ElementsAre(&fight["me"], &fight["friend"]));
    // Empty because the query asks for creeps and this mode for heroes.
    EXPECT_THAT(query(AllAlive_Hero), ElementsAre());

    // The two corners span x from -10 to 70 and z from -10 to 10. That keeps "me" at 0 and "caged"
    // at 60, and shuts out "friend" at -50 and "foe" at 115, both found before.
    for (const Vector3 corner : {Vector3{-10, 0, -10}, Vector3{70, 0, 10}}) {
        radar.BoundaryList.emplace_back(engine::SceneObject::Create("Corner"))->SetPosition(corner);
    }
    EXPECT_THAT(query(All), ElementsAre(&fight["me"], &fight["caged"]));
}

TEST(Selectors, PickByTheirDescriptions) {
    Skirmish fight({Post("me", 0), Post("friend", -50)},
                   {Post("near", 100, {{"Damage_Physical", "30"}}), Post("weak", 200, {{"HP", "300"}}),
                    Post("far", 300, {{"HP", "2000"}})});
    // At 900 of 2000, "far" has 45 percent, the lowest share, while "weak" with its 300 has the
    // fewest points.
    fight["far"].SetHealth(900);
    fight["weak"].SetFury(50);
    fight["me"].SetTargetEntity(&fight["far"]);
    // The library holds the target as the text of its UDID, under the key "mark".
    const CGameUtility::InfoDictionary mark{{"Target", std::to_string(fight["weak"].UDID())}};
    CGameUtility::SaveInfoToLibrary(std::make_shared<CGameUtility::InfoDictionary>(mark), "mark");

    // In this order: each kind remembers its scan mode, but not its ranges.
    const std::pair<const char*, const char*> cases[] = {
        {R"("type": "CurrentSelector")", "far"},
        {R"("type": "NearestSelector", "mode": 1, "rangeMin": 150)", "weak"},
        {R"("type": "NearestSelector", "mode": 6, "rangeMax": 5)", ""},
        {R"("type": "NearestSelector")", "friend"},
        {R"("type": 9, "rangeMax": 70000, "rangeMin": 900)", "far"},
        {R"("type": "LowestHPSelector")", "weak"},
        {R"("type": "HighestHPSelector")", "near"},
        {R"("type": "LowestHPPercentSelector")", "far"},
        {R"("type": "HighestHPPercentSelector")", "weak"},
        {R"("type": "AtCrowdedSelector")", "weak"},
        {R"("type": "HighestFurySelector")", "weak"},
        {R"("type": "LowestFurySelector")", "far"},
        {R"("type": "HighestDamageSelector")", "near"},
        {R"("type": "LowestDamageSelector")", "far"},
        {R"("type": "RandomSelector", "rangeMax": 100)", "near"},
        {R"("type": "HighestStatSelector", "ScanMode": 1, "DataField": 9)", "far"},
        {R"("type": "LowestStatSelector", "ScanMode": 18, "DataField": 9)", ""},
        {R"("type": "LowestStatSelector", "SubScanMode": 1)", "weak"},
        {R"("type": "GetFromLibrarySelector", "Key": "other")", ""},
        {R"("type": "GetFromLibrarySelector", "Key": "mark")", "weak"},
        {R"("type": "GetFromLibrarySelector", "Key": "other")", "weak"},
    };
    // The order of the rows matters. The nearest selector without a mode still uses mode 6 and
    // finds "friend" 50 away, so the rangeMax of 5 was not kept. The key "other" gives nobody at
    // first, but "weak" once "mark" has been found.
    for (const auto& [keys, name] : cases) {
        VORN::INpcSelector* selector =
            VORN::CSelectCharacterFactory::Create(*engine::ParseShared(std::string("{") + keys + "}"));
        // An empty name stands for no unit, and is tested first so that no fighter called "" is
        // looked up.
        EXPECT_EQ(selector->SelectUnit(&fight["me"]), *name ? &fight[name] : nullptr) << keys;
    }
}

}  // namespace
