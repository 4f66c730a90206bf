/*
 * Small components that sit beside a button and react with it: one raises an audio event on a
 * press, one plays animator states, and the rest switch between two looks. The two that hear the
 * pointer share ButtonCompanion, so the button decides whether they listen. Each Describe ties
 * field names to members.
 */
#include "ui/framework/buttons/ButtonParts.h"

#include "engine/drawing/Sprite.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "presentation/audio/CAudioManager.h"

bool ButtonCompanion::Listens() const {
    // The button is looked up at each call, so its present state counts and nothing has to be kept
    // in step.
    const auto* button = Owner()->Get<engine::Button>();
    return !button || button->Listens();
}

void CUxButtonSound::PointerPressed(const engine::PointerEvent&) {
    // Without an existing audio manager the press stays silent; none is created here.
    if (CAudioManager* audio = CAudioManager::Existing())
        audio->InvokeAudioEvent(CLICK_AUDIO_EVENT, OnClickSFX);
}

void CUxButtonSound::Describe(engine::ClassTable<CUxButtonSound>& table) {
    table.Field("OnClickSFX", &CUxButtonSound::OnClickSFX);
}

// GetOrAdd keeps a sound that is already there. CUxButton::Created asks for the same one, so an
// object with both ends up with one sound, whichever is created first.
void CUxAnimation::Created() { Owner()->GetOrAdd<CUxButtonSound>(); }

void CUxAnimation::Play(const std::string& state) {
    if (!state.empty()) engine::May<engine::Animator>(Owner(), "")->Play(state);
}

void CUxAnimation::Describe(engine::ClassTable<CUxAnimation>& table) {
    table.Field("OnClickAnimation", &CUxAnimation::OnClickAnimation)
        .Field("OnPressAnimation", &CUxAnimation::OnPressAnimation)
        .Field("OnReleaseAnimation", &CUxAnimation::OnReleaseAnimation)
        .Field("OnEnterAnimation", &CUxAnimation::OnEnterAnimation)
        .Field("OnExitAnimation", &CUxAnimation::OnExitAnimation);
}

void CSwitchButton::SetActiveSwitch(bool value) {
    // The two get opposite values, so a call never asks for both at once.
    On.Show(value);
    Off.Show(!value);
}

void CSwitchButton::Describe(engine::ClassTable<CSwitchButton>& table) {
    table.Field("On", &CSwitchButton::On)
        .Field("Off", &CSwitchButton::Off)
        .Field("Index", &CSwitchButton::Index);
}

void CUxButtonSpriteActive::Describe(engine::ClassTable<CUxButtonSpriteActive>& table) {
    table.Field("ActiveSprite", &CUxButtonSpriteActive::ActiveSprite);
}

void CUxButtonSpriteSwitcher::SetActive(bool value) {
    engine::May<engine::Image>(Owner(), "")->SetSprite((value ? ActiveSprite : NormalSprite).Get());
}

void CUxButtonSpriteSwitcher::Describe(engine::ClassTable<CUxButtonSpriteSwitcher>& table) {
    table.Field("NormalSprite", &CUxButtonSpriteSwitcher::NormalSprite)
        .Field("ActiveSprite", &CUxButtonSpriteSwitcher::ActiveSprite);
}
