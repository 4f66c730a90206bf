/*
 * Follows the season for the main tab and runs the search for an opponent. Showing the tab, or a
 * timer while it is open, compares the season's end with the server's clock and asks for a fresh
 * state when it has passed. After that the standing in the profile is compared with the one kept
 * in the user cache, and a popup tells of a new season or a lost rank. The search goes from the
 * tap through its checks to the server, and ends in the enemy popup or a refusal. While the season
 * is being asked for, mIsUnlockMatching holds back both a second query and a search.
 */
#include "ui/screens/assault/CAssaultV2MainPanel.h"

#include "core/Milliseconds.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/assault/CAssaultV2BeatenPopup.h"
#include "ui/screens/assault/CAssaultV2EndLeaguePopup.h"
#include "ui/screens/assault/CAssaultV2EnemyPopup.h"
#include "ui/screens/assault/CAssaultV2Panel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/TicketBlock.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

constexpr float FirstCheckSeconds = 2.5f, CheckSeconds = 1;
// Until the server is asked again after it has refused.
constexpr float RetrySeconds = 30;
// Error codes of the server that RefuseMatching answers in their own way.
constexpr int NotEnoughGold = 4090, NoEnemy = 5001;

ZAssaultV2& Assault() { return Me().AssaultV2(); }

int64_t TimeLeft() { return Assault().LeagueEndTime - ZTimeManager::GetServerTimeNow(); }

// So close to its end a season takes no more battles.
int64_t _GetInvalidTime() {
    // In the tutorial a player of level 10 may search until three minutes before the end; from
    // level 11 on, or outside it, the limit is five minutes.
    constexpr int LevelOfLesson = 10;
    return (Lobby::IsInTutorial() && Me().Level() <= LevelOfLesson ? 3 : 5) * Milliseconds::Minute;
}

// What the player was last told of his standing; none when he never was.
struct Standing {
    int league = 0, rank = 0;
    int64_t endTime = 0;
};
// A league that can't be parsed means there is no standing. A bad rank or end time becomes 0
// instead, which the comparisons below take as unknown.
std::optional<Standing> LastStanding() {
    const auto league = engine::ParseNumber<int>(CUserCache::GetAssaultV2Rank("leagueID"));
    if (!league) return std::nullopt;
    return Standing{*league, engine::ParseNumber<int>(CUserCache::GetAssaultV2Rank("rank")).value_or(0),
                    engine::ParseNumber<int64_t>(CUserCache::GetAssaultV2Rank("endTime")).value_or(0)};
}

// Overwrites what LastStanding returns, so callers must read the old standing first.
void KeepStanding() {
    CUserCache::SetAssaultV2Rank(Assault().LeagueID, Assault().LeagueRank, Assault().LeagueEndTime);
}

}  // namespace

void CAssaultV2MainPanel::OnVisible() {
    mTimerEndLeague.SetCountDown(FirstCheckSeconds);
    mIsUnlockMatching = false;
    _Refresh();
    // When the server has to be asked, the announcement waits for its answer, as the profile may
    // still hold the old season.
    if (mIsForceInit || _CheckLeagueEnd()) {
        _OnAssaultV2Init();
    } else {
        Announce();
    }
    Lobby::TellTutorial(mParentPanel, TimeLeft() < _GetInvalidTime() ? "tabMain_invalidTime" : "tabMain");
}

bool CAssaultV2MainPanel::_CheckLeagueEnd() const { return TimeLeft() < 0; }

void CAssaultV2MainPanel::OnUpdateUx(float seconds) {
    mTimerEndLeague.Update(seconds);
    if (mTimerEndLeague.IsJustDone()) CheckSeason();
    // Repeated with each update while a potion is pressed, so its description follows the changing
    // numbers.
    if (mSelectedItem) ShowInfo(*mSelectedItem);
}

void CAssaultV2MainPanel::CheckSeason() {
    // Restarted before the early return below, so the checks go on whichever way this one ends.
    mTimerEndLeague.SetCountDown(CheckSeconds);
    // The leaderboard may have told that he leads by now.
    const bool leads = Assault().LeagueRank == 1 && !Need<CUxButton>("Bot/Rank/Button")->IsGray();
    if (!mIsUnlockMatching && (_CheckLeagueEnd() || leads)) return _OnAssaultV2Init();
    RefreshLeague();
}

void CAssaultV2MainPanel::_OnAssaultV2Init() {
    mIsUnlockMatching = true;
    // Cleared on sending, not on success: after a refusal only the season's end or the lead makes
    // the timer ask again.
    mIsForceInit = false;
    const auto accepted = [this] {
        mIsUnlockMatching = false;
        Announce();
        _Refresh();
    };
    const auto refused = [this](const Answer& answer) {
        mIsUnlockMatching = false;
        // Replaces the short interval; otherwise a season that is over would bring the error
        // dialog back after a second.
        mTimerEndLeague.SetCountDown(RetrySeconds);
        Dialogs::Tell("_main_titleError", Dialogs::ReasonOf(answer));
    };
    SendQuietly(EOnlineAction::AssaultV2Init, {}, accepted, refused);
}

