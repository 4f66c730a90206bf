#pragma once

#include "engine/Numbers.h"

#include <algorithm>
#include <cstdint>

namespace engine {

// Halves always go up, so that what moves keeps its size.
inline int NearestPixel(float place) { return Floor(place + 0.5f); }

// A part of a colour, from 0 to 1, as pixels hold it.
inline uint8_t ColorByte(float part) { return Truncate<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

}  // namespace engine
