#pragma once

#include "devserver/game/world/Data.h"

namespace devserver {

class Player;
class World;

// What anybody may know of a player without reading the profile, in the form that clients read: "GameData"
// has the name, the level and the picture. Empty when there is no such player.
engine::JsonObject CardOf(World& world, int64_t player);
// Keeps it, with all else by which players are looked up: the name, the guild, the level and the power.
void WriteCard(World& world, int64_t player, Data profile);
// For players from an older file.
void WriteMissingCards(World& world);

// Who has this name, or one that looks like it; 0 for nobody.
int64_t PlayerNamed(World& world, const std::string& name);

}  // namespace devserver
