#pragma once

#include "engine/world/Camera.h"

#include <optional>
#include <vector>

namespace engine {

// The solid part of an object, for rays. It follows the object's place, turn and scale.
class Collider : public Component {
public:
    enum class Shape { Box, Capsule };

    Shape shape = Shape::Box;
    Vector3 center;
    Vector3 size = Vector3::One();  // of a box
    float radius = 0.5f;            // of a capsule, which stands upright
    float height = 2;
    bool followsCrowd = false;  // it is where its figure is drawn

    // Its middle, in the world.
    Vector3 Middle() const;

    static void Describe(ClassTable<Collider>& table);
};

struct RayHit {
    Vector3 point;
    float distance = 0;
    Collider* collider = nullptr;
};

// What a ray meets first on the given layers (one bit each), hidden and disabled colliders left out.
std::optional<RayHit> CastRay(const Ray& ray, float distance, uint32_t layers);
// All that it meets, the nearest first.
std::vector<RayHit> CastRayThrough(const Ray& ray, float distance, uint32_t layers);

}  // namespace engine
