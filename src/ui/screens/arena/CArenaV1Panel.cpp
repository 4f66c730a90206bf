#include "ui/screens/arena/CArenaV1Panel.h"

#include "data/CUserCache.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/arena/CArenaV1SinglePanel.h"
#include "ui/screens/lobby/CHUDPanel.h"

CArenaV1Panel::CArenaV1Panel() = default;
CArenaV1Panel::~CArenaV1Panel() = default;

void CArenaV1Panel::OnInit() {
    mSinglePanel = std::make_unique<CArenaV1SinglePanel>(Need("TabSingle"));
    mTabs.Bind(ParentPanel, {{"Tabs//Single", "TabSingle"}, {"Tabs//Rule", "TabRule"}},
               Own<int>(&CArenaV1Panel::ShowTab));
}

void CArenaV1Panel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Gold, Diamond, PkTicket});
    mTabs.Select(static_cast<int>(EPanel::Single));
}

void CArenaV1Panel::ShowTab(int tab) {
    if (tab != static_cast<int>(EPanel::Single)) return;
    CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_Defense);
    mSinglePanel->Refresh();
}
