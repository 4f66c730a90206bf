#pragma once

#include <cstdint>

// The lengths of time in which the server and the tables count.
namespace Milliseconds {

constexpr int64_t Second = 1000, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

}
