/*
 * Fills the popup for one guild member and carries out what the player chooses to do with him.
 * SetData leads to _LoadInfo, which writes the texts and sets up the wish buttons and the buttons
 * for the allowed steps. A tapped step goes through its own check, then a yes-or-no question, then
 * Take, which picks the request to send. The answers close the popup, refresh the member list
 * behind it or tell why it failed.
 */
#include "ui/screens/guild/CGuildMemberDetailPopup.h"

#include "core/ZSystem.h"
#include "data/CLanguageManager.h"
#include "engine/Clock.h"
#include "features/ZGuildManager.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/guild/CGuildMemberPanel.h"
#include "ui/screens/guild/CGuildPanel.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/guild/GuildWishPopups.h"

using CLanguageManager::LoadKey;
using engine::Format;

// Something that the player may do with a member, and what he is asked before.
struct CGuildMemberDetailPopup::Step {
    const char* caption;
    // Called on the tap. Confirm asks right away, while OnClickSenior and OnClickLeave first look
    // whether the step is possible and only then pass it on.
    void (CGuildMemberDetailPopup::*check)(const Step& step);
    const char* title;
    const char* content;
    // Left empty by the steps that end a membership; Take tells them from a change of role by
    // this.
    const char* role = "";  // that the member gets
};

namespace {

constexpr int NotInGuild = 404, NotAllowed = 408, LeadsOthers = 409;
constexpr int Buttons = 3;

std::string NameOf(std::string_view player) {
    const auto card = GuildHall::CardOf(player);
    return card ? engine::Plain(card->Name) : "???";
}

// By the player's own calendar.
std::string LastSeen(int64_t time) {
    constexpr int64_t Day = 24 * 3600 * engine::TicksPerSecond;
    // Both times are turned to local before the division, so that days change at the player's
    // midnight.
    const int64_t seen = engine::ToLocal(ZCore::ZSystem::FromMillisecondsSinceUnixEpoch(time));
    // Counts midnights passed, not spans of 24 hours: seen at 23:50 and looked at 00:10 gives 1,
    // hence yesterday, after only twenty minutes.
    const int64_t days = engine::ToLocal(ZTimeManager::GetServerTimeNowAsDateTime()) / Day - seen / Day;
    if (days == 1) return LoadKey("_g_txtOnlineYesterday");
    if (days > 1) return LoadKey("_g_txtOnlineLastDays", days);
    const engine::Date date = engine::ToDate(seen);
    // Reached for 0 days, and also if the time lies ahead of the clock. The minute is padded, as
    // in 9:05.
    return LoadKey("_g_txtOnlineToday", Format("{0}:{1:D2}", date.hour, date.minute));
}

void TellLeaderMustStay() {
    Dialogs::Refuse("_g_titleLeaderCantLeave", LoadKey("_g_contentLeaderCantLeave"));
}

}  // namespace

void CGuildMemberDetailPopup::SetData(CGuildMemberPanel* memberPanel, std::shared_ptr<ZUserVCard> data) {
    mMemberPanel = memberPanel;
    mData = std::move(data);
    _LoadInfo();
}

void CGuildMemberDetailPopup::_LoadInfo() {
    const auto member = mData ? Me().Guild().GetMember(mData->_ID) : nullptr;
    // The member may have left since the list was drawn. The methods called below use GetMember
    // without a check of their own, so this has to come first.
    if (!member) return Close();
    const auto today = member->GetTodayHistory();
    int earlier = 0;
    // Today is not among them, as it has its own line. A day without a record adds nothing: 10,
    // none and 5 make 15.
    for (const int days : {1, 2, 3}) {
        const auto day = member->GetHistory(days);
        earlier += day ? day->GuildPoint : 0;
    }
    SetText("BG/Top/Name", engine::Plain(mData->Name));
    SetText("BG/Top/Role", member->GetRoleName());
    SetText("BG/Mid/LastTime/Value", LastSeen(member->LastActiveTime));
    SetText("BG/Mid/Point/Value",
            Format("{0}/{1}", today ? today->GuildPoint : 0, GuildHall::Rules().Base.MemberMaxPointPerDay));
    SetText("BG/Mid/3DaysPoint/Value", engine::ToText(earlier));
    _LoadWishes();
    ShowWishButtons();
    ShowButtons();
}

