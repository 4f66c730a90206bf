/*
 * Turns six or eight hex digits into a color.
 */
#include "engine/HexColor.h"

#include <charconv>

namespace engine {

std::optional<Color> ParseHexColor(std::string_view digits) {
    uint32_t value = 0;
    const auto read = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    if (read.ec != std::errc() || read.ptr != digits.data() + digits.size()) return std::nullopt;
    if (digits.size() == 6) return Color::Hex(value);
    // "FF800080" splits into FF8000 and the last byte, 128 of 255, an opacity of about 0.5.
    if (digits.size() == 8) return Color::Hex(value >> 8, static_cast<float>(value & 255) / 255);
    return std::nullopt;
}

}  // namespace engine
