/*
 * Packs values into bytes bit by bit, the lowest bits first and without gaps, so a value may start
 * in the middle of a byte. The reader has to ask for the same types in the same order, as nothing
 * in the bytes tells them apart. A failed read makes the later ones return zero until SetPosition
 * or Clear, so a caller can read several values and check once.
 */
#include "netstate/ZMessageBuffer.h"

#include <algorithm>
#include <bit>

namespace ZNetworkLayer {

// Counts whole bytes, so the unused bits at the end of the last one pass for readable.
ZMessageBuffer::ZMessageBuffer(std::vector<uint8_t> received)
    : mBytes(std::move(received)), mBits(mBytes.size() * 8) {}

void ZMessageBuffer::Write(float value) { Write(std::bit_cast<uint32_t>(value)); }

void ZMessageBuffer::Write(std::string_view text) {
    WriteVariable(static_cast<uint32_t>(text.size()));
    WriteBytes({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

void ZMessageBuffer::WriteVariable(uint32_t value) {
    // Seven bits to a byte, the lowest first; the top bit says that more follow. 300 becomes 0xAC,
    // 0x02.
    for (; value >= 0x80; value >>= 7) Write(static_cast<uint8_t>(value | 0x80));
    Write(static_cast<uint8_t>(value));
}

void ZMessageBuffer::WriteBytes(std::span<const uint8_t> bytes) {
    for (const uint8_t byte : bytes) WriteBits(byte, 8);
}

void ZMessageBuffer::WriteBits(uint64_t value, int count) {
    while (count > 0) {
        const int used = static_cast<int>(mBits % 8);
        // A new byte starts at zero because the bits are merged in with OR. With three bits used,
        // a byte's lower five go into the current one and its upper three into the next.
        if (used == 0) mBytes.push_back(0);
        const int taken = std::min(8 - used, count);
        mBytes.back() |= static_cast<uint8_t>((value & ((1u << taken) - 1)) << used);
        value >>= taken;
        count -= taken;
        mBits += static_cast<size_t>(taken);
    }
}

template <>
bool ZMessageBuffer::Read<bool>() {
    return ReadBits(1) != 0;
}

template <>
float ZMessageBuffer::Read<float>() {
    return std::bit_cast<float>(Read<uint32_t>());
}

template <>
std::string ZMessageBuffer::Read<std::string>() {
    const uint32_t size = ReadVariable();
    // Checked before so much memory is taken.
    if (size > BitsLeft() / 8) Fail();
    // Also catches a length that could not be read.
    if (mFailed) return {};
    std::string text(size, '\0');
    ReadBytes({reinterpret_cast<uint8_t*>(text.data()), text.size()});
    return text;
}

uint32_t ZMessageBuffer::ReadVariable() {
    uint64_t value = 0;
    // Five bytes hold up to 35 bits, hence the wider type and the range check. A sixth byte is
    // never read.
    for (int shift = 0; shift < 35; shift += 7) {
        const auto byte = Read<uint8_t>();
        value |= static_cast<uint64_t>(byte & 0x7F) << shift;
        if (byte < 0x80) {
            if (value > UINT32_MAX) break;
            return static_cast<uint32_t>(value);
        }
    }
    Fail();
    return 0;
}

void ZMessageBuffer::ReadBytes(std::span<uint8_t> bytes) {
    if (bytes.size() > BitsLeft() / 8) Fail();
    for (uint8_t& byte : bytes) byte = Read<uint8_t>();
}

uint64_t ZMessageBuffer::ReadBits(int count) {
    // Checked for the whole count, so a failing read does not move the position.
    if (static_cast<size_t>(count) > BitsLeft()) Fail();
    if (mFailed) return 0;
    uint64_t value = 0;
    for (int done = 0; done < count;) {
        const int skipped = static_cast<int>(mPosition % 8);
        const int taken = std::min(8 - skipped, count - done);
        const unsigned bits = mBytes[mPosition / 8] >> skipped & ((1u << taken) - 1);
        value |= static_cast<uint64_t>(bits) << done;
        done += taken;
        mPosition += static_cast<size_t>(taken);
    }
    return value;
}

void ZMessageBuffer::SetPosition(size_t position) {
    mPosition = std::min(position, mBits);
    // Lets a message be read again from a known place after a failed attempt.
    mFailed = false;
}

void ZMessageBuffer::Clear() {
    mBytes.clear();
    mBits = mPosition = 0;
    mFailed = false;
}

}  // namespace ZNetworkLayer
