#pragma once

#include "engine/Math.h"

namespace engine {

class Material;
class Painter;

// What a material does to a shape while this exists: "_Color" and "_TintColor" tint it, and at a "_Control"
// of 0 a grey shader leaves no colour.
class Shade {
public:
    Shade(Painter& painter, const Material* material);
    ~Shade();
    Shade(const Shade&) = delete;

    Color tint;

private:
    Painter& mPainter;
    bool mGray = false;
};

}  // namespace engine
