#pragma once

#include "engine/widgets/Button.h"

#include <any>

namespace engine {
class Sprite;
}

// The game's button: every `button`, `primary`, `tab`, `close`, `prev` and `next` of a template is one, and
// anything else becomes one with ".CUxButton". It clicks when it is pressed.
class CUxButton : public engine::Button {
public:
    using UIButtonEvent = PointerHandlers;

    UIButtonEvent& OnButtonClick() { return onClick; }
    UIButtonEvent& OnButtonPress() { return onPress; }
    UIButtonEvent& OnButtonRelease() { return onRelease; }
    UIButtonEvent& OnButtonEnter() { return onEnter; }
    UIButtonEvent& OnButtonExit() { return onExit; }
    // Each frame, from half a second after the press.
    UIButtonEvent& OnButtonHold() { return onHold; }

    // Off, taps pass through it.
    virtual void SetEnable(bool enable) { hitTest = enable; }
    bool IsEnable() const { return hitTest; }
    // Only the look: taps still work.
    void SetGray(bool isGray) { gray = isGray; }
    bool IsGray() const { return gray; }
    // Off, it takes taps and raises nothing.
    void SetInteractable(bool enable) { interactable = enable; }
    // Both: a button that cannot be used at present.
    void SetUsable(bool usable);
    void SetActive(bool active);
    // Nothing without an image on its object.
    void SetImage(engine::Sprite* picture);

    // Free for the screen.
    void SetCustomData(std::any data) { mCustomData = std::move(data); }
    const std::any& GetCustomData() const { return mCustomData; }

protected:
    void Created() override;

private:
    std::any mCustomData;
};

// A button whose picture changes; the base of the portraits.
class CUxButtonBasic : public CUxButton {
public:
    engine::Ref<engine::SceneObject> DisableState;  // what the template shows for the disabled look

    void ChangeButtonImage(engine::Sprite* picture) { SetImage(picture); }

    static void Describe(engine::ClassTable<CUxButtonBasic>& table);
};
