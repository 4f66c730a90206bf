#pragma once

#include "devserver/game/modes/Teams.h"

#include <boost/json.hpp>

// The battles that a player can look back on in each mode, and the badges that tell of news there. A mode is
// named by its badge: "pk", "rob", "as2h", "castle_notice".
namespace devserver {

class Player;

enum class Cause { Himself, Others };

// The newest first, and no more than 20. What others have caused lights the badge.
void AddHistory(Player& player, std::string_view mode, engine::JsonObject row, Cause cause);
// The rows as they are stored, to be changed.
engine::JsonArray& HistoryOf(Player& player, std::string_view mode);
// For the player who asks to see it: puts the badge out.
engine::JsonArray ShowHistory(Player& player, std::string_view mode);

// A battle in which the team of one player has attacked that of another.
struct PastAttack {
    std::string_view mode;
    Player& attacker;
    Player& defender;
    Team attackers, defenders;
    bool attackerWins;
    std::string replay;
    int64_t time;
    engine::JsonObject more;  // that the mode tells of it
};
// Writes it into the histories of both players. The defender hears of it, by "pk_end" or "rob_end".
void BookAttack(const PastAttack& attack);

// A badge is told with the next answer and at every log-in, until it is 0 again.
void SetBadge(Player& player, std::string_view badge, int value);

}  // namespace devserver
