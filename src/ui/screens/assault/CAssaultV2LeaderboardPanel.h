#pragma once

#include "features/ZArenaLeaderboard.h"
#include "ui/framework/UxView.h"

class CUxBase;
class CUxScrollView;

// The player's group in his league, how long its season lasts, and what his present rank will earn.
class CAssaultV2LeaderboardPanel final : public UxPart {
public:
    CAssaultV2LeaderboardPanel(engine::SceneObject* root, CUxBase& screen);

    void SetActive(bool active);

private:
    using Board = ZArenaLeaderboard::LeaderboardInfo;

    bool IsOutdated() const;
    void _LoadLeague();
    void _OnAssaultGetLeaderboard();
    void _LoadLeaderboard(const std::shared_ptr<const Board>& board);

    CUxBase& mScreen;
    engine::Bound<CUxScrollView> mBoard;
    std::shared_ptr<const Board> mLeaderboardInfo;
    int64_t mNextQueryTime = 0;  // server milliseconds
};