void CGuildMemberDetailPopup::_LoadWishes() const {
    const auto today = Me().Guild().GetMember(mData->_ID)->GetTodayHistory();
    const auto idle = [&](int left) {
        // Nothing is recorded here, yet none is left for today, so it was used up in another
        // guild. A record of an earlier day proves nothing, and without a record the text is the
        // plain one for not yet.
        const bool isDoneElsewhere = today && today->IsOfToday() && left == 0;
        return LoadKey(isDoneElsewhere ? "_g_txtWishReplyInOtherGuild" : "_g_txtNotYet");
    };
    const ZGuildInfo& rules = GuildHall::Rules();
    const auto wish = today ? rules.GetWishInfo(today->WishLevel) : nullptr;
    const auto reply = today ? rules.GetReplyInfo(today->WasWishedByLevel) : nullptr;
    SetText("BG/Mid/WishTo/Value",
            today && !today->WishUserID.empty()
                ? Format("{0} ({1})", NameOf(today->WishUserID), wish ? LoadKey(wish->Name) : "")
                : idle(today ? today->GuildWish : 0));
    SetText("BG/Mid/ReplyTo/Value",
            today && today->IsReplied
                ? Format("{0} ({1})", NameOf(today->WasWishedByUserID), reply ? LoadKey(reply->Name) : "")
                : idle(today ? today->GuildReply : 0));
}

// One wishes others well, and answers one's own wish.
void CGuildMemberDetailPopup::ShowWishButtons() {
    const bool isMe = mData->_ID == Me().ID();
    const auto me = Me().Guild().MyInfo;
    const auto own = me ? me->GetTodayHistory() : nullptr;
    const bool mayWish = !isMe && own && own->GuildWish > 0;
    // Only the member who wished the player well today can be answered, and only once. Without a
    // record of the player's own day neither button is shown.
    const bool mayReply =
        own && own->WasWishedByUserID == mData->_ID && !own->IsReplied && own->GuildReply > 0;
    const auto open = [this](std::string type) {
        const auto popup = ShowPopupOnTop<CGuildPackWishReplyPopup>("GuildPackWishReplyPopup");
        if (popup) popup->SetInfo(std::move(type), mData->_ID);
    };
    Need("BG/Wishes/Wish").Show(mayWish);
    Need("BG/Wishes/Reply").Show(mayReply);
    OnTap("BG/Wishes/Wish", [open] { open("wish"); });
    OnTap("BG/Wishes/Reply", [open] { open("reply"); });
}

std::vector<const CGuildMemberDetailPopup::Step*> CGuildMemberDetailPopup::StepsAllowed() const {
    using Popup = CGuildMemberDetailPopup;
    // These are static because their addresses outlive the call: the buttons keep them until
    // tapped, and Confirm holds one while its question is open.
    static constexpr Step ToLeader{"_g_txtAdmin", &Popup::Confirm, "_g_titlePromotionConfirm",
                                   "_g_contentPromotionConfirm", "admin"};
    // The number of seniors is limited, so this one passes through OnClickSenior; the two other
    // changes of role have no such check here.
    static constexpr Step ToElder{"_g_txtSenior", &Popup::OnClickSenior, "_g_titlePromotionConfirm",
                                  "_g_contentPromotionConfirm", "senior"};
    static constexpr Step ToMember{"_g_txtJunior", &Popup::Confirm, "_g_titleDemotionConfirm",
                                   "_g_contentDemotionConfirm", "junior"};
    static constexpr Step Out{"_g_btnKick", &Popup::Confirm, "_g_titleKickConfirm", "_g_contentKickConfirm"};
    static constexpr Step Leaving{"_g_btnLeave", &Popup::OnClickLeave, "_g_titleLeaveConfirm",
                                  "_g_contentLeaveConfirm"};

    const auto me = Me().Guild().MyInfo;
    const std::string own = me ? me->Role : "", role = Me().Guild().GetMember(mData->_ID)->Role;
    // Tested before the roles, since the player's own entry offers nothing but leaving, whatever
    // his role.
    if (mData->_ID == Me().ID()) return {&Leaving};
    // No list is longer than Buttons, and ShowButtons relies on that, for it would leave a fourth
    // step out. A senior may only remove juniors, and a junior may do nothing to others.
    if (own == "admin" && role == "junior") return {&ToLeader, &ToElder, &Out};
    if (own == "admin" && role == "senior") return {&ToLeader, &ToMember, &Out};
    if (own == "senior" && role == "junior") return {&Out};
    return {};
}

