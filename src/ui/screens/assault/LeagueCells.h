#pragma once

#include "features/ZArenaLeaderboard.h"
#include "model/modes/RankRewards.h"
#include "ui/framework/UxView.h"

class ZAssaultLeagueInfo;

// A player in the leaderboard of the player's league. It takes the colour of where his rank leads.
class CUxAssaultV2LeaderboardMember final : public UxRow {
public:
    // None is the gap between the best and those around the player.
    void SetData(const ZArenaLeaderboard::LeaderboardEntry* entry, int position);
    void SetMine(bool isMine) { Need("CurrentRank").Show(isMine); }

private:
    void ShowPlayer(const ZArenaLeaderboard::LeaderboardEntry& entry);
};

// What a range of ranks earns at the end of a season.
class CUxAssaultV2LeagueReward final : public UxRow {
public:
    void SetData(const ZAssaultLeagueInfo& league, RankRange ranks, int position);
    // Whether the player has one of these ranks.
    static bool IsMine(const ZAssaultLeagueInfo& league, RankRange ranks);
};
