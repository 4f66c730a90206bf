#pragma once

#include "ui/framework/CUxBase.h"

namespace engine {
class Sprite;
}

// Holds the battle until the player goes on or leaves, and has the switches for music and sound. The mode
// stops the time itself.
class CPausePopup final : public CUxBase {
public:
    // For the buttons "Quit", "Play" and "Exit"; each may be none.
    void SetAction(engine::Callback<> quit, engine::Callback<> play, engine::Callback<> close);
    // For a "Play" that does something else than to go on.
    void SetDecorImg(engine::Sprite* sprite);
    void SetPlayText(std::string text) { SetText("//Play/Text", std::move(text)); }

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { OnClickResume(); }

    void OnClickQuit();
    void OnClickResume() { GoOn(mPlay); }
    void OnClickClose() { GoOn(mClose); }
    void OnClickSound();
    void OnClickMusic();
    void GoOn(const engine::Callback<>& action);
    void HidePopup();
    void UpdateSoundButtonDisplay();

    engine::Callback<> mQuit, mPlay, mClose;
};
