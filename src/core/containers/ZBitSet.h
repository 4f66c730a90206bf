#pragma once

#include <cstdint>

namespace ZCore {

// Single bits, and numbers packed into neighbouring bits, of one word. Bit 0 is the lowest; a range of bits
// includes both ends. What does not fit is logged and changes nothing; reading it gives 0.
template <class Word>
class ZBitSet {
public:
    void Reset() { m_Data = 0; }
    bool GetBit(uint8_t index) const;
    void SetBit(uint8_t index, bool value);
    Word GetValueOfBits(uint8_t fromIndex, uint8_t toIndex) const;
    // Whether it fitted.
    bool SetValueOfBits(uint8_t fromIndex, uint8_t toIndex, Word value);

    Word Value() const { return m_Data; }
    void SetValue(Word value) { m_Data = value; }

private:
    static constexpr int Width = sizeof(Word) * 8;

    Word m_Data = 0;
};

using ZBitSet8 = ZBitSet<uint8_t>;
using ZBitSet16 = ZBitSet<uint16_t>;
using ZBitSet32 = ZBitSet<uint32_t>;

// The largest number that fits into so many bits, which are at least two and fewer than the word has; else 0.
namespace ZBitsValue {

template <class Word>
constexpr Word GetMaxValue(int numBits) {
    const bool isField = numBits >= 2 && numBits < static_cast<int>(sizeof(Word) * 8);
    return isField ? static_cast<Word>((uint64_t{1} << numBits) - 1) : Word{0};
}
constexpr uint8_t GetMaxValue8(uint8_t numBits) { return GetMaxValue<uint8_t>(numBits); }
constexpr uint16_t GetMaxValue16(uint8_t numBits) { return GetMaxValue<uint16_t>(numBits); }
constexpr uint32_t GetMaxValue32(uint8_t numBits) { return GetMaxValue<uint32_t>(numBits); }

}  // namespace ZBitsValue

}  // namespace ZCore
