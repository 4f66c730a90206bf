#pragma once

#include "devserver/game/world/Data.h"

namespace devserver {

class World;

// Milliseconds since 1970 as clients read a date: "2024-05-01T12:00:00Z".
std::string DateText(int64_t milliseconds);

// Whether a moment lies in one of these windows. They are written as "0-3600000", and include both ends.
bool IsWithin(Data windows, int64_t moment);
// Hours as the configurations have them: {"mode": "weekly", "time": ["0-3600000"]}. Their milliseconds count
// from Monday when they are "weekly", from midnight when "daily", and else from 1970.
bool IsOpenNow(const World& world, Data hours);

}  // namespace devserver
