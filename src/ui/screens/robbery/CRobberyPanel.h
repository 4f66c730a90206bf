#pragma once

#include "core/ZTimer.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"

class CRobberyHistoryPanel;
class CRobberyMainPanel;

// The screen of the robbery. Each visit begins at the player's own larder.
class CRobberyPanel final : public CUxBase {
public:
    enum class ETab { Main, History, Rule };

    CRobberyPanel();
    ~CRobberyPanel() override;

    void _SetTab(ETab tab) { mTabs.Select(static_cast<int>(tab)); }
    // The mark on the history's tab.
    void RefreshNoti();
    CRobberyMainPanel* MainPanel() const { return mMainPanel.get(); }

private:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnBack() override;
    void OnExit() override;

    void ShowTab(ETab tab);
    void OnHistorySeen();

    UxTabs mTabs;
    std::unique_ptr<CRobberyMainPanel> mMainPanel;
    std::unique_ptr<CRobberyHistoryPanel> mHistoryPanel;
    ZCore::ZTimer mTimerNoti;
};
