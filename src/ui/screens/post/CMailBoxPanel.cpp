/*
 * Builds the two halves of the mailbox and joins them, so that a board requested on the left is
 * loaded on the right.
 */
#include "ui/screens/post/CMailBoxPanel.h"

#include "ui/framework/CUxManager.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/post/CMailBoxLeftPanel.h"
#include "ui/screens/post/CMailBoxMainPanel.h"

// Both are defined here, where the panels' types are complete, as unique_ptr needs to delete them.
CMailBoxPanel::CMailBoxPanel() = default;
CMailBoxPanel::~CMailBoxPanel() = default;

void CMailBoxPanel::OnInit() {
    mLeftPanel = std::make_unique<CMailBoxLeftPanel>(Need("LeftBar"));
    mMainPanel = std::make_unique<CMailBoxMainPanel>(Need("PanelMail"), *mLeftPanel);
    mLeftPanel->OnRequestChangeBoard.Add(mMainPanel.get(), &CMailBoxMainPanel::_OnMailLoad);
}

void CMailBoxPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Energy, Gold, Diamond});
    // Must come first: it resets the loaded mark, so that the board which the left panel then
    // chooses is fetched and not just filtered.
    mMainPanel->OnEnter();
    mLeftPanel->OnEnter();
}

void CMailBoxPanel::OnBack() { CUxManager::Instance()->GoBack(); }
