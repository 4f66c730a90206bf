#pragma once

#include "engine/Math.h"
#include "engine/Object.h"

#include <optional>

namespace engine {
class SceneObject;
}

// The part of the field that the player sees: characters find their targets and their places only inside it.
class FightingZone {
public:
    // A row of the gameplay configuration. The corners lie around the middle of the screen, at their own
    // height.
    struct Boundary {
        engine::Vector3 lowerLeft, upperRight;
        engine::Vector3 turn;  // in degrees
    };
    // The first row for the shape of the screen or for "any", or none.
    static std::optional<Boundary> GetBehaviourBoundary();

    // Lays the zone around the ground that the camera looks at, or else around the field, and gives it to
    // everybody who lives. Without a field or a row, all keep the zone that they had.
    void UpdateBehaviourBoundary(const engine::SceneObject* field);

    // The corners; none until the first zone is laid.
    engine::Ref<engine::SceneObject> LeftBot, RightTop;
};
