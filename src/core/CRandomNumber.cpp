/*
 * Produces a repeatable sequence from one global state: a multiplier and an addend derived from
 * the seed, the present value and a step count that is added in as well. Value01 and both Range
 * functions advance it through NextRandom and then reduce the value to their range.
 */
#include "core/CRandomNumber.h"

#include "engine/Numbers.h"

#include <cmath>
#include <cstdint>

namespace CRandomNumber {

namespace {

int32_t mEvenFactor = 6;
int32_t mOddFactor = 3;
int32_t mFirstValue = 0;
int32_t mValue = 0;
int32_t mCount = 0;  // steps since the seeding, or since the sequence was last nudged

// Sums and products wrap around at 32 bits.
int32_t MultiplyAdd(int32_t factor, int32_t value, int32_t addend) {
    return static_cast<int32_t>(static_cast<uint32_t>(factor) * static_cast<uint32_t>(value) +
                                static_cast<uint32_t>(addend));
}

}  // namespace

void SetRandomSeed(int seed, bool isRefresh) {
    // Negating as unsigned also works for the lowest int. Seeds 5, -5 and 1004 all give base 6,
    // hence factors 14 and 10.
    const uint32_t magnitude = seed < 0 ? 0u - static_cast<uint32_t>(seed) : static_cast<uint32_t>(seed);
    const int32_t base = static_cast<int32_t>(magnitude % 999) + 1;
    mEvenFactor = 2 * base + 2;
    mOddFactor = 3 * base / 2 + 1;
    if (isRefresh) {
        mValue = 0;
        mCount = 0;
        // No value of the sequence is -1, so the first step cannot count as a return to the start.
        mFirstValue = -1;
    }
    NextRandom();
    mFirstValue = mValue;
}

void NextRandom() {
    // With seed 5 the values run 14, then 10 * 14 + 14 + 1 = 155.
    mValue = MultiplyAdd(mOddFactor, mValue, MultiplyAdd(1, mEvenFactor, mCount)) % RANDOM_MAX;
    mCount = MultiplyAdd(1, mCount, 1);
    if (mValue != mFirstValue) return;
    // Back at the first value: without a nudge the sequence might repeat itself.
    mValue = MultiplyAdd(1, mFirstValue, mCount) % RANDOM_MAX;
    mCount = 0;
}

float Value01() {
    NextRandom();
    return static_cast<float>(mValue % 1000) / 1000.0f;
}

int Range(int begin, int end) {
    NextRandom();
    // Computed in 64 bits because the size of a wide range does not fit an int.
    const int64_t size = int64_t{end} - begin + 1;
    return size > 0 ? static_cast<int>(begin + mValue % size) : begin;
}

float Range(float begin, float end) {
    const float span = end - begin;
    if (span > 1) {
        // From 2 to 5 this draws 2, 3 or 4 and adds up to 0.999.
        const int whole = Range(engine::Truncate(begin), engine::Truncate(end - 1));
        return static_cast<float>(whole) + Value01();
    }
    // Drawn before the test for an empty span, so that case also costs one step.
    const float value = Value01();
    if (span == 0) return begin;
    return static_cast<float>(engine::Truncate((std::fmod(value, span) + begin) * 1000.0f)) / 1000.0f;
}

}  // namespace CRandomNumber
