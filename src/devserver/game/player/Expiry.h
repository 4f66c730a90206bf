#pragma once

#include <string_view>

namespace devserver {

class Player;

// Some things last only for a while, by the "ExpireTime" of their row. Another one of them makes all fresh
// again.
void NoteExpiry(Player& player, std::string_view item);
bool HasExpired(const Player& player, std::string_view item);
// A picture or frame is worn for as long as the things that it needs last.
void TakeOffExpired(Player& player);

}  // namespace devserver
