#pragma once

#include "core/Value.h"

#include <map>
#include <string>
#include <string_view>

// Texts that a server wrote with places for names, values and language keys. Main thread only.
namespace CGameUtility {

// Replaces "{name}" by its value, also inside of values; by "[missing]" when there is none. A value that
// begins with the prefix is the language key behind it.
std::string ExpandStringMacroWithLoc(std::string_view input, const std::map<std::string, Value>& macro,
                                     std::string_view prefixLoc);
// Replaces the language key that follows "_loc." within a word by its text. A blank follows every word.
std::string ConvertLocalizedKeysInString(std::string_view input);
// What somebody says, or pins up. The neighbours do it by language keys ("_talk_soup", "_hall_bell"); what
// players type stays as it is, even if it happens to be a key.
std::string ReadSpeech(std::string_view text);

}  // namespace CGameUtility
