#pragma once

#include "engine/Math.h"
#include "engine/world/WorldShape.h"

#include <string>

namespace engine {

// What lies on the ground below its object: a shadow, a marker, the reach of a skill. It is a disc or a ring,
// which has the size and the colour of a particle system on its object; or a drawing, which has the inks of
// the nearest system and comes and goes with that one.
class GroundMark : public WorldShape {
public:
    Color color;
    float radius = 20;  // times the object's scale
    float hole = 0;     // the share of the radius that stays clear
    // Seen from above, with a radius of 100 and its object facing right.
    std::string drawing;
    bool isRound = true;  // it looks the same whichever way it faces

    void PaintShadow(Painter& painter, const Camera& camera) const override;
    void Paint(Painter&, const Camera&) const override {}
    static void Describe(ClassTable<GroundMark>& table);

private:
    void PaintDisc(Painter& painter, Vector2 center, float scale, float flatness) const;
    void PaintDrawn(Painter& painter, Vector2 center, float scale, float flatness) const;
};

}  // namespace engine
