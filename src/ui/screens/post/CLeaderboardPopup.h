#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"

// The Roll of Honour: nine boards, each on a tab. One batch asks for all that were not loaded of late.
class CLeaderboardPopup final : public CUxBase {
public:
    // In the order of the tabs.
    enum class ETab {
        TeamPower,
        AccountLevel,
        Assault,
        CastleDaily,
        CastleTotal,
        BossFight,
        GuildBossFight,
        Guild,
        GuildWar
    };

    // Before it enters: the board that it opens with.
    void SetDefaultTab(ETab tab) { mTab = tab; }

private:
    struct Board;
    static const Board Boards[];

    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override { Close(); }

    const Board& Current() const;
    void _SetTab(int tab);
    void _OnLeaderboardLoad();
    void _OnLeaderboardLoadComplete(const Answer& answer);
    // Of all who are listed; their rows come afterwards.
    void QueryCards();
    void ShowRows();

    ETab mTab = ETab::TeamPower;
    UxTabs mTabs;
    // What the server was asked for, and by which names: those of a day change at midnight.
    std::vector<std::pair<const Board*, std::string>> mRequested;
};
