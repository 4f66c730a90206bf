#pragma once

#include <cstdint>
#include <string_view>

namespace devserver {

class World;

// The player who got this token at a log-in. Refuses tokens that are unknown or too old.
int64_t FindPlayer(World& world, std::string_view token);

}  // namespace devserver
