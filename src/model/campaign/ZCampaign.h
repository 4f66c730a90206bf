#pragma once

#include "engine/Json.h"

class ZNodeInfo;

// A node that is open, and the stars won on it.
struct ZCampaignNode {
    static constexpr int MostStars = 3;
    // What a side node has once it is won.
    static constexpr int NoStars = -1;

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;
    std::shared_ptr<ZNodeInfo> Info() const;

    int _ID = 0;
    int Star = 0;  // 0 until it is won
};

// What is left of the day's tries on an elite node. Its stars are those of its ZCampaignNode.
struct ZCampaignEliteNode {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;
    std::shared_ptr<ZNodeInfo> Info() const;

    int _ID = 0;
    int Turn = 0;
    int ResetTimes = 0;  // how often the tries can still be bought back
};

// How far a player has come in the campaign.
class ZCampaign {
public:
    // Replaces the lists that the data holds.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Merges what has changed, in place; nothing is ever removed.
    std::optional<engine::ParseError> UpdateJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;

    // None for a node that is not open yet.
    std::shared_ptr<ZCampaignNode> GetNode(int nodeID) const;
    std::shared_ptr<ZCampaignEliteNode> GetEliteNode(int nodeID) const;
    // The open node whose row lists that elite.
    std::shared_ptr<ZCampaignNode> GetNormalNodeOfEliteNode(int eliteNodeID) const;

    // Counts the player's own stars of main and elite nodes into CDataManager::EarnedCampaignStars.
    static void UpdatedEarnedCampaignStars();

    int HighestChapter = 0;
    int HighestNodeID = 0;
    std::vector<std::shared_ptr<ZCampaignNode>> ListAvailableNode;  // elites too
    std::vector<std::shared_ptr<ZCampaignEliteNode>> ListEliteActvieNode;
};
