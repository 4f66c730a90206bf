#pragma once

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Math.h"

namespace engine {

// What the pointer did. Handlers get none when code calls them.
struct PointerEvent {
    Ref<SceneObject> pressed;  // the button's own object
    Ref<SceneObject> under;    // what lies under the pointer now
    Vector2 position;          // on the canvas
    bool dragging = false;
};

// Makes its object answer the pointer. Raised in this order: press, release, click; hold each frame after
// half a second. A drag cancels the click, never the release.
class Button : public Component {
public:
    using PointerHandlers = Event<const PointerEvent*>;

    PointerHandlers onEnter, onExit, onPress, onRelease, onClick, onHold;

    // Three separate switches: whether the pointer meets it, whether it looks grey, whether it answers.
    bool hitTest = true;
    bool gray = false;
    bool interactable = true;

    bool IsPressed() const { return mPressed; }

protected:
    void Disabled() override;

private:
    friend class EventSystem;

    bool mPressed = false;
    bool mEntered = false;
    float mHeldSeconds = 0;
};

}  // namespace engine
