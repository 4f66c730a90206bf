// Follows every battle of the campaign to all the lines that it needs. What is missing is told with its file.
#include "app/Registration.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "engine/device/Files.h"
#include "engine/templates/Template.h"
#include "match/NodeLayouts.h"
#include "model/campaign/CNodeDifficultyConfig.h"
#include "model/campaign/ZCampaignChapterInfo.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItemInfo.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/rewards/ZRewardInfo.h"
#include "support/Tables.h"
#include "support/TestLog.h"

using engine::Format;
using engine::ToText;
using testing::Contains;
using VORN::ENodeType;
using Names = std::vector<std::string>;

namespace {

std::filesystem::path ContentFile(const char* path) { return engine::GameFolders().content / path; }

bool IsElite(const ZNodeInfo& node) { return node.Type == ENodeType::Campaign_Elite; }
bool IsCastle(const ZNodeInfo& node) { return Data().GetCastleNodeInfo(node._ID) != nullptr; }
bool IsOnTheRoad(const ZNodeInfo& node) {
    return node.Type == ENodeType::Campaign_Main || node.Type == ENodeType::Campaign_Extra;
}
bool IsOfTheCampaign(const ZNodeInfo& node) { return IsOnTheRoad(node) || IsElite(node); }

// The road or its elites, in their order.
void ExpectToLeadOn(const Rows<ZNodeInfo>& nodes) {
    // Neighbours follow from the order of the rows. A missing one is an empty text, which does not
    // parse and so becomes 0. For rows 7, 8 and 9 the side lists must be {0, 8}, {7, 9} and {8,
    // 0}.
    for (size_t place = 0; place < nodes.size(); ++place) {
        const std::string before = place > 0 ? ToText(nodes[place - 1]->_ID) : "";
        const std::string next = place + 1 < nodes.size() ? ToText(nodes[place + 1]->_ID) : "";
        const auto number = [](const std::string& id) { return engine::ParseNumber<int>(id).value_or(0); };
        const ZNodeInfo& node = *nodes[place];
        // The last battle has nothing to open, so there only the neighbours are compared.
        EXPECT_TRUE(next.empty() || std::ranges::count(node.NodeUnlockList, number(next)) > 0)
            << Format("NodeInfo.txt: {0} does not open {1}: \"NodeUnlock\": \"{1}\"", node._ID, next);
        EXPECT_EQ(node.NodeSideIDList, (std::vector{number(before), number(next)}))
            << Format("NodeInfo.txt: {0} has other neighbours: \"NodeSideIDOrder\": \"{1}|{2}\"", node._ID,
                      before, next);
    }
}

TEST(NodeContent, TheRoadLeadsToEveryBattle) {
    // The road and the elites are two chains, each with its own ends. Castles are elites by type
    // but stand outside their chain.
    ExpectToLeadOn(Data().ListNodeInfo.Filter(IsOnTheRoad));
    ExpectToLeadOn(
        Data().ListNodeInfo.Filter([](const ZNodeInfo& node) { return IsElite(node) && !IsCastle(node); }));
    // The other way round: a layout in the folder must have a row that uses it. Files that do not
    // begin with node_ are passed over.
    for (const auto& file : std::filesystem::directory_iterator(ContentFile("Configs/Nodes"))) {
        const std::string layout = file.path().stem();
        EXPECT_TRUE(!layout.starts_with("node_") || Data().ListNodeInfo.Find(&ZNodeInfo::LogicID, layout))
            << "NodeInfo.txt: no row has the layout " << layout;
    }
    for (const auto& node : Data().ListNodeInfo.Filter(IsOnTheRoad)) {
        const auto chapter = Data().GetCampaignChapterInfo(node->Chapter);
        // Both ends belong to the chapter. The pointer is tested first, so a missing chapter is
        // told by the message.
        EXPECT_TRUE(chapter && chapter->BeginNodeID <= node->_ID && node->_ID <= chapter->EndNodeID)
            << Format("CampaignChapterInfo.txt: chapter {0} does not reach to {1}: \"EndNodeID\": {1}",
                      node->Chapter, node->_ID);
    }
    for (const auto& elite : Data().ListNodeInfo.Filter(IsElite)) {
        // Constraint and EliteList must agree in both directions. Here a battle in an elite's
        // Constraint has to list that elite; NoBattleHasWhatBelongsToAnother checks the way back.
        for (const auto& [id, stars] : elite->Constraint) {
            const auto node = Data().GetNodeInfo(id);
            EXPECT_TRUE(node && std::ranges::count(node->EliteNodeIDList, elite->_ID) > 0) << Format(
                "NodeInfo.txt: {0} does not have its elite: \"EliteList\": \"{1}\"", id, elite->_ID);
        }
    }
}

// A copied row easily keeps something.
TEST(NodeContent, NoBattleHasWhatBelongsToAnother) {
    CLanguageManager::LoadLanguage(VORN::ELanguage::EN);
    // One set holds tracking ids, descriptions and names together, so a text must also differ from
    // those of the other kinds. Names of elites are left out, since an elite may share its name
    // with another battle.
    std::set<std::string> told;
    for (const auto& node : Data().ListNodeInfo.Filter(IsOfTheCampaign)) {
        const int id = node->_ID;
        // Battle 7, for example, needs the layout node_7 and 7 for both rewards.
        // EveryBattleGivesWhatItShows builds on this when it looks up a reward by the id of the
        // battle.
        EXPECT_EQ(std::tuple(node->LogicID, node->RewardID, node->RaidRewardID),
                  std::tuple("node_" + ToText(id), id, id))
            << Format(
                   "NodeInfo.txt: {0} needs \"LogicID\": \"node_{0}\", \"RewardID\": {0}, \"RaidRewardID\": "
                   "{0}",
                   id);
        EXPECT_TRUE(told.insert(node->TrackingID).second && told.insert(node->Description()).second &&
                    (IsElite(*node) || told.insert(node->Name()).second))
            << "NodeInfo.txt: " << id << " has the \"Name\", \"Description\" or \"TrackingID\" of another";
        for (const int elite : node->EliteNodeIDList) {
            const auto row = Data().GetNodeInfo(elite);
            EXPECT_TRUE(row && row->Constraint.contains(id))
                << Format("NodeInfo.txt: {0} has the elite of another in its \"EliteList\": {1}", id, elite);
        }
    }
}

// The template that the map shows as a chapter's island.
std::string IslandOf(int chapter) {
    // The parsed file has to stay in this variable while island is in use, because island points
    // into it.
    const engine::SharedJson map =
        engine::ParseShared(engine::ReadFile(ContentFile("Prefabs/Ux/Panels/CampaignMapPanel.json")).value(),
                            nullptr, engine::JsonComments::Allow);
    const engine::Json* island = engine::Find(*engine::Find(*map, "Chapters"), "Chap_" + ToText(chapter));
    const std::string words = island ? engine::Get<std::string>(*island, ".") : "";
    // The template is the first word of the entry. Without a space find gives npos, and substr
    // returns the whole text; a chapter without an entry gives an empty one.
    return words.substr(0, words.find(' '));
}

TEST(NodeContent, EveryBattleHasItsPlaceOnTheMap) {
    RegisterGame();
    for (const auto& chapter : Data().ListCampaignChapterInfo()) {
        const std::string island = "Prefabs/Places/" + IslandOf(chapter->_Chapter);
        const engine::SceneObject* map = engine::Build(island);
        ASSERT_TRUE(map) << "CampaignMapPanel.json has no island for chapter " << chapter->_Chapter;
        // Places count from 0 within a chapter: if it begins at battle 7, Node_0 is battle 7 and
        // Node_3 is battle 10.
        for (int place = 0; place < chapter->NodeQuantity(); ++place) {
            const std::string name = "Node_" + ToText(place);
            EXPECT_TRUE(map->FindChild(name)) << Format("{0}.json: \"{1}\" says where {2} lies", island, name,
                                                        chapter->BeginNodeID + place);
        }
    }
    // One look at the log after the loop covers the islands of all chapters.
    EXPECT_THAT(TestLog::Text(), testing::Not(testing::HasSubstr("No picture")));
}

TEST(NodeContent, EveryBattleIsToldInEveryLanguage) {
    for (const auto language : {VORN::ELanguage::EN, VORN::ELanguage::VI, VORN::ELanguage::CN}) {
        CLanguageManager::LoadLanguage(language);
        for (const auto& node : Data().ListNodeInfo.Filter(IsOfTheCampaign)) {
            // A key that has no text stands for itself.
            for (const std::string& text : {node->Name(), node->Description()}) {
                EXPECT_FALSE(text.starts_with('_'))
                    << Format("Localization/{0}.txt: \"{1}\" is missing",
                              engine::ToLower(engine::EnumName(language)), text);
            }
        }
    }
}

TEST(NodeContent, EveryBattleGivesWhatItShows) {
    for (const auto& node : Data().ListNodeInfo.Filter(IsOfTheCampaign)) {
        const auto reward = Data().GetRewardInfo(node->_ID);
        EXPECT_TRUE(reward) << "RewardInfo.txt: no row " << node->_ID;
        // The failure is already noted, and the lines below need the row.
        if (!reward) continue;
        // Finds stand in the order of their first appearance: a reward of a, b, a gives a, b. The
        // row must show them in the same order, because the lists are compared place by place.
        Names finds;
        for (const auto& item : reward->ListItem) {
            if (std::ranges::count(finds, item.ID) == 0) finds.push_back(item.ID);
        }
        EXPECT_EQ(node->ListDescriptionItemID, finds)
            << Format("NodeInfo.txt: {0} shows other finds than it gives: \"ListDescriptionItemID\": \"{1}\"",
                      node->_ID, engine::Join(finds, "|"));
        // Who looks for an item is not sent to a battle that is fought only once, nor to a castle.
        if (node->Type == ENodeType::Campaign_Extra || IsCastle(*node)) continue;
        for (const std::string& find : finds) {
            const auto item = Data().GetItemInfo(find);
            // Only equipment has to tell where it drops. An id without an item row is passed over
            // here.
            if (!item || item->Type != VORN::EItemType::equipable_item) continue;
            EXPECT_THAT(item->ListDropLocation, Contains(node->_ID)) << Format(
                "ItemInfo.txt: {0} is also found at {1}: \"DropLocation\": \"…|{1}\"", find, node->_ID);
        }
    }
}

// As a hero's, with its first skill alone, and without the fury that enemies gain by themselves.
int PowerOf(const CNodeCharacterInfo::BaseInfo& enemy) {
    using enum VORN::EEntityDataFields;
    ZCharacter fighter(enemy.ID, static_cast<uint16_t>(enemy.Level), enemy.Quality, enemy.Star, enemy.Grade);
    // Level and star are applied before the quality bonus and the display values are read.
    fighter.LevelData()->ApplyLevelup(enemy.Level, enemy.Star);
    const CGameUtility::DisplayBonuses bonuses{.quality =
                                                   fighter.LevelData()->GetQualityBonus(enemy.Quality)};
    const auto valueOf = [&](VORN::EEntityDataFields stat) {
        return CGameUtility::GetDisplayValue(&fighter, stat, bonuses).valueExtra;
    };
    ZCharacter::Stats stats;
    // PowerInfo decides by its names which stats are filled in; its weights are not used here.
    // FuryRegen is left without an entry, which keeps the enemies' own fury out of the result.
    for (const auto& [name, weight] : Data().PowerInfo()->Data()) {
        const auto stat = engine::ParseEnum<VORN::EEntityDataFields>(name).value();
        if (stat != FuryRegen) stats[stat] = valueOf(stat);
    }
    // Creeps have no row that tells their element, so a smith of fire strikes for them.
    stats[Damage_Fire] = valueOf(Damage);
    // The smith lends only his side of the reckoning: the figures are the enemy's, handed over in
    // stats.
    const ZCharacter smith("h2", 1, 1, 1, 1);
    const ZGeneralInfo::PowerInfo& weights = Data().GeneralInfo().Power;
    const float body =
        weights.ScoreHP * ZCharacter::GetEffectiveHP(stats) + weights.ScoreATK * smith.GetEffectiveATK(stats);
    const float skill = enemy.ListSkillLevel.empty() ? 0 : enemy.ListSkillLevel.front();
    // If WeightUlti is 2, a body of 500 and a first skill of level 3 give 500 × 106 / 100 = 530.
    // Without skills the body stands alone.
    return engine::Round(body * (weights.WeightUlti * skill + 100) / 100);
}

// The strongest enemy of each kind, the strongest of all first.
struct Enemies {
    struct Enemy {
        // Points into the layout given to the constructor, so that layout must outlive the entry.
        const CNodeCharacterInfo::BaseInfo* unit = nullptr;
        int power = 0;
    };

