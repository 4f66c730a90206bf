#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>

namespace ZNetworkLayer {

// Which of its properties an object state has to send, by their index.
class ZChangedProperties {
public:
    void Set(uint8_t index, bool changed) {
        const uint64_t bit = uint64_t{1} << index % 64;
        uint64_t& word = mWords[index / 64];
        word = changed ? word | bit : word & ~bit;
    }
    void Clear() { mWords = {}; }
    bool Any() const {
        return std::any_of(mWords.begin(), mWords.end(), [](uint64_t word) { return word != 0; });
    }
    uint8_t Count() const {
        int count = 0;
        for (const uint64_t word : mWords) count += std::popcount(word);
        return static_cast<uint8_t>(count);
    }
    // In the order of their indexes; `visit` may change the flag of the one it is given.
    template <class Visit>
    void ForEach(Visit visit) const {
        for (size_t i = 0; i < mWords.size(); ++i) {
            for (uint64_t word = mWords[i]; word; word &= word - 1) {
                visit(static_cast<uint8_t>(i * 64 + static_cast<size_t>(std::countr_zero(word))));
            }
        }
    }

private:
    std::array<uint64_t, 4> mWords{};
};

}  // namespace ZNetworkLayer
