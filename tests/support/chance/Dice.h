#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <random>

// Luck of its own, so that what the game draws does not change what a run does next.
class Dice {
public:
    explicit Dice(uint32_t seed) : mNumbers(seed) {}

    // Both ends included.
    int Between(int least, int most) { return std::uniform_int_distribution(least, most)(mNumbers); }
    float Between(float least, float most) { return std::uniform_real_distribution(least, most)(mNumbers); }
    bool OneIn(int times) { return Between(1, times) == 1; }
    uint32_t NewSeed() { return static_cast<uint32_t>(mNumbers()); }

    // Of a list that is not empty.
    template <class List>
    const auto& Pick(const List& list) {
        return *std::next(std::begin(list), Between(0, static_cast<int>(std::size(list)) - 1));
    }
    // The heavier the likelier; one of them has to have a weight.
    template <class List, class Weigh>
    const auto& Pick(const List& list, Weigh weigh) {
        std::vector<double> weights;
        for (const auto& item : list) weights.push_back(std::invoke(weigh, item));
        std::discrete_distribution place(weights.begin(), weights.end());
        return *std::next(std::begin(list), place(mNumbers));
    }
    template <class List>
    void Shuffle(List& list) {
        std::ranges::shuffle(list, mNumbers);
    }

private:
    std::mt19937 mNumbers;
};