    explicit Enemies(const CCampaignNodeConfig& layout) {
        std::map<std::string, Enemy> byKind;
        for (const auto& piece : layout.Pieces) {
            int sum = 0;
            for (const auto& enemy : piece.Enemies) {
                const int power = PowerOf(enemy->Base);
                sum += power;
                // Only a greater power replaces the known one, so of two equal enemies of a kind
                // the first stays.
                if (Enemy& known = byKind[enemy->Base.ID]; power > known.power) known = {&enemy->Base, power};
            }
            // A piece counts all its enemies, repeated kinds too: pieces of 300 + 200 and of 450
            // give 500, although no single enemy has that power.
            strongestPiece = std::max(strongestPiece, sum);
        }
        for (const auto& [id, enemy] : byKind) kinds.push_back(enemy);
        // The map hands over the kinds by id, and a stable sort keeps that order among equal
        // powers, so the proposed rows do not change from run to run.
        std::ranges::stable_sort(kinds, std::greater(), &Enemy::power);
    }

    std::vector<Enemy> kinds;
    int strongestPiece = 0;
};

// A written power may be off by a twentieth: against 1000, both 950 and 1050 pass, but 949 fails,
// as 51 × 20 is more than 1000.
void ExpectPowers(const ZNodeInfo& node, const Enemies& enemies) {
    // Small changes of the figures need no new powers.
    const auto isNear = [](int written, int power) { return std::abs(written - power) * 20 <= power; };
    const CNodeDifficultyConfig& table = *Data().NodeDifficultyConfig();
    const std::string id = ToText(node._ID);
    const auto piece = table.NodePower.find(id);
    const auto kinds = table.NodeDetailInfo.find("camp_" + id);
    // The rows must be known to exist before they are read, so the order of these conditions
    // matters. The equal count catches a kind that is still written but no longer fights there.
    bool agrees = piece != table.NodePower.end() && kinds != table.NodeDetailInfo.end() &&
                  isNear(piece->second, enemies.strongestPiece) &&
                  engine::Members(*kinds->second).size() == enemies.kinds.size();
    Names powers;
    for (const auto& [unit, power] : enemies.kinds) {
        // After a disagreement the row is not read again, as it may be missing, but the loop goes
        // on so that the message holds the complete row.
        agrees = agrees && isNear(engine::Get<int>(*kinds->second, unit->ID + ".Pow"), power);
        powers.push_back(Format("\"{0}.Pow\": {1}", unit->ID, power));
    }
    EXPECT_TRUE(agrees) << Format("NodeStatistical.txt: \"Pow_{0}\": {1}, \"camp_{0}\": {{{2}}", id,
                                  enemies.strongestPiece, engine::Join(powers, ", "));
}

void ExpectFaces(const ZNodeInfo& node, const Enemies& enemies) {
    using Unit = CNodeCharacterInfo::BaseInfo;
    constexpr size_t MostFaces = 5;
    const size_t count = std::min(enemies.kinds.size(), MostFaces);
    const Names& ids = node.ListDescriptionCharacterID;
    const std::vector<int>& stars = node.ListDescriptionCharacterStar;
    const std::vector<int>& grades = node.ListDescriptionCharacterGrade;
    const std::vector<int>& qualities = node.ListDescriptionCharacterQuality;
    // A set keeps equal values once, so it matches {count} only if all four lists have that
    // length. The indexing below depends on this.
    bool agrees = std::set{ids.size(), stars.size(), grades.size(), qualities.size()} == std::set{count};
    for (size_t place = 0; agrees && place < count; ++place) {
        // The faces may stand in any order and may be of any kind that fights there, but star,
        // grade and quality must be those of the strongest enemy of that kind.
        agrees = std::ranges::any_of(enemies.kinds, [&](const Enemies::Enemy& enemy) {
            const Unit& unit = *enemy.unit;
            return std::tie(unit.ID, unit.Star, unit.Grade, unit.Quality) ==
                   std::tie(ids[place], stars[place], grades[place], qualities[place]);
        });
    }
    // Takes a pointer to member, so the same code joins the ids and the numbers, from the
    // strongest kind down.
    const auto list = [&](auto member) {
        Names texts;
        for (const auto& enemy : std::span(enemies.kinds).first(count))
            texts.push_back(Format("{0}", enemy.unit->*member));
        return engine::Join(texts, "|");
    };
    EXPECT_TRUE(agrees) << Format(
        "NodeInfo.txt: {0} shows others than fight there: \"ListDescriptionCharacterID\": \"{1}\", "
        "\"ListDescriptionCharacterStar\": \"{2}\", \"ListDescriptionCharacterGrade\": \"{3}\", "
        "\"ListDescriptionCharacterQuality\": \"{4}\"",
        node._ID, list(&Unit::ID), list(&Unit::Star), list(&Unit::Grade), list(&Unit::Quality));
}

TEST(NodeContent, EveryBattleTellsWhoFightsThereAndHowStrong) {
    Data().LoadCampaignMatchInfo("m1", 7, 20001, {"h2"}, nullptr);
    for (const auto& node : Data().ListNodeInfo.Filter(IsOfTheCampaign)) {
        ASSERT_TRUE(Data().LoadLogicNode(node->LogicID));
        for (const auto& piece : Data().CampaignNodeConfig->Pieces) {
            // PowerOf works from the data of these characters, so a missing one ends the test
            // before Enemies is built.
            for (const auto& enemy : piece.Enemies)
                ASSERT_TRUE(Data().GetCharacterData(enemy->Base.ID, false)) << "in " << node->LogicID;
        }
        // Made after the layout of this battle is loaded and used only until the next, because its
        // entries point into that layout.
        const Enemies enemies(*Data().CampaignNodeConfig);
        ExpectFaces(*node, enemies);
        ExpectPowers(*node, enemies);
    }
}

}  // namespace
