#pragma once

#include "devserver/game/Data.h"

namespace devserver {

class Player;
class World;

// How strong the best team of a profile is, roughly: exact powers take the definitions of battle.
int RoughTeamPower(Data profile);

// What somebody has scored on a leaderboard: "hpow", "castle:total". 0 stands for nothing, and is not listed.
void SetScore(World& world, std::string_view board, int64_t member, int score);
int ScoreOf(World& world, std::string_view board, int64_t member);
// A page of the leaderboard as "data", and the asker's own record as "me". Pages count from 0, and one that
// nobody is on is empty.
engine::JsonObject BoardPage(Player& asker, std::string_view board, int page, int pageSize);

}  // namespace devserver
