/*
 * Keeps the state of a crusade run and moves it to and from JSON: the current level, the selected
 * team, the health and fury of both sides, the nodes and the rewards. The level ID leads to the
 * static rows, first to the package and then to the level in it. Setting a status looks for an
 * existing one first, updates it in place and appends a new one only if there is none. Rewards are
 * stored one by one and summed on request.
 */
#include "model/crusade/ZCrusade.h"

#include "core/SaturatedSum.h"
#include "model/FindByID.h"
#include "model/Reading.h"
#include "model/heroes/ZCharacterStatus.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::Json;
using engine::JsonObject;
using Reading::AsGoodRows;

namespace {

// Level 305 belongs to package 305 / 100 = 3.
constexpr int LevelsPerPackage = 100;

// Each record is reached through its pointer, so the list must hold no null.
template <class List>
engine::JsonArray SaveEach(const List& records) {
    engine::JsonArray saved;
    for (const auto& record : records) saved.push_back(record->SaveJSON());
    return saved;
}

void ReadTeam(const Json& value, ZCrusade& crusade) {
    std::vector<std::string> ids = Reading::Texts(value);
    // If the first text is empty, the present team stays instead of being replaced by a member
    // without an ID.
    if (!ids.front().empty()) crusade.ListSelectedCharacterID = std::move(ids);
}

}  // namespace

std::optional<engine::ParseError> ZCrusadeNode::LoadJSON(const Json& data) {
    static const engine::JsonField<ZCrusadeNode> Fields[] = {
        {"_ID", &ZCrusadeNode::_ID},
        {"Available", &ZCrusadeNode::Available},
        {"Passed", &ZCrusadeNode::Passed},
        {"Characters", &ZCrusadeNode::ListCharacterStatus},
    };
    return engine::ReadRecord(data, *this, Fields);
}

JsonObject ZCrusadeNode::SaveJSON() const {
    return {{"_ID", _ID},
            {"Available", Available},
            {"Passed", Passed},
            {"Characters", SaveEach(ListCharacterStatus)}};
}

std::shared_ptr<ZNodeInfo> ZCrusadeNode::Info() const { return CDataManager::Instance()->GetNodeInfo(_ID); }

std::shared_ptr<ZCharacterStatus> ZCrusadeNode::GetNPCCharacterStatus(int index) const {
    return FindBy(ListCharacterStatus, &ZCharacterStatus::Index, index);
}

void ZCrusadeNode::SetNPCCharacterStatus(int index, float hp, float fury) {
    if (const auto status = GetNPCCharacterStatus(index)) return status->SetValues(hp, fury);
    ListCharacterStatus.push_back(std::make_shared<ZCharacterStatus>(index, hp, fury));
}

