/*
 * Finds the letter of an icon font by the icon's name. The first lookup reads the font's style
 * list into a map, and later ones only search it.
 */
#include "engine/Files.h"
#include "engine/Fonts.h"
#include "engine/Log.h"
#include "engine/Text.h"

#include <algorithm>
#include <string>
#include <unordered_map>

namespace engine {

namespace {

// The icon font's own list, so that names and letters always belong together.
constexpr const char* IconList = "/usr/share/fonts-materialdesignicons-webfont/scss/_variables.scss";

// Lets the map be searched with a string_view without building a std::string.
struct IconNameHash : std::hash<std::string_view> {
    using is_transparent = void;
};
using IconLetters = std::unordered_map<std::string, std::string, IconNameHash, std::equal_to<>>;

// Writes three or four bytes, so the letter must be 0x800 or higher. F002 becomes EF 80 82.
std::string Utf8(unsigned letter) {
    if (letter < 0x10000) {
        return {static_cast<char>(0xE0 | letter >> 12), static_cast<char>(0x80 | (letter >> 6 & 63)),
                static_cast<char>(0x80 | (letter & 63))};
    }
    return {static_cast<char>(0xF0 | letter >> 18), static_cast<char>(0x80 | (letter >> 12 & 63)),
            static_cast<char>(0x80 | (letter >> 6 & 63)), static_cast<char>(0x80 | (letter & 63))};
}

// Its lines are `"name": F002,`.
IconLetters ReadIcons() {
    IconLetters icons;
    const std::string list = ReadFile(IconList).value_or("");
    for (std::string_view line : Split(list, '\n')) {
        line = Trim(line);
        const size_t end = line.find("\": ");
        if (!line.starts_with('"') || end == line.npos) continue;
        // For "ab": F002, the closing quote is at 3 and the last digit at 9, so four characters
        // are taken from 6.
        const std::string letter(line.substr(end + 3, line.find_last_not_of(",") - end - 2));
        icons.emplace(line.substr(1, end - 1),
                      Utf8(static_cast<unsigned>(std::strtoul(letter.c_str(), nullptr, 16))));
    }
    if (icons.empty()) LogError("There are no icons: install fonts-materialdesignicons-webfont.");
    return icons;
}

}  // namespace

std::string_view IconLetter(std::string_view name) {
    // Read once and not changed afterwards, so the returned views stay valid; an unknown name
    // gives an empty view.
    static const IconLetters icons = ReadIcons();
    const auto found = icons.find(name);
    return found == icons.end() ? std::string_view() : found->second;
}

bool HasIcon(std::string_view name) { return !IconLetter(name).empty(); }

}  // namespace engine
