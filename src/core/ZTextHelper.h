#pragma once

#include "core/Value.h"

#include <functional>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace ZCore::ZTextHelper {

inline bool Contains(std::string_view text, std::string_view word) { return text.find(word) != text.npos; }

// What is left of a time: "27:03:00"; the short form, "05:09", only below an hour.
std::string FormatDisplayTime(int64_t milliseconds, bool isAutoShort = true);

// The text of a name, or none when the name is unknown.
using MacroText = std::function<std::optional<std::string>(std::string_view name)>;
// Replaces every {name} by its text, or by "[missing]". After each one it begins again at the character
// `restart`, so what was inserted is expanded as well. Texts come from players: the expansion ends when it
// goes on and on or makes the text too long.
std::string ExpandMacros(std::string_view input, const MacroText& textOf, size_t restart = 0);
std::string ExpandStringMacro(std::string_view input, const std::map<std::string, Value>& macro);

// At most so many 16-bit units, "..." included.
std::string FormatMaxLength(std::string_view input, int maxLength);
// "type:id"; anything else is an id without a type, and the answer is false.
bool SplitCredential(std::string_view input, std::string& creType, std::string& id);

std::string JoinString(std::span<const std::string> data, char seperator);
std::string JoinString(std::span<const int> data, char seperator);
// The place of a text in a sorted list, or -1.
int Binarysearch(std::span<const std::string> data, std::string_view searchElement);

}  // namespace ZCore::ZTextHelper
