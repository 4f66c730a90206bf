#pragma once

#include "engine/drawing/Painter.h"

#include <cstdint>
#include <string_view>
#include <vector>

// Letters and icons as pixels. Only the painter needs this; for measures see Painter.h.
namespace engine {

// One line of text: how much of each pixel it covers.
struct LineImage {
    int width = 0;
    int height = 0;
    int left = 0;      // from the start of the line to the first column; negative when a letter reaches out
    int baseline = 0;  // the first row below the baseline
    std::vector<uint8_t> cover;
};

// `pixels` is the size of the letters, `spacing` what is added between two of them.
LineImage DrawLine(std::string_view text, Face face, float pixels, float spacing = 0);
// The text that is an icon's one letter in the icon face; "" when there is no such icon.
std::string_view IconLetter(std::string_view name);
// From the middle of an icon that is 1 high to the start of its letter's baseline, y up.
Vector2 IconStart(std::string_view letter);

}  // namespace engine
