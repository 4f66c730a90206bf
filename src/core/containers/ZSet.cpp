/*
 * Stores each member as one bit: index 37 is bit 5 of word 1. Single reads and writes pass the
 * bounds check in Fits, while the set operations work on whole words through Combine, which
 * demands equal sizes.
 */
#include "core/containers/ZSet.h"

#include "core/ZLog.h"
#include "core/ZTextHelper.h"

namespace ZCore {

namespace {

constexpr int WordBits = 32;

// The same words, read as bits.
std::span<const uint32_t> Bits(std::span<const int> words) {
    // Nothing is copied, so the result is valid only as long as the caller's words.
    return {reinterpret_cast<const uint32_t*>(words.data()), words.size()};
}

// Counts whole words. A set of size 40 has two words, yet two words from outside count as 64 and
// are refused; only sizes that are multiples of 32 can match.
int SizeOf(std::span<const int> words) { return static_cast<int>(words.size() * WordBits); }

}  // namespace

// Rounds up, so 33 members take two words; a negative size gives an empty set. `mSize` must stay
// declared before `m_Data`, which is computed from it.
ZSet::ZSet(int size)
    : mSize(std::max(size, 0)), m_Data((static_cast<size_t>(mSize) + WordBits - 1) / WordBits) {}

void ZSet::Reset() {
    std::fill(m_Data.begin(), m_Data.end(), 0);
    Count = 0;
}

bool ZSet::Fits(int index) const {
    if (index >= 0 && index < mSize) return true;
    ZLog::Log(ZLog::LOG_EXCEPTION, "[ZSet] Index out of range.");
    return false;
}

bool ZSet::Get(int index) const {
    // The remainder is taken first, then the shift, then the lowest bit.
    return Fits(index) && (m_Data[static_cast<size_t>(index / WordBits)] >> index % WordBits & 1);
}

void ZSet::Set(int index, bool value) {
    if (!Fits(index)) return;
    uint32_t& word = m_Data[static_cast<size_t>(index / WordBits)];
    const uint32_t bit = uint32_t{1} << index % WordBits;
    word = value ? word | bit : word & ~bit;
    Count += value ? 1 : -1;
}

template <class Operation>
void ZSet::Combine(std::span<const uint32_t> words, int size, Operation operation) {
    if (size != mSize) {
        ZLog::Log(ZLog::LOG_EXCEPTION, "[ZSet] Sizes differ.");
        return;
    }
    // Equal sizes mean equally many words, so this does not read past the end of `words`.
    std::transform(m_Data.begin(), m_Data.end(), words.begin(), m_Data.begin(), operation);
}

void ZSet::Union(const ZSet& other) { Combine(other.m_Data, other.mSize, std::bit_or()); }
void ZSet::Union(std::span<const int> words) { Combine(Bits(words), SizeOf(words), std::bit_or()); }
void ZSet::Intersection(const ZSet& other) { Combine(other.m_Data, other.mSize, std::bit_and()); }
void ZSet::Intersection(std::span<const int> words) { Combine(Bits(words), SizeOf(words), std::bit_and()); }
// Exclusive or: a set combined with itself becomes empty.
void ZSet::Difference(const ZSet& other) { Combine(other.m_Data, other.mSize, std::bit_xor()); }
void ZSet::Difference(std::span<const int> words) { Combine(Bits(words), SizeOf(words), std::bit_xor()); }

void ZSet::ToList(std::vector<int>& list) const {
    for (int index = 0; index < mSize; ++index) {
        if (Get(index)) list.push_back(index);
    }
}

std::string ZSet::ToString() const {
    std::vector<int> members;
    ToList(members);
    return "{" + ZTextHelper::JoinString(members, ',') + "}";
}

}  // namespace ZCore
