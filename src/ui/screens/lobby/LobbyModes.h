#pragma once

#include <span>
#include <string_view>

namespace Lobby {

// A building of the village that opens with the account's level.
struct Mode {
    std::string_view name;
    std::string_view unlockID;
    std::string_view panel;
    bool (*hasNews)();  // for its badge
};

std::span<const Mode> Modes();
// 99 when the table does not name it.
int RequiredLevel(const Mode& mode);
// The player has the level for it.
bool IsOpen(const Mode& mode);
// Of the war that the player's guild is fighting; 0 without one.
int GuildWarSecondsLeft();

}  // namespace Lobby
