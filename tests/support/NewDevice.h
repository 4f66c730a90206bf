#pragma once

#include <cstdint>

// Nothing of the game runs any more. What it has saved stays.
void EndGame();
// Forgets what the game has saved and logged, and seeds the luck of the next start.
void TakeNewDevice(uint32_t seed);
