/*
 * Shows the member list with the player on top, who is present today and who is online, and lets
 * the player attend. Reload fetches the guild and then calls Refresh, which draws the summary and
 * asks for the cards and the online states separately. The cards become rows through ShowMembers
 * and ShowMember, and the player's own row is kept in mMyGuildMember so that _RefreshInfo can
 * change it alone. OnUpdateUx refreshes all when the player's day changes and ends a tutorial that
 * cannot be completed.
 */
#include "ui/screens/guild/CGuildMemberPanel.h"

#include "data/CLanguageManager.h"
#include "features/ZGuildManager.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/ZUserVCard.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/guild/CGuildMemberDetailPopup.h"
#include "ui/screens/guild/CGuildPanel.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/guild/GuildRows.h"

using CLanguageManager::LoadKey;

namespace {

constexpr float TutorialSeconds = 7;

}  // namespace

CGuildMemberPanel::CGuildMemberPanel(CGuildPanel& hall, engine::SceneObject* root)
    : GuildTab(hall, root), mBoard(Need<CUxScrollView>("Members")) {
    OnTap("Info/Reward", [] { ShowPopup("GuildAttendanceRewardPopup"); });
}

void CGuildMemberPanel::OnVisible() {
    const bool isOutdated = ZGuildManager::IsNeedUpdateGuild() || ZGuildManager::IsNeedUpdateGuildTabMember();
    isOutdated ? Reload() : Refresh();
    const auto own = GuildHall::CardOf(Me().ID());
    if (Me().CheckAvatarExpire() && own) {
        own->ManualUpdateAvatar(Me().AvatarID());
        own->ManualUpdateFrame(Me().FrameID());
    }
    mTimerBugTutorial.emplace().SetCountDown(TutorialSeconds);
}

// Serves as a mark of the day: OnUpdateUx compares it with mShownDay. It is 0 while the player has
// no record.
int64_t CGuildMemberPanel::BeginOfMyDay() {
    const auto today = GuildHall::MyDay();
    return today ? today->ActiveTime : 0;
}

bool CGuildMemberPanel::HasSomethingToDo() {
    const auto today = GuildHall::MyDay();
    // With GuildReceiveAttendance at 0 nothing can be had in this guild today, whatever the other
    // counts say.
    if (!today || today->GuildReceiveAttendance == 0) return false;
    return today->GuildAttendance > 0 || today->IsHasAttendenceReward();
}

void CGuildMemberPanel::Reload() {
    const auto loaded = [this] {
        ZGuildManager::JustUpdatedGuildTabMember();
        Refresh();
    };
    const auto refused = [this](const Answer& answer) { mHall.OnRefused(answer); };
    GuildHall::Requests().GetGuild(AwaitAnswer(loaded, refused));
}

void CGuildMemberPanel::Refresh() {
    // Noted before anything is asked, or OnUpdateUx would call Refresh again on every frame until
    // the answers came.
    mShownDay = BeginOfMyDay();
    _RefreshInfo();
    RefreshNoti();
    GuildHall::QueryCards(Me().Guild().GetMemberIDs(false),
                          Await<const GuildHall::Cards&>(&CGuildMemberPanel::ShowMembers));
    // Either answer may come first, so _RefreshOnline runs after this one and also once the rows
    // are filled.
    ZServerManager::Find<ZVCardManager>()->QueryUserOnlineVCards(
        Me().Guild().GetMemberIDs(true), AwaitQuietly<const Answer*>(&CGuildMemberPanel::_RefreshOnline));
}

// The player stands at the top.
void CGuildMemberPanel::ShowMembers(std::vector<Card> cards) {
    // Stable, so the others keep the order in which their cards came.
    std::ranges::stable_partition(cards, [](const Card& card) { return card->_ID == Me().ID(); });
    // The old row may soon show somebody else. Until ShowMember meets the player again,
    // _RefreshInfo changes only the summary.
    mMyGuildMember = nullptr;
    const auto show = [this](CUxGuildMember& row, const Card& card) { ShowMember(row, card); };
    mBoard->Fill<CUxGuildMember>(this, std::move(cards), show, Own(&CGuildMemberPanel::_RefreshOnline));
}

