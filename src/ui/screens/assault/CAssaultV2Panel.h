/*
 * Declares the assault screen, which owns one part for each page with logic and selects among them
 * by an ETab that is also the index in the tab bar. The parts are built in OnInit and stay until
 * the screen goes or OnInit replaces them.
 */
#pragma once

#include "core/ZTimer.h"
#include "ui/framework/buttons/UxTabs.h"
#include "ui/screens/common/SearchStop.h"

class CAssaultV2HistoryPanel;
class CAssaultV2LeaderboardPanel;
class CAssaultV2MainPanel;
class CAssaultV2RewardPanel;
class CAssaultV2UpgradePanel;

// The screen of the assault. Each visit begins with the player's own bases.
class CAssaultV2Panel final : public SearchStop {
public:
    // The values serve as tab indexes, so a change of order must be made in OnInit's list, too.
    enum class ETab { Base, Upgrade, History, Leaderboard, Reward, Shop, Rule };

    CAssaultV2Panel();
    ~CAssaultV2Panel() override;

    void SetTab(ETab tab) { mTabs.Select(static_cast<int>(tab)); }
    // The marks on the tabs.
    void RefreshNoti();
    // Null until OnInit has run; the screen keeps ownership.
    CAssaultV2MainPanel* MainPanel() const { return mMainPanel.get(); }

private:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;

    void ShowTab(ETab tab);
    void ShowPage(ETab tab);

    UxTabs mTabs;
    std::unique_ptr<CAssaultV2MainPanel> mMainPanel;
    std::unique_ptr<CAssaultV2UpgradePanel> mUpgradePanel;
    std::unique_ptr<CAssaultV2HistoryPanel> mHistoryPanel;
    std::unique_ptr<CAssaultV2LeaderboardPanel> mLeaderboardPanel;
    std::unique_ptr<CAssaultV2RewardPanel> mRewardPanel;
    ZCore::ZTimer mTimerNoti;
};
