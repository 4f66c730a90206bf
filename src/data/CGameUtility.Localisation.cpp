/*
 * Puts texts of the current language into strings that carry keys or macros, with
 * CLanguageManager::LoadKey as the common source. ExpandStringMacroWithLoc gives ZTextHelper a
 * function that looks up each name, ConvertLocalizedKeysInString treats a text word by word
 * through LocaliseWord, and ReadSpeech decides about the text as a whole.
 */
#include "data/CGameUtility.Localisation.h"

#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "engine/Text.h"

namespace CGameUtility {

namespace {

constexpr std::string_view Marker = "_loc.";

// Takes the first marker out and reads the key from that place up to "</color>" or the end of the
// word. "<color=red>_loc.soup</color>" has the key "soup", and the tags around it stay.
std::string LocaliseWord(std::string word) {
    const size_t begin = word.find(Marker);
    if (begin == word.npos) return word;
    word.erase(begin, Marker.size());
    size_t end = word.find("</color>", begin);
    // One comma or full stop at the end does not belong to the key: "_loc.soup," becomes "soup,"
    // and its key ends at 4.
    if (end == word.npos) end = word.size() - (word.ends_with(',') || word.ends_with('.') ? 1 : 0);
    // No key follows the marker, as in "_loc.,", which comes back as ",".
    if (end <= begin) return word;
    const std::string key = word.substr(begin, end - begin);
    return engine::Replace(word, key, CLanguageManager::LoadKey(key));
}

}  // namespace

std::string ExpandStringMacroWithLoc(std::string_view input, const std::map<std::string, Value>& macro,
                                     std::string_view prefixLoc) {
    const auto textOf = [&](std::string_view name) -> std::optional<std::string> {
        const auto found = macro.find(std::string(name));
        if (found == macro.end()) return std::nullopt;
        const std::string text = found->second.Text();
        // With the prefix "loc:" a value "loc:soup" is looked up as "soup". Other values go in as
        // they are.
        return text.starts_with(prefixLoc) ? CLanguageManager::LoadKey(text.substr(prefixLoc.size())) : text;
    };
    return ZCore::ZTextHelper::ExpandMacros(input, textOf, 1);
}

std::string ConvertLocalizedKeysInString(std::string_view input) {
    std::string text;
    for (const std::string_view word : engine::Split(input, ' ')) {
        text.append(LocaliseWord(std::string(word))).append(" ");
    }
    return text;
}

std::string ReadSpeech(std::string_view text) {
    // Here the beginning is part of the key, so "_talk_soup" is looked up whole, unlike the
    // "_loc." marker, which is removed first.
    const bool isNeighbours = text.starts_with("_talk_") || text.starts_with("_hall_");
    return isNeighbours ? CLanguageManager::LoadKey(text) : std::string(text);
}

}  // namespace CGameUtility
