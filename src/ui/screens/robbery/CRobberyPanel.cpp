/*
 * Holds the three tabs of the robbery screen and decides which one is visible. OnInit creates the
 * parts and binds the tab bar, whose callback leads to ShowTab; entering selects the main tab. A
 * timer then refreshes the notification mark and the price, while the protection time is refreshed
 * at each update.
 */
#include "ui/screens/robbery/CRobberyPanel.h"

#include "data/CUserCache.Account.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/robbery/CRobberyHistoryPanel.h"
#include "ui/screens/robbery/CRobberyMainPanel.h"

namespace {

constexpr float FirstNotiSeconds = 0.5f, NotiSeconds = 1;

}  // namespace

CRobberyPanel::CRobberyPanel() = default;
CRobberyPanel::~CRobberyPanel() = default;

void CRobberyPanel::OnInit() {
    mMainPanel = std::make_unique<CRobberyMainPanel>(Need("TabRobbery"), *this);
    mHistoryPanel =
        std::make_unique<CRobberyHistoryPanel>(Need("TabHistory"), Own(&CRobberyPanel::OnHistorySeen));
    // The tab index is cast straight to ETab, so this order must match the enum: 0 is Main, 1 is
    // History, 2 is Rule.
    mTabs.Bind(Need("Tabs/BG_Left"), {{"Robbery"}, {"History"}, {"Rule"}},
               Own<int>([this](int tab) { ShowTab(static_cast<ETab>(tab)); }));
}

void CRobberyPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Gold, Diamond, RobberyTicket}, Own(&CRobberyPanel::OnBack));
    mTimerNoti.SetCountDown(FirstNotiSeconds);
    _SetTab(ETab::Main);
}

void CRobberyPanel::ShowTab(ETab tab) {
    mMainPanel->SetActive(tab == ETab::Main);
    mHistoryPanel->SetActive(tab == ETab::History);
    Need("TabRule").Show(tab == ETab::Rule);
}

void CRobberyPanel::RefreshNoti() {
    Need("Tabs/BG_Left/History/Notification").Show(CUserCache::GetRobberyHistoryNoti());
}

void CRobberyPanel::OnHistorySeen() {
    // The mark is refreshed first, then the popup with the losses may open over the tab.
    RefreshNoti();
    mHistoryPanel->ShowLosses();
}

void CRobberyPanel::OnUpdateUx(float seconds) {
    const bool isOnMain = mTabs.Current() == static_cast<int>(ETab::Main);
    mTimerNoti.Update(seconds);
    if (mTimerNoti.IsJustDone()) {
        // The timer is armed again each time it runs out: first after 0.5 seconds, then after 1
        // second each.
        mTimerNoti.SetCountDown(NotiSeconds);
        RefreshNoti();
        // Checked here because the price and the player's gold can change while the tab stays
        // open.
        if (isOnMain) mMainPanel->_RefreshButtonMatching();
    }
    if (isOnMain) mMainPanel->UpdateProtectionExpiration();
}

void CRobberyPanel::OnBack() { CUxManager::Instance()->GoBack(); }

void CRobberyPanel::OnExit() {
    Lobby::HideTutorial();
    // When it is hidden, the history stores up to when the player has seen it.
    mHistoryPanel->SetActive(false);
}
