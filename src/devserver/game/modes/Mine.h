#pragma once

#include "devserver/game/player/Player.h"

// The player's mines: of gold, of potions and of gems. Each fills with time, and is full when it opens. The
// gems are rolled before they are found, because their screen shows them.
namespace devserver {

constexpr int MineCount = 3;

// By its number in requests. Refuses an empty or a closed one, and gems for which there is no room.
void CollectMine(Player& player, int mine);
// Empties all three, and takes the mine as a whole to its next level.
void UpgradeMine(Player& player);

}  // namespace devserver
