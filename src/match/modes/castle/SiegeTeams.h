#pragma once

#include <vector>

class CCharacter;

// Of the three teams of each side, the battle knows only the two that face each other.
namespace SiegeTeams {

// Those of a round, from 0, take the field in place of the last ones.
void FaceOff(size_t round);
// Nobody stands there.
void Dismiss();
// Both sides.
std::vector<CCharacter*> OnField();

}  // namespace SiegeTeams
