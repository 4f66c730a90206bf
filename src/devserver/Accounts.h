#pragma once

#include <cstdint>
#include <string_view>

class Database;

// The player who got this token when he logged in. Refuses tokens that are unknown or too old.
int64_t FindPlayer(Database& database, std::string_view token);
