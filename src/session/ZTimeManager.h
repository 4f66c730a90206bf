#pragma once

#include <cstdint>

// The server's clock, by which the game runs.
namespace ZTimeManager {

// Milliseconds since 1970.
int64_t GetServerTimeNow();
// The server's count of days; 0 before its first answer.
int GetDayNo();

}  // namespace ZTimeManager
