#pragma once

#include "devserver/game/world/Data.h"

namespace devserver {

class Player;
class World;

// The village's events. EVENT_CONFIG is their calendar, the same for every week: there "{week}" stands for
// the week's number, so that all of them begin anew on Monday, and "{monday}" for its first day.

// The calendar as clients read it in this week.
engine::Json EventsOfTheWeek(World& world);
// What the player has of an event's task, in "ListEvTask", "ListEvPromo" or "ListEvBank"; none when it is not
// of this week.
engine::JsonObject* FindEventTask(Player& player, std::string_view list, std::string_view id);

// On Monday the new tasks take the place of the last week's.
void UpdateEvents(Player& player);
// Moves on the chores and races that go by this action.
void CountForEvents(Player& player, std::string_view action, int times);
// False when it is no chore of this week.
bool ClaimChore(Player& player, std::string_view id);
// The rivals run along every day. On Monday the ranks are paid by mail.
void RunRaces(Player& asker);

}  // namespace devserver
