#pragma once

#include "support/Profile.h"

#include <string_view>

class Dice;

constexpr int HighestLevel = 30, MostStars = 7;

// A player anywhere on the road, with any heroes and goods, poor or rich.
Profile RandomProfile(Dice& dice);
// Gives a hero or pet of the account any level, stars, grade, skills and gem abilities.
void RaiseAtRandom(devserver::Player& account, std::string_view characterID, Dice& dice);
