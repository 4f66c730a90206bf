/*
 * Fetches the letters of all boards in one go, keeps them in mListEmail sorted by date, and shows
 * those of the chosen board. _OnMailLoad starts a load or, when one is running or done and the
 * board differs, just filters again; _OnMailLoadComplete rebuilds the list from the managers, and
 * RefreshMailList turns it into rows, badges and the button to claim all. Claiming, here or in the
 * popup, leads back to Reload, so that the list follows what the server then says. A row counts
 * down its own expiry frame by frame.
 */
#include "ui/screens/post/CMailBoxMainPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/Clock.h"
#include "model/profile/ZUserProfile.h"
#include "session/BuildConfig.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/post/CMailDetailPopup.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using EBoardType = CMailBoxLeftPanel::EBoardType;
using EmailItem = CMailBoxMainPanel::EmailItem;

namespace {

// The first of its tags that names a board; who has none lies with the rewards.
EBoardType BoardOf(const Letters::Letter& letter) {
    using enum EBoardType;
    // The order of the letter's tags decides, not the order of the boards: a letter tagged for
    // Guild and then for Reward lies with Guild.
    for (const std::string& tag : letter.Tag) {
        for (const EBoardType board : {Reward, Guild, Tournament, System}) {
            if (tag == CMailBoxLeftPanel::TagOf(board)) return board;
        }
    }
    return Reward;
}

EmailItem LoadItem(const std::shared_ptr<Letters::Letter>& letter) {
    EmailItem item{.Msg = letter, .mailType = BoardOf(*letter), .mDate = letter->CreateTime};
    // Kept apart from the board, since it decides how the popup shows the letter: such a letter is
    // opened as words even when it is a gift.
    item.isTournamentParticipantEmail = std::ranges::count(letter->Tag, "tournament_init") > 0;
    if (item.mailType == EBoardType::Tournament) CUserCache::SetTournamentEmailTime(item.mDate);
    return item;
}

// They have no date that players see, and come after all others.
EmailItem LoadItem(const ZServerConfig::CommunityEmail& letter) {
    // Worked out once. The list is sorted from the highest date down, so a date this old puts
    // these letters at the end.
    static const int64_t Last = engine::ToTicks({.year = 2015, .hour = 1, .minute = 1, .second = 1});
    // The letter is copied into its own pointer, so that a row or an open popup can keep it
    // without holding on to the list of the configuration.
    return {.MsgCommunityEmail = std::make_shared<ZServerConfig::CommunityEmail>(letter),
            .mailType = EBoardType::System,
            .mDate = Last};
}

}  // namespace

// The left panel is held by reference and must outlive this one.
CMailBoxMainPanel::CMailBoxMainPanel(engine::SceneObject* root, CMailBoxLeftPanel& leftPanel)
    : UxPart(root), mLeftPanel(leftPanel), mScrollView(Need<CUxScrollView>("Scroll")) {
    OnTap("ClaimAll", &CMailBoxMainPanel::OnClickClaimAll);
}

// Neither the words for an empty board nor the button may show before a load has told what there
// is; RefreshMailList decides on both.
void CMailBoxMainPanel::OnEnter() {
    Need("txtNomessages").Hide();
    Need("ClaimAll").Hide();
    mIsRequesting = false;
}

void CMailBoxMainPanel::_OnMailLoad(EBoardType board) {
    // Stores the new board first and compares the old one with it, so that RefreshMailList and a
    // late answer both work with the board chosen last.
    const bool isAnother = std::exchange(mBoard, board) != board;
    // From Reward to Guild only the filter changes; Guild chosen once more falls through and loads
    // again. While a load runs the list is empty, and the answer then fills the board.
    if (mIsRequesting && isAnother) return RefreshMailList();
    // Set before the request goes out, as the answer may take it back when it fails.
    mIsRequesting = true;
    mListEmail.clear();
    mScrollView->RemoveAllItem();
    ZServerManager* hub = ZServerManager::Instance();
    hub->Manager<ZEmailManager>()->Refresh(Await<const Answer*>(&CMailBoxMainPanel::_OnMailLoadComplete));
    // Brings the letters to everybody up to date, from which this list takes what is there.
    hub->GetOnlineConfig(std::string(_BuildConfig::GAME_CONFIG_KEY), nullptr, /*isFlushNow=*/true);
}

void CMailBoxMainPanel::_OnMailLoadComplete(const Answer* response) {
    // The next board that is chosen tries again.
    if (!response) return void(mIsRequesting = false);
    // Cleared here too: if the same board was asked for twice, two answers may come, and the
    // second would otherwise double the letters.
    mListEmail.clear();
    const ZEmailManager& mail = *ZServerManager::Find<ZEmailManager>();
    if (const ZServerConfig* game = ZServerConfig::Instance()) {
        for (const ZServerConfig::CommunityEmail& letter : game->ListCommunityEmail())
            mListEmail.push_back(LoadItem(letter));
    }
    // News go to many players, so each is checked by its ID for this one; the letters in
    // ListMessage are taken as they are.
    for (const auto& letter : mail.ListMessageNews) {
        if (Me().IsGlobalGiftValid(letter->ID)) mListEmail.push_back(LoadItem(letter));
    }
    for (const auto& letter : mail.ListMessage) mListEmail.push_back(LoadItem(letter));
    // Stable, so that letters of equal date, such as those of the community, keep the order in
    // which they were added.
    std::ranges::stable_sort(mListEmail, std::greater(), &EmailItem::mDate);
    RefreshMailList();
}

