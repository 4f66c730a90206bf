#pragma once

#include "engine/Json.h"
#include "support/Profile.h"

#include <string_view>

class Dice;

constexpr int HighestLevel = 30, MostStars = 7;

// A player anywhere on the road from that level on, with any heroes and goods, poor or rich.
Profile RandomProfile(Dice& dice, int leastLevel = 1);
// Gives a hero or pet any stars, grade, skills and gem abilities, and any level up to that of the account.
void RaiseAtRandom(engine::JsonObject& character, std::string_view id, int accountLevel, Dice& dice);
void RaiseAtRandom(devserver::Player& account, std::string_view characterID, Dice& dice);
