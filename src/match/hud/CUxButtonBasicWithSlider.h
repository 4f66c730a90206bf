#pragma once

#include "engine/scene/Bound.h"
#include "ui/framework/buttons/CUxButton.h"

namespace engine {
class Image;
class Slider;
class Tween;
}  // namespace engine
class CCharacter;
class CUxAnimation;
class CUxButtonCharacter;

// A hero's button on the overlay of a battle: his portrait over his health and fury. It pulses while he is
// low, lights up when his ultimate is ready, and turns grey when he falls. Whoever binds it adds the handler
// that casts.
class CUxButtonBasicWithSlider final : public CUxButton {
public:
    // From now on it follows the events of this character, and no longer those of the last.
    void SetButtonEntity(CCharacter* character);
    void OnCharacterHPChange();
    void OnCharacterFuryChange();

    void SetAvatar(engine::Sprite* picture);
    void SetElement(engine::Sprite* picture);
    void SetQuality(int quality);
    void SetGrade(int grade);
    void SetStar(int star);
    // Grey, and deaf to taps.
    void SetBWImage(bool isBW);

protected:
    void Created() override;
    void Enabled() override;

private:
    void BindWidgets();
    void Refresh();
    void Listen();
    void StopListening();
    bool HasLivingCharacter() const;
    void ShowPortrait();

    void OnFuryFull(uint16_t udid);
    void OnFuryNotFull(uint16_t udid);
    void OnCharacterKilled(CCharacter* killer);
    // The ultimate cannot be cast for a while, and can again.
    void OnIntoEndPiece();
    void OnIntoNewPiece();

    void ShowReady(bool isReady);
    void PlayOnPortrait(std::string_view state);
    void SetPulse(bool on);

    engine::Ref<CCharacter> mData;
    engine::Bound<CUxButtonCharacter> mCharacter;
    engine::Bound<CUxAnimation> mAnimation;
    engine::Bound<engine::Image> mAvatar, mFuryFill;
    engine::Bound<> mFXAvatar;
    // The clones are the health that was just lost, and the sweep over a full fury.
    engine::Bound<engine::Slider> HeathClone, Heath, FuryClone, Fury;
    engine::Ref<engine::Tween> ImageIconTween;  // the pulse
    engine::Ref<engine::Tween> mDrain;          // of the fury bar
};
