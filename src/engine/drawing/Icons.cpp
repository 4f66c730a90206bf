#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/Utf8.h"
#include "engine/device/Files.h"
#include "engine/drawing/Glyphs.h"
#include "engine/drawing/LineImage.h"

#include <string>
#include <unordered_map>

namespace engine {

namespace {

// The icon font's own list, so that names and letters always belong together.
constexpr const char* IconList = "/usr/share/fonts-materialdesignicons-webfont/scss/_variables.scss";

// Weapons and creatures, which the icon font lacks. fonts-symbola draws them.
struct ExtraIcon {
    const char* name;
    char32_t letter;
};
constexpr ExtraIcon ExtraIcons[] = {
    {"skull", 0x1F480},       {"skull-crossbones", 0x2620},
    {"bow", 0x1F3F9},         {"dagger", 0x1F5E1},
    {"swords", 0x2694},       {"hammer", 0x1F528},
    {"pickaxe", 0x26CF},      {"trident", 0x1F531},
    {"alembic", 0x2697},      {"crystal-ball", 0x1F52E},
    {"scroll", 0x1F4DC},      {"amphora", 0x1F3FA},
    {"ring", 0x1F48D},        {"mushroom", 0x1F344},
    {"statue", 0x1F5FF},      {"dragon", 0x1F409},
    {"dragon-head", 0x1F432}, {"wolf", 0x1F43A},
    {"snake", 0x1F40D},       {"spider", 0x1F577},
    {"scorpion", 0x1F982},    {"eagle", 0x1F985},
    {"bat", 0x1F987},         {"deer", 0x1F98C},
    {"lion", 0x1F981},        {"tiger", 0x1F405},
    {"bear", 0x1F43B},        {"boar", 0x1F417},
    {"ram", 0x1F40F},         {"goat", 0x1F410},
    {"horse", 0x1F40E},       {"unicorn", 0x1F984},
    {"fox", 0x1F98A},         {"gorilla", 0x1F98D},
    {"elephant", 0x1F418},    {"rhinoceros", 0x1F98F},
    {"crocodile", 0x1F40A},   {"turtle", 0x1F422},
    {"snail", 0x1F40C},       {"crab", 0x1F980},
    {"octopus", 0x1F419},     {"shark", 0x1F988},
    {"ogre", 0x1F479},        {"goblin", 0x1F47A},
    {"zombie", 0x1F9DF},      {"vampire", 0x1F9DB},
    {"mage", 0x1F9D9},        {"fairy", 0x1F9DA},
    {"elf", 0x1F9DD},         {"genie", 0x1F9DE},
    {"mermaid", 0x1F9DC},
};

struct IconNameHash : std::hash<std::string_view> {
    using is_transparent = void;
};
using IconLetters = std::unordered_map<std::string, std::string, IconNameHash, std::equal_to<>>;

// Its lines are `"name": F002,`.
IconLetters ReadIcons() {
    IconLetters icons;
    const std::string list = ReadFile(IconList).value_or("");
    for (std::string_view line : Split(list, '\n')) {
        line = Trim(line);
        const size_t end = line.find("\": ");
        if (!line.starts_with('"') || end == line.npos) continue;
        const std::string letter(line.substr(end + 3, line.find_last_not_of(',') - end - 2));
        icons.emplace(line.substr(1, end - 1),
                      ToUtf8(static_cast<char32_t>(std::strtoul(letter.c_str(), nullptr, 16))));
    }
    if (icons.empty()) LogError("There are no icons: install fonts-materialdesignicons-webfont.");
    for (const ExtraIcon& extra : ExtraIcons) icons.emplace(extra.name, ToUtf8(extra.letter));
    return icons;
}

}  // namespace

std::string_view IconLetter(std::string_view name) {
    static const IconLetters icons = ReadIcons();
    const auto found = icons.find(name);
    return found == icons.end() ? std::string_view() : found->second;
}

Vector2 IconStart(std::string_view letter) {
    // The icon font's squares reach an eighth below the baseline; the others stand lower and are not as wide.
    const bool own = letter.starts_with('\xEF');
    return {-TextWidth(letter, {.face = Face::Icons, .size = 1}) / 2, own ? -0.375f : -0.27f};
}

bool HasIcon(std::string_view name) { return IsGlyph(name) || !IconLetter(name).empty(); }

}  // namespace engine
