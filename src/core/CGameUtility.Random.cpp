/*
 * Forwards two families of draws. The Logical ones go to the seeded battle generator, the others
 * to the engine's own, and GetShuffledList draws from the latter.
 */
#include "core/CGameUtility.Random.h"

#include "core/CRandomNumber.h"
#include "engine/Random.h"

namespace CGameUtility {

void SetRandomSeed(int seed) { CRandomNumber::SetRandomSeed(seed); }
float LogicalRandom() { return CRandomNumber::Value01(); }
int LogicalRandomInRange(int begin, int end) { return CRandomNumber::Range(begin, end); }
float LogicalRandomInRange(float begin, float end) { return CRandomNumber::Range(begin, end); }
// Zero is tested first: Value01 can return exactly 0, which `<=` would accept, and a draw spent
// here would shift the battle's later ones.
bool LogicalRandomChance(float threshold) { return threshold != 0 && CRandomNumber::Value01() <= threshold; }
bool LogicalRandomChance(int percent) { return CRandomNumber::Range(1, 100) <= percent; }

float Random() { return engine::Random(0.0f, 1.0f); }
int RandomInRange(int begin, int end) { return engine::Random(begin, end); }
float RandomInRange(float begin, float end) { return engine::Random(begin, end); }

std::vector<int> GetShuffledList(std::vector<int> list) {
    for (size_t i = 0; i < list.size(); ++i) {
        // RandomInRange leaves out its end, so size() is a valid bound.
        std::swap(list[static_cast<size_t>(RandomInRange(0, static_cast<int>(list.size())))], list[0]);
    }
    return list;
}

}  // namespace CGameUtility
