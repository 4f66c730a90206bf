#pragma once

#include "engine/Event.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Pointer.h"

namespace engine {

// Makes its object answer the pointer. Raised in this order: press, release, click; hold each frame after
// half a second. A drag cancels the click, never the release.
class Button : public Component, public PointerListener {
public:
    using PointerHandlers = Event<const PointerEvent*>;

    PointerHandlers onEnter, onExit, onPress, onRelease, onClick, onHold;

    // Three separate switches: whether the pointer meets it, whether it looks grey, whether it answers.
    bool hitTest = true;
    bool gray = false;
    bool interactable = true;
    float holdDelay = 0.5f;

    bool IsPressed() const { return mPressed; }
    // From the pointer's coming to its leaving or letting go.
    bool IsHighlighted() const { return mHighlighted; }

    bool Listens() const override { return hitTest && IsActiveNow(); }
    void PointerEntered(const PointerEvent& event) override;
    void PointerLeft(const PointerEvent& event) override;
    void PointerPressed(const PointerEvent& event) override;
    void PointerHeld(const PointerEvent& event, float seconds) override;
    void PointerReleased(const PointerEvent& event) override;
    void PointerClicked(const PointerEvent& event) override;

    static void Describe(ClassTable<Button>& table);

protected:
    void Disabled() override;

private:
    void Raise(const PointerHandlers& event, const PointerEvent& pointer) const;

    bool mPressed = false;
    bool mHighlighted = false;
    float mHeldSeconds = 0;
};

}  // namespace engine
