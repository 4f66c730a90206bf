#pragma once

#include "devserver/game/Data.h"

namespace devserver {

class Player;
class World;

// What somebody has scored on a leaderboard: "hpow", "castle:total". Members are players, or on the boards of
// guilds their numbers. 0 stands for nothing, and is not listed.
void SetScore(World& world, std::string_view board, int64_t member, int score);
int ScoreOf(World& world, std::string_view board, int64_t member);
// A page of the leaderboard as "data", and as "me" the asker's own record, or the own guild's. Pages count
// from 0, and one that nobody is on is empty.
engine::JsonObject BoardPage(Player& asker, std::string_view board, int page, int pageSize);

// What a table of prizes has for a rank. Its keys are "Rank|4|10".
Data PrizeOf(Data prizes, int rank);

}  // namespace devserver
