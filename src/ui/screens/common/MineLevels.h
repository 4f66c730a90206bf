#pragma once

struct CMineLevelData;

// The levels of the mine as a whole.
namespace MineLevels {

// The one after the player's; none at the deepest.
const CMineLevelData* Next();
// Whether the player has the stars and the gold for it.
bool IsAbleToUpgrade();

}  // namespace MineLevels
