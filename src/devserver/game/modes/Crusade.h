#pragma once

#include "devserver/game/player/Player.h"

// The party's errands. A fight that began within the hours of its errand counts whenever it ends. What the
// team must be like is the client's business.
namespace devserver {

// By "pack" and "level", with the team as "attackChars".
void StartErrand(Player& player, Data arguments);
// Clients report only wins.
void EndErrand(Player& player, Data arguments);

}  // namespace devserver
