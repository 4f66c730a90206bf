#pragma once

#include "devserver/game/modes/Bouts.h"
#include "devserver/game/modes/Teams.h"

// The Lantern Cup, the arena's tournament. Every player has one of his own, against seven rivals, and it
// moves on when he asks for anything.
namespace devserver {

class World;

constexpr size_t TeamsInCup = 3;

// Its "id", "state", "round", "next" (when the state ends), "players" by their place in the bracket, and
// "matches". Without a state none is on.
engine::JsonObject& CupOf(Player& player);
void AdvanceCup(Player& asker);

// With whom somebody fights the battles of a match: his own choice, or else dealt.
std::vector<Team> TeamsForCup(const Player& player);
void ChooseTeamsForCup(Player& player, const std::vector<Team>& teams);

// The player's own battles are really fought, one a request.
std::optional<Bout> NextCupBattle(Player& player);
void SettleCupBattle(Player& player, const Bout& bout, const BoutResult& result);

}  // namespace devserver