void CAssaultV2MainPanel::Announce() {
    // The end of a season goes first, because _ShowBeaten overwrites the kept standing in any
    // case. At most one of the two popups is opened.
    if (!_ShowLeagueEnd()) _ShowBeaten();
}

// True when a season has ended since the player was here.
bool CAssaultV2MainPanel::_ShowLeagueEnd() {
    const std::optional<Standing> last = LastStanding();
    if (!last) return false;
    // Catches a new season in the same league: a kept end of 1000, a present time of 2000 and a
    // new end of 9000 make it true. If the new end has passed as well, it is not yet taken for a
    // new season.
    const bool isNewSeason =
        last->endTime > 0 && last->endTime < ZTimeManager::GetServerTimeNow() && TimeLeft() > 0;
    if (last->league == Assault().LeagueID && !isNewSeason) return false;
    // Kept before the popup is shown, so that the same change is not announced twice.
    KeepStanding();
    // Besides marking the tab, this makes the leaderboard query again at its next showing.
    CUserCache::SetAssaultV2LadderNoti(1);
    CUserCache::SetAssaultV2RewardNoti(1);
    if (const auto popup = ShowPopupOnTop<CAssaultV2EndLeaguePopup>("AssaultV2EndLeaguePopup"))
        popup->SetInfo(last->league, Assault().LeagueID, Assault().LeagueRank);
    return true;
}

void CAssaultV2MainPanel::_ShowBeaten() {
    const std::optional<Standing> last = LastStanding();
    const int rank = Assault().LeagueRank;
    KeepStanding();
    // A larger number is a worse rank: from 5 to 8 he was beaten, from 5 to 3 he was not. A kept
    // rank of 0 is unknown and tells nothing.
    if (!last || last->league != Assault().LeagueID || last->rank < 1 || last->rank >= rank) return;
    if (const auto popup = ShowPopupOnTop<CAssaultV2BeatenPopup>("AssaultV2BeatenPopup"))
        popup->SetInfo(Assault().LeagueID, last->rank, rank);
}

void CAssaultV2MainPanel::OnClickStartRank() {
    if (mIsUnlockMatching) return;
    Lobby::HideTutorial();
    if (!mBlock->Admit()) return;
    if (TimeLeft() < _GetInvalidTime()) {
        Lobby::TellTutorial(mParentPanel, "invalidTime");
        return Dialogs::Refuse("_as_titleEndLeagueSoon", LoadKey("_as_contentEndLeagueSoon"));
    }
    _OnAssaultV2RankMatching();
}

void CAssaultV2MainPanel::_OnAssaultV2RankMatching() {
    // The first has nobody above him to attack, so the button is switched off and no request goes
    // out.
    if (Assault().LeagueRank == 1) return Need<CUxButton>("Bot/Rank/Button")->SetUsable(false);
    AskServer(EOnlineAction::AssaultV2MatchingRank, {},
              UxWork::Sort(UxWait::WithSpinner("FXLoadingSearch_1"),
                           Own<const Answer&>(&CAssaultV2MainPanel::ShowEnemy),
                           Own<const Answer&>(&CAssaultV2MainPanel::RefuseMatching)));
}

void CAssaultV2MainPanel::ShowEnemy(const Answer& answer) {
    // Stands before the early return, so price and button are renewed even if the answer names no
    // opponent.
    _RefreshButtonMatching();
    const engine::Json* matching = answer.ProfilePart("_MatchingAssaultV2");
    const engine::Json* list = matching ? engine::Find(*matching, "data") : nullptr;
    if (!list || engine::Items(*list).empty()) return;
    const auto enemy = std::make_shared<ZAssaultV2Enemy>();
    // Only the first opponent in the list is used.
    enemy->LoadJSON(engine::Items(*list).front());
    if (const auto popup = ShowPopup<CAssaultV2EnemyPopup>("AssaultV2EnemyPopup"))
        popup->SetData(&mParentPanel, enemy);
}

void CAssaultV2MainPanel::RefuseMatching(const Answer& answer) {
    if (answer.Error == NotEnoughGold) return Dialogs::TellNotEnoughMoney();
    if (answer.Error != NoEnemy) return Dialogs::ShowRefusal(answer);
    // The profile may be behind the server here, so the season is asked for again. Until that is
    // answered, taps on the search are ignored.
    _OnAssaultV2Init();
    Dialogs::Refuse("_as_titleCantFindEnemy", LoadKey("_as_contentCantFindEnemy"));
}
