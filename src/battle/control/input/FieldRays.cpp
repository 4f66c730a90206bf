/*
 * Casts rays against a single battlefield layer, whose number becomes a one-bit mask, and keeps
 * the pointer's place within the borders of the screen.
 */
#include "battle/control/input/FieldRays.h"

#include "engine/device/Input.h"

#include <algorithm>

std::optional<engine::RayHit> CastOnLayer(const engine::Ray& ray, int layer) {
    return engine::CastRay(ray, RayReach, 1u << layer);
}

engine::Vector2 PointerOnScreen() {
    const engine::Vector2 pointer = engine::Input::PointerPosition();
    const engine::Vector2 screen = engine::Input::ScreenSize();
    return {std::clamp(pointer.x, 0.0f, screen.x), std::clamp(pointer.y, 0.0f, screen.y)};
}
