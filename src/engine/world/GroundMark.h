#pragma once

#include "engine/Math.h"
#include "engine/world/Course.h"
#include "engine/world/WorldShape.h"

#include <string>

namespace engine {

// What lies on the ground below its object: a shadow, a marker, the reach of a skill. It is a drawing, which
// has the inks of the nearest particle system and comes and goes with that one; or else a disc or a ring,
// which has the size and the colour of the system on its object.
class GroundMark : public WorldShape {
public:
    // Seen from above, with a radius of 100 and its object facing right.
    std::string drawing;
    float radius = 20;    // of the drawing, times the object's scale
    bool isRound = true;  // it looks the same whichever way it faces
    float hole = 0;       // the share of a disc that stays clear
    std::string moves;    // of a drawing, in the words of Course

    void PaintShadow(Painter& painter, const Camera& camera) const override;
    void Paint(Painter&, const Camera&) const override {}
    static void Describe(ClassTable<GroundMark>& table);

protected:
    void Enabled() override;
    void LateStep(float seconds) override { mAge += seconds; }

private:
    void PaintDisc(Painter& painter, Vector2 center, float scale, float flatness) const;
    void PaintDrawn(Painter& painter, Vector2 center, float scale, float flatness) const;

    Course mCourse;
    float mAge = 0;
};

}  // namespace engine
