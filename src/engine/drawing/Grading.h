#pragma once

#include "engine/Math.h"

#include <array>

namespace engine {

struct Bitmap;

// A table of colours: what red, green and blue become, each as a mix of the three.
struct Grading {
    std::array<Vector3, 3> mix{Vector3{1, 0, 0}, Vector3{0, 1, 0}, Vector3{0, 0, 1}};

    // In the light of a colour, and with this share of their vividness.
    static Grading Of(Color light, float vividness);
    static Grading Gray() { return Of({}, 0); }

    // This one after the other.
    Grading After(const Grading& other) const;
    Color operator()(Color color) const;
    void Apply(Bitmap& bitmap) const;

    bool operator==(const Grading&) const = default;
};

}  // namespace engine
