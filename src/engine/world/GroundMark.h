#pragma once

#include "engine/Math.h"
#include "engine/world/WorldShape.h"

namespace engine {

// A disc or a ring that lies on the ground below its object: a shadow, a marker, the reach of a skill. With a
// particle system on its object it has the size and the colour that are set for that one.
class GroundMark : public WorldShape {
public:
    Color color;
    float radius = 20;  // times the object's scale
    float hole = 0;     // the share of the radius that stays clear

    void PaintShadow(Painter& painter, const Camera& camera) const override;
    void Paint(Painter&, const Camera&) const override {}
    static void Describe(ClassTable<GroundMark>& table);
};

}  // namespace engine
