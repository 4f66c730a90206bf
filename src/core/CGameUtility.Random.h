#pragma once

#include <span>
#include <vector>

// Draws. Those that begin with Logical belong to battles and come from their seed; the others serve menus and
// effects, and no battle may depend on them.
namespace CGameUtility {

void SetRandomSeed(int seed);
// 0 to 0.999.
float LogicalRandom();
// Both ends included.
int LogicalRandomInRange(int begin, int end);
float LogicalRandomInRange(float begin, float end);
// A chance from 0 to 1; for exactly 0 nothing is drawn.
bool LogicalRandomChance(float threshold);
// A chance in percent; always draws.
bool LogicalRandomChance(int percent);

// 0 to 1.
float Random();
// Up to, but not including, `end`.
int RandomInRange(int begin, int end);
float RandomInRange(float begin, float end);
// None of an empty list.
template <class T>
T RandomInArray(std::span<const T> array) {
    return array.empty() ? T() : array[static_cast<size_t>(RandomInRange(0, static_cast<int>(array.size())))];
}
template <class T>
T RandomInArray(const std::vector<T>& array) {
    return RandomInArray(std::span<const T>(array));
}
std::vector<int> GetShuffledList(std::vector<int> list);

}  // namespace CGameUtility
