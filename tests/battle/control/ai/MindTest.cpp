/*
 * Stages small battles and checks whom a computer-led fighter goes for, when it waits for an order
 * or for full fury, and how its single conditions and actions answer. A Skirmish takes the
 * fighters of both sides; a test then steps it or lets time pass, changes health, fury or locks,
 * and reads targets and states back. Interview puts questions to a separate mind by name, and
 * later questions can build on what earlier ones left in it. The radar and the selectors are
 * queried directly at the end, and the selector cases depend on their order.
 */
#include "battle/control/ai/CNPCHero.h"
#include "battle/control/ai/CNpcController.h"
#include "battle/control/ai/TargetPicks.h"
#include "battle/control/selectors/CSelectCharacterFactory.h"
#include "battle/control/trees/CGraphData.h"
#include "battle/control/trees/IOData.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "core/CGameUtility.Battle.h"
#include "engine/scene/SceneObject.h"
#include "match/MatchRecords.h"
#include "support/Dummies.h"
#include "support/Skirmish.h"
#include "tables/CDataManager.h"

namespace {

using engine::Vector3;
using VORN::EAction;
using VORN::ETargetType;

// Puts everyone on the x axis, so the distance between two posts is simply the difference of their
// x values.
Fighter Post(const char* name, float x, std::map<std::string, std::string> stats = {}) {
    return Dummy(name, std::move(stats), Vector3{x, 0, 0});
}

TEST(Mind, AThirdMeleeFighterTakesAnotherEnemyButArchersDoNotMind) {
    // Both enemies can be reached, but "near" already has two melee fighters on it when "third"
    // chooses, so he goes on to "far". The archer shares "near" with those two all the same.
    Skirmish fight({{"first"}, {"second"}, {"third"}, {"archer"}}, {Post("near", 100), Post("far", 300)});
    fight.Step(3);
    for (const char* name : {"first", "second", "archer"})
        EXPECT_EQ(fight[name].GetTargetEntity(), &fight["near"]) << name;
    EXPECT_EQ(fight["third"].GetTargetEntity(), &fight["far"]);

    // With "far" dead there is one enemy left, and the crowd around it no longer keeps "third"
    // away.
    fight["far"].SetHealth(0);
    fight.Step(2);
    EXPECT_EQ(fight["third"].GetTargetEntity(), &fight["near"]);
}

TEST(Mind, ARaiderSlipsPastTheFrontAndComesBack) {
    // The two heroes differ by name alone, yet h1 goes past the enemy at 100 for the weaker one at
    // 400, while h2 takes the one in front.
    Skirmish fight({{"h1"}, {"h2"}}, {Post("front", 100), Post("back", 400, {{"HP", "300"}})});
    fight.Step(3);
    EXPECT_EQ(fight["h1"].GetTargetEntity(), &fight["back"]);
    EXPECT_EQ(fight["h2"].GetTargetEntity(), &fight["front"]);
    // The 20 seconds are a limit, not an expected duration. The check after it shows why h1 turned
    // round: his first target had died.
    EXPECT_TRUE(fight.PassUntil([&] { return fight["h1"].GetTargetEntity() == &fight["front"]; }, 20s));
    EXPECT_FALSE(fight["back"].IsAlive());
}

TEST(Mind, PicksTheLastOfEqualsAndPassesOverTheIgnored) {
    // "a" at 4.2 and "b" at 4.9 have to count as equally far for "b" to win as the closest; cut to
    // whole numbers, both are 4. Among equals the later one in the list is taken.
    Skirmish fight({Post("me", 0)},
                   {Post("a", 4.2f), Post("b", 4.9f, {{"HP", "400"}}), Post("c", 7), Post("ghost", 1)});
    fight["ghost"].AddIgnore();
    // This separates health from its share: "b" has the fewest points with 400, but is unhurt, so
    // "a" with 500 has the lowest percentage. "b" and "c" are both full, and the later one, "c",
    // is the highest.
    fight["a"].SetHealth(500);
    // The ghost stands closest and comes last, so it would win the distance check and the tie for
    // the highest percentage if ignored characters were not passed over.
    const std::vector<CCharacter*> all{&fight["a"], &fight["b"], &fight["c"], &fight["ghost"]};
    using namespace VORN::NPC;
    EXPECT_EQ(GetClosestCharacter(fight["me"], all), &fight["b"]);
    EXPECT_EQ(GetFarthestCharacter(fight["me"], all), &fight["c"]);
    EXPECT_EQ(GetLowestHealthCharacter(all), &fight["b"]);
    EXPECT_EQ(GetLowestPercentHPCharacter(all), &fight["a"]);
    EXPECT_EQ(GetHighestPercentHPCharacter(all), &fight["c"]);
}

TEST(Mind, WaitsUntilThePlayersOrderIsDone) {
    Skirmish fight({{"knight"}}, {Post("near", 0), Post("far", 200)});
    CCharacter& knight = fight["knight"];
    fight.Step(5);
    // The order leads away from both enemies, so a mind that went on choosing for itself would
    // keep the knight from arriving.
    knight.Order(EAction::CHARACTER_INPUT_MOVE, Vector3{-300, 0, 100}, ETargetType::None);
    ASSERT_TRUE(fight.PassUntil([&] { return knight.CharController()->DoReachTargetWP; }, 3s));
    // Compared exactly, not within a tolerance: the walk has to end on the ordered point itself.
    EXPECT_EQ(knight.SceneObject()->Position(), (Vector3{-300, 0, 100}));

    // From -300 the knight has to get past "near" at 0 to reach "far" at 200. That "near" has lost
    // nothing by the end covers the first five steps and the walk as well.
    knight.Order(EAction::CHARACTER_INPUT_SELECT_TARGET, fight["far"].UDID(), ETargetType::ENEMY);
    EXPECT_TRUE(fight.PassUntil([&] { return fight.HealthLost("far") > 0; }, 8s));
    EXPECT_EQ(fight.HealthLost("near"), 0);
}

TEST(Mind, CastsAtFullFuryOnlyWhenItMay) {
    // With both sources of fury set to zero, the bar stays where the test puts it. Otherwise the
    // hero's own attacks could lift 999 to the full 1000 during the first wait.
    Skirmish fight({{.name = "h2",
                     .stats = {{"SkillID", "30200"}, {"FuryRegen", "0"}, {"FuryChargeForEveryAttack", "0"}},
                     .castsByItself = true}},
                   {Post("post", 0, {{"HP", "9000"}})});
    CCharacter& hero = fight["h2"];
    // Tells whether the cast began within three seconds. Where no cast is expected, the whole
    // three seconds pass.
    const auto casts = [&] {
        return fight.PassUntil([&] { return hero.CharController()->IsState("UltimateSkill"); }, 3s);
    };
    // Lowered well below full, so that the heal has something to restore and can be seen at the
    // end.
    hero.SetHealth(100);
    hero.SetFury(999);
    EXPECT_FALSE(casts());
    hero.SetFury(1000);
    // Fury is full from here on, so the lock alone is what holds the cast back. Once it is taken
    // off, no new fury is needed.
    hero.AddLockActiveSkill();
    EXPECT_FALSE(casts());
    hero.RemoveLockActiveSkill(1);
    EXPECT_TRUE(casts());
    // Read as soon as the skill state is entered: the whole bar is spent at the start of the cast,
    // not at its end.
    EXPECT_EQ(hero.GetFury(), 0);
    // Gives the skill time to take effect and to end, since the next two checks need the healed
    // health and the return to normal attacks.
    fight.Pass(1100ms);
    EXPECT_GT(hero.GetHealth(), 100) << "the skill is a heal";
    EXPECT_TRUE(hero.CharController()->IsState("NormalAttack"));
}

TEST(Mind, ATowerTurnsToWhoeverComesInRange) {
    // Seen from the tower at 100, the two stand 500 and 600 away.
    Skirmish fight({Post("near", -400), Post("far", -500)}, {{.name = "t1", .position = Vector3{100, 0, 0}}});
    fight.Pass(3s);
    // The farther one walks to the origin, which is 100 from the tower, and so passes the nearer
    // one. The tower has to pick by who is in range now, not by who stood closer at first.
    fight["far"].Order(EAction::CHARACTER_MOVE, Vector3(), ETargetType::None);
    EXPECT_TRUE(fight.PassUntil([&] { return fight.HealthLost("far") > 0; }, 8s));
    EXPECT_EQ(fight.HealthLost("near"), 0);
    // Turning to a target must not make the tower walk towards it.
    EXPECT_EQ(fight["t1"].GetPosition(), (Vector3{100, 0, 0}));
}

TEST(Mind, LeavesATraceForWhoAsks) {
    Skirmish fight({{"c1"}}, {Post("post", 0)});
    // Looking up the name before the steps is how a trace is asked for, so this line has to come
    // before the mind runs.
    const CGraphData::Trace& trace = CGraphData::behaviorTreeDataRecorder["c1"];
    fight.Step(4);
    std::vector<std::string> names;
    // The names are copied out because the recorder is cleared before they are compared, and the
    // trace is a reference into it.
    for (const auto& box : trace) names.push_back(box->Name);
    CGraphData::behaviorTreeDataRecorder.clear();
    // ElementsAre fixes both order and number, so a box that is recorded twice or out of turn
    // fails here too.
    EXPECT_THAT(names, testing::ElementsAre("IsCanCastSkill", "IsCompleteUserAction", "HaveTargetInput",
                                            "IsTargetOutOfSight"));
}

// A second mind for a fighter, which is asked box by box.
class Interview {
public:
    using Node = ZBehaviorTree::CommonData::IOData::Node;

