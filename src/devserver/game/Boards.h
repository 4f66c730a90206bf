#pragma once

#include "devserver/game/Data.h"

namespace devserver {

class Player;

// How strong the best team of a profile is, roughly: exact powers take the definitions of battle.
int RoughTeamPower(Data profile);

// A page of the leaderboard "hpow" or "acclevel" as "data", and the player's own record as "me". Pages count
// from 0. It refuses any other name.
engine::JsonObject BoardPage(const Player& player, std::string_view name, int page, int pageSize);

}  // namespace devserver
