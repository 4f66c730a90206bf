#pragma once

#include <cstdint>

namespace engine {

// Chance that falls the same way for the same two numbers, so that a tree stands where it stood last time.
class Dice {
public:
    Dice(int first, int second)
        : mState(static_cast<uint32_t>(first) * 0x9E3779B1u ^ static_cast<uint32_t>(second) * 0x7FEB352Du) {}

    // From `least` up to, but not including, `most`.
    float Between(float least, float most) {
        uint32_t mixed = mState += 0x6D2B79F5u;
        mixed = (mixed ^ mixed >> 16) * 0x85EBCA6Bu;
        mixed = (mixed ^ mixed >> 13) * 0xC2B2AE35u;
        return least + (most - least) * static_cast<float>(mixed >> 16) / 65536;
    }

private:
    uint32_t mState;
};

}  // namespace engine
