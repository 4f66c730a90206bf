#pragma once

#include "engine/Math.h"

// Places and directions on the battlefield, which is level.

// The point of the ground below or above this one.
inline engine::Vector3 OnGround(engine::Vector3 point) { return {point.x, 0, point.z}; }

// To the right; by a negative angle to the left.
inline engine::Vector3 Turned(engine::Vector3 direction, float degrees) {
    return engine::Quaternion::FromAxis(engine::Vector3::Up(), degrees) * direction;
}

// So far to the right of the line from one point to another.
inline engine::Vector3 Sideways(engine::Vector3 from, engine::Vector3 to, float distance) {
    const engine::Vector3 ahead = engine::Normalized(to - from) * distance;
    return {ahead.z, ahead.y, -ahead.x};
}