std::optional<engine::ParseError> ZCrusadeReward::LoadJSON(const Json& data) {
    static const engine::JsonField<ZCrusadeReward> Fields[] = {
        {"Gold", Reading::UnlessNull<&ZCrusadeReward::Gold>},
        {"MGold", Reading::UnlessNull<&ZCrusadeReward::MGold>},
        {"ListItemID", Reading::AsPieces<&ZCrusadeReward::ListItemID>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

// The items become one text with an entry for each unit: two of "a" and one of "b" give "a|a|b".
// An ID with that sign in it could not be told from two.
JsonObject ZCrusadeReward::SaveJSON() const {
    return {{"Gold", Gold}, {"MGold", MGold}, {"ListItemID", engine::Join(ListItemID, "|")}};
}

// Items are appended without merging, as the number of equal IDs is their quantity. `other` must
// be another object, for a vector cannot insert a range of itself.
void ZCrusadeReward::AddReward(const ZCrusadeReward& other) {
    Gold = SaturatedSum(Gold, other.Gold);
    MGold = SaturatedSum(MGold, other.MGold);
    ListItemID.insert(ListItemID.end(), other.ListItemID.begin(), other.ListItemID.end());
}

std::vector<ZCrusadeReward::ItemInfo> ZCrusadeReward::ListItemInfo() const {
    std::vector<ItemInfo> items;
    for (const std::string& id : ListItemID) {
        auto item = std::ranges::find(items, id, &ItemInfo::ID);
        // `insert` may move the storage, so the iterator is taken from its result. The IDs "a",
        // "b", "a" end as 2 of "a" and 1 of "b".
        if (item == items.end()) item = items.insert(item, {id, 0});
        ++item->Quantity;
    }
    return items;
}

std::optional<engine::ParseError> ZCrusade::LoadJSON(const Json& data) {
    static const engine::JsonField<ZCrusade> Fields[] = {
        {"CurrentLevelID", &ZCrusade::CurrentLevelID},
        {"AccountLevel", &ZCrusade::AccountLevel},
        {"CurrentRuneEffectIndex", &ZCrusade::CurrentRuneEffectIndex},
        {"CurrentActiveAncient", &ZCrusade::CurrentActiveAncient},
        {"CurrentActiveSentry", &ZCrusade::CurrentActiveSentry},
        {"TotalReward", AsGoodRows<&ZCrusade::ListReward>},
        {"ListSelectedCharacterID", ReadTeam},
        {"ListCharacter", AsGoodRows<&ZCrusade::ListCharacterStatus>},
        {"ListNode", AsGoodRows<&ZCrusade::ListNode>},
    };
    // Cleared before reading, so data without this key leaves 0; the other fields get no such
    // reset here.
    CurrentLevelID = 0;
    return Reading::Together(engine::ReadEachKey(data, *this, Fields));
}

JsonObject ZCrusade::SaveJSON() const {
    // Rewards are held by value, so SaveEach, which follows pointers, does not fit them.
    engine::JsonArray rewards;
    for (const ZCrusadeReward& reward : ListReward) rewards.push_back(reward.SaveJSON());
    return {
        {"AccountLevel", AccountLevel},
        {"CurrentLevelID", CurrentLevelID},
        {"CurrentRuneEffectIndex", CurrentRuneEffectIndex},
        {"CurrentActiveAncient", CurrentActiveAncient},
        {"CurrentActiveSentry", CurrentActiveSentry},
        {"ListReward", rewards},
        {"ListSelectedCharacterID", engine::Join(ListSelectedCharacterID, "|")},
        {"ListCharacter", SaveEach(ListCharacterStatus)},
        {"ListNode", SaveEach(ListNode)},
    };
}

// The level, the team, the statuses and the nodes stay; ClearListCharacter drops the team's
// statuses separately.
void ZCrusade::Reset() {
    CurrentActiveAncient = false;
    CurrentActiveSentry = false;
    CurrentRuneEffectIndex = NoRune;
    ListReward.clear();
}

std::shared_ptr<ZCrusadePackageInfo> ZCrusade::PackageInfo() const {
    return CDataManager::Instance()->GetCrusadePackageInfo(CurrentLevelID / LevelsPerPackage);
}

std::shared_ptr<ZCrusadePackageInfo::LevelInfo> ZCrusade::LevelInfo() const {
    const auto package = PackageInfo();
    return package ? package->GetLevelInfo(CurrentLevelID) : nullptr;
}

std::optional<ZCrusadeReward> ZCrusade::GetTotalReward() const {
    if (ListReward.empty()) return std::nullopt;
    ZCrusadeReward total;
    for (const ZCrusadeReward& reward : ListReward) total.AddReward(reward);
    return total;
}

std::optional<ZCrusadeReward> ZCrusade::GetLastReward() const {
    if (ListReward.empty()) return std::nullopt;
    return ListReward.back();
}

void ZCrusade::AddSelectedCharacterID(const std::string& id) {
    if (std::ranges::count(ListSelectedCharacterID, id) == 0) ListSelectedCharacterID.push_back(id);
}

void ZCrusade::RemoveSelectedCharacterID(std::string_view id) {
    // Erasing one match is enough as long as each ID is in the list once; an unknown ID changes
    // nothing.
    const auto found = std::ranges::find(ListSelectedCharacterID, id);
    if (found != ListSelectedCharacterID.end()) ListSelectedCharacterID.erase(found);
}

std::shared_ptr<ZCharacterStatus> ZCrusade::GetCharacterStatus(std::string_view id) const {
    return FindBy(ListCharacterStatus, &ZCharacterStatus::ID, id);
}

// Appends without a look at what is there; SetCharacterStatus is the one that avoids a second
// entry for an ID.
void ZCrusade::AddCharacterStatus(std::string id, float hp, float fury) {
    ListCharacterStatus.push_back(std::make_shared<ZCharacterStatus>(std::move(id), hp, fury));
}

void ZCrusade::SetCharacterStatus(std::string id, float hp, float fury) {
    // The lookup needs `id` intact, so it is moved only afterwards.
    if (const auto status = GetCharacterStatus(id)) return status->SetValues(hp, fury);
    AddCharacterStatus(std::move(id), hp, fury);
}

std::shared_ptr<ZCrusadeNode> ZCrusade::GetNode(int nodeID) const {
    return FindBy(ListNode, &ZCrusadeNode::_ID, nodeID);
}

int ZCrusade::GetNodeIndex(int nodeID) const {
    // The index is a place in ListNode and goes stale when that list is reloaded or reordered.
    const auto found = std::ranges::find(ListNode, nodeID, &ZCrusadeNode::_ID);
    return found != ListNode.end() ? static_cast<int>(found - ListNode.begin()) : -1;
}
