/*
 * Loads and saves the state of one node, and looks up its defence row and weapon power in the
 * shared tables. Loading and saving are a pair: saving leaves out values that a new node has
 * anyway, and loading starts from a new node that keeps just its name. The lookups store nothing,
 * so they follow the node's present levels.
 */
#include "model/assault/ZAssaultNode.h"

#include "model/assault/NameLists.h"
#include "model/assault/ZAssaultInfo.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

namespace {

bool Holds(const std::vector<std::string>& names, const std::string& name) {
    return std::ranges::find(names, name) != names.end();
}

int PowerOf(const std::shared_ptr<ZAssaultInfo::UpgradeExtraInfo>& weapon) {
    return weapon ? weapon->GetPower() : 0;
}

}  // namespace

// The reset before reading keeps lists and flags of an earlier load from surviving where the new
// data has no such key.
std::optional<engine::ParseError> ZAssaultNode::LoadJSON(const engine::Json& data) {
    static const engine::JsonField<ZAssaultNode> Fields[] = {
        {"_Node", &ZAssaultNode::_Node},
        {"NumHero", &ZAssaultNode::NumHero},
        {"NumPet", &ZAssaultNode::NumPet},
        {"NumFriend", &ZAssaultNode::NumFriend},
        {"TowerLevel", &ZAssaultNode::TowerLevel},
        {"CannonLevel", &ZAssaultNode::CannonLevel},
        {"CharacterIDs", ReadNames<&ZAssaultNode::ListCharacterID>},
        {"IsDestroyed", &ZAssaultNode::IsDestroyed},
        {"TowerIndex", &ZAssaultNode::TowerIndex},
        {"CannonIndex", &ZAssaultNode::CannonIndex},
        {"CharacterIndexes", ReadNumbers<&ZAssaultNode::ListCharacterIndex>},
        {"BeAttackedByNodes", ReadNames<&ZAssaultNode::ListBeAttackedByNode>},
        {"BeAssistedByNodes", ReadNames<&ZAssaultNode::ListBeAssistedByNode>},
    };
    *this = ZAssaultNode{._Node = _Node};
    return engine::ReadRecord(data, *this, Fields);
}

engine::JsonObject ZAssaultNode::SaveJSON() const {
    engine::JsonObject data{{"_Node", _Node}};
    // The least value worth saving is one above the default. Counts and levels default to 0, so
    // they are saved from 1; the indexes default to -1, so a TowerIndex of 0 is a real place and
    // is written.
    const auto saveNumber = [&data](std::string_view key, int number, int least) {
        if (number >= least) data[key] = number;
    };
    const auto saveList = [&data](std::string_view key, const auto& list) {
        if (!list.empty()) data[key] = ListText(list);
    };
    saveNumber("NumHero", NumHero, 1);
    saveNumber("NumPet", NumPet, 1);
    saveNumber("NumFriend", NumFriend, 1);
    saveNumber("TowerLevel", TowerLevel, 1);
    saveNumber("CannonLevel", CannonLevel, 1);
    saveList("CharacterIDs", ListCharacterID);
    if (IsDestroyed) data["IsDestroyed"] = true;
    saveNumber("TowerIndex", TowerIndex, 0);
    saveNumber("CannonIndex", CannonIndex, 0);
    saveList("CharacterIndexes", ListCharacterIndex);
    saveList("BeAttackedByNodes", ListBeAttackedByNode);
    saveList("BeAssistedByNodes", ListBeAssistedByNode);
    return data;
}

void ZAssaultNode::AddListBeAttackedByNode(std::span<const std::string> listNode) {
    for (const std::string& name : listNode) {
        if (!Holds(ListBeAttackedByNode, name)) ListBeAttackedByNode.push_back(name);
    }
}

// Names are tested against the attackers known at the time of the call, so add the attackers of a
// battle before its assistants.
void ZAssaultNode::AddListBeAssistedByNode(std::span<const std::string> listNode) {
    for (const std::string& name : listNode) {
        if (Holds(ListBeAttackedByNode, name) || Holds(ListBeAssistedByNode, name)) continue;
        ListBeAssistedByNode.push_back(name);
    }
}

std::shared_ptr<ZAssaultDefenseInfo::DefenseNodeInfo> ZAssaultNode::GetDefenseNodeInfo(
    int defenseLevel) const {
    const auto base = CDataManager::Instance()->GetArenaDefenseInfo(defenseLevel);
    return base ? base->GetDefenseNodeInfo(_Node) : nullptr;
}

// A missing table, a level of 0 or a level without a row adds nothing. The sum is 64 bits wide, so
// two large powers cannot overflow it.
int64_t ZAssaultNode::GetWeaponPower() const {
    const std::shared_ptr<ZAssaultInfo> info = CDataManager::Instance()->AssaultInfo();
    int64_t power = 0;
    if (info && TowerLevel > 0) power += PowerOf(info->GetTowerUpgradeInfo(TowerLevel));
    if (info && CannonLevel > 0) power += PowerOf(info->GetCannonUpgradeInfo(CannonLevel));
    return power;
}
