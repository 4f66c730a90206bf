#pragma once

#include "engine/Json.h"

// The files below "Configs/", from a content package or the game's own. They are JSON with comments.
namespace ConfigFile {

// None for a text that is no JSON.
engine::SharedJson Parse(std::string_view text);
// None, and no line in the log, when the file is missing or no JSON.
engine::SharedJson Read(std::string_view path);
// The IDs that an index lists; none without one.
std::vector<std::string> ReadIndex(std::string_view path);
// The text of a file that the store cannot do without. A missing one is an error of that `loader`.
std::optional<std::string> NeedText(std::string_view path, std::string_view loader);

}  // namespace ConfigFile
