#pragma once

#include <string_view>

// What the names of players and guilds have to be like: the game tells while they are typed, and the server
// insists.
namespace NameRules {

constexpr int Shortest = 4;

// Letters and digits of any script, blanks and "-_[]".
bool HasOnlyAllowedLetters(std::string_view name);

}  // namespace NameRules