    explicit Interview(CCharacter& character) : mMind(character) {}
    // Conditions answer yes or no directly, whereas an action gives a result of which Does accepts
    // Success alone.
    bool Holds(std::string_view name, Node::Info info = {}) { return Ask(Mind::Conditions(), name, info); }
    bool Does(std::string_view name, Node::Info info = {}) {
        return Ask(Mind::Actions(), name, info) == Mind::Result::Success;
    }
    // Operator 0 is equality, as the comparison test below shows, so this asks for exactly that
    // many characters and not for at least that many.
    bool Counts(const char* type, const char* team, const char* mode, const char* value) {
        return Holds(
            "Character_Compare",
            {{"type", type}, {"team", team}, {"mode", mode}, {"compareOperator", "0"}, {"value", value}});
    }

private:
    using Mind = VORN::NPC::CNPCHero;

    // Finds the word by name in the mind's own table and calls the method it points to on mMind.
    // Conditions and actions share this code and differ in the answer type. The name has to be one
    // that the table holds.
    template <class Answer>
    Answer Ask(std::span<const Mind::Word<Answer>> words, std::string_view name, const Node::Info& info) {
        // A new box for each question, so its settings cannot leak into the next one; what lasts
        // between questions lies in mMind.
        Mind::Box box;
        box.SetNodeData(std::make_shared<Node>(Node{.InfoData = info}));
        const auto word = std::ranges::find(words, name, &Mind::Word<Answer>::name);
        return (mMind.*word->operation)(box);
    }

