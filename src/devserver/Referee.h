#pragma once

#include "devserver/game/modes/Bouts.h"

#include <chrono>
#include <optional>

namespace devserver {

class World;

// Has a program of its own fight the battle as players fight, and keeps the recording. None when two are
// under way already, or when it takes too long: then a die decides. Threads may ask at the same time, outside
// their turns.
std::optional<BoutResult> FightOut(World& world, const Bout& bout,
                                   std::chrono::seconds patience = std::chrono::seconds(10));

}  // namespace devserver
