#pragma once

#include "ui/screens/common/Village.h"
#include "ui/screens/lobby/PowerStrip.h"

#include <bitset>

namespace engine {
class ScrollRect;
}
class CUxScrollView;

// The village: a building for each mode, the strongest players, and the banner of events. Every way back ends
// here. While the player stays, it keeps what is online up to date.
class CMainMenuPanel : public Village {
public:
    // Shows each mode as locked, as just opened, or as open.
    void CheckUnlock();
    // Lets the bar's video button glow when a video is there; with `request` it asks for one.
    void CheckAdsAvailable(bool request);

    // For the tutorial.
    void SetEnableScroll(bool enable);
    void ScrollToBeginList();
    void ScrollToEndList();

protected:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    void OnUncovered() override;

private:
    struct Job;

    // "Campaign"
    engine::Bound<> Building(std::string_view mode) const;
    void ShowStrongestHeroes();
    void OnClickCampaign();
    void OnClickGuildWar();
    void OnClickBoss();
    void _LoadEventInfo();
    void EventLoadComplete(bool) { _LoadEventInfo(); }

    void AdLoadedAction(bool isLoaded);
    void AdRewardedAction(const std::string& type, double amount);
    static void AdRewardedComplete();

    // CMainMenuPanel.Polling.cpp: jobs that come round by the count of frames, one a frame at most.
    void RunNextJob();
    void _LoadGuildWarEndTime();
    void _UpdateLeaderboard() { mPowerStrip.Update(); }
    void _LoadPrefab();
    void _RefreshNoti();
    void _LoadOnlineConfig();
    void _CheckSameAccountLogin();
    void _LoadTournament();

    engine::Bound<engine::ScrollRect> mModeScroll;
    engine::Bound<CUxScrollView> mBoard;
    PowerStrip mPowerStrip;
    int mCountFrame = 0;
    std::bitset<8> mDueJobs;
    bool mIsSameAccountLoginShowed = false;  // during this stay
};
