/*
 * Keeps one side's progress in the older assault and works out the strength of its base. LoadJSON
 * and SaveJSON carry the state to and from JSON, while the two Add methods change it by looking up
 * an upgrade in the tables and writing its values over the totals and over the node it names.
 * Nodes are founded on demand, the first time an upgrade names them. The power methods walk the
 * defence nodes and turn their character IDs into teams, through a finder that the caller supplies
 * or through the player's profile.
 */
#include "model/assault/ZAssault.h"

#include "engine/Numbers.h"
#include "model/FindByID.h"
#include "model/assault/NameLists.h"
#include "model/assault/ZAssaultInfo.h"
#include "model/assault/ZAssaultNode.h"
#include "model/modes/TeamPower.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

namespace {

using Upgrade = ZAssaultInfo::UpgradeInfo;

// Each entry is dereferenced, so the lists must hold no null nodes.
engine::JsonArray Saved(const ZAssault::Nodes& nodes) {
    engine::JsonArray list;
    for (const auto& node : nodes) list.push_back(node->SaveJSON());
    return list;
}

// The node that an upgrade names, founded if need be; none when it names none.
ZAssaultNode* NodeFor(const Upgrade& upgrade, ZAssault::Nodes& nodes) {
    if (upgrade.Node.empty()) return nullptr;
    if (const auto node = FindBy(nodes, &ZAssaultNode::_Node, upgrade.Node)) return node.get();
    // The bare pointer outlives later growth of the list: the vector moves its shared pointers,
    // but the node itself stays where it is.
    return nodes.emplace_back(std::make_shared<ZAssaultNode>(ZAssaultNode{._Node = upgrade.Node})).get();
}

void Override(int& value, int upgraded) {
    // Zero stands for "not told", so an override can lower a value but never clear it: 3 becomes 2
    // for an upgrade of 2, and stays 3 for one of 0.
    if (upgraded >= 1) value = upgraded;
}

void Override(ZAssaultNode& node, const Upgrade& upgrade) {
    Override(node.NumHero, upgrade.NumHero);
    Override(node.NumPet, upgrade.NumPet);
    Override(node.NumFriend, upgrade.NumFriend);
    Override(node.TowerLevel, upgrade.TowerLevel);
    Override(node.CannonLevel, upgrade.CannonLevel);
}

// A weapon grows while it is below the player's level, and its last step may take it beyond.
void Grow(int& level, int step) {
    const ZUserProfile* player = ZUserProfile::Instance();
    // With a player of level 10, a weapon at 9 and a step of 5 goes to 14; at 14 the next step
    // does nothing. Without a profile nothing grows.
    if (step >= 1 && player && level < player->Level()) level += step;
}

std::shared_ptr<ZCharacter> PlayersCharacter(std::string_view id) {
    const ZUserProfile* player = ZUserProfile::Instance();
    return player ? player->GetCharacter(id) : nullptr;
}

}  // namespace

std::optional<engine::ParseError> ZAssault::LoadJSON(const engine::Json& data) {
    static const engine::JsonField<ZAssault> Fields[] = {
        {"_version", &ZAssault::_Version},
        {"LeagueEndTime", &ZAssault::LeagueEndTime},
        {"LeagueID", &ZAssault::LeagueID},
        {"Rank", &ZAssault::LeagueRank},
        {"CurrentArenaID", &ZAssault::CurrentArenaID},
        {"DefenseLevel", &ZAssault::DefenseLevel},
        {"NumPhoenixDown", &ZAssault::NumPhoenixDown},
        {"NumHealthPotion", &ZAssault::NumHealthPotion},
        {"NumFuryPotion", &ZAssault::NumFuryPotion},
        {"HealthPotionLevel", &ZAssault::HealthPotionLevel},
        {"ListAttackUpgrade", ReadNumbers<&ZAssault::ListAttackUpgrade>},
        {"ListDefenseUpgrade", ReadNumbers<&ZAssault::ListDefenseUpgrade>},
        {"ListAttackNode", &ZAssault::ListAttackNode},
        {"ListDefenseNode", &ZAssault::ListDefenseNode},
    };
    return engine::ReadRecord(data, *this, Fields);
}

engine::JsonObject ZAssault::SaveJSON() const {
    // The upgrade lists go out as one text each, such as "1|4|7", the form that ReadNumbers takes
    // in LoadJSON.
    return {
        {"CurrentArenaID", CurrentArenaID},
        {"Rank", LeagueRank},
        {"NextTime", LeagueEndTime},
        {"DefenseLevel", DefenseLevel},
        {"NumPhoenixDown", NumPhoenixDown},
        {"NumHealthPotion", NumHealthPotion},
        {"NumFuryPotion", NumFuryPotion},
        {"HealthPotionLevel", HealthPotionLevel},
        {"ListAttackUpgrade", ListText(ListAttackUpgrade)},
        {"ListDefenseUpgrade", ListText(ListDefenseUpgrade)},
        {"ListAttackNode", Saved(ListAttackNode)},
        {"ListDefenseNode", Saved(ListDefenseNode)},
    };
}

