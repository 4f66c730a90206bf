#pragma once

#include "devserver/game/Bouts.h"
#include "devserver/game/Teams.h"

// The bouts of the arena, which its history calls "pk".
namespace devserver {

// Who meets those that call a player out: the stored team, as far as it is still there, or the best five.
Team ArenaDefence(const Player& player);

struct Duel {
    Player& attacker;
    Player& defender;
    Team attackers, defenders;
    bool attackerWins;
    std::string replay;
    std::string message;  // of the winner, by its ID
    int64_t time;
};
// Into the histories of both. The defender hears of it.
void BookDuel(const Duel& duel);

std::optional<Bout> NextChallenge(Player& target);
void SettleChallenge(Player& target, const Bout& bout, const BoutResult& result);

}  // namespace devserver
