#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The parts that the heroes h1 to h30 wear unless told otherwise. None for anybody else.
namespace CSkinManager {

std::optional<std::vector<std::string>> GetDefaultSkins(std::string_view characterID);
// As one text, which h27 and h28 do not have.
std::optional<std::string> GetStringDefaultSkins(std::string_view characterID);

}  // namespace CSkinManager
