#pragma once

#include "engine/Math.h"

namespace engine {

// A component that scrolls something. It follows drags as a DragListener.
class ScrollListener {
public:
    virtual ~ScrollListener() = default;

    // The pointer came down on it, or on something below it, and may begin to drag.
    virtual void Touched() = 0;
    // The wheel turned over it; y is upwards.
    virtual void Wheeled(Vector2 steps) = 0;
};

// What the player pulls beyond an end follows ever more slowly.
inline float RubberDelta(float beyond, float view) {
    const float pulled = std::abs(beyond);
    return view <= 0 ? 0 : std::copysign((1 - 1 / (pulled * 0.55f / view + 1)) * view, beyond);
}

}  // namespace engine
