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
    // A ray has a white core and fades towards its edges.
    bool isRay = false;
    // How far it crackles from side to side.
    float zigzag = 0;
    // What streams along it in place of a ribbon, and becomes as large as that would be wide. Of several,
    // with a bar between them, the first lies below: all outlines below all bodies make one cloud of many
    // puffs.
    std::string drawing;

    void Paint(Painter& painter, const Camera& camera) const override;
    Vector3 ShownPlace() const override;
    static void Describe(ClassTable<LineRenderer>& table);

private:
    std::vector<Vector3> Course() const;
    void PaintStream(Painter& painter, const Camera& camera, std::string_view shapes, Vector3 from,
                     Vector3 to) const;
};

}  // namespace engine
