#pragma once

#include "devserver/game/modes/History.h"
#include "devserver/game/player/Player.h"

// The battles of all modes. They are paid for when they begin, because a lost one may never be reported; the
// server believes the outcome that it is told.
namespace devserver {

struct OpenedMatch {
    std::string id;
    int seed;
};

// Notes what the battle is about. A player fights one at a time: an earlier one can no longer be ended.
// Somebody who is attacked stands in the terms as their "target". Nobody hears how it has ended once the
// log-in is over, so whoever has less than an hour of that left is asked for a new one instead.
OpenedMatch OpenMatch(Player& player, std::string_view mode, engine::JsonObject terms,
                      const Player* target = nullptr);

// The same for whoever pays already for the offer of an opponent, with an hour to think it over.
void RequireTimeToFight(const Player& player);

// For a search for an opponent, of which each costs more than the last, until a battle starts or the day
// ends. The record of the mode in the profile counts them: "Rob".
void PayForSearch(Player& player, std::string_view record, std::string_view settings, int error);

// What the client makes of an end that does not count.
struct EndCodes {
    int unknown = 400;       // somebody else's, or too old
    int ofAnEarlierDay = 0;  // 0 when that counts too
};

// Settles it by its terms, once. When the end is told again, only the happenings of the first time are
// repeated.
void CloseMatch(Player& player, std::string_view mode, std::string_view id,
                const std::function<void(Data terms)>& settle, EndCodes codes = {});

// What a history keeps of an attack that was closed: its terms name the "target", the "team" and the
// "defenders", and the client has told how it ended.
PastAttack AttackOf(Player& player, std::string_view mode, Data terms, Data told);

// Whether the player has begun a battle in the last ten minutes that has not ended.
bool IsFighting(const Player& player);
// Whether somebody has attacked this player in a mode in the last five minutes, and still does.
bool IsUnderAttack(const Player& player, std::string_view mode);

// The key of a battle's recording: the one that the client has sent, if it is one of the player's uploads,
// else a new one under which nothing can be watched.
std::string ReplayKey(const Player& player, const std::string& sent = "");
// Keeps a recording, and answers its key. Of each player's, only the last ones stay.
std::string KeepReplay(Database& database, int64_t player, const std::string& content);

}  // namespace devserver
