#pragma once

#include "devserver/game/world/Data.h"

// Gems and tablets, which a profile keeps in the lists "Gem" and "Tablet".
namespace devserver {

class Player;
class World;

// Whether the player's box takes so many more. The VIP level sizes it, and what heroes wear does not count.
bool HasRoomFor(const Player& player, std::string_view list, std::ptrdiff_t more = 1);
// The highest row of "GemRare" that a gem of this level has reached.
Data RarityOfGem(World& world, int level);

}  // namespace devserver
