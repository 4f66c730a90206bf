#pragma once

#include <optional>
#include <sstream>
#include <string>
#include <string_view>

// Configuration texts, from content packages or the game itself.
namespace CGameUtility {

// False, and an empty text, when there is none.
bool LoadResourceAsText(std::string_view resourcePath, std::string& data);
std::optional<std::istringstream> LoadResourceAsStream(std::string_view path);

}  // namespace CGameUtility
