/*
 * Runs the pause menu: effects are paused on entering, and each button has its handler. Play, Exit
 * and the back action go through GoOn, which calls the stored action, resumes the effects and
 * closes. Quit calls its action and closes without resuming them. The two switches flip a stored
 * mute flag and are redrawn from it.
 */
#include "match/hud/CPausePopup.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "presentation/audio/CAudioManager.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

// Shows exactly one of the two pictures, so they cannot contradict each other.
void ShowSwitch(engine::SceneObject* button, bool isMuted) {
    engine::Need(button, "//Enable").Show(!isMuted);
    engine::Need(button, "//Disable").Show(isMuted);
}

}  // namespace

void CPausePopup::SetAction(engine::Callback<> quit, engine::Callback<> play, engine::Callback<> close) {
    mQuit = std::move(quit);
    mPlay = std::move(play);
    mClose = std::move(close);
}

void CPausePopup::SetDecorImg(engine::Sprite* sprite) {
    Need<engine::Image>("//Play//Decor")->SetSprite(sprite);
}

void CPausePopup::OnInit() {
    // The default text; a later SetPlayText replaces it.
    SetPlayText(CLanguageManager::LoadKey("_battle_resume"));
    OnTap("//Quit", &CPausePopup::OnClickQuit);
    OnTap("//Play", &CPausePopup::OnClickResume);
    OnTap("//Exit", &CPausePopup::OnClickClose);
    OnTap("//SoundFx_Button", &CPausePopup::OnClickSound);
    OnTap("//Music_Button", &CPausePopup::OnClickMusic);
}

void CPausePopup::OnEnter() {
    CAudioManager::Instance()->PauseAllSFX2D();
    CAudioManager::Instance()->PauseAllSFX3D();
    UpdateSoundButtonDisplay();
}

void CPausePopup::OnClickQuit() {
    mQuit();
    HidePopup();
}

void CPausePopup::GoOn(const engine::Callback<>& action) {
    action();
    CAudioManager::Instance()->ResumeAllSFX2D();
    CAudioManager::Instance()->ResumeAllSFX3D();
    HidePopup();
}

// Every button that closes the popup ends here. CPlayPanel::OnClickQuit lowers the music for the
// pause, and this brings it back to full volume.
void CPausePopup::HidePopup() {
    CAudioManager::Instance()->SetVolumeMusic2D(1);
    Close();
}

void CPausePopup::OnClickSound() {
    // Turns 0 into 1 and 1 into 0; 1 means muted.
    CUserCache::SetMuteSound((CUserCache::GetMuteSound() + 1) % 2);
    UpdateSoundButtonDisplay();
}

void CPausePopup::OnClickMusic() {
    CUserCache::SetMuteMusic((CUserCache::GetMuteMusic() + 1) % 2);
    UpdateSoundButtonDisplay();
}

void CPausePopup::UpdateSoundButtonDisplay() {
    ShowSwitch(Need("//Music_Button"), CUserCache::GetMuteMusic() == 1);
    ShowSwitch(Need("//SoundFx_Button"), CUserCache::GetMuteSound() == 1);
}
