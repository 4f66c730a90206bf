#include "engine/drawing/Grading.h"

#include "engine/Numbers.h"
#include "engine/drawing/Bitmap.h"

#include <algorithm>

namespace engine {

Grading Grading::Of(Color light, float vividness) {
    constexpr Vector3 Brightness{0.3f, 0.59f, 0.11f};
    const Grading plain;
    const std::array lights{light.r, light.g, light.b};
    Grading grading;
    for (size_t i = 0; i < lights.size(); ++i)
        grading.mix[i] = Lerp(Brightness, plain.mix[i], vividness) * lights[i];
    return grading;
}

Grading Grading::After(const Grading& other) const {
    Grading both;
    for (size_t i = 0; i < mix.size(); ++i)
        both.mix[i] = other.mix[0] * mix[i].x + other.mix[1] * mix[i].y + other.mix[2] * mix[i].z;
    return both;
}

Color Grading::operator()(Color color) const {
    const Vector3 light{color.r, color.g, color.b};
    const auto mixed = [&](size_t i) { return std::clamp(Dot(mix[i], light), 0.0f, 1.0f); };
    return {mixed(0), mixed(1), mixed(2), color.a};
}

void Grading::Apply(Bitmap& bitmap) const {
    constexpr int One = 256, Half = One / 2;
    std::array<std::array<int, 3>, 3> shares;
    for (size_t i = 0; i < mix.size(); ++i)
        shares[i] = {Truncate(mix[i].x * One), Truncate(mix[i].y * One), Truncate(mix[i].z * One)};
    for (uint32_t& pixel : bitmap.pixels) {
        const int red = pixel >> 16 & 255, green = pixel >> 8 & 255, blue = pixel & 255;
        const auto mixed = [&](const std::array<int, 3>& share) {
            const int sum = red * share[0] + green * share[1] + blue * share[2] + Half;
            return static_cast<uint32_t>(std::clamp(sum / One, 0, 255));
        };
        pixel = (pixel & 0xFF000000) | mixed(shares[0]) << 16 | mixed(shares[1]) << 8 | mixed(shares[2]);
    }
}

}  // namespace engine
