/*
 * Shows the ranking of the player's league group, the time left in the season and the prizes for
 * his rank. Each showing first decides whether the board it holds is outdated; if so the server is
 * asked and the rows follow with the answer, otherwise the held board is drawn again. The league
 * part comes from the profile and does not wait for that answer. A received board also writes the
 * player's rank back into the profile, which the next check for age compares against.
 */
#include "ui/screens/assault/CAssaultV2LeaderboardPanel.h"

#include "core/ZTextHelper.h"
#include "data/CUserCache.Account.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/framework/widgets/CUxCountDown.h"
#include "ui/screens/assault/LeagueCells.h"
#include "ui/screens/assault/Leagues.h"
#include "ui/screens/common/Lobby.h"

namespace {

// In milliseconds, like the server time it is added to: three minutes.
constexpr int64_t QueryPeriod = 180'000;
// Who ranks so well sees himself without scrolling.
constexpr int LastVisibleRank = 3;

using Entry = ZArenaLeaderboard::LeaderboardEntry;

// The best, and behind a gap those around the player. None stands for the gap.
std::vector<const Entry*> RowsOf(const ZArenaLeaderboard::LeaderboardInfo& board) {
    // The pointers lead into the board, so it must outlive them. With three entries in Top, a
    // first neighbour of rank 7 gets a gap before him, while one of rank 4 follows directly.
    std::vector<const Entry*> rows;
    for (const Entry& entry : board.Top) rows.push_back(&entry);
    const int best = static_cast<int>(board.Top.size());
    if (!board.Around.empty() && board.Around.front().Rank > best + 1) rows.push_back(nullptr);
    for (const Entry& entry : board.Around) {
        // The two lists can overlap: with a Top of three, neighbours ranked 2 to 5 add just 4 and
        // 5.
        if (entry.Rank > best) rows.push_back(&entry);
    }
    return rows;
}

}  // namespace

CAssaultV2LeaderboardPanel::CAssaultV2LeaderboardPanel(engine::SceneObject* root, CUxBase& screen)
    : UxPart(root), mScreen(screen), mBoard(Need<CUxScrollView>("Leaderboard//Scroll")) {
    Hide();
}

void CAssaultV2LeaderboardPanel::SetActive(bool active) {
    Show(active);
    if (!active) return;
    if (IsOutdated()) {
        // Set before the answer arrives, so that the period also covers a query still under way.
        mNextQueryTime = ZTimeManager::GetServerTimeNow() + QueryPeriod;
        _OnAssaultGetLeaderboard();
    } else if (mLeaderboardInfo) {
        // The rows went back when the screen was left.
        _LoadLeaderboard(mLeaderboardInfo);
    }
    _LoadLeague();
    // IsOutdated reads this mark, so it may be cleared only after the check above.
    CUserCache::SetAssaultV2LadderNoti(0);
    Lobby::TellTutorial(mScreen, "tabLeaderboard");
}

bool CAssaultV2LeaderboardPanel::IsOutdated() const {
    if (CUserCache::GetAssaultV2LadderNoti() || ZTimeManager::GetServerTimeNow() > mNextQueryTime)
        return true;
    // A player without a league is on no board.
    const Entry* me = mLeaderboardInfo ? mLeaderboardInfo->GetMe() : nullptr;
    // Without a board or an own entry the rank counts as 0, which matches a profile whose rank is
    // 0 and so causes no query.
    return (me ? me->Rank : 0) != Me().AssaultV2().LeagueRank;
}

void CAssaultV2LeaderboardPanel::_LoadLeague() {
    const ZAssaultV2& assault = Me().AssaultV2();
    // A season that is already over counts down from 0 instead of a negative time.
    const int64_t left = std::max<int64_t>(assault.LeagueEndTime - ZTimeManager::GetServerTimeNow(), 0);
    Need<CUxCountDown>("CurrentLeague/Time")->Start(static_cast<double>(left) / 1000);
    const auto league = assault.LeagueInfo();
    if (!league) return;
    SetText("CurrentLeague//Name", league->Name());
    const auto prizes = Need("CurrentReward");
    Leagues::ShowNext(prizes, Leagues::NextLeague(*league, assault.LeagueRank));
    Leagues::ShowPrizes(prizes, *league, assault.LeagueRank);
}

void CAssaultV2LeaderboardPanel::_OnAssaultGetLeaderboard() {
    const auto answered = [this](const std::shared_ptr<const Board>& board) {
        if (board) return _LoadLeaderboard(board);
        // The next showing tries again.
        mNextQueryTime = 0;
    };
    ZServerManager::Find<ZArenaLeaderboard>()->QueryArena2Leaderboard(
        AwaitQuietly<std::shared_ptr<const Board>>(answered));
}

void CAssaultV2LeaderboardPanel::_LoadLeaderboard(const std::shared_ptr<const Board>& board) {
    mLeaderboardInfo = board;
    // Brings the profile in line with the board; otherwise IsOutdated would see two different
    // ranks and ask again at the next showing.
    if (const Entry* me = board->GetMe()) Me().AssaultV2().ManualUpdateRank(me->Rank);

    struct Row {
        const Entry* entry;
        int position;
    };
    std::vector<Row> rows;
    int own = 0;
    for (const Entry* entry : RowsOf(*board)) {
        const int position = static_cast<int>(rows.size());
        // The position counts the gap as a row, too. If the player is not on the board, own stays
        // 0.
        if (entry && entry->_ID == board->MyID) own = position;
        rows.push_back({entry, position});
    }
    // For position 10 of 20 rows this is 12 / 20 = 0.6. The lower bound of 1 keeps an empty board
    // from dividing by zero.
    const float share = static_cast<float>(own + 2) / static_cast<float>(std::max<size_t>(rows.size(), 1));
    // Holding the board by value keeps the entries alive that the rows point to.
    const auto show = [board](CUxAssaultV2LeaderboardMember& row, const Row& data) {
        row.SetData(data.entry, data.position);
        row.SetMine(data.entry && data.entry->_ID == board->MyID);
    };
    mBoard->Fill<CUxAssaultV2LeaderboardMember>(this, std::move(rows), show, Own([this, share] {
                                                    if (Me().AssaultV2().LeagueRank > LastVisibleRank)
                                                        mBoard->Move(share, share / 2);
                                                }));
}
