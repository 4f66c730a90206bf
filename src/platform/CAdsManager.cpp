/*
 * Loads and shows rewarded videos through the engine's single video object and hands its events to
 * the callbacks that a screen has set. Started hooks up those events; a request then loads at once
 * or after a wait, and showing mutes the game until the closed event gives the sound back.
 */
#include "platform/CAdsManager.h"

#include "core/ZLog.h"
#include "engine/device/RewardedVideo.h"
#include "engine/scene/ComponentSingleton.h"
#include "engine/scene/Routine.h"
#include "presentation/audio/CAudioManager.h"

namespace {

engine::RewardedVideo& Video() { return *engine::RewardedVideo::Instance(); }

engine::AdRequest CreateAdRequest() { return {}; }

// The video has the sound to itself.
void MuteSoundFX(bool mute) {
    CAudioManager* audio = CAudioManager::Instance();
    audio->MuteMusic2D(mute);
    audio->MuteMusic3D(mute);
    audio->MuteAllSFX2D(mute);
    audio->MuteAllSFX3D(mute);
    audio->MuteAllVoice2D(mute);
}

}  // namespace

CAdsManager* CAdsManager::Instance() { return engine::OnlyComponent<CAdsManager>("CAdsManager"); }

void CAdsManager::Started() {
    Video().OnLoaded.Add(this, &CAdsManager::HandleRewardBasedVideoLoaded);
    Video().OnFailedToLoad.Add(this, &CAdsManager::HandleRewardBasedVideoFailedToLoad);
    Video().OnRewarded.Add(this, &CAdsManager::HandleRewardBasedVideoRewarded);
    Video().OnClosed.Add(this, [] { MuteSoundFX(false); });
}

void CAdsManager::RequestRewardBasedVideo(const std::string& adUnit, float waitingSeconds) {
    if (waitingSeconds <= 0) return Video().Load(CreateAdRequest(), adUnit);
    StartRoutine(WaitAndRequest(waitingSeconds, adUnit));
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "Refresh Ads After {0}", waitingSeconds);
}

// Takes the ad unit by value, because the caller's string may be gone when the wait ends.
engine::Routine CAdsManager::WaitAndRequest(float seconds, std::string adUnit) {
    co_await engine::Seconds(seconds);
    Video().Load(CreateAdRequest(), std::move(adUnit));
}

bool CAdsManager::IsRewardBasedVideoLoaded() const { return Video().IsLoaded(); }

void CAdsManager::ShowRewardBasedVideo() {
    if (!IsRewardBasedVideoLoaded()) return;
    // Comes after the loaded check: only the closed event lifts the mute, and without a video none
    // would follow.
    MuteSoundFX(true);
    Video().Show();
}