std::shared_ptr<ZAssaultInfo> ZAssault::Info() { return CDataManager::Instance()->AssaultInfo(); }

std::shared_ptr<ZAssaultLeagueInfo> ZAssault::LeagueInfo() const {
    return CDataManager::Instance()->GetAssaultLeagueInfo(LeagueID);
}

bool ZAssault::AddAttackUpgrade(int id) {
    const auto upgrade = Info() ? Info()->GetAttackUpgradeInfo(id) : nullptr;
    // Both refusals come before anything is changed, so a false leaves the state as it was.
    if (!upgrade || std::ranges::count(ListAttackUpgrade, id) > 0) return false;
    ZAssaultNode* node = NodeFor(*upgrade, ListAttackNode);
    // An upgrade that is no override ends here with true. It is not listed, so the check for
    // duplicates does not stop it the next time.
    if (!upgrade->IsOverride) return true;
    Override(NumPhoenixDown, upgrade->NumPhoenixDown);
    Override(NumHealthPotion, upgrade->NumHealthPotion);
    Override(NumFuryPotion, upgrade->NumFuryPotion);
    Override(HealthPotionLevel, upgrade->HealthPotionLevel);
    if (node) Override(*node, *upgrade);
    // Listing the ID is what makes a second call for the same override return false.
    ListAttackUpgrade.push_back(id);
    return true;
}

bool ZAssault::AddDefenseUpgrade(int id) {
    const auto upgrade = Info() ? Info()->GetDefenseUpgradeInfo(id) : nullptr;
    if (!upgrade || std::ranges::count(ListDefenseUpgrade, id) > 0) return false;
    // The node is fetched before the kind is known, as both kinds write to it.
    ZAssaultNode* node = NodeFor(*upgrade, ListDefenseNode);
    if (upgrade->IsOverride) {
        Override(DefenseLevel, upgrade->DefenseLevel);
        if (node) Override(*node, *upgrade);
        ListDefenseUpgrade.push_back(id);
    } else if (upgrade->IsExtra && node) {
        // An extra adds its levels instead of replacing them, and is not listed, so every purchase
        // of the same ID adds another step. Tower and cannon are measured against the player's
        // level separately: one may grow while the other stands still.
        Grow(node->TowerLevel, upgrade->TowerLevel);
        Grow(node->CannonLevel, upgrade->CannonLevel);
    }
    return true;
}

std::shared_ptr<ZAssaultNode> ZAssault::GetAttackNode(std::string_view node) const {
    return FindBy(ListAttackNode, &ZAssaultNode::_Node, node);
}

std::shared_ptr<ZAssaultNode> ZAssault::GetDefenseNode(std::string_view node) const {
    return FindBy(ListDefenseNode, &ZAssaultNode::_Node, node);
}

int ZAssault::GetHighestPower(const CharacterFinder& findCharacter, bool isRecalculate) const {
    // Starting from 0 makes a base without nodes worth 0. The sums are kept in 64 bits and brought
    // down to an int only on return.
    int64_t highest = 0;
    for (const auto& node : ListDefenseNode) {
        std::vector<std::shared_ptr<ZCharacter>> team;
        for (const std::string& id : node->ListCharacterID) {
            // IDs that the finder does not know are left out of the team; the node still counts
            // with the others and its weapons.
            if (auto character = findCharacter(id)) team.push_back(std::move(character));
        }
        highest = std::max(highest, TeamPower(team, isRecalculate) + node->GetWeaponPower());
    }
    return engine::Saturate<int>(highest);
}

int ZAssault::GetTeamDefenseHighestPower(bool isRecalculate) const {
    // Without a profile PlayersCharacter finds nobody, which leaves the weapons alone to decide.
    return GetHighestPower(PlayersCharacter, isRecalculate);
}

int ZAssault::GetTeamDefenseTowerPower() const {
    int64_t sum = 0;
    // Adds up the nodes where GetHighestPower picks one: teams of 100 and 250 give 350 here. An ID
    // that stands at two nodes counts at both.
    for (const auto& node : ListDefenseNode)
        sum += TeamPower(ZUserProfile::Instance(), node->ListCharacterID);
    return engine::Saturate<int>(sum);
}
