#include "engine/drawing/Palette.h"

#include "engine/HexColor.h"

#include <algorithm>

namespace engine::Palette {

namespace {

constexpr ColorWord ColorWords[] = {
    {"gold", Gold},
    {"blue", Blue},
    {"green", Green},
    {"red", Red},
    {"violet", Violet},
    {"cyan", Cyan},
    {"orange", Orange},
    {"white", Text},
    {"muted", Muted},
    {"dark", OnGold},
    {"black", Color::Hex(0x000000)},
};

}  // namespace

Color Readable(Color letters) {
    const auto [least, most] = std::minmax({letters.r, letters.g, letters.b});
    const bool isFullRed = letters.r > 0.75f && letters.g < 0.25f && letters.b < 0.25f;
    const bool isDullGrey = most - least < 0.02f && least > 0.4f && most < 0.6f;
    return isFullRed || isDullGrey ? Lerp(letters, Color::Hex(0xFFFFFF, letters.a), 0.36f) : letters;
}

std::span<const ColorWord> Words() { return ColorWords; }

std::optional<Color> Named(std::string_view word) {
    for (const ColorWord& entry : ColorWords) {
        if (entry.word == word) return entry.color;
    }
    const bool isHex = word.size() == 7 && word.starts_with('#');
    return isHex ? ParseHexColor(word.substr(1)) : std::nullopt;
}

}  // namespace engine::Palette
