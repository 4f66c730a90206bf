#pragma once

#include "devserver/game/modes/Teams.h"
#include "devserver/game/world/Data.h"

// The guild's boss, whom everybody hurts as much as possible. Each day has a board of players, on which only
// the best fight counts, and one of guilds, who score what their members do.
namespace devserver {

class Guild;
class Player;
class World;

// The one package of bosses that there is.
constexpr int BossPack = 1;
// "b2": whose hour it is by the tables. Empty while he naps.
std::string BossAwake(World& world);

bool IsRegistered(const Guild& guild);
// The guild pays for the rest of the day.
void Register(Guild& guild);

// The result of a fight, as far as such a team can have come.
void ScoreBoss(Player& player, const Team& team, int score);
// Those who stand around the player on today's board, for "bosslb".
void TellBossRank(Player& player);

// A new day: yesterday's ranks are paid by mail, and the rivals fight first. Days on which nobody came are
// skipped.
void PassBossDay(Player& asker);

}  // namespace devserver
