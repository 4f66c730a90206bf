/*
 * Lists the packages of one type at a time as cards on a board. OnInit binds the tabs to _LoadTab,
 * which swaps the board for the rules, opens the market or has ShowPackages fill the board. Each
 * entry starts over at the Daily tab.
 */
#include "ui/screens/crusade/CCrusadePanel.h"

#include "model/crusade/CrusadeRows.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/Market.h"
#include "ui/screens/crusade/CUxCrusadePackage.h"

using Package = std::shared_ptr<const ZCrusadePackageInfo>;

void CCrusadePanel::OnInit() {
    mBoard = Need<CUxScrollView>("Board/Packages");
    mTabs.Bind(Need("Tabs/Tabs"), {{"Daily"}, {"Event"}, {"Shop"}, {"Rule"}},
               Own<int>([this](int tab) { _LoadTab(static_cast<ETab>(tab)); }));
}

void CCrusadePanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, MGold, CrusadeTicket}, Own(&CCrusadePanel::OnBack));
    Lobby::SaveTutorialCheckPoint("crusade", /*isFlushRightNow=*/true);
    mTabs.Select(static_cast<int>(ETab::Daily));
}

void CCrusadePanel::_LoadTab(ETab tab) {
    Need("TabRule").Show(tab == ETab::Rule);
    Need("Board").Show(tab != ETab::Rule);
    switch (tab) {
        case ETab::Daily: return ShowPackages("daily");
        case ETab::Event: return ShowPackages("event");
        // The board is shown but not filled again, so it keeps the cards of the tab before.
        case ETab::Shop: return Market::Open("challenge");
        case ETab::Rule: return;
    }
}

void CCrusadePanel::ShowPackages(std::string_view type) {
    std::vector<Package> packages;
    for (const auto& package : CDataManager::Instance()->ListCrusadePackageInfo()) {
        if (package->Type == type) packages.push_back(package);
    }
    // Earliest begin first: an open package began in the past and so precedes one that is awaited,
    // while one without hours has the largest value and comes last. Equal begins keep the order of
    // the table.
    std::ranges::stable_sort(packages, {},
                             [](const Package& one) { return CUxCrusadePackage::BeginOf(*one); });
    mBoard->Fill<CUxCrusadePackage>(
        this, std::move(packages),
        [](CUxCrusadePackage& card, const Package& package) { card.SetInfo(package); });
}
