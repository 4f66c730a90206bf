#pragma once

#include "engine/Callback.h"
#include "engine/Json.h"
#include "session/HubManager.h"

// Asks for the leaderboards of the arena and of the player's assault league.
class ZArenaLeaderboard final : public HubManager {
public:
    struct LeaderboardEntry {
        std::optional<engine::ParseError> Parse(const engine::Json& data);

        std::string _ID;
        std::string MemberData;
        int Rank = 0, Score = 0;
        int Avatar = 0, Frame = 0;
    };

    struct LeaderboardInfo {
        std::optional<engine::ParseError> Parse(const engine::Json& data);
        // Among those around, or none.
        const LeaderboardEntry* GetMe() const;

        std::string MyID;
        std::vector<LeaderboardEntry> Top, Around;
    };

    // Gets none for a failure.
    using Completion = engine::Callback<std::shared_ptr<const LeaderboardInfo>>;

    void QueryArenaLeaderboard(Completion completion) { Query("get_arena_lb", std::move(completion)); }
    void QueryArena2Leaderboard(Completion completion) { Query("get_assault_lb", std::move(completion)); }

private:
    void Query(std::string method, Completion completion);
};
