#pragma once

#include "engine/Math.h"
#include "engine/world/Course.h"
#include "engine/world/WorldShape.h"

#include <string>

namespace engine {

class Animator;

// A drawing that stands upright where its object is: the star of a hit, a comet, a bubble. It has the inks of
// the nearest particle system at or above it, and comes and goes with that one.
class Emblem : public WorldShape {
public:
    std::string drawing;
    float size = 1;
    float growsFrom = 1;       // the share of its size that it begins with
    float spin = 0;            // degrees a second, clockwise
    bool pointsAhead = false;  // what is right in the drawing points where it flies
    bool mirrored = false;     // it faces left where its object does
    std::string moves;         // in the words of Course
    // The state of the animator above it in which alone it is seen. Its moves then go by shares of that
    // state.
    std::string during;

    void Paint(Painter& painter, const Camera& camera) const override;
    static void Describe(ClassTable<Emblem>& table);

protected:
    void Enabled() override;
    void LateStep(float seconds) override;

private:
    Course mCourse;
    Ref<Animator> mAnimator;
    float mAge = 0;  // negative while it waits for its state
    Vector3 mLastPlace;
    Vector3 mHeading;  // zero until it has moved
};

}  // namespace engine
