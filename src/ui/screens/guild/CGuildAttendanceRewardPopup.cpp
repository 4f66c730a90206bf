/*
 * Lists the rewards for guild attendance and lets the player claim them one by one. _LoadRewards
 * numbers the rules' rewards as checkpoints, ShowReward works out the state of each row from the
 * guild's attendance and the player's day, and a tap sends the checkpoint to the server. A
 * successful claim fills the list again, so the new state is read from the profile and not kept
 * here.
 */
#include "ui/screens/guild/CGuildAttendanceRewardPopup.h"

#include "data/CLanguageManager.h"
#include "features/ZGuildManager.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/guild/CGuildMemberPanel.h"
#include "ui/screens/guild/CGuildPanel.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/guild/GuildRows.h"

using CLanguageManager::LoadKey;

bool CGuildAttendanceRewardPopup::OnVisible() {
    Lobby::TellTutorial(*this);
    return true;
}

void CGuildAttendanceRewardPopup::_LoadRewards() {
    std::vector<Row> rows;
    // Checkpoints count from 1 in the order of the rules: the size is still 0 when the first is
    // added. The same number is sent with the claim, so leaving out or sorting rewards here would
    // claim the wrong one.
    for (const auto& reward : GuildHall::Rules().Attendance.ListReward)
        rows.emplace_back(static_cast<int>(rows.size()) + 1, reward);
    Need<CUxScrollView>("Panel/Rewards")
        ->Fill<CUxGuildAttendanceReward>(
            this, std::move(rows),
            [this](CUxGuildAttendanceReward& row, const Row& reward) { ShowReward(row, reward); });
}

void CGuildAttendanceRewardPopup::ShowReward(CUxGuildAttendanceReward& row, const Row& reward) {
    const auto& [checkpoint, info] = reward;
    const auto today = GuildHall::MyDay();
    const bool isLocked = Me().Guild().GetAttendanceQuantity() < info.From;
    // Checkpoint 1 is entry 0 of the received list. With a list of 1, 0 the first is received and
    // the second is not. A missing day, a missing list or one too short for the checkpoint counts
    // as not received.
    const auto place = static_cast<size_t>(checkpoint - 1);
    const bool isReceived = today && today->GuildAttendanceReward &&
                            place < today->GuildAttendanceReward->size() &&
                            (*today->GuildAttendanceReward)[place] > 0;
    row.SetData(info, checkpoint);
    // Just one of the three flags is true: locked, ready to claim, or received. With From at 10,
    // an attendance of 12 and an entry of 0, the row is ready to claim.
    row.SetStatus(isLocked, !isLocked && !isReceived, !isLocked && isReceived);
    OnTap(engine::Need<CUxButton>(row.Owner(), "Receive"),
          [this, checkpoint] { OnClickReceive(checkpoint); });
}

void CGuildAttendanceRewardPopup::OnClickReceive(int checkpoint) {
    const auto today = GuildHall::MyDay();
    // Only a known day with a 0 here is refused on the spot. Without a day the request is sent and
    // the server's answer decides.
    if (today && today->GuildReceiveAttendance == 0) {
        return Dialogs::Refuse("_g_titleCantReceiveAttendanceBecauseLeaveGuild",
                               LoadKey("_g_contentCantReceiveAttendanceBecauseLeaveGuild"));
    }
    Lobby::SaveTutorialCheckPoint("guildReceiveAttendance");
    GuildHall::Requests().ReceiveAttendanceGuild(
        checkpoint,
        AwaitAnswer(&CGuildAttendanceRewardPopup::OnReceived, &CGuildAttendanceRewardPopup::OnRefused));
}

void CGuildAttendanceRewardPopup::OnReceived(const Answer& answer) {
    // The rows are filled again before the reward popup is laid on top, so the claimed one no
    // longer offers its button underneath.
    _LoadRewards();
    if (const engine::Json* reward = answer.ProfilePart("RewardInfo")) {
        if (const auto popup = ShowPopupOnTop<CRewardPopup>("RewardPopup")) popup->SetReward(*reward);
    }
    // The guild panel may not be there, in which case there is no mark to refresh.
    if (const CGuildPanel* hall = GuildHall::Panel()) hall->MemberPanel().RefreshNoti();
}

void CGuildAttendanceRewardPopup::OnRefused(const Answer& answer) {
    struct Reason {
        int code;
        const char *title, *content;
    };
    constexpr Reason Reasons[] = {
        {4091, "_g_titleNotEnoughToReceiveAttendance", "_g_contentNotEnoughToReceiveAttendance"},
        {4092, "_g_titleAttendanceHasAlreadyReceived", "_g_contentAttendanceHasAlreadyReceived"},
        {4093, "_g_titleNotEnoughToReceiveAttendance", "_g_contentNotEnoughToReceiveAttendance"},
        {4095, "_g_titleTodayCannotReceiveAnymoreBecauseLeavingGuild",
         "_g_contentTodayCannotReceiveAnymoreBecauseLeavingGuild"}};
    // Without any answer there is no reason to tell, so the popup just closes. With a code from
    // the table it stays open under the message.
    if (answer.Error == Answer::NoAnswer) return Close();
    const auto* reason = std::ranges::find(Reasons, answer.Error, &Reason::code);
    if (reason != std::end(Reasons)) Dialogs::Refuse(reason->title, LoadKey(reason->content));
}
