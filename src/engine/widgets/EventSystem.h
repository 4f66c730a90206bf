#pragma once

#include "engine/Math.h"

#include <functional>

namespace engine {

class SceneObject;

// Turns what the pointer does into calls of the components that it meets: what is drawn last is met first.
//
// A press belongs to the nearest object that listens, from the one under the pointer upwards; a drag to the
// nearest one that can be dragged. So lists scroll when a button in them is pulled: the button is then
// released without a click.
class EventSystem {
public:
    // The topmost object that the pointer would meet there, or none.
    static SceneObject* HitTest(Vector2 place);
    static bool IsPointerOverInterface();
    // Who would hear a tap on the middle of an object: something on it, itself, or what it belongs to. None
    // where something else covers it.
    static SceneObject* WhoHearsTapOn(const SceneObject& object);

    // Asked before each press, and again before its click: whether the object that listens may hear it. Lists
    // scroll in any case.
    static void SetGuard(std::function<bool(const SceneObject& listener)> hears);

    // How far the pointer moves, in canvas units, before a press becomes a drag.
    static float DragThreshold();
    static void SetDragThreshold(float distance);

private:
    friend class Frame;
    static void Run(float seconds);
    static void Reset();
};

}  // namespace engine
