#pragma once

#include "devserver/game/world/Data.h"

#include <span>

// Who fights, and how strong they are: a team's power is the sum of its members' (Power.h).
namespace devserver {

class Player;
class World;

using Team = std::vector<std::string>;

int TeamPower(World& world, Data profile, std::span<const std::string> team);
// Of the best five.
int TeamPower(World& world, Data profile);

// The three strongest heroes and the two strongest pets, who defend wherever no defence is set.
Team BestFive(const Player& player);
// The team that a profile has stored for a mode, "Arena" or "Rob".
Team TeamIn(std::string_view mode, Data profile);
// Who defends in it: that team, as far as it is still there, or the best five.
Team DefenceIn(std::string_view mode, const Player& player);
// The tankers stand in front.
void LineUp(World& world, Team& team);
// So many teams, dealt like cards with the strongest first: the heroes from the first team on, the pets from
// the last one back.
std::vector<Team> DealTeams(const Player& player, size_t teams);

// What others may know of a player in whose battle only these fight: for "me" and "target" of a match, and
// for the rows of a history.
engine::JsonObject ProfileOfTeam(const Player& player, const Team& team);

}  // namespace devserver