void CGuildMemberPanel::ShowMember(CUxGuildMember& row, const Card& card) {
    row.SetData(card);
    row.RefreshAll();
    row.SetButtonLeftName(nullptr);
    row.SetButtonRightName(nullptr);
    OnTap(row.ButtonBody(), [this, card] {
        const auto popup = ShowPopup<CGuildMemberDetailPopup>("GuildMemberDetailPopup");
        if (popup) popup->SetData(this, card);
    });
    if (card->_ID == Me().ID()) {
        mMyGuildMember = &row;
        return _RefreshInfo();
    }
    const auto member = row.GuildMemberData();
    const auto today = member ? member->GetTodayHistory() : nullptr;
    row.SetCheckBox(true);
    // GuildAttendance counts what is left: 1 means not yet here today, 0 means attended. A member
    // without a record gets an empty box.
    row.SetCheck(today && today->GuildAttendance == 0);
}

void CGuildMemberPanel::_RefreshInfo() {
    SetText("Info/Attend/Text", engine::ToText(Me().Guild().GetAttendanceQuantity()));
    if (!mMyGuildMember) return;
    const auto today = GuildHall::MyDay();
    // Three cases follow. With both counts at 1 the button can be pressed; with only
    // GuildAttendance at 0 a tick takes its place; with GuildReceiveAttendance at 0 the button is
    // shown but cannot be used.
    const bool isElsewhere = today && today->GuildReceiveAttendance == 0;
    const bool hasAttended = today && !isElsewhere && today->GuildAttendance == 0;
    mMyGuildMember->SetCheckBox(hasAttended);
    mMyGuildMember->SetCheck(hasAttended);
    mMyGuildMember->SetButtonLeftName(nullptr);
    mMyGuildMember->SetButtonRightName(hasAttended ? nullptr : "_g_btnAttend");
    OnTap(mMyGuildMember->ButtonRight(), &CGuildMemberPanel::OnClickAttend)
        ->SetUsable(today && !isElsewhere && today->GuildAttendance > 0);
}

void CGuildMemberPanel::_RefreshOnline() {
    int online = 0;
    for (const CUxScrollView::Item& item : mBoard->GetListItems()) {
        const auto* row = item ? item->Get<CUxGuildMember>() : nullptr;
        // RefreshOnline updates the row as well as answering, so it has to be called for each row,
        // not only until some number is reached.
        if (row && row->RefreshOnline()) ++online;
    }
    SetText("Info/Online/Text", engine::Format("{0}/{1}", online, Me().Guild().ListMember.size()));
}

void CGuildMemberPanel::RefreshNoti() {
    const auto today = GuildHall::MyDay();
    Need("Info/Reward/Noti").Show(today && today->IsHasAttendenceReward());
}

void CGuildMemberPanel::OnClickAttend() {
    constexpr int TooOften = 409;
    const auto today = GuildHall::MyDay();
    // The button was drawn from older data and the attendance is already used up, so the guild is
    // fetched instead of asking in vain.
    if (today && today->GuildAttendance < 1) return Reload();
    Lobby::SaveTutorialCheckPoint("guildAttend");
    const auto attended = [this] {
        Lobby::TellTutorial(mHall, "attend");
        _RefreshInfo();
        RefreshNoti();
        // The hall shows marks of its own, which this tab's RefreshNoti does not reach.
        mHall.RefreshNotitication();
    };
    const auto refused = [](const Answer& answer) {
        if (answer.Error == TooOften)
            Dialogs::Refuse("_g_titleCantAttendAnymore", LoadKey("_g_titleCantAttendAnymore"));
    };
    GuildHall::Requests().AttendanceGuild(AwaitAnswer(attended, refused));
}

void CGuildMemberPanel::OnUpdateUx(float seconds) {
    if (BeginOfMyDay() != mShownDay) Refresh();
    if (!mTimerBugTutorial) return;
    mTimerBugTutorial->Update(seconds);
    if (!mTimerBugTutorial->IsJustDone()) return;
    // Whoever can still act gets another seven seconds, again and again, until he has done so.
    if (HasSomethingToDo()) return mTimerBugTutorial->SetCountDown(TutorialSeconds);
    // Emptied so that the check rests until OnVisible starts it anew.
    mTimerBugTutorial.reset();
    // The lesson does not keep whoever can neither attend nor take a reward.
    Lobby::SaveTutorialCheckPoint("guildAttend");
    Lobby::SaveTutorialCheckPoint("guildReceiveAttendance", true);
}