void CMailBoxMainPanel::RefreshMailList() {
    // A copy of the matching items; mListEmail keeps the other boards, so that changing the board
    // needs no new load.
    std::vector<EmailItem> shown;
    std::ranges::copy_if(mListEmail, std::back_inserter(shown),
                         [this](const EmailItem& item) { return item.mailType == mBoard; });
    Need("txtNomessages").Show(shown.empty());
    Need("ClaimAll").Show(std::ranges::any_of(shown, [](const EmailItem& item) {
        return item.Msg != nullptr;
    }));
    // Counted over mListEmail and not over what is shown, so the badges hold for the boards that
    // are not in view. The last two ask for news instead of counting letters.
    mLeftPanel.RefreshNotify(HasMailOn(EBoardType::Reward), HasMailOn(EBoardType::Guild),
                             ZEmailManager::HasNewTournamentEmail(), ZEmailManager::HasNewCommunityEmail());
    mScrollView->Fill<CUxMailItem>(this, std::move(shown), [this](CUxMailItem& row, const EmailItem& item) {
        row.Show(item);
        // The tap holds its own copy of the item, because the shown list is moved away and
        // mListEmail is cleared by the next load.
        OnTap(engine::Need<CUxButton>(row.Owner(), ""), [this, item] { OnShowDetail(item); });
    });
}

bool CMailBoxMainPanel::HasMailOn(EBoardType board) const {
    return std::ranges::count(mListEmail, board, &EmailItem::mailType) > 0;
}

void CMailBoxMainPanel::OnShowDetail(const EmailItem& item) {
    const auto popup = ShowPopup<CMailDetailPopup>("MailDetail");
    if (!popup) return;
    popup->OnRefreshGift = Own(&CMailBoxMainPanel::Reload);
    // LoadItem sets just one of the two pointers, and that one chooses which SetData is called.
    if (item.MsgCommunityEmail) return popup->SetData(item.MsgCommunityEmail);
    popup->SetData(item.Msg, item.isTournamentParticipantEmail);
}

// Claims the gifts of the shown board. They are added one by one and sent with a single flush,
// whose answer comes to _OnMailClaimAllComplete.
void CMailBoxMainPanel::OnClickClaimAll() {
    ZAccount* account = ZAccount::Instance();
    bool hasRoom = true;
    for (const EmailItem& item : mListEmail) {
        if (item.mailType != mBoard || !item.Msg || !item.Msg->IsGift()) continue;
        if (Letters::HasRoomFor(*item.Msg)) {
            account->AddOnlineAction(Letters::ClaimOf(*item.Msg), Letters::ArgumentsOf(*item.Msg));
        } else {
            // The letter is left unclaimed, but the loop goes on with the others.
            hasRoom = false;
        }
    }
    // Of three gifts with one that finds no room, two are claimed, and the player still gets the
    // refusal, even if the flush succeeds.
    account->FlushAction(
        Await<bool>([this, hasRoom](bool success) { _OnMailClaimAllComplete(success && hasRoom); }));
}

void CMailBoxMainPanel::_OnMailClaimAllComplete(bool success) {
    if (success) {
        Dialogs::Celebrate("_main_txtClaimAll", LoadKey("_main_txtClaimAllSuccessful"));
    } else {
        Dialogs::Refuse("_main_txtClaimAll", LoadKey("_main_txtClaimAllSuccessfulError"));
    }
    // Also after a failure, since some of the gifts may have been claimed.
    Reload();
}

// Passing the current board makes _OnMailLoad see no change, which is what forces a load instead
// of a filter.
void CMailBoxMainPanel::Reload() { _OnMailLoad(mBoard); }

// Sets whatever an earlier letter may have left on the row. The expiry is brought up to date at
// once and not at the next frame, and 0 hides the countdown.
void CUxMailItem::Show(const EmailItem& item) {
    mExpiredTime = item.Msg && item.Msg->IsExpired ? item.Msg->ExpiredTime : 0;
    const bool isGift = item.Msg && item.Msg->IsGift();
    Need("Gift").Show(isGift);
    Need("NotGift").Show(!isGift);
    item.Msg ? ShowLetter(*item.Msg) : ShowCommunityEmail(*item.MsgCommunityEmail);
    UpdateExpired();
}

void CUxMailItem::ShowCommunityEmail(const ZServerConfig::CommunityEmail& letter) const {
    SetText("Title", LoadKey(letter.title));
    SetText("Time", "");
    SetText("Send", LoadKey("_mail_sendby"));
}

void CUxMailItem::ShowLetter(const Letters::Letter& letter) const {
    const engine::Date date = engine::ToDate(letter.CreateTime);
    SetText("Title", Letters::TitleOf(letter));
    // 9:05 on 3 November 2024 reads "9:05 03/11/2024": the hour is not padded, and the day comes
    // before the month.
    SetText("Time", engine::Format("{0}:{1:D2} {2:D2}/{3:D2}/{4:D4}", date.hour, date.minute, date.day,
                                   date.month, date.year));
    SetText("Send", LoadKey("txt_mailfrom"));
}

void CUxMailItem::FrameStep(float) {
    if (mExpiredTime > 0) UpdateExpired();
}

void CUxMailItem::UpdateExpired() {
    constexpr int64_t TicksPerMillisecond = engine::TicksPerSecond / 1000;
    // Both sides must be in UTC before they are subtracted, as the stored time is by the device's
    // clock.
    const int64_t left = engine::ToUtc(mExpiredTime) - engine::UtcNow();
    // At zero the countdown goes, but the row stays until the list is loaded again.
    Need("txtDelete").Show(left > 0);
    // GetStringTime is given milliseconds: 90 seconds left are passed as 90000.
    if (left > 0) SetText("txtDelete//CoolDown", ZTimeManager::GetStringTime(left / TicksPerMillisecond));
}