void CGuildMemberDetailPopup::ShowButtons() {
    const std::vector<const Step*> steps = StepsAllowed();
    for (int place = 0; place < Buttons; ++place) {
        const std::string path = Format("BG/Bot/{0}", place + 1);
        const bool isUsed = place < std::ssize(steps);
        // Without any step the first button stays and closes the popup. A senior looking at a
        // junior sees one button, an admin three.
        Need(path).Show(isUsed || (place == 0 && steps.empty()));
        if (isUsed) {
            const Step* step = steps[static_cast<size_t>(place)];
            SetText(path + "/Text", LoadKey(step->caption));
            OnTap(path, [this, step] { (this->*step->check)(*step); });
        } else if (place == 0) {
            SetText(path + "/Text", LoadKey("_main_btnClose"));
            OnTap(path, [this] { Close(); });
        }
    }
}

void CGuildMemberDetailPopup::OnClickSenior(const Step& step) {
    // Counted at the tap, not when the buttons were drawn. With a limit of 3, two seniors let it
    // pass and three do not.
    if (Me().Guild().CountSenior() < GuildHall::Rules().Base.MaxSenior) return Confirm(step);
    Dialogs::Refuse("_g_titleLimitSeniorError", LoadKey("_g_contentLimitSeniorError"));
}

void CGuildMemberDetailPopup::OnClickLeave(const Step& step) {
    const auto me = Me().Guild().MyInfo;
    // An admin can leave only as the last member, and is then asked a question of its own. With
    // others in the guild he is told to stay and no request is sent.
    if (!me || me->Role != "admin") return Confirm(step);
    if (Me().Guild().CountMember() != 1) return TellLeaderMustStay();
    Dialogs::AskYesNo("_g_titleLastMemberLeaveConfirm", LoadKey("_g_contentLastMemberLeaveConfirm"),
                      Own(&CGuildMemberDetailPopup::_OnGuildLeave));
}

void CGuildMemberDetailPopup::Confirm(const Step& step) {
    Dialogs::AskYesNo(step.title, LoadKey(step.content), Own([this, &step] { Take(step); }));
}

void CGuildMemberDetailPopup::Take(const Step& step) {
    // Leaving has an empty role just like Out, so the player himself must be told apart first, or
    // he would be sent as one to kick.
    if (mData->_ID == Me().ID()) return _OnGuildLeave();
    *step.role ? _OnGuildSetRole(step.role) : _OnGuildKick();
}

void CGuildMemberDetailPopup::_OnGuildSetRole(std::string_view role) {
    GuildHall::Requests().SetRoleGuild(
        mData->_ID, role,
        AwaitAnswer(&CGuildMemberDetailPopup::OnChanged, &CGuildMemberDetailPopup::OnRefused));
}

void CGuildMemberDetailPopup::_OnGuildKick() {
    // Done before the request, while the member can still be found in the guild.
    Me().Guild().CheckAndCacheOldMemberID(mData->_ID, false);
    GuildHall::Requests().KickGuild(
        mData->_ID, AwaitAnswer(&CGuildMemberDetailPopup::OnChanged, &CGuildMemberDetailPopup::OnRefused));
}

void CGuildMemberDetailPopup::_OnGuildLeave() {
    const auto left = [this] {
        Close();
        CGuildPanel::OutGuild();
    };
    GuildHall::Requests().LeaveGuild(AwaitAnswer(left, &CGuildMemberDetailPopup::OnLeaveRefused));
}

void CGuildMemberDetailPopup::OnChanged() {
    Close();
    if (mMemberPanel) mMemberPanel->Refresh();
}

// NotInGuild means that the player himself is out, so the whole guild screen is left. NotAllowed
// means that the roles shown here are outdated, so the list is fetched anew besides the message.
void CGuildMemberDetailPopup::OnRefused(const Answer& answer) {
    if (answer.Error == NotInGuild) {
        Close();
        CGuildPanel::OutGuild();
    } else if (answer.Error == NotAllowed) {
        if (mMemberPanel) mMemberPanel->Reload();
        Dialogs::Refuse("_g_titlePermissionDeny", LoadKey("_g_contentPermissionDeny"));
    } else {
        Dialogs::ShowRefusal(answer);
    }
}

void CGuildMemberDetailPopup::OnLeaveRefused(const Answer& answer) {
    if (answer.Error == NotInGuild) return OnRefused(answer);
    if (answer.Error != LeadsOthers)
        return Dialogs::Refuse("_g_titleLeaveError", LoadKey("_g_contentLeaveError"));
    // The server still counts the player as leader of others, contrary to what OnClickLeave went
    // by, so the members are fetched again.
    if (mMemberPanel) mMemberPanel->Reload();
    TellLeaderMustStay();
}
