/*
 * Fills a node of the map from its JSON through one table that pairs each key with a field or a
 * reader. The readers differ in how they take bad input: some fall back to a default, one logs and
 * goes on, and a number that can't be read throws. Name and Description hand out texts that the
 * language manager finds by the loaded keys.
 */
#include "model/nodes/ZNodeInfo.h"

#include "data/CLanguageManager.h"
#include "engine/HexColor.h"
#include "engine/Log.h"
#include "model/Reading.h"

using engine::Json;

namespace {

void ReadType(const Json& value, ZNodeInfo& node) {
    // A type that isn't among the names of ENodeType counts as Campaign instead of failing the
    // node.
    node.Type = engine::As<VORN::ENodeType>(value).value_or(VORN::ENodeType::Campaign);
}

// A preview of nothing is written "null".
bool IsNothing(const Json& preview) { return engine::IsNull(preview) || engine::Text(preview) == "null"; }

template <auto Member>
void ReadPreviewIDs(const Json& value, ZNodeInfo& node) {
    // Tested first, or the text "null" would be taken for an ID.
    node.*Member = IsNothing(value) ? std::vector<std::string>() : Reading::Texts(value);
}

template <auto Member>
void ReadPreviewNumbers(const Json& value, ZNodeInfo& node) {
    node.*Member = IsNothing(value) ? std::vector<int>() : Reading::Numbers(value);
}

// Up to the first gap.
template <auto Member>
void ReadNodeIDs(const Json& value, ZNodeInfo& node) {
    const std::string text = engine::Text(value);
    (node.*Member).clear();
    for (const std::string_view id : engine::Split(text, '|')) {
        // "12|15||18" gives 12 and 15. The old list is gone by now, so an empty text leaves none.
        if (id.empty()) return;
        (node.*Member).push_back(Reading::Number(id));
    }
}

// "<node>:<stars>". False for another shape, and for a node that was named before.
bool AddConstraint(std::string_view pair, ZNodeInfo& node) {
    const std::vector<std::string_view> parts = engine::Split(pair, ':');
    if (parts.size() != 2) return false;
    // emplace keeps the first entry: after "101:3", "101:2" leaves 3 stars and returns false.
    return node.Constraint.emplace(Reading::Number(parts[0]), Reading::Number(parts[1])).second;
}

void ReadConstraint(const Json& value, ZNodeInfo& node) {
    node.Constraint.clear();
    // No text means no constraints, not a malformed one, so nothing is logged.
    if (engine::Text(value).empty()) return;
    for (const std::string& pair : Reading::Texts(value)) {
        // A refused pair is skipped, and the later ones still count.
        if (!AddConstraint(pair, node))
            engine::LogError("[ZNodeInfo] - Error message : something wrong with constraint field");
    }
}

void ReadColor(const Json& value, ZNodeInfo& node) {
    const std::string digits = engine::Text(value);
    // Digits that don't parse give the default colour.
    node.NodeColor = engine::ParseHexColor(digits).value_or(engine::Color());
}

void ReadNeighbours(const Json& value, ZNodeInfo& node) {
    const std::string text = engine::Text(value);
    const std::vector<std::string_view> ids = engine::Split(text, '|');
    node.NodeSideIDList = {0, 0};
    // The place in the text tells the side: "|7" gives {0, 7} and "5" gives {5, 0}. A side without
    // an ID stays 0, and a third ID is ignored.
    for (size_t side = 0; side < std::min(ids.size(), node.NodeSideIDList.size()); ++side) {
        if (!ids[side].empty()) node.NodeSideIDList[side] = Reading::Number(ids[side]);
    }
}

}  // namespace

std::optional<engine::ParseError> ZNodeInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZNodeInfo> Fields[] = {
        {"_ID", &ZNodeInfo::_ID},
        {"Type", ReadType},
        {"Name", &ZNodeInfo::mName},
        {"Description", &ZNodeInfo::mDescription},
        {"ListDescriptionCharacterID", ReadPreviewIDs<&ZNodeInfo::ListDescriptionCharacterID>},
        {"ListDescriptionCharacterGrade", ReadPreviewNumbers<&ZNodeInfo::ListDescriptionCharacterGrade>},
        {"ListDescriptionCharacterQuality", ReadPreviewNumbers<&ZNodeInfo::ListDescriptionCharacterQuality>},
        {"ListDescriptionCharacterStar", ReadPreviewNumbers<&ZNodeInfo::ListDescriptionCharacterStar>},
        {"ListDescriptionItemID", ReadPreviewIDs<&ZNodeInfo::ListDescriptionItemID>},
        {"Chapter", &ZNodeInfo::Chapter},
        {"RequiredLevel", &ZNodeInfo::RequiredLevel},
        {"RequiredEnergyFee", &ZNodeInfo::RequiredEnergyFee},
        {"RequiredEnergy", &ZNodeInfo::RequiredEnergy},
        {"LogicID", &ZNodeInfo::LogicID},
        {"SceneID", &ZNodeInfo::SceneID},
        {"RewardID", &ZNodeInfo::RewardID},
        {"RaidRewardID", &ZNodeInfo::RaidRewardID},
        {"BGM", &ZNodeInfo::BGMusic},
        {"TrackingID", &ZNodeInfo::TrackingID},
        {"NodeData", &ZNodeInfo::NodeData},
        {"NodeUnlock", ReadNodeIDs<&ZNodeInfo::NodeUnlockList>},
        {"EliteList", ReadNodeIDs<&ZNodeInfo::EliteNodeIDList>},
        {"Constraint", ReadConstraint},
        {"NodeColor", ReadColor},
        {"NodeSideIDOrder", ReadNeighbours},
    };
    return engine::ReadRecord(data, *this, Fields);
}

// mName holds a key, not the text, and is looked up at each call.
std::string ZNodeInfo::Name() const { return CLanguageManager::LoadKey(mName); }

std::string ZNodeInfo::Description() const { return CLanguageManager::LoadKey(mDescription); }
