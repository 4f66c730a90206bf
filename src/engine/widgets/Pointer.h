#pragma once

#include "engine/Math.h"
#include "engine/Object.h"

namespace engine {

class SceneObject;

// What the pointer did. Handlers get none when code calls them.
struct PointerEvent {
    Ref<SceneObject> pressed;  // the button's own object
    Ref<SceneObject> under;    // what would answer under the pointer now
    Vector2 position;          // on the canvas
    bool dragging = false;
};

// A component that hears what the pointer does to its object, or to something below it that does not listen
// itself.
class PointerListener {
public:
    virtual ~PointerListener() = default;

    // While it does not, the pointer belongs to whoever listens above it.
    virtual bool Listens() const { return true; }
    virtual void PointerEntered(const PointerEvent&) {}
    virtual void PointerLeft(const PointerEvent&) {}
    virtual void PointerPressed(const PointerEvent&) {}
    // In each frame between press and release.
    virtual void PointerHeld(const PointerEvent&, float /*seconds*/) {}
    virtual void PointerReleased(const PointerEvent&) {}
    // Released where it was pressed, and not dragged meanwhile.
    virtual void PointerClicked(const PointerEvent&) {}
};

// A component that follows the pointer while its object, or something below it, is dragged.
class DragListener {
public:
    virtual ~DragListener() = default;

    virtual bool CanBeDragged() const { return true; }
    virtual void DragBegan(const PointerEvent&) {}
    virtual void Dragged(const PointerEvent&) {}
    virtual void DragEnded(const PointerEvent&) {}
};

}  // namespace engine
