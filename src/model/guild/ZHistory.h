#pragma once

#include "engine/Json.h"

// One entry of a guild's chronicle.
class ZHistory {
public:
    void LoadJSON(const engine::Json& data);
    // In the player's language.
    std::string GetNewRoleName() const;

    std::string Message;  // its kind: "JOIN", "ROLE", "GW_END"
    // Who did it, and to whom.
    std::string ID, TargetID;
    std::string OldRole, NewRole;
    int Level = 0;
    int Star = 0, TotalStar = 0;
    int64_t Time = 0;  // a local date
};
