#pragma once

#include "engine/Math.h"

#include <optional>
#include <span>
#include <string_view>

// The colours of the interface.
namespace engine::Palette {

constexpr Color Text = Color::Hex(0xF6F1E4);
constexpr Color Muted = Color::Hex(0xD2BCA6);
constexpr Color OnGold = Color::Hex(0x2B1C04);
// The outline of all that is drawn, and letters on parchment.
constexpr Color Pen = Color::Hex(0x2A1C2E);
constexpr Color Ink = Color::Hex(0x4A2A22);
// On the upper end of what is lit.
constexpr Color Sunlight = Color::Hex(0xFFF8E0);
constexpr Color Gold = Color::Hex(0xF2B84B);
constexpr Color Blue = Color::Hex(0x4C8FE0);
constexpr Color Green = Color::Hex(0x56BE76);
constexpr Color Red = Color::Hex(0xDF5A50);
// Of a price on a golden or grey button, where a brighter one could hardly be read.
constexpr Color DarkRed = Color::Hex(0xB30000);
constexpr Color Violet = Color::Hex(0xA67CF0);
constexpr Color Cyan = Color::Hex(0x56C7E6);
constexpr Color Orange = Color::Hex(0xEE8A3C);

// Letters in full red or dull grey are too dark to read on wood; these are lighter. Other colours stay.
Color Readable(Color letters);

struct ColorWord {
    std::string_view word;
    Color color;
};
// The colour words of the templates.
std::span<const ColorWord> Words();
// One of them ("gold", "muted") or "#F2B84B"; none for any other word.
std::optional<Color> Named(std::string_view word);

}  // namespace engine::Palette
