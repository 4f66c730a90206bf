/*
 * Covers what is made ready before a battle: match records, node layouts, gameplay settings and
 * lists of things to preload. Data() holds the shared state. A record must be there first, because
 * it decides which kind of layout ParseLogicNode reads and where the result goes. Readers that
 * fail name the step they had reached, and the tests compare this marker to see how far they got.
 * Some tests bring small texts of their own, others go through the shipped files.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/CBuffManager.h"
#include "battle/entities/character/CCharacter.h"
#include "data/CDlcUtility.h"
#include "data/CLanguageManager.h"
#include "match/CGameplayConfig.h"
#include "match/MatchRecords.h"
#include "match/NodeLayouts.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "support/BuffFaults.h"
#include "support/OwnContent.h"
#include "support/Skirmish.h"
#include "support/Tables.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "tables/PreloadList.h"

using engine::Vector3;
using testing::ElementsAre;

namespace {

void PrepareCampaign(const std::vector<std::string>& party) {
    Data().LoadCampaignMatchInfo("m1", 7, 20001, party, nullptr);
}

// The step at which the log says that reading stopped.
std::string MarkerOf(std::string_view layout) {
    if (Data().ParseLogicNode(layout, "test")) return "no fault";
    const std::string log = TestLog::Text();
    // The 8 is the length of "value = ". The last entry counts, as the log may hold those of
    // earlier faults, and the marker ends at the full stop.
    const size_t begin = log.rfind("value = ") + 8;
    return log.substr(begin, log.find('.', begin) - begin);
}

TEST(MatchRecords, EachBuilderDropsTheOthersAndKeepsTheDefender) {
    AllowErrors("not found NodeID=");
    const auto player = std::make_shared<ZUserProfile>();
    player->CreateInstance();
    // Made from the JSON given here, the opponent is a profile other than the player's own.
    Data().LoadArenaV1MatchInfo("duel", 1, nullptr, engine::ParseShared(R"({"Level": 9})").get());
    const std::shared_ptr<ZUserProfile> opponent = Data().FakeProfileB;
    ASSERT_TRUE(opponent && opponent != player);

    PrepareCampaign({"h2", "p1"});
    EXPECT_FALSE(Data().ArenaMatchV1Info);
    const CCampaignMatchInfo& record = *Data().CampaignMatchInfo;
    EXPECT_EQ(std::tuple(record.MatchID, record.RandomSeed, record.NodeInfo->_ID),
              std::tuple("m1", 7, 20001));
    EXPECT_EQ(record.SelectedCharacters.at(1)->Base.ID, "p1");
    EXPECT_EQ(Data().FakeProfileA, player);

    // Without data for an opponent the last one stays in place. The assault below, also without a
    // defender, puts the player there instead.
    Data().LoadArenaV1MatchInfo("again", 1, nullptr, nullptr);
    EXPECT_EQ(Data().FakeProfileB, opponent);
    Data().LoadAssaultV2MatchInfo("assault", 1, {}, nullptr, nullptr);
    EXPECT_EQ(Data().FakeProfileB, player);

    // A replay that cannot be read still clears the records of the match before it.
    EXPECT_FALSE(Data().LoadReplayViewerInfo("/no/such/file"));
    EXPECT_FALSE(Data().ReplayViewerInfo || Data().AssaultV2MatchInfo);
}

TEST(MatchRecords, ASiegeHasItsOwnLayoutAndLeavesTheNodeAlone) {
    // Lets the castle point to an ordinary node, so that both uses of node 20008 meet.
    Data().GetCastleNodeInfo(22008)->_ID = 20008;
    Data().LoadCastleMatchInfo("siege", 20008, 7, 3, nullptr, nullptr);
    const CCastleMatchInfo& record = *Data().CastleMatchInfo;
    EXPECT_EQ(std::tuple(record.RandomSeed, record.BuffID, record.NodeInfo->LogicID),
              std::tuple(7, 3, "siege"));
    // The record carries the name of the siege in a node of its own. Were it written into the
    // shared table, the next campaign match at this node would load the siege's layout.
    EXPECT_EQ(Data().GetNodeInfo(20008)->LogicID, "node_20008");
}

TEST(NodeLayouts, PiecesStandWhereTheirIndexSaysAndThePartyFillsTheFirstSlots) {
    PrepareCampaign({"h2", "h3"});
    // The second piece is listed first to show that Index decides the place. One slot for heroes
    // and two for pets make three: h2 and h3 take the first two, whichever kind they are, and the
    // third stays null.
    ASSERT_TRUE(Data().ParseLogicNode(R"({"Pieces": [
        {"Index": 1, "StartingPoint": -2.9, "RecallPoint": "1 2 3", "Enemies": [{"Index": 4, "ID": "c1"}]},
        {"Index": 0, "Heroes": [{"Index": 1}], "Pets": [{"Index": 2}, {"Index": 3}]}]})",
                                      "test"));
    const CCampaignNodeConfig& layout = *Data().CampaignNodeConfig;
    // Read as a whole number, with the fraction cut off toward zero: -2.9 becomes -2.
    EXPECT_EQ(layout.Pieces[1].StartingPoint, -2);
    EXPECT_EQ(layout.Pieces[1].RecallPoint, (Vector3{1, 2, 3}));
    ASSERT_THAT(layout.Pieces[0].Heroes, ElementsAre(testing::NotNull(), testing::NotNull(), nullptr));
    EXPECT_EQ(layout.Pieces[0].Heroes[1]->Base.Index, 2);
    EXPECT_EQ(layout.GetEnemyByIndex(4)->Base.ID, "c1");
    EXPECT_FALSE(layout.GetEnemyByIndex(1));
}

TEST(NodeLayouts, AFaultTellsWhatIsWrongAndWhereAndKeepsWhatWasRead) {
    AllowErrors("Configs/Nodes/test");
    ExpectError("Configs/Nodes/test: piece 0: Enemies: unit 2: Pos: not a place: 5 0");
    // No match has been prepared yet, so there is no layout to read into, and reading stops before
    // its first key.
    EXPECT_EQ(MarkerOf(R"({"MyTeam": []})"), "node");

    PrepareCampaign({});
    EXPECT_EQ(MarkerOf("[]"), "node");
    EXPECT_EQ(MarkerOf("no JSON"), "c1");
    EXPECT_EQ(MarkerOf(R"({"Pieces": [{"Index": 1}]})"), "c1b");
    // The marker counts units from 0 and the message from 1, so "c1j_1" and "unit 2" mean the same
    // enemy. An enemy without any keys is no fault.
    EXPECT_EQ(MarkerOf(R"({"Pieces": [{"Index": 0, "Enemies": [{}, {"Pos": "5 0"}, {}]}]})"), "c1j_1");

    Data().BossMatchInfo = std::make_shared<CBossMatchInfo>();
    // The bar at the end announces a second place that is missing. Pattern was read before it and
    // is kept, while CameraFOV comes later in the reading order and stays 0.
    EXPECT_EQ(MarkerOf(R"({"Pattern": 1, "BattleTeamPosition": "1 2 3|", "CameraFOV": 30})"), "b3");
    EXPECT_EQ(Data().BossNodeConfig->Pattern, 1);
    EXPECT_EQ(Data().BossNodeConfig->CameraFOV, 0);

    Data().RobberyMatchInfo = std::make_shared<CRobberyMatchInfo>();
    EXPECT_EQ(MarkerOf(R"({"ListPosAttacker": "1 0 2|3 0 4"})"), "r2");
    // Both places were read before the next key turned out to be missing.
    EXPECT_EQ(Data().RobberyConfig->ListPosTeamAttack.size(), 2u);
    EXPECT_FALSE(Data().ArenaV1Config);
}

TEST(NodeLayouts, AMissingFileLeavesNothingOfTheLastBattle) {
    PrepareCampaign({"h2"});
    ASSERT_TRUE(Data().LoadLogicNode("node_20001"));
    ExpectError("LoadLogicNode(): Could not find file Configs/Nodes/nowhere.");
    EXPECT_FALSE(Data().LoadLogicNode("nowhere"));
    // The layout is still there, but empty: callers find no pieces of the last battle in it.
    EXPECT_TRUE(Data().CampaignNodeConfig->Pieces.empty());
}

TEST(NodeLayouts, BasesAndRounds) {
    CAssaultV2NodeConfig assault;
    assault.LoadJSON(*engine::ParseShared(R"({"Camera": {"LinkBase3": "3 0 0"},
        "Attacker": {"Base2_Entrance": "0 0 0|2 0 1", "Base1": "1 0 0", "Base2": "2 0 0", "Base3": "3 0 0"},
        "Defender": {"Base1": "4 0 0", "Base2": "5 0 0", "Base3": "6 0 0", "Tower": "7 0 0"}})"));
    // Bases are numbered from 1, places within a base from 0. A base or place that is not in the
    // layout gives the zero vector instead of a fault.
    EXPECT_EQ(assault.GetCameraLinkPosition(3).x, 3);
    EXPECT_EQ(assault.GetCameraLinkPosition(2), Vector3());
    EXPECT_EQ(assault.GetAttackerEntrancePosition(2, 1), (Vector3{2, 0, 1}));
    EXPECT_EQ(assault.GetAttackerPosition(1, 0).x, 1);
    EXPECT_EQ(assault.GetDefenderPosition(3, 0).x, 6);
    EXPECT_EQ(assault.GetDefenderPosition(4, 9), Vector3());
    EXPECT_EQ(assault.GetTowerPosition().x, 7);

    CCastleNodeConfig castle;
    castle.LoadJSON(*engine::ParseShared(R"({"Team2_3": "1 0 0|2 0 0|3 0 0|4 0 0|5 0 0|6 0 0"})"));
    // Six places are given, but a team has five and the rest is dropped.
    EXPECT_EQ(castle.Team2Positions[2].size(), 5u);
    EXPECT_TRUE(castle.Team1Positions[2].empty());
    EXPECT_THROW(castle.LoadJSON(*engine::ParseShared(R"({"Camera": "1 0 0"})")), engine::ParseError);
}

// Those that the layout, which has just been read, gives to its units.
void CheckBuffs(const std::string& layout, const CCharacter& carrier) {
    int count = 0;
    for (const auto& piece : Data().CampaignNodeConfig->Pieces) {
        for (const auto& enemy : piece.Enemies) {
            for (const auto& given : enemy->ListBuff) {
                // The buff is built and stepped once just as in a battle, so that a missing or
                // unreadable parameter shows here.
                const auto buff = carrier.BuffManager()->CreateBuff(static_cast<BuffType>(given.ID),
                                                                    std::make_shared<Params>(given.Value));
                buff->Step(0);
                EXPECT_EQ(FaultOf(*buff), "") << "unit " << enemy->Base.Index;
                ++count;
            }
        }
    }
    // The game leaves out one that lacks a key, and says nothing.
    const std::string text = CDlcUtility::GetConfig("Configs/Nodes/" + layout).value();
    // Cut at the quotation marks, each key is a word by itself. The larger of the two counts is
    // taken because a buff may lack either key: with two buffs, one of them without "Value", the
    // counts are 2 and 1, so 2 are expected and only 1 was created.
    const std::vector<std::string_view> words = engine::Split(text, '"');
    EXPECT_EQ(std::max(std::ranges::count(words, "Condition"), std::ranges::count(words, "Value")), count)
        << "one of its \"Buffs\" lacks its \"ID\", \"Condition\" or \"Value\"";
}

TEST(NodeLayouts, EveryShippedNodeCanBeFought) {
    // The texts must be loaded before the names and descriptions of the nodes are checked.
    CLanguageManager::LoadLanguage(VORN::ELanguage::EN);
    ASSERT_TRUE(Data().LoadLogicNode("hook_01"));
    EXPECT_EQ(Data().HookNodeConfig->EnemyCharacters.size(), 5u);

    PrepareCampaign({"h2", "h3", "h18", "p1", "p2"});
    const auto nodes = Data().ListNodeInfo.Filter([](const ZNodeInfo& node) {
        return node.LogicID.starts_with("node_2") || node.LogicID.starts_with("node_50");
    });
    ASSERT_FALSE(nodes.empty());
    const Skirmish fight({{"carrier"}}, {});
    for (const auto& node : nodes) {
        SCOPED_TRACE(node->LogicID);
        EXPECT_FALSE(node->Name().starts_with('_') || node->Description().starts_with('_'));
        for (const int next : node->NodeUnlockList)
            EXPECT_EQ(Data().GetNodeInfo(next)->NodeSideIDList[0], node->_ID);
        ASSERT_TRUE(Data().LoadLogicNode(node->LogicID));
        const auto& pieces = Data().CampaignNodeConfig->Pieces;
        ASSERT_EQ(pieces.size(), 4u);
        EXPECT_EQ(pieces[0].Heroes.size(), 5u);
        // The first piece has the slots of the party, and each of the other three needs somebody
        // to fight.
        for (const auto& piece : std::span(pieces).subspan(1)) {
            EXPECT_FALSE(piece.Enemies.empty());
            for (const auto& enemy : piece.Enemies) {
                EXPECT_TRUE(Data().GetCharacterData(enemy->Base.ID, false)) << enemy->Base.ID;
                EXPECT_EQ(enemy->Base.ModelScale() > 1, enemy->Base.IsBoss)
                    << enemy->Base.ID << " needs both a large \"Scale\" and \"Boss\": true, or neither";
            }
        }
        CheckBuffs(node->LogicID, fight["carrier"]);
        // Stops at the first node with an error. The log keeps its entries, so all nodes after it
        // would seem to be at fault as well.
        ASSERT_THAT(TestLog::Errors(), testing::IsEmpty()) << "in this node";
    }
}

TEST(CGameplayConfig, ReadsKeyByKeyUntilAFault) {
    const std::string shipped = CDlcUtility::GetConfig("Configs/Gameplay/gameplay").value();
    CGameplayConfig config;
    std::string fault;
    // Renaming one key makes it missing. What is read before it has its value, what comes after
    // keeps its 0, and the raw texts can be asked for regardless.
    EXPECT_EQ(config.Read(engine::Replace(shipped, "\"F_REGEN\"", "\"Other\""), fault), "20");
    EXPECT_EQ(fault, "F_REGEN is missing");
    EXPECT_GT(config.F3_MILESTONE, 0);
    EXPECT_EQ(config.NumOfEliteTabs, 0);
    EXPECT_EQ(config.GetField("PieceWidth"), "1000");

    // JSON of the wrong kind leaves the fields of the last reading in place, while text that is no
    // JSON at all clears them.
    EXPECT_EQ(config.Read("[]", fault), "0");
    EXPECT_TRUE(config.IsFieldExit("Other"));
    EXPECT_EQ(config.Read("no JSON", fault), "1");
    EXPECT_FALSE(config.IsFieldExit("Other"));

    EXPECT_FALSE(config.Read(shipped, fault));
    // Of three numbers this setting takes the first two: "3 4 5" becomes 3, 4, 0.
    EXPECT_FALSE(config.Read(engine::Replace(shipped, "\"400 0 0\"", "\"3 4 5\""), fault));
    EXPECT_EQ(config.SkillLevelMaxOffset.size(), 5u);
    EXPECT_EQ(config.CameraTransitionPiece2, (Vector3{3, 4, 0}));
    EXPECT_EQ(config.NodeDifficulty, (engine::Vector2{0.8f, 1.2f}));
}

std::vector<std::string> Entries(const PreloadList& list) {
    std::vector<std::string> entries;
    for (const auto& item : list)
        entries.push_back(engine::Format("{0}/{1} x{2}", item.ID, item.Profile, item.Number));
    return entries;
}

TEST(PreloadList, EntriesHaveUsualFiguresAndMergeOnce) {
    PreloadList particles;
    // An entry is ID, profile and number, and further parts are ignored. Without a profile it is
    // 0, without a number 3. "8-x" ends the reading, so the 9 is lost, but the three entries
    // before it stay.
    EXPECT_FALSE(particles.Read(R"(["1023-2-5-9", "1023-1", 7, "8-x", 9])", PreloadList::Particles));
    EXPECT_THAT(Entries(particles), ElementsAre("1023/2 x5", "1023/1 x3", "7/0 x3"));

    PreloadList lines;
    // In this kind of list the second part is the number, so "Laser-2" means two of them with
    // profile 0.
    EXPECT_TRUE(lines.Read(R"(["7-1", "Laser-2", "Laser"])", PreloadList::Pooled));
    particles.MergePreloadList(lines);
    // The merge adds only what is not there yet: 7/0 keeps its 3, and the second Laser is dropped.
    EXPECT_THAT(Entries(particles), ElementsAre("1023/2 x5", "1023/1 x3", "7/0 x3", "Laser/0 x2"));

    ExpectError("GetPreloadParticles(): Could not find file Configs/PreloadParticles/preload_nobody.");
    EXPECT_TRUE(Data().GetPreloadParticles("nobody").empty());
    // Only the particles complain about a missing file. Line renderers are looked up in the index
    // first, and without an entry no file is expected.
    EXPECT_TRUE(Data().GetPreloadLineRenderer("nobody").empty());
}

TEST(PreloadList, IsReadOnceAndLinesOnlyForThoseInTheIndex) {
    const OwnContent content;
    content.Ship("Configs/PreloadSFX/preload_x1.txt", R"(["cry-2"])");
    content.Ship("Configs/PreloadParticles/preload_x1.txt", R"([5, "6-x", 7])");
    content.Ship("Configs/PreloadLineRenderers/preload_linerenderer_index.txt", R"(["x1", "x2"])");
    content.Ship("Configs/PreloadLineRenderers/preload_linerenderer_x1.txt", R"(["Laser-2"])");
    content.Ship("Configs/PreloadLineRenderers/preload_linerenderer_x2.txt", R"(["Laser-2", "Rope-x"])");
    content.Ship("Configs/PreloadLineRenderers/preload_linerenderer_x3.txt", R"(["Laser-2"])");

    // A sound's ID is used whole, with its dash and number.
    EXPECT_THAT(Entries(Data().GetPreloadSfx("x1", "wolf_white")), ElementsAre("cry-2/0 x1"));
    // The list still carries the model of the first call, cut at the underscore, which shows that
    // it was kept and not read again for "bear".
    EXPECT_EQ(Data().GetPreloadSfx("x1", "bear").at(0).ModelID, "wolf");
    // Particles keep what stands before a fault.
    EXPECT_THAT(Entries(Data().GetPreloadParticles("x1")), ElementsAre("5/0 x3"));
    EXPECT_THAT(Entries(Data().GetPreloadLineRenderer("x1")), ElementsAre("Laser/0 x2"));
    EXPECT_TRUE(Data().GetPreloadLineRenderer("x2").empty()) << "a fault costs the whole list";
    // The file of x3 is good, but the index does not name it, so it is not read.
    EXPECT_TRUE(Data().GetPreloadLineRenderer("x3").empty());
}

}  // namespace
