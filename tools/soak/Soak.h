#pragma once

#include <cstdint>
#include <functional>

// What scripts/soak was told. A long run is a test like any other, with all of tests/support at hand.
namespace Soak {

// --seed: the same one repeats a run.
uint32_t Seed();
// Whether the real time of --minutes has passed since the program began.
bool IsTimeUp();
// Plays one seed after the other, each on a new device, until the time is up and `isEnough`. What a seed
// finds, it also finds alone.
void ForEachSeed(const std::function<void(uint32_t seed)>& play, const std::function<bool()>& isEnough);

}  // namespace Soak
