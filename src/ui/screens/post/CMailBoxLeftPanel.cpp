/*
 * Runs the tabs of the mailbox and tells listeners, through OnRequestChangeBoard, which board is
 * wanted; the letters themselves are not handled here. Taps on a tab pass through
 * _RequestChangeBoard, which ignores the current board, while OnEnter calls ShowBoard directly so
 * that a request goes out whatever was open before.
 */
#include "ui/screens/post/CMailBoxLeftPanel.h"

#include "data/CUserCache.Account.h"
#include "engine/Clock.h"
#include "engine/widgets/Tab.h"
#include "session/ZTimeManager.h"

namespace {

// In the order of EBoardType.
constexpr std::string_view Boards[] = {"Reward", "Guild", "Tournament", "System"};

}  // namespace

// The tab's name in lower case, so Guild gives guild; renaming a tab in Boards changes its tag
// too.
std::string CMailBoxLeftPanel::TagOf(EBoardType board) {
    return engine::ToLower(Boards[static_cast<size_t>(board)]);
}

CMailBoxLeftPanel::CMailBoxLeftPanel(engine::SceneObject* root) : UxPart(root) {
    OnTap("Reward", [this] { _RequestChangeBoard(EBoardType::Reward); });
    OnTap("Guild", [this] { _RequestChangeBoard(EBoardType::Guild); });
    OnTap("Tournament", &CMailBoxLeftPanel::OnTournamentButtonClick);
    OnTap("System", &CMailBoxLeftPanel::OnSystemButtonClick);
    // Goes round _RequestChangeBoard, which would drop a request for the board already shown.
    OnTap("Refresh", [this] { OnRequestChangeBoard.Raise(mCurrentBoardType); });
}

void CMailBoxLeftPanel::OnEnter() {
    ShowBoard(EBoardType::Reward);
    RefreshNotify(false, false, false, false);
}

void CMailBoxLeftPanel::RefreshNotify(bool reward, bool guild, bool tournament, bool system) const {
    Need("Reward//Noti").Show(reward);
    Need("Guild//Noti").Show(guild);
    Need("Tournament//Noti").Show(tournament);
    Need("System//Noti").Show(system);
}

void CMailBoxLeftPanel::OnTournamentButtonClick() {
    // Letters are dated by the device's own time.
    CUserCache::SetTournamentEmailCheckTime(engine::ToLocal(ZTimeManager::GetServerTimeNowAsDateTime()));
    _RequestChangeBoard(EBoardType::Tournament);
}

void CMailBoxLeftPanel::OnSystemButtonClick() {
    // Stored on each tap, even when the board is already open.
    CUserCache::SetCommunityEmailCheckTime(ZTimeManager::GetServerTimeNow());
    _RequestChangeBoard(EBoardType::System);
}

void CMailBoxLeftPanel::_RequestChangeBoard(EBoardType board) {
    if (board != mCurrentBoardType) ShowBoard(board);
}

void CMailBoxLeftPanel::ShowBoard(EBoardType board) {
    mCurrentBoardType = board;
    for (const std::string_view name : Boards)
        Need<engine::Tab>(name)->SetCurrent(name == Boards[static_cast<size_t>(board)]);
    OnRequestChangeBoard.Raise(board);
}
