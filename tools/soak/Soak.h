#pragma once

#include <cstdint>

// What scripts/soak was told. A long run is a test like any other, with all of tests/support at hand.
namespace Soak {

// --seed: the same one repeats a run.
uint32_t Seed();
// Whether the real time of --minutes has passed since the program began.
bool IsTimeUp();

}  // namespace Soak
