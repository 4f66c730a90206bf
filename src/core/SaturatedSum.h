#pragma once

#include "engine/Numbers.h"

#include <cstdint>

// Stays within the range of an int, whatever a table or a server says.
constexpr int SaturatedSum(int amount, int more) { return engine::Saturate<int>(int64_t{amount} + more); }
