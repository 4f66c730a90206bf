#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"

class CGuildWarHistoryPanel;
class CGuildWarLeaderboardPanel;
class CGuildWarReportPanel;

// The Fort: the war of the player's guild, those of the past, who has won how many stars, and the rules.
class CGuildWarPanel final : public CUxBase {
public:
    // In the order of the buttons.
    enum class ETab { WarReport, History, Leaderboard, Rule };

    CGuildWarPanel();
    ~CGuildWarPanel() override;

    CGuildWarReportPanel& WarReportPanel() const { return *mWarReportPanel; }
    CGuildWarHistoryPanel& HistoryPanel() const { return *mHistoryPanel; }
    CGuildWarLeaderboardPanel& LeaderboardPanel() const { return *mLeaderboardPanel; }

    void SetTab(ETab tab) { mTabs.Select(static_cast<int>(tab)); }
    // Never to another screen of the guild.
    void OnClickBack();

private:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnUpdateUx(float seconds) override;
    bool OnInvisible() override;
    void OnBack() override { OnClickBack(); }

    void ShowTab(int tab);
    void HearOfWar(bool hasBegun);

    std::unique_ptr<CGuildWarReportPanel> mWarReportPanel;
    std::unique_ptr<CGuildWarHistoryPanel> mHistoryPanel;
    std::unique_ptr<CGuildWarLeaderboardPanel> mLeaderboardPanel;
    UxTabs mTabs;
};
