#pragma once

#include <boost/json.hpp>

#include <span>
#include <string_view>

// Rivals attack a player while nobody looks on. Somebody fights that battle all the same, because it can be
// watched afterwards.
namespace devserver {

class Player;
struct PastAttack;

struct Bout {
    std::string mode;  // as its history is named
    int seed;
    boost::json::object attacker, defender;  // with the teams that fight, see ProfileOfTeam
};

struct BoutResult {
    bool attackerWins;
    std::string replay;
};

// How rivals attack in a mode.
struct Attack {
    // The battle that is due at this player's, if one is.
    std::optional<Bout> (*next)(Player& target);
    // Counts its outcome against what the player has now.
    void (*settle)(Player& target, const Bout& bout, const BoutResult& result);
};

std::span<const Attack> RivalsAttacks();

// How often rivals attack in a mode, and how strong they are by turns: in percent of the player's best five.
struct Rhythm {
    std::string_view mode;
    std::string_view unlock;  // the row that opens the mode
    int64_t pause;
    int strong, weak;
};
// Who attacks next, if it is time for that. Nobody comes before the end of a truce.
Player* DueAttacker(Player& target, const Rhythm& rhythm, int64_t truceEnd = 0);
// That battle has been fought.
void CountAttack(Player& target, const Rhythm& rhythm);

// The same where the team that the rival has stored meets the player's: both lie in a record of their
// profiles, "Arena" or "Rob".
std::optional<Bout> NextDuel(Player& target, const Rhythm& rhythm, std::string_view record,
                             int64_t truceEnd = 0);
PastAttack CountDuel(Player& target, const Rhythm& rhythm, std::string_view record, const Bout& bout,
                     const BoutResult& result);

// Fights one of the battles that are due. It comes last in a request, because the player's client may already
// have spent what an attack can take. Without a referee the powers and a die decide.
void FightRivals(Player& target, std::span<const Attack> attacks = RivalsAttacks());

}  // namespace devserver
