/*
 * Derives the default part number of a hero from its ID.
 */
#include "presentation/models/CSkinManager.h"

#include "engine/Text.h"

namespace CSkinManager {

namespace {

constexpr int HeroesWithSkins = 30;

std::optional<std::string> DefaultSkin(std::string_view characterID) {
    // The pattern below would give 3011 for this hero.
    if (characterID == "h3") return "3121";
    for (int hero = 1; hero <= HeroesWithSkins; ++hero) {
        // "h12" gives "12011". Whole texts are compared, so "h03" and "h31" give none.
        if (characterID == "h" + engine::ToText(hero)) return engine::ToText(hero) + "011";
    }
    return std::nullopt;
}

}  // namespace

std::optional<std::vector<std::string>> GetDefaultSkins(std::string_view characterID) {
    const std::optional<std::string> skin = DefaultSkin(characterID);
    if (!skin) return std::nullopt;
    return std::vector{*skin};
}

std::optional<std::string> GetStringDefaultSkins(std::string_view characterID) {
    // GetDefaultSkins still answers for these two, with 27011 and 28011.
    if (characterID == "h27" || characterID == "h28") return std::nullopt;
    return DefaultSkin(characterID);
}

}  // namespace CSkinManager
