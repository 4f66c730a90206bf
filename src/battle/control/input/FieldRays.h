#pragma once

#include "engine/world/Collider.h"

#include <optional>

// What lies under the pointer, or in a camera's view, on the battlefield.

// Further than any field is wide.
constexpr float RayReach = 9999;

// The first thing on one of the BattleLayers that the ray meets.
std::optional<engine::RayHit> CastOnLayer(const engine::Ray& ray, int layer);
// The pointer's place; the edge of the screen while it is beyond that.
engine::Vector2 PointerOnScreen();
