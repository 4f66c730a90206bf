/*
 * Runs the guildhall: it builds the tab objects once, shows one at a time and keeps role buttons
 * and marks up to date. OnEnter sends a player without a guild to the list of guilds; otherwise it
 * resets mTab and selects the lobby, which leads to _SetTab. The shop has no tab object here and
 * opens the market instead. While the hall is updated, a timer makes the lobby follow the guild
 * and renews the marks every few seconds.
 */
#include "ui/screens/guild/CGuildPanel.h"

#include "features/ZGuildManager.h"
#include "features/chat/ZChatManager.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildActivity.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/Market.h"
#include "ui/screens/guild/CGuildApprovalPanel.h"
#include "ui/screens/guild/CGuildHistoryPanel.h"
#include "ui/screens/guild/CGuildLobbyPanel.h"
#include "ui/screens/guild/CGuildMemberPanel.h"
#include "ui/screens/guild/CGuildMissionPanel.h"
#include "ui/screens/guild/CGuildSettingPanel.h"
#include "ui/screens/guild/GuildHall.h"

namespace {

// The order must match ETab and the list given to Bind, because _SetTab uses one index both as an
// ETab and to look up the name here. The tutorial hears the name too, for example "tabMission" for
// index 2.
constexpr const char* TabNames[] = {"Lobby", "Member", "Mission", "Shop", "Approval", "Setting", "History"};
constexpr float FirstLook = 2, NextLook = 3;  // at what waits, in seconds

}  // namespace

CGuildPanel::CGuildPanel() {
    // The player was removed while he looked at the hall.
    ZGuildActivity::OnPlayerRemoved().Add(this, [this] {
        if (ParentPanel && ParentPanel->IsActive()) OnClickBack();
    });
}

// Defined here because the header only declares the tab classes, and unique_ptr needs the full
// types to delete them.
CGuildPanel::~CGuildPanel() = default;

void CGuildPanel::OnInit() {
    mLobbyPanel = std::make_unique<CGuildLobbyPanel>(*this, Need("TabLobby"));
    mMemberPanel = std::make_unique<CGuildMemberPanel>(*this, Need("TabMember"));
    mMissionPanel = std::make_unique<CGuildMissionPanel>(*this, Need("TabMission"));
    mApprovalPanel = std::make_unique<CGuildApprovalPanel>(*this, Need("TabApproval"));
    mSettingPanel = std::make_unique<CGuildSettingPanel>(*this, Need("TabSetting"));
    mHistoryPanel = std::make_unique<CGuildHistoryPanel>(*this, Need("TabHistory"));
    mTabs.Bind(Need("Tabs/BG_Left"),
               {{TabNames[0]},
                {TabNames[1]},
                {TabNames[2]},
                {TabNames[3]},
                {TabNames[4]},
                {TabNames[5]},
                {TabNames[6]}},
               Own<int>(&CGuildPanel::_SetTab));
}

void CGuildPanel::OnEnter() {
    using enum CHUDPanel::Part;
    // Leaves before PushFlow, so a player without a guild does not get the hall into his way back.
    if (Me().Guild()._ID.empty()) return ShowPanel("GuildsPanel");
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Energy, GuildPoint, GuildCoin}, Own(&CGuildPanel::OnClickBack));
    _LoadFeature();
    mHistoryPanel->SetRefresh(true);
    // No tab has the index -1, so _SetTab does not take the lobby for the open tab and return
    // early when the hall is entered again.
    mTab = -1;
    mTabs.Select(static_cast<int>(ETab::Lobby));
}

bool CGuildPanel::OnVisible() {
    if (Lobby::IsInTutorial()) {
        constexpr const char* Joined = "03004_JoinGuildSuccess";
        Lobby::SaveTutorialCheckPoint("joinGuild", true);
        Lobby::TellTutorial(*this, "enter");
        if (Me().Tutorial() == CTutorialManager::GetTutorialCode(Joined))
            CAnalyticTrackingMethod::_SendProgressionTutorialAnalyticReport(Joined);
    }
    mNotiTimer.SetCountDown(FirstLook);
    return true;
}

