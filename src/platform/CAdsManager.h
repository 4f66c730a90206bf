#pragma once

#include "engine/Callback.h"
#include "engine/scene/Component.h"

// The one gate to the advertiser's videos. What a video pays is the business of the screens.
class CAdsManager : public engine::Component {
public:
    static void Init() { Instance(); }
    static CAdsManager* Instance();

    void RequestRewardBasedVideo(const std::string& adUnit, float waitingSeconds);
    bool IsRewardBasedVideoLoaded() const;
    // Does nothing without a loaded video. The game is silent until the player has left it.
    void ShowRewardBasedVideo();

    // Hears whether a video could be loaded.
    void SetAdLoadedAction(const engine::Callback<bool>& action) { adLoadedAction = action.Weak(); }
    // Hears that one was watched to its end: the kind of reward and its amount.
    void SetAdRewardedAction(const engine::Callback<const std::string&, double>& action) {
        adRewardedAction = action.Weak();
    }

protected:
    void Started() override;

private:
    engine::Routine WaitAndRequest(float seconds, std::string adUnit);
    void HandleRewardBasedVideoLoaded() { adLoadedAction(true); }
    void HandleRewardBasedVideoFailedToLoad(const std::string&) { adLoadedAction(false); }
    void HandleRewardBasedVideoRewarded(const std::string& type, double amount) {
        adRewardedAction(type, amount);
    }

    engine::Callback<bool> adLoadedAction;
    engine::Callback<const std::string&, double> adRewardedAction;
};
