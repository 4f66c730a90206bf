#pragma once

#include "devserver/game/Player.h"

// The battles of all modes. They are paid for when they begin, because a lost one may never be reported; the
// server believes the outcome that it is told.
namespace devserver {

struct OpenedMatch {
    std::string id;
    int seed;
};

// Notes what the battle is about. A player fights one at a time: an earlier one can no longer be ended.
OpenedMatch OpenMatch(Player& player, std::string_view mode, const engine::JsonObject& terms);

// Settles it by its terms, once. When the end is told again, only the happenings of the first time are
// repeated. Refuses a match that is somebody else's, or too old.
void CloseMatch(Player& player, std::string_view mode, std::string_view id,
                const std::function<void(Data terms)>& settle);

}  // namespace devserver
