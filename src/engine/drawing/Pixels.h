#pragma once

#include "engine/Math.h"
#include "engine/Numbers.h"

#include <algorithm>
#include <cstdint>

namespace engine {

// Halves always go up, so that what moves keeps its size.
inline int NearestPixel(float place) { return Floor(place + 0.5f); }

// A part of a colour, from 0 to 1, as pixels hold it.
inline uint8_t ColorByte(float part) { return Truncate<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

// A colour as bitmaps hold it, and back.
inline uint32_t Pack(Color color) {
    const auto part = [](float value) { return uint32_t{ColorByte(value)}; };
    return part(color.a) << 24 | part(color.r) << 16 | part(color.g) << 8 | part(color.b);
}
inline Color Unpack(uint32_t pixel) {
    return Color::Hex(pixel & 0xFFFFFF, static_cast<float>(pixel >> 24) / 255);
}

}  // namespace engine
