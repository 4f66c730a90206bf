#pragma once

#include "engine/drawing/Palette.h"

#include <array>
#include <string>
#include <string_view>

namespace engine {

// How a drawing comes out: the colours that its letters stand for, and how it lies.
struct Inking {
    // Cloth, trim, hair, skin, element, metal, gold, wood and outline.
    static constexpr std::string_view Letters = "ABHSEMGWK";

    std::array<Color, Letters.size()> inks{Color::Hex(0x4C8FE0), Color::Hex(0xE8564F), Color::Hex(0x7A4A2A),
                                           Color::Hex(0xFFD5B0), Color::Hex(0xFFFFFF), Color::Hex(0xBCC8DA),
                                           Color::Hex(0xF7C243), Color::Hex(0x8A5634), Palette::Pen};
    // What the star stands for in a name such as "face.*".
    std::string variant;
    // Lies over all colours but the outline's, as strongly as it is opaque.
    Color wash{1, 1, 1, 0};
    // Unless it is clear, only the silhouette is drawn, in this colour and a little wider.
    Color rim{0, 0, 0, 0};
    // It is turned clockwise, then squashed to this share of its height, then flipped.
    float degrees = 0;
    float squash = 1;
    bool flipped = false;

    // Throws ParseError for any other letter.
    Color& Ink(char letter);
    Color Ink(char letter) const;
    // Follows one word: "A#3F7FDC", "B=A", "turn30", "flip", or a name of `Art/Inks`, which also becomes the
    // variant. False for any other word.
    bool Take(std::string_view word);
    // All words of a text; throws ParseError for one that it does not know.
    void TakeAll(std::string_view words);
    // Fades all of it into the colour of the distance, the outline too.
    void Haze(Color color, float amount);

    // Adds bytes that no other inking has.
    void AddToKey(std::string& key) const;
};

// "#3F7FDC", or a letter of the inking; each '+' behind it makes it lighter, each '-' darker, and "/.5" half
// clear. Throws ParseError.
Color ReadInk(std::string_view word, const Inking& inking);

}  // namespace engine
