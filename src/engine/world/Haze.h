#pragma once

#include "engine/world/WorldShape.h"

namespace engine {

// Hot air above its place: what lies behind it trembles. It comes and goes with the nearest particle system
// at or above it.
class Haze : public WorldShape {
public:
    float width = 160;
    float height = 120;
    float strength = 8;  // how far it moves things, on the canvas

    void Paint(Painter& painter, const Camera& camera) const override;
    static void Describe(ClassTable<Haze>& table);
};

}  // namespace engine
