/*
 * Holds the tabs of the guild war screen and passes events on to them. Entering the screen marks
 * the history as stale and selects the war report; the tab buttons lead to ShowTab, which shows
 * one tab and hides the others. News of a war arrives through HearOfWar, even while the screen is
 * closed, and frames are passed to the report while it is active.
 */
#include "ui/screens/war/CGuildWarPanel.h"

#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildActivity.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/war/CGuildWarHistoryPanel.h"
#include "ui/screens/war/CGuildWarLeaderboardPanel.h"
#include "ui/screens/war/CGuildWarReportPanel.h"

// Listens from construction on, before OnInit has made the tabs, so HearOfWar has to allow for
// their absence.
CGuildWarPanel::CGuildWarPanel() { ZGuildActivity::OnWar().Add(this, &CGuildWarPanel::HearOfWar); }

// Defined here because the header only declares the tab classes, and unique_ptr needs the full
// types to delete them.
CGuildWarPanel::~CGuildWarPanel() = default;

void CGuildWarPanel::OnInit() {
    mWarReportPanel = std::make_unique<CGuildWarReportPanel>(*this, Need("TabWarReport"));
    mHistoryPanel = std::make_unique<CGuildWarHistoryPanel>(Need("TabHistory"));
    mLeaderboardPanel = std::make_unique<CGuildWarLeaderboardPanel>(Need("TabLeaderboard"));
    // The order must match ETab, as ShowTab casts the index to it.
    mTabs.Bind(Need("Tabs/BG_Left"), {{"WarReport"}, {"History"}, {"Leaderboard"}, {"Rule"}},
               Own<int>(&CGuildWarPanel::ShowTab));
}

void CGuildWarPanel::OnEnter() {
    using enum CHUDPanel::Part;
    // A player without a guild is sent back before the screen joins the flow.
    if (Me().Guild()._ID.empty()) return OnClickBack();
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Diamond, GuildPoint}, Own(&CGuildWarPanel::OnClickBack));
    // Just sets a flag; the request waits until the history tab is opened.
    mHistoryPanel->SetRefresh(true);
    SetTab(ETab::WarReport);
}

bool CGuildWarPanel::OnVisible() {
    Lobby::SaveTutorialCheckPoint("guildWar", true);
    return true;
}

void CGuildWarPanel::OnUpdateUx(float seconds) {
    if (mWarReportPanel->IsActive()) mWarReportPanel->OnUpdateUx(seconds);
}

// Hiding the report also drops a delayed start that it may be counting down.
bool CGuildWarPanel::OnInvisible() {
    mWarReportPanel->SetActive(false);
    mHistoryPanel->SetActive(false);
    mLeaderboardPanel->SetActive(false);
    Need("TabRule").Hide();
    return true;
}

void CGuildWarPanel::ShowTab(int index) {
    const auto tab = static_cast<ETab>(index);
    mWarReportPanel->SetActive(tab == ETab::WarReport);
    mHistoryPanel->SetActive(tab == ETab::History);
    mLeaderboardPanel->SetActive(tab == ETab::Leaderboard);
    Need("TabRule").Show(tab == ETab::Rule);
}

void CGuildWarPanel::HearOfWar(bool hasBegun) {
    // Neither exists before the screen has been set up.
    if (!ParentPanel || !mHistoryPanel) return;
    const bool isOpen = ParentPanel->IsActive();
    if (!hasBegun) {
        mHistoryPanel->SetRefresh(true);
        // Whoever waits there for the next one may stay.
        if (isOpen && mWarReportPanel->IsWarShown()) ShowPanel("MainMenuPanel");
    } else if (isOpen && (mWarReportPanel->IsActive() || mHistoryPanel->IsActive())) {
        CUxManager::Instance()->HidePopup("Dialog1ButtonPopup");
        // The tab must change first: GuildWarStarted does nothing unless the report is active, and
        // showing the report clears the very timer that it starts.
        if (mHistoryPanel->IsActive()) SetTab(ETab::WarReport);
        mWarReportPanel->GuildWarStarted();
    }
}

void CGuildWarPanel::OnClickBack() { GuildHall::GoBack(*this); }