void CGuildPanel::OnUpdateUx(float seconds) {
    // The lobby is updated even while another tab is open; the others only while they are active.
    mLobbyPanel->OnUpdateUx(seconds);
    if (mMemberPanel->IsActive()) mMemberPanel->OnUpdateUx(seconds);
    if (mApprovalPanel->IsActive()) mApprovalPanel->OnUpdateUx(seconds);
    if (mHistoryPanel->IsActive()) mHistoryPanel->OnUpdateUx();
    mNotiTimer.Update(seconds);
    if (!mNotiTimer.IsJustDone()) return;
    // The timer is started again each time, so the looks come about 2, 5 and 8 seconds after the
    // hall appears.
    mNotiTimer.SetCountDown(NextLook);
    mLobbyPanel->FollowGuild();
    RefreshNotitication();
}

bool CGuildPanel::OnInvisible() {
    CloseTabs();
    return true;
}

void CGuildPanel::_LoadFeature() {
    // MyInfo can be null. The role is then empty and both buttons stay hidden. A senior sees
    // Approval, an admin sees Setting as well.
    const auto me = Me().Guild().MyInfo;
    const std::string role = me ? me->Role : "";
    Need("Tabs/BG_Left/Approval").Show(role == "admin" || role == "senior");
    Need("Tabs/BG_Left/Setting").Show(role == "admin");
}

void CGuildPanel::CloseTabs() {
    for (GuildTab* tab :
         std::initializer_list<GuildTab*>{mLobbyPanel.get(), mMemberPanel.get(), mMissionPanel.get(),
                                          mApprovalPanel.get(), mSettingPanel.get(), mHistoryPanel.get()})
        tab->SetActive(false);
}

void CGuildPanel::_SetTab(int tab) {
    // As long as the market is closed to the player, he stays where he is.
    if (static_cast<ETab>(tab) == ETab::Shop && !Lobby::Admit("Unlock_Shop")) return mTabs.Select(mTab);
    // A tab that is already open is not rebuilt, and the tutorial is not told about it again.
    if (tab == mTab) return;
    mTab = tab;
    Lobby::TellTutorial(*this, std::string("tab") + TabNames[tab]);
    CloseTabs();
    switch (static_cast<ETab>(tab)) {
        case ETab::Lobby: return mLobbyPanel->SetActive(true);
        case ETab::Member: return mMemberPanel->SetActive(true);
        case ETab::Mission: return mMissionPanel->SetActive(true);
        case ETab::Shop: return Market::Open("guild");
        case ETab::Approval: return mApprovalPanel->SetActive(true);
        case ETab::Setting: return mSettingPanel->SetActive(true);
        case ETab::History: return mHistoryPanel->SetActive(true);
    }
}

void CGuildPanel::RefreshNotitication() {
    // Roles are read again at each look, so a promotion or demotion shows without entering the
    // hall anew.
    _LoadFeature();
    const auto today = GuildHall::MyDay();
    Need("Tabs/BG_Left/Member/Noti")
        .Show(!today || today->GuildAttendance > 0 || today->IsHasAttendenceReward());
    Need("Tabs/BG_Left/Approval/Noti").Show(!Me().Guild().ListCandidate.empty());
}

void CGuildPanel::OnClickBack() { GuildHall::GoBack(*this); }

void CGuildPanel::OnRefused(const Answer& answer) {
    // A lost connection does not prove that the player has lost his place, so he stays. Other
    // errors lead him out.
    if (answer.Error != Answer::NoAnswer) OnClickBack();
}

void CGuildPanel::OutGuild() {
    // The room name is made from the guild's _ID, so the chat must be left before Reset clears the
    // guild. The list of guilds opens last, because its OnEnter looks at that same _ID.
    ZServerManager::Find<ZChatManager>()->LeaveRoom("guild_" + Me().Guild()._ID);
    Me().Guild().Reset();
    Me().GuildActitity().Reset();
    ShowPanel("GuildsPanel");
}
