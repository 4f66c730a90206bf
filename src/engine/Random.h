#pragma once

#include <cstdint>
#include <vector>

// For everything that is not replayed; battles have a generator of their own.
namespace engine {

// An integer from `begin` up to, but not including, `end`; `begin` when there is none.
int Random(int begin, int end);
// A number from `begin` to `end`.
float Random(float begin, float end);
// The same numbers follow the same seed, on this thread. Otherwise each run has its own.
void SeedRandom(uint32_t seed);
// Bytes that nobody can guess, for tickets and keys.
std::vector<uint8_t> SecretBytes(int count);

}  // namespace engine
