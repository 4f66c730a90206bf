/*
 * Reads and writes a player's campaign progress and finds the nodes in it. LoadJSON empties the
 * lists that the data brings and hands the rest to UpdateJSON, which merges the entries by ID and
 * then recounts the stars. That count is state shared with other code: it lies in CDataManager and
 * is taken from the player's own profile, whichever ZCampaign was updated. What a node is comes
 * from the tables, looked up by its ID at each call.
 */
#include "model/campaign/ZCampaign.h"

#include "model/FindByID.h"
#include "model/Reading.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::Json;
using engine::JsonObject;

namespace {

// The ID that GetNode expects at index 0 of the list.
constexpr int FirstNodeID = 20001;

// Writes into the object that is already in the list instead of replacing it, so that shared
// pointers held elsewhere show the new values.
template <class Node>
void Put(std::vector<std::shared_ptr<Node>>& nodes, const Node& node) {
    if (const std::shared_ptr<Node> known = FindBy(nodes, &Node::_ID, node._ID)) {
        *known = node;
    } else {
        nodes.push_back(std::make_shared<Node>(node));
    }
}

void MergeStars(const Json& nodes, ZCampaign& campaign) {
    Reading::EachNumbered(nodes, [&](int id, const Json& stars) {
        Put(campaign.ListAvailableNode, {id, Reading::Value<int>(stars)});
    });
}

void MergeTries(const Json& elites, ZCampaign& campaign) {
    Reading::EachNumbered(elites, [&](int id, const Json& tries) {
        auto elite = Reading::Value<ZCampaignEliteNode>(tries);
        // The ID is the key of the entry, so it is set after the value has been read and wins over
        // an _ID inside it.
        elite._ID = id;
        Put(campaign.ListEliteActvieNode, elite);
    });
}

// Nodes not yet won (0) and side nodes (-1) give nothing and need no look at the tables. For main
// and elite nodes the number is capped: 2 counts as 2, 5 as 3.
int EarnedStars(const ZCampaignNode& node) {
    using enum VORN::ENodeType;
    const auto info = node.Star > 0 ? node.Info() : nullptr;
    const bool counts = info && (info->Type == Campaign_Main || info->Type == Campaign_Elite);
    return counts ? std::min(node.Star, ZCampaignNode::MostStars) : 0;
}

}  // namespace

std::optional<engine::ParseError> ZCampaignNode::LoadJSON(const Json& data) {
    static const engine::JsonField<ZCampaignNode> Fields[] = {
        {"_ID", &ZCampaignNode::_ID},
        {"Star", &ZCampaignNode::Star},
    };
    return engine::ReadRecord(data, *this, Fields);
}

JsonObject ZCampaignNode::SaveJSON() const { return {{"_ID", _ID}, {"Star", Star}}; }

std::shared_ptr<ZNodeInfo> ZCampaignNode::Info() const { return CDataManager::Instance()->GetNodeInfo(_ID); }

std::optional<engine::ParseError> ZCampaignEliteNode::LoadJSON(const Json& data) {
    static const engine::JsonField<ZCampaignEliteNode> Fields[] = {
        {"_ID", &ZCampaignEliteNode::_ID},
        {"Turn", &ZCampaignEliteNode::Turn},
        {"ResetTimes", &ZCampaignEliteNode::ResetTimes},
    };
    return engine::ReadRecord(data, *this, Fields);
}

JsonObject ZCampaignEliteNode::SaveJSON() const {
    return {{"_ID", _ID}, {"Turn", Turn}, {"ResetTimes", ResetTimes}};
}

std::shared_ptr<ZNodeInfo> ZCampaignEliteNode::Info() const {
    return CDataManager::Instance()->GetNodeInfo(_ID);
}

std::optional<engine::ParseError> ZCampaign::LoadJSON(const Json& data) {
    const auto holds = [&data](std::string_view key) {
        const Json* list = engine::Find(data, key);
        return list && engine::IsObject(*list);
    };
    // A list is emptied only if its key holds an object. Without it the old entries stay, since
    // UpdateJSON would have nothing to fill the list with.
    if (holds("ListNode")) ListAvailableNode.clear();
    if (holds("Status")) ListEliteActvieNode.clear();
    return UpdateJSON(data);
}

std::optional<engine::ParseError> ZCampaign::UpdateJSON(const Json& data) {
    static const engine::JsonField<ZCampaign> Fields[] = {
        {"HighestChapter", &ZCampaign::HighestChapter},
        {"HighestNodeID", &ZCampaign::HighestNodeID},
        {"ListNode", MergeStars},
        {"Status", MergeTries},
    };
    const std::optional<engine::ParseError> error = engine::ReadRecord(data, *this, Fields);
    // Runs even when an error is returned, since stars may have been merged all the same.
    UpdatedEarnedCampaignStars();
    return error;
}

JsonObject ZCampaign::SaveJSON() const {
    engine::JsonArray nodes;
    for (const auto& node : ListAvailableNode) nodes.push_back(node->SaveJSON());
    JsonObject status;
    for (const auto& elite : ListEliteActvieNode) {
        // The ID becomes the key, which is where MergeTries takes it from.
        status[engine::ToText(elite->_ID)] = {{"Turn", elite->Turn}, {"ResetTimes", elite->ResetTimes}};
    }
    return {{"HighestChapter", HighestChapter},
            {"HighestNodeID", HighestNodeID},
            {"ListActivedNode", nodes},
            {"Status", status}};
}

std::shared_ptr<ZCampaignNode> ZCampaign::GetNode(int nodeID) const {
    // Nodes mostly open in the order of their IDs.
    const auto guess = static_cast<size_t>(int64_t{nodeID} - FirstNodeID);
    // 20005 is tried at index 4. An ID below 20001 turns into a huge index and fails the size
    // test; the 64-bit subtraction keeps it from overflowing. The ID is still compared, because a
    // gap in the list moves later nodes forward.
    if (guess < ListAvailableNode.size() && ListAvailableNode[guess]->_ID == nodeID)
        return ListAvailableNode[guess];
    return FindBy(ListAvailableNode, &ZCampaignNode::_ID, nodeID);
}

std::shared_ptr<ZCampaignEliteNode> ZCampaign::GetEliteNode(int nodeID) const {
    return FindBy(ListEliteActvieNode, &ZCampaignEliteNode::_ID, nodeID);
}

// Asks the tables about one open node after another, so it costs more than GetNode. Nodes without
// a row are passed over, and the first match in list order wins.
std::shared_ptr<ZCampaignNode> ZCampaign::GetNormalNodeOfEliteNode(int eliteNodeID) const {
    for (const auto& node : ListAvailableNode) {
        const auto info = node->Info();
        if (info && std::ranges::count(info->EliteNodeIDList, eliteNodeID) > 0) return node;
    }
    return nullptr;
}

void ZCampaign::UpdatedEarnedCampaignStars() {
    const ZUserProfile* player = ZUserProfile::Instance();
    // Without a player the last count stays as it is.
    if (!player) return;
    int stars = 0;
    for (const auto& node : player->Campaign().ListAvailableNode) stars += EarnedStars(*node);
    CDataManager::Instance()->EarnedCampaignStars = stars;
}
