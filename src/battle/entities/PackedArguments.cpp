/*
 * Packs the arguments of an order into a fixed buffer and unpacks them again, with one Offset for
 * both directions. The buffer stores no types, so a reader must ask for the same types in the same
 * order as the writer.
 */
#include "battle/entities/PackedArguments.h"

#include "engine/Log.h"

#include <algorithm>
#include <bit>

// Stores the bits of the float unchanged, so ReadFloat returns exactly the same value.
void PackedArguments::Write(float source) { Write(std::bit_cast<uint32_t>(source)); }

void PackedArguments::Write(engine::Vector3 point) {
    Write(point.x);
    Write(point.y);
    Write(point.z);
}

float PackedArguments::ReadFloat() { return std::bit_cast<float>(ReadUInt32()); }

void PackedArguments::SetArgs(std::span<const uint8_t> arguments) {
    // What an earlier order left behind must not be read as part of this one.
    mArguments = {};
    // Anything beyond 128 bytes is cut off without a message.
    RealDataLength = static_cast<uint8_t>(std::min(arguments.size(), MaxArguments));
    std::copy_n(arguments.begin(), RealDataLength, mArguments.begin());
    Offset = 0;
}

void PackedArguments::WriteBytes(uint32_t value, int count) {
    // An argument that does not fit is left out whole, and Offset stays where it was.
    if (Offset + count > static_cast<int>(MaxArguments))
        return engine::LogError("[PackedArguments] No room for an argument");
    // The 16-bit value 0x1234 is stored as 0x34, then 0x12.
    for (; count > 0; --count, value >>= 8) mArguments[Offset++] = static_cast<uint8_t>(value);
    RealDataLength = Offset;
}

uint32_t PackedArguments::ReadBytes(int count) {
    // Checks against the size of the buffer and not against RealDataLength, so reading past the
    // data that SetArgs copied gives zeros.
    if (Offset + count > static_cast<int>(MaxArguments)) {
        engine::LogError("[PackedArguments] There is no such argument");
        return 0;
    }
    uint32_t value = 0;
    // Undoes the packing: 0x34 and 0x12 become 0x34 | 0x12 << 8, which is 0x1234.
    for (int i = 0; i < count; ++i) value |= static_cast<uint32_t>(mArguments[Offset++]) << 8 * i;
    return value;
}
