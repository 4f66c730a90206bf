#pragma once

#include "engine/Math.h"
#include "engine/world/WorldShape.h"

#include <vector>

namespace engine {

class Material;

// A ribbon through points of the world.
class LineRenderer : public WorldShape {
public:
    std::vector<Vector3> points;
    float startWidth = 4;
    float endWidth = 4;
    Color startColor;
    Color endColor;
    Ref<Material> material;

    void Paint(Painter& painter, const Camera& camera) const override;
    static void Describe(ClassTable<LineRenderer>& table);
};

}  // namespace engine
