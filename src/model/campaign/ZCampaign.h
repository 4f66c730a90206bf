#pragma once

#include "engine/Json.h"

// A node that is open, and the stars won on it.
struct ZCampaignNode {
    int _ID = 0;
    int Star = 0;
};

// How far a player has come in the campaign.
class ZCampaign {
public:
    // Throws ParseError for a bad value.
    void LoadJSON(const engine::Json& data);
    // Merges what has changed.
    void UpdateJSON(const engine::Json& data);

    ZCampaignNode* GetNode(int nodeID) const;

    int HighestChapter = 0;
    int HighestNodeID = 0;
    std::vector<std::shared_ptr<ZCampaignNode>> ListAvailableNode;
};
