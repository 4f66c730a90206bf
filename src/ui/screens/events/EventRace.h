#pragma once

#include "features/ZEventManager.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/modes/RankRewards.h"
#include "ui/framework/UxView.h"

class CUxScrollView;
class ZUserVCard;

// What a range of ranks wins.
struct RacePrize : RankRange {
    engine::SharedJson reward;
};

// One of the three best.
class CUxEventLeaderboardTop final : public UxRow {
public:
    // Without a prize its cells stay empty.
    void SetData(const std::shared_ptr<ZUserVCard>& card, const ZLeaderboard::Record& record,
                 const RacePrize* prize);
};

// A range of ranks with its prize, marked while the player has one of them.
class CUxEventLeaderboardReward final : public UxRow {
public:
    void SetData(const RacePrize& prize);
    void SetRank(int rank) { Need("CurrentRank").Show(mRanks.Holds(rank)); }

private:
    RankRange mRanks;
};

// The page of a race: the three best, the player's own rank, and the prizes.
class EventRace final : public UxPart {
public:
    explicit EventRace(engine::SceneObject* root);

    void Open(std::shared_ptr<const ZEventManager::ZEventLeaderboard> race);

private:
    void LoadPrizes();
    void _OnLeaderboardLoad();
    void _OnLeaderboardLoadComplete(const Answer& answer);
    void _OnQuerryUsers(bool isForceUpdate);
    void _RefreshLeaderboard();
    void ShowPlace(int rank);

    engine::Bound<CUxScrollView> mRewards;
    std::shared_ptr<const ZEventManager::ZEventLeaderboard> mEvent;
    std::vector<RacePrize> mPrizes;
    std::string mLeaderboardID;  // of the board that was loaded last
};
