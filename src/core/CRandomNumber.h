#pragma once

// The random generator of battles. A battle replays from its seed, so every draw counts: one more, one less
// or two in another order change all that follows.
namespace CRandomNumber {

constexpr int RANDOM_MAX = 999999;

// Without `isRefresh` the present value stays and takes part in what comes.
void SetRandomSeed(int seed, bool isRefresh = true);
void NextRandom();

// 0 to 0.999 in steps of 0.001.
float Value01();
// Both ends included; one step.
int Range(int begin, int end);
// In steps of 0.001: one step for a span of at most 1, else two.
float Range(float begin, float end);

}  // namespace CRandomNumber
