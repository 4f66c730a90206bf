#pragma once

#include "devserver/game/Data.h"

// A guild is a document that all its members share, in the form that clients read: World::Shared("guild:g3").
// Its members are the players whose notes name it as their "guild".
namespace devserver {

class Player;
class World;

// "g3"; the number of any other text is 0.
std::string GuildId(int64_t guild);
int64_t GuildNumber(std::string_view id);

engine::JsonObject& GuildDocument(World& world, const std::string& id);

// Founds the guilds of the rivals, and puts their members into them.
void SettleGuilds(World& world);

// What the player earns for the own guild; nothing without one.
void AddGuildPoints(Player& player, int points);

}  // namespace devserver
