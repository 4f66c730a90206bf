/*
 * Holds the tabs of the assault screen and switches between their pages. OnInit builds a part for
 * each page that has logic and binds the tab bar; choosing a tab then arranges the top bar and
 * passes the choice to the pages, so that at most one is active. The shop is an exception and
 * opens elsewhere. A timer renews the marks on the tabs from the user cache, which the pages write
 * to, and the main page gets its updates through this screen.
 */
#include "ui/screens/assault/CAssaultV2Panel.h"

#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/assault/CAssaultV2HistoryPanel.h"
#include "ui/screens/assault/CAssaultV2LeaderboardPanel.h"
#include "ui/screens/assault/CAssaultV2MainPanel.h"
#include "ui/screens/assault/CAssaultV2RewardPanel.h"
#include "ui/screens/assault/CAssaultV2UpgradePanel.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/Market.h"

namespace {

// The marks are first read half a second after entering, then once a second.
constexpr float FirstNotiSeconds = 0.5f, NotiSeconds = 1;

// Each tab shows the currencies listed for it. The default serves the history and the rules; the
// shop does not come here, since ShowTab returns before.
void ArrangeBar(CAssaultV2Panel::ETab tab, const engine::Callback<>& back) {
    using enum CHUDPanel::Part;
    using ETab = CAssaultV2Panel::ETab;
    switch (tab) {
        case ETab::Base: return CHUDPanel::Arrange({Back, Menu, Gold, Diamond, AssaultTicket}, back);
        case ETab::Upgrade: return CHUDPanel::Arrange({Back, Menu, Gold, AGold}, back);
        case ETab::Leaderboard:
        case ETab::Reward: return CHUDPanel::Arrange({Back, Menu, Gold, Diamond, AGold}, back);
        default: return CHUDPanel::Arrange({Back, Menu, AGold}, back);
    }
}

}  // namespace

// Both are defined here, where the page classes are complete, because the header only declares
// them and the unique_ptrs must be able to delete them.
CAssaultV2Panel::CAssaultV2Panel() = default;
CAssaultV2Panel::~CAssaultV2Panel() = default;

void CAssaultV2Panel::OnInit() {
    mMainPanel = std::make_unique<CAssaultV2MainPanel>(Need("TabBase"), *this);
    mUpgradePanel = std::make_unique<CAssaultV2UpgradePanel>(Need("TabUpgrade"), *this);
    // The former history panel is handed to the new one. It is still alive then, as the assignment
    // deletes it only after the new one has been built; at the first call it is null.
    mHistoryPanel = std::make_unique<CAssaultV2HistoryPanel>(
        Need("TabHistory"), Own(&CAssaultV2Panel::RefreshNoti), mHistoryPanel.get());
    mLeaderboardPanel = std::make_unique<CAssaultV2LeaderboardPanel>(Need("TabLeaderboard"), *this);
    mRewardPanel = std::make_unique<CAssaultV2RewardPanel>(Need("TabReward"));
    // The position in this list is cast to ETab, so both must keep the same order. Ladder is the
    // fourth entry and thus stands for ETab::Leaderboard.
    mTabs.Bind(Need("Tabs/BG"),
               {{"Base"}, {"Upgrade"}, {"History"}, {"Ladder"}, {"Reward"}, {"Shop"}, {"Rule"}},
               Own<int>([this](int tab) { ShowTab(static_cast<ETab>(tab)); }));
}

void CAssaultV2Panel::OnEnter() {
    CUxManager::Instance()->PushFlow(this);
    mTimerNoti.SetCountDown(FirstNotiSeconds);
    SetTab(ETab::Base);
}

// The shop takes over the whole screen.
void CAssaultV2Panel::ShowTab(ETab tab) {
    // Returns before the bar and the pages are touched, so the page shown before stays active.
    if (tab == ETab::Shop) return Market::Open("assault");
    ArrangeBar(tab, Own(&CAssaultV2Panel::OnBack));
    ShowPage(tab);
}

// Pages are told even when they stay inactive; the main page uses that to drop a pressed potion.
// The rules have no class and are merely shown or hidden.
void CAssaultV2Panel::ShowPage(ETab tab) {
    mMainPanel->SetActive(tab == ETab::Base);
    mUpgradePanel->SetActive(tab == ETab::Upgrade);
    mHistoryPanel->SetActive(tab == ETab::History);
    mLeaderboardPanel->SetActive(tab == ETab::Leaderboard);
    mRewardPanel->SetActive(tab == ETab::Reward);
    Need("TabRule").Show(tab == ETab::Rule);
}

void CAssaultV2Panel::RefreshNoti() {
    Need("Tabs/BG/History/Noti").Show(CUserCache::GetAssaultV2HistoryNoti());
    Need("Tabs/BG/Ladder/Noti").Show(CUserCache::GetAssaultV2LadderNoti());
    Need("Tabs/BG/Reward/Noti").Show(CUserCache::GetAssaultV2RewardNoti());
}

void CAssaultV2Panel::OnUpdateUx(float seconds) {
    mTimerNoti.Update(seconds);
    if (mTimerNoti.IsJustDone()) {
        // The timer runs once, so it is started anew after each reading.
        mTimerNoti.SetCountDown(NotiSeconds);
        RefreshNoti();
    }
    // On the other tabs the main page's season timer stands still; its OnVisible sets it again on
    // return.
    if (mTabs.Current() == static_cast<int>(ETab::Base)) mMainPanel->OnUpdateUx(seconds);
}

void CAssaultV2Panel::OnExit() {
    Lobby::SaveTutorialCheckPoint("assaultV2", true);
    // The shop has no page here, so this hides them all.
    ShowPage(ETab::Shop);
}
