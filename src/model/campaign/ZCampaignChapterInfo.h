#pragma once

#include "engine/Json.h"

// A row of "CampaignChapterInfo": a run of nodes without gaps.
struct ZCampaignChapterInfo {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    int NodeQuantity() const;

    int _Chapter = 0;
    std::string Name;  // a language key
    int BeginNodeID = 0;
    int EndNodeID = 0;
};
