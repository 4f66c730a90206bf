#include "engine/world/Collider.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "engine/world/Crowd.h"

#include <algorithm>

namespace engine {

namespace {

// Where a ray enters the shape, in multiples of its direction; none when it misses or begins inside.
std::optional<float> EnterBox(Vector3 origin, Vector3 direction, Vector3 half) {
    float enter = 0, leave = std::numeric_limits<float>::infinity();
    const float from[] = {origin.x, origin.y, origin.z};
    const float along[] = {direction.x, direction.y, direction.z};
    const float reach[] = {half.x, half.y, half.z};
    for (int i = 0; i < 3; ++i) {
        if (along[i] == 0) {
            if (std::abs(from[i]) > reach[i]) return std::nullopt;
            continue;
        }
        const float lowerFace = (-reach[i] - from[i]) / along[i];
        const float upperFace = (reach[i] - from[i]) / along[i];
        enter = std::max(enter, std::min(lowerFace, upperFace));
        leave = std::min(leave, std::max(lowerFace, upperFace));
    }
    return enter > 0 && enter <= leave ? std::optional(enter) : std::nullopt;
}

// The same for a ball around (0, 0, 0).
std::optional<float> EnterBall(Vector3 origin, Vector3 direction, float radius) {
    const float square = Dot(direction, direction), outwards = Dot(origin, direction);
    const float discriminant = outwards * outwards - square * (Dot(origin, origin) - radius * radius);
    if (square < 1e-12f || discriminant < 0) return std::nullopt;
    const float enter = (-outwards - std::sqrt(discriminant)) / square;
    return enter > 0 ? std::optional(enter) : std::nullopt;
}

// A capsule is an upright tube, which is a ball when heights are left out, and half a ball at each end.
std::optional<float> EnterCapsule(Vector3 origin, Vector3 direction, float radius, float height) {
    const float half = std::max(height / 2 - radius, 0.0f);
    std::optional<float> first;
    const auto consider = [&](std::optional<float> enter, auto&& isOnCapsule) {
        if (enter && isOnCapsule(origin.y + direction.y * *enter) && (!first || *enter < *first))
            first = enter;
    };
    consider(EnterBall({origin.x, 0, origin.z}, {direction.x, 0, direction.z}, radius),
             [&](float y) { return std::abs(y) <= half; });
    for (const float end : {-half, half}) {
        consider(EnterBall(origin - Vector3{0, end, 0}, direction, radius),
                 [&](float y) { return end < 0 ? y <= -half : y >= half; });
    }
    return first;
}

Vector3 ShiftOf(const Collider& collider) {
    return collider.followsCrowd ? Crowd::ShiftAt(collider.Owner()->Position()).value_or(Vector3())
                                 : Vector3();
}

std::optional<float> Enter(const Collider& collider, const Ray& ray) {
    const SceneObject& object = *collider.Owner();
    // In the object's own frame, where the ray's length tells the scale by itself.
    const Vector3 start = ray.origin - ShiftOf(collider);
    const Vector3 origin = object.ToLocal(start) - collider.center;
    const Vector3 direction = object.ToLocal(start + ray.direction) - collider.center - origin;
    return collider.shape == Collider::Shape::Box
               ? EnterBox(origin, direction, collider.size / 2)
               : EnterCapsule(origin, direction, collider.radius, collider.height);
}

void CollectHits(std::span<SceneObject* const> objects, const Ray& ray, float distance, uint32_t layers,
                 std::vector<RayHit>& hits) {
    for (const SceneObject* object : objects) {
        if (!object->IsActive()) continue;
        if (layers >> object->Layer() & 1) {
            for (const auto& component : object->Components()) {
                auto* collider = dynamic_cast<Collider*>(component.get());
                if (!collider || !collider->IsActiveNow()) continue;
                const std::optional<float> hit = Enter(*collider, ray);
                if (hit && *hit <= distance)
                    hits.push_back({ray.origin + ray.direction * *hit, *hit, collider});
            }
        }
        CollectHits(object->Children(), ray, distance, layers, hits);
    }
}

}  // namespace

Vector3 Collider::Middle() const { return Owner()->ToWorld(center) + ShiftOf(*this); }

void Collider::Describe(ClassTable<Collider>& table) {
    table.Field("Center", &Collider::center).Field("Size", &Collider::size);
}

std::vector<RayHit> CastRayThrough(const Ray& ray, float distance, uint32_t layers) {
    std::vector<RayHit> hits;
    CollectHits(Scene::Roots(), ray, distance, layers, hits);
    std::stable_sort(hits.begin(), hits.end(),
                     [](const RayHit& a, const RayHit& b) { return a.distance < b.distance; });
    return hits;
}

std::optional<RayHit> CastRay(const Ray& ray, float distance, uint32_t layers) {
    const std::vector<RayHit> hits = CastRayThrough(ray, distance, layers);
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}

}  // namespace engine