    // Kept for the whole interview, because the last scan and the last target have to survive from
    // one question to the next.
    Mind mMind;
};

TEST(Mind, ComparesItsHealthAndFury) {
    Skirmish fight({Post("me", 0)}, {Post("post", 100)});
    fight["me"].SetHealth(100);
    fight["me"].SetFury(40);
    Interview mind(fight["me"]);
    // By operator, and one that does not exist.
    const auto answers = [&](const char* name, const char* value) {
        std::string letters;
        // Each operator adds one letter, so the position of a letter in the answer is the number
        // of its operator.
        for (const char* compare : {"0", "1", "2", "3", "4", "5", "6"})
            letters += mind.Holds(name, {{"compareOperator", compare}, {"value", value}}) ? 'y' : '-';
        return letters;
    };
    // Equal values satisfy operators 0, 3 and 4. With the next two lines this gives the whole
    // table: 0 is equal, 1 greater, 2 less, 3 greater or equal, 4 less or equal, 5 not equal, and
    // 6 holds for nothing.
    EXPECT_EQ(answers("Hp_Compare", "100"), "y--yy--");
    // The character's own value stands on the left: 100 against 99 is greater, so 1, 3 and 5 hold.
    EXPECT_EQ(answers("Hp_Compare", "99"), "-y-y-y-");
    EXPECT_EQ(answers("Mana_Compare", "41"), "--y-yy-");
    // A value that is not a number is an error and does not silently count as zero.
    EXPECT_THROW(answers("Mana_Compare", "much"), engine::ParseError);
}

TEST(Mind, CountsByKindTeamAndSight) {
    // Seen from "me" with a sight of 200, "near" at 100 and "h2" at 150 are local and "far" at 500
    // is not. "h2" counts as a hero, the other names as creeps.
    Skirmish fight({Post("me", 0, {{"Sight", "200"}}), Post("friend", -50)},
                   {Post("near", 100), Post("far", 500), Post("h2", 150)});
    Interview mind(fight["me"]);
    EXPECT_TRUE(mind.Counts("Creep", "Enemy", "Global", "2"));
    EXPECT_TRUE(mind.Counts("Creep", "Enemy", "Local", "1"));
    EXPECT_TRUE(mind.Counts("Hero", "Enemy", "Local", "1"));
    EXPECT_TRUE(mind.Counts("HeroCreep", "Ally", "Local", "2")) << "itself too";
    EXPECT_TRUE(mind.Counts("HeroCreepTower", "All", "Global", "5"));
    // Relies on the line above: a team name that is not known starts no new scan, so its five
    // characters are compared again, whatever the type says.
    EXPECT_TRUE(mind.Counts("Tower", "Nobody", "Global", "5")) << "the last scan stays";
    // An unknown mode, in contrast, makes the condition false, although five is still the right
    // number.
    EXPECT_FALSE(mind.Counts("HeroCreepTower", "All", "Nowhere", "5"));
}

TEST(Mind, CanTurnFromItsLastTarget) {
    Skirmish fight({Post("me", 0)}, {Post("near", 200), Post("far", 400)});
    Interview mind(fight["me"]);
    // Counts comes first because its scan supplies the characters that CalculateCharacter picks
    // from. The pair holds the target after a step and whether the action succeeded, which it does
    // only when the choice has changed.
    const auto goesForClosest = [&](bool ignoresLast) {
        EXPECT_TRUE(mind.Counts("Creep", "Enemy", "Global", "2"));
        EXPECT_TRUE(!ignoresLast || mind.Does("IgnoreLastTarget"));
        const bool isNew = mind.Does("CalculateCharacter", {{"condition", "Closest"}});
        fight.Step();
        return std::pair(fight["me"].GetTargetEntity(), isNew);
    };
    using testing::Pair;
    EXPECT_THAT(goesForClosest(false), Pair(&fight["near"], true));
    // Choosing the same enemy again leaves the target in place but is no success.
    EXPECT_THAT(goesForClosest(false), Pair(&fight["near"], false));
    EXPECT_THAT(goesForClosest(true), Pair(&fight["far"], true));
    // Only the latest target is ignored, not all earlier ones: with "far" as the last, "near" can
    // be chosen again.
    EXPECT_THAT(goesForClosest(true), Pair(&fight["near"], true));
}

TEST(Mind, SummonsEachGroupOnceAndOnlyInTheCampaign) {
    Skirmish fight({Post("hero", 0)},
                   {Post("witch", 100), Post("cat", 200), Post("owl", 300), Post("toad", 400)});
    // Names those who are there, always in the order cat, owl, toad, so the text does not depend
    // on who was summoned first.
    const auto present = [&] {
        std::string names;
        for (const std::string name : {"cat", "owl", "toad"}) names += fight[name].IsAlive() ? name : "";
        return names;
    };
    // Taken off the field without being killed, which is the state that a summon can end.
    for (const char* name : {"cat", "owl", "toad"}) fight[name].SetActive(false);
    Interview witch(fight["witch"]);
    // Outside a campaign the action still succeeds, so a tree that uses it goes on, but nobody
    // appears.
    EXPECT_TRUE(witch.Does("Summon"));
    EXPECT_EQ(present(), "");

    CDataManager& data = *CDataManager::Instance();
    data.CampaignMatchInfo = std::make_shared<CCampaignMatchInfo>();
    // In the summon list "|" parts the groups and "_" joins the members of one: "3_4|5" is the cat
    // with the owl, or the toad alone. Index 2 is the witch herself.
    ASSERT_TRUE(data.ParseLogicNode(
        R"({"Pieces": [{"Index": 0, "Enemies": [{"Index": 2, "SummonedIndexes": "3_4|5"}]}]})", "coven"));
    EXPECT_TRUE(witch.Does("Summon"));
    // Either group may come first, so both are accepted. The next call has to bring the other one.
    EXPECT_THAT(present(), testing::AnyOf("catowl", "toad"));
    EXPECT_TRUE(witch.Does("Summon"));
    EXPECT_EQ(present(), "catowltoad");
    // With both groups used up, a further summon succeeds without bringing the toad back.
    fight["toad"].SetActive(false);
    EXPECT_TRUE(witch.Does("Summon"));
    EXPECT_EQ(present(), "catowl");
}

TEST(Mind, BehavioursTakeTurnsAndRestDuringCutScenes) {
    // Thinks once, and is done.
    struct Whim final : VORN::NPC::CNPCBaseBehavior {
        Whim(CCharacter& character, std::string& thoughts)
            : CNPCBaseBehavior(character), thoughts(thoughts) {}
        void OnUpdate(float) override {
            thoughts += '!';
            ChangeState(BehaviorState::UnLoad);
        }
        // Belongs to the test, so both whims write into one string and their turns can be read in
        // order.
        std::string& thoughts;
    };
    Skirmish fight({Post("me", 0)}, {Post("post", 100)});
    CNpcController& controller = *fight["me"].SceneObject()->Get<CNpcController>();
    controller.ChangeBehavior();
    std::string thoughts;
    for (int whim = 0; whim < 2; ++whim)
        controller.AddBehavior(std::make_unique<Whim>(fight["me"], thoughts));
    for (int step = 0; step < 7; ++step) {
        // Step 1 plays the part of a cut scene. The flag is global, and the later steps set it to
        // true again, so it does not stay off for other tests.
        CGameUtility::isUpdateActionPhase = step != 1;
        fight.Step();
        thoughts += '.';
    }
    // Every dot ends a step. The first thought falls in step 2, as step 1 was paused, and the
    // second in step 5: the next behaviour takes over some steps after the first has unloaded, not
    // within the same one.
    EXPECT_EQ(thoughts, "..!...!..");
}

TEST(Radar, FindsWhoIsInRangeAndInsideTheZone) {
    Skirmish fight({Post("me", 0), Post("friend", -50)},
                   {Post("foe", 115), Post("far", 125), Post("caged", 60)});
    // Confined, he is still found by the plain scans, but no longer by those that ask for the
    // living.
    fight["caged"].AddConfineCount();
    CRadaComponent& radar = *fight["me"].CharController()->RadaComponent();
    // A range of 100 finds "foe" at 115 but not "far" at 125, so the reach is somewhat longer than
    // the bare distance between two positions.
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
    // The one who asks is among his own allies and is found as well.
    EXPECT_THAT(query(AllAllianceAlive), ElementsAre(&fight["me"], &fight["friend"]));
    EXPECT_THAT(query(AllAlive_Hero), ElementsAre());

    // Two opposite corners span the zone. From here on a character has to be inside it too: x 0
    // and 60 lie between -10 and 70, while -50 and 115 do not.
    for (const Vector3 corner : {Vector3{-10, 0, -10}, Vector3{70, 0, 10}}) {
        radar.BoundaryList.emplace_back(engine::SceneObject::Create("Corner"))->SetPosition(corner);
    }
    EXPECT_THAT(query(All), ElementsAre(&fight["me"], &fight["caged"]));
}

TEST(Selectors, PickByTheirDescriptions) {
    Skirmish fight({Post("me", 0), Post("friend", -50)},
                   {Post("near", 100, {{"Damage_Physical", "30"}}), Post("weak", 200, {{"HP", "300"}}),
                    Post("far", 300, {{"HP", "2000"}})});
    // 900 of 2000 is 45 percent, the lowest share among the enemies, while "weak" with its full
    // 300 still has the fewest points.
    fight["far"].SetHealth(900);
    fight["weak"].SetFury(50);
    fight["me"].SetTargetEntity(&fight["far"]);
    const CGameUtility::InfoDictionary mark{{"Target", std::to_string(fight["weak"].UDID())}};
    // The library keeps the target as a number in text form under "mark". Once it has been read,
    // asking for an unknown key gives the earlier result again, which the last three cases show.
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
    // The three nearest cases show what lasts: mode 1 with a minimum of 150 skips "near" for
    // "weak", mode 6 within 5 finds nobody, and the bare one finds the friend at 50, as mode 6
    // stayed and the limit of 5 did not.
    for (const auto& [keys, name] : cases) {
        VORN::INpcSelector* selector =
            VORN::CSelectCharacterFactory::Create(*engine::ParseShared(std::string("{") + keys + "}"));
        // An empty name in the table means that nobody is to be found.
        EXPECT_EQ(selector->SelectUnit(&fight["me"]), *name ? &fight[name] : nullptr) << keys;
    }
}

}  // namespace
