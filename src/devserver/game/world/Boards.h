#pragma once

#include "devserver/game/world/Data.h"

namespace devserver {

class Player;
class World;

// What somebody has scored on a leaderboard: "hpow", "castle:total". Members are players, or on the boards of
// guilds their numbers. 0 stands for nothing, and is not listed.
void SetScore(World& world, std::string_view board, int64_t member, int score);
int ScoreOf(World& world, std::string_view board, int64_t member);
// Its place there, from 1; 0 for somebody who has not scored.
int RankOf(World& world, std::string_view board, int64_t member);
// A page of the leaderboard as "data", and as "me" the asker's own record, or the own guild's. Pages count
// from 0, and one that nobody is on is empty.
engine::JsonObject BoardPage(Player& asker, std::string_view board, int page, int pageSize);
// The player's own record, with so many before and behind it; nobody while the player has not scored.
engine::JsonArray BoardAround(Player& player, std::string_view board, int reach);

// Tables pay by rank: the key "Rank|4|10" holds the prize of the ranks 4 to 10.
bool HoldsRank(std::string_view key, int rank);
Data PrizeOfRank(Data row, int rank);

}  // namespace devserver
