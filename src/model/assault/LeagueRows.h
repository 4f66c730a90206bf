#pragma once

#include "model/modes/RankRewards.h"

namespace engine {
class Sprite;
}

struct LeagueRankReward : RankRange {
    void Read(const engine::Json& value);

    int Gold = 0;
    int AGold = 0;
    int Diamond = 0;
};

// A row of "AssaultLeagueReward": what the ranks of a league earn when its season ends.
class ZAssaultLeagueRewardInfo : public RankRewards<LeagueRankReward> {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int _ID = 0;
};

// A row of "AssaultLeague". Leagues count upwards from 1.
class ZAssaultLeagueInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string Name() const;
    engine::Sprite* Image() const;
    std::shared_ptr<ZAssaultLeagueRewardInfo> RewardInfo() const;
    bool IsFinalLeague() const;

    int _ID = 0;
    // The players of one group; so many of the first rise, and of the last fall.
    int MaxEntry = 0, TopEntry = 0, BotEntry = 0;
    int TicketUse = 0;  // for a battle

private:
    std::string mName;
};
