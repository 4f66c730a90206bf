#include "engine/drawing/Palette.h"

#include <charconv>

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

std::span<const ColorWord> Words() { return ColorWords; }

std::optional<Color> Named(std::string_view word) {
    for (const ColorWord& entry : ColorWords) {
        if (entry.word == word) return entry.color;
    }
    if (word.size() != 7 || word[0] != '#') return std::nullopt;
    unsigned rgb = 0;
    const auto [end, error] = std::from_chars(word.data() + 1, word.data() + 7, rgb, 16);
    if (error != std::errc() || end != word.data() + 7) return std::nullopt;
    return Color::Hex(rgb);
}

}  // namespace engine::Palette
