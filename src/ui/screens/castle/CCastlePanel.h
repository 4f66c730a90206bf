#pragma once

#include "ui/framework/buttons/UxTabs.h"
#include "ui/screens/common/SearchStop.h"

class CCastleHistoryPanel;
class CCastleMainPanel;

// The castles of the valley, and all about them. Each visit begins with the list of the castles.
class CCastlePanel final : public SearchStop {
public:
    enum class ETab { Main, History, Leaderboard, Reward, Rule };

    CCastlePanel();
    ~CCastlePanel() override;

    void SetTab(ETab tab) { mTabs.Select(static_cast<int>(tab)); }
    // The mark on the history's tab.
    void RefreshNoti();

private:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;

    void ShowTab(ETab tab);
    void ShowRewards();

    UxTabs mTabs;
    std::optional<ETab> mCurTab;  // none until a visit has begun
    std::unique_ptr<CCastleMainPanel> mMainPanel;
    std::unique_ptr<CCastleHistoryPanel> mHistoryPanel;
};
