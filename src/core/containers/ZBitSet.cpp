/*
 * Reads and writes bits of one word by shifting and masking. Indexes and values are checked before
 * the word changes, and a refused call logs its reason through Refuse.
 */
#include "core/containers/ZBitSet.h"

#include "core/ZLog.h"

namespace ZCore {

namespace {

constexpr std::string_view BadIndex = "[ZBitSet] Index out of range.";

// Returns what the refused call answers: false, or 0.
bool Refuse(std::string_view why) {
    ZLog::Log(ZLog::LOG_EXCEPTION, why);
    return false;
}

}  // namespace

template <class Word>
bool ZBitSet<Word>::GetBit(uint8_t index) const {
    if (index >= Width) return Refuse(BadIndex);
    return m_Data >> index & 1;
}

template <class Word>
void ZBitSet<Word>::SetBit(uint8_t index, bool value) {
    if (index >= Width) {
        Refuse(BadIndex);
        return;
    }
    const Word bit = static_cast<Word>(Word{1} << index);
    m_Data = static_cast<Word>(value ? m_Data | bit : m_Data & ~bit);
}

template <class Word>
Word ZBitSet<Word>::GetValueOfBits(uint8_t fromIndex, uint8_t toIndex) const {
    if (fromIndex >= toIndex) return Refuse("[ZBitsValue] fromIndex greater than or equals toIndex");
    if (toIndex >= Width) return Refuse(BadIndex);
    // Made in 64 bits, because the range 0 to 31 needs a shift by 32. Reading bits 2 to 4 of 20
    // gives the mask 7 and the answer 5.
    const uint64_t mask = (uint64_t{1} << (toIndex - fromIndex + 1)) - 1;
    return static_cast<Word>(m_Data >> fromIndex & mask);
}

template <class Word>
bool ZBitSet<Word>::SetValueOfBits(uint8_t fromIndex, uint8_t toIndex, Word value) {
    const auto width = static_cast<uint8_t>(toIndex - fromIndex + 1);
    if (width <= 1) return Refuse("[ZBitsValue] Number of bits less than or equals 1");
    if (width >= Width) {
        return Refuse("[ZBitsValue] Number of bits greater than or equals " + std::to_string(Width));
    }
    const Word most = ZBitsValue::GetMaxValue<Word>(width);
    // A larger value would spill into the neighbouring bits.
    if (value > most) return Refuse("[ZBitSet] Value out of range.");
    if (toIndex >= Width) return Refuse(BadIndex);
    // Clears the field, then fills it: 5 in bits 2 to 4 clears the mask 28 and adds 20.
    m_Data = static_cast<Word>((m_Data & ~(most << fromIndex)) | value << fromIndex);
    return true;
}

// The members are defined here and not in the header, so another word type needs its own line.
template class ZBitSet<uint8_t>;
template class ZBitSet<uint16_t>;
template class ZBitSet<uint32_t>;

}  // namespace ZCore
