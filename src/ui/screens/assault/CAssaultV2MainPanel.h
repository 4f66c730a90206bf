#pragma once

#include "core/ZTimer.h"
#include "ui/framework/UxView.h"

struct AssaultPotion;
class CAssaultV2Panel;
class TicketBlock;
class ZAssaultV2;

// The first tab of the assault: the player's league, his bases and potions, and the search for an opponent.
// It also notices that a season has ended, or that somebody has beaten him.
class CAssaultV2MainPanel final : public UxPart {
public:
    CAssaultV2MainPanel(engine::SceneObject* root, CAssaultV2Panel& screen);
    ~CAssaultV2MainPanel() override;

    void SetActive(bool active);
    void OnUpdateUx(float seconds);
    // The next showing asks the server how the season stands.
    void ForceInit() { mIsForceInit = true; }
    // Looks for an opponent, unless a ticket is blocked or the season is about to end.
    void OnClickStartRank();

private:
    // What is shown.
    void _Refresh();
    void RefreshLeague();
    void RefreshBases();
    void RefreshTower();
    void RefreshPotion(const AssaultPotion& potion);
    void _RefreshButtonMatching();
    void OnClickBase(int base);
    void OnClickItem(const AssaultPotion& potion);
    void OnPressItem(const AssaultPotion* potion);
    void ShowInfo(const AssaultPotion& potion) const;

    // CAssaultV2MainPanel.Season.cpp
    void OnVisible();
    void CheckSeason();
    bool _CheckLeagueEnd() const;
    void _OnAssaultV2Init();
    void Announce();
    bool _ShowLeagueEnd();
    void _ShowBeaten();
    void _OnAssaultV2RankMatching();
    void ShowEnemy(const Answer& answer);
    void RefuseMatching(const Answer& answer);

    CAssaultV2Panel& mParentPanel;
    std::unique_ptr<TicketBlock> mBlock;
    engine::Color mColorAvailable;
    const AssaultPotion* mSelectedItem = nullptr;  // whose description is shown while it is pressed
    ZCore::ZTimer mTimerEndLeague;
    bool mIsUnlockMatching = false;  // the server is being asked how the season stands
    bool mIsForceInit = false;
};
