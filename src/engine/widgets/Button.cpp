#include "engine/widgets/Button.h"

#include "engine/scene/ComponentClass.h"

namespace engine {

void Button::Raise(const PointerHandlers& event, const PointerEvent& pointer) const {
    if (interactable) event.Raise(&pointer);
}

void Button::PointerEntered(const PointerEvent& event) {
    mHighlighted = true;
    Raise(onEnter, event);
}

void Button::PointerLeft(const PointerEvent& event) {
    mHighlighted = false;
    Raise(onExit, event);
}

void Button::PointerPressed(const PointerEvent& event) {
    if (!interactable) return;
    mPressed = true;
    mHeldSeconds = 0;
    Raise(onPress, event);
}

void Button::PointerHeld(const PointerEvent& event, float seconds) {
    if (!mPressed || !interactable) return;
    mHeldSeconds += seconds;
    if (mHeldSeconds >= holdDelay) Raise(onHold, event);
}

void Button::PointerReleased(const PointerEvent& event) {
    mPressed = mHighlighted = false;
    Raise(onRelease, event);
}

void Button::PointerClicked(const PointerEvent& event) { Raise(onClick, event); }

void Button::Disabled() { mPressed = mHighlighted = false; }

void Button::Describe(ClassTable<Button>& table) {
    table.Field("HitTest", &Button::hitTest)
        .Field("Gray", &Button::gray)
        .Field("Interactable", &Button::interactable)
        .Field("HoldDelay", &Button::holdDelay);
}

}  // namespace engine
