#pragma once

#include <string>
#include <string_view>

// Single characters of a text.
namespace engine {

struct Utf8Character {
    // A question mark in a diamond.
    static constexpr char32_t Damaged = 0xFFFD;

    char32_t code = Damaged;
    size_t bytes = 1;

    bool IsDamaged() const { return code == Damaged && bytes == 1; }
};

// Of a text that is not empty. A damaged byte counts as one character.
Utf8Character FirstCharacter(std::string_view text);
std::string ToUtf8(char32_t code);

}  // namespace engine
