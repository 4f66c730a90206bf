#pragma once

#include "engine/scene/Bound.h"
#include "engine/widgets/Pointer.h"

#include <string>

// Components that templates put beside a button.

namespace engine {
class Sprite;
}

// Hears the pointer whenever the button on its object does; without a button, always.
class ButtonCompanion : public engine::Component, public engine::PointerListener {
public:
    bool Listens() const override;
};

// The sound of a press. Every CUxButton has one; a template names it to choose another sound.
class CUxButtonSound : public ButtonCompanion {
public:
    static constexpr char CLICK_AUDIO_EVENT[] = "SfxClick";

    std::string OnClickSFX = "sfx_button_click";

    void PointerPressed(const engine::PointerEvent&) override;

    static void Describe(engine::ClassTable<CUxButtonSound>& table);
};

// Plays states of its object's animator when the pointer does something; an empty name plays none.
class CUxAnimation : public ButtonCompanion {
public:
    std::string OnClickAnimation, OnPressAnimation, OnReleaseAnimation, OnEnterAnimation, OnExitAnimation;

    void PointerClicked(const engine::PointerEvent&) override { Play(OnClickAnimation); }
    void PointerPressed(const engine::PointerEvent&) override { Play(OnPressAnimation); }
    void PointerReleased(const engine::PointerEvent&) override { Play(OnReleaseAnimation); }
    void PointerEntered(const engine::PointerEvent&) override { Play(OnEnterAnimation); }
    void PointerLeft(const engine::PointerEvent&) override { Play(OnExitAnimation); }

    static void Describe(engine::ClassTable<CUxAnimation>& table);

protected:
    void Created() override;

private:
    void Play(const std::string& state);
};

// Shows one of two objects.
class CSwitchButton : public engine::Component {
public:
    engine::Bound<> On, Off;
    int Index = 0;

    void SetActiveSwitch(bool value);

    static void Describe(engine::ClassTable<CSwitchButton>& table);
};

// The mark of a current tab.
class CUxButtonSpriteActive : public engine::Component {
public:
    engine::Bound<> ActiveSprite;

    void SetActive(bool value) { ActiveSprite.Show(value); }

    static void Describe(engine::ClassTable<CUxButtonSpriteActive>& table);
};

// Gives the image of its object one of two pictures.
class CUxButtonSpriteSwitcher : public engine::Component {
public:
    engine::Ref<engine::Sprite> NormalSprite, ActiveSprite;

    void SetActive(bool value);

    static void Describe(engine::ClassTable<CUxButtonSpriteSwitcher>& table);
};
