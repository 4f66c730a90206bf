/*
 * Runs the castle screen and its five tabs. OnInit builds the main and history parts and binds the
 * tabs, whose choice arrives in ShowTab. ShowTab shows one part, hides the others and keeps the
 * open tab in mCurTab. OnEnter clears that first, so that each visit sets up the list of castles
 * anew.
 */
#include "ui/screens/castle/CCastlePanel.h"

#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "model/castle/CastleRewards.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/castle/CCastleHistoryPanel.h"
#include "ui/screens/castle/CCastleMainPanel.h"
#include "ui/screens/castle/CastleRows.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/post/CLeaderboardPopup.h"

// The constructor and destructor are defined here because the header only declares the two panel
// classes, and unique_ptr needs the whole class to delete it.
CCastlePanel::CCastlePanel() = default;
CCastlePanel::~CCastlePanel() = default;

void CCastlePanel::OnInit() {
    mMainPanel = std::make_unique<CCastleMainPanel>(Need("TabMain"));
    // The old panel is passed on while it still exists: the new one is built first, and only the
    // assignment deletes the old. On the first call the pointer is null.
    mHistoryPanel = std::make_unique<CCastleHistoryPanel>(Need("TabHistory"), Own(&CCastlePanel::RefreshNoti),
                                                          mHistoryPanel.get());
    // The names must keep the order of ETab, since the index is cast to it: "Leaderboard" is 2.
    mTabs.Bind(Need("Tabs/BG"), {{"Main"}, {"History"}, {"Leaderboard"}, {"Reward"}, {"Rule"}},
               Own<int>([this](int tab) { ShowTab(static_cast<ETab>(tab)); }));
}

void CCastlePanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Gold, Diamond, CastleTicket}, Own(&CCastlePanel::OnBack));
    // Without this a second visit would find Main already current, and ShowTab would return before
    // it activates the main panel.
    mCurTab.reset();
    SetTab(ETab::Main);
    RefreshNoti();
}

// The ranks lie over the tab that was open.
void CCastlePanel::ShowTab(ETab tab) {
    if (tab == ETab::Leaderboard) {
        if (const auto ranks = ShowPopup<CLeaderboardPopup>("LeaderboardPopup"))
            ranks->SetDefaultTab(CLeaderboardPopup::ETab::CastleDaily);
        // Leaderboard is never stored in mCurTab. If History was open, History is selected again
        // and the test below finds nothing to change. mCurTab must hold a tab here, which OnEnter
        // sees to.
        return SetTab(*mCurTab);
    }
    if (std::exchange(mCurTab, tab) == tab) return;
    mMainPanel->SetActive(tab == ETab::Main);
    mHistoryPanel->SetActive(tab == ETab::History);
    Need("TabReward").Show(tab == ETab::Reward);
    Need("TabRule").Show(tab == ETab::Rule);
    if (tab == ETab::Reward) ShowRewards();
}

void CCastlePanel::ShowRewards() {
    const auto rewards = CDataManager::Instance()->CastleDailyRewardInfo();
    if (!rewards) return;
    Need<CUxScrollView>("TabReward/Scroll")
        ->Fill<CUxCastleRewardItem>(
            this, rewards->ListReward,
            [](CUxCastleRewardItem& row, const CastleRankReward& reward) { row.SetData(reward); });
}

void CCastlePanel::RefreshNoti() { Need("Tabs/BG/History/Noti").Show(CUserCache::GetCastleHistoryNoti()); }

void CCastlePanel::OnUpdateUx(float seconds) {
    // The castles' times need the tick only while their tab is open.
    if (mCurTab == ETab::Main) mMainPanel->OnUpdateUx(seconds);
}

void CCastlePanel::OnExit() {
    // When it is hidden, the history stores up to when the player has seen it.
    mHistoryPanel->SetActive(false);
}
