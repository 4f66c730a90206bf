#pragma once

#include "engine/Json.h"

// The leaderboards as they were last fetched.
class ZLeaderboard {
public:
    void LoadTeamPower(const engine::Json& data);
};
