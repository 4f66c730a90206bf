#pragma once

#include "engine/Math.h"

#include <array>
#include <cstdint>
#include <span>
#include <type_traits>

// The arguments of an order: back to back, each as wide as its type, the lowest byte first.
class PackedArguments {
public:
    static constexpr size_t MaxArguments = 128;

    // Where the next argument is written or read. Readers begin by setting it to 0.
    uint8_t Offset = 0;
    // How many bytes hold arguments.
    uint8_t RealDataLength = 0;

    void Write(uint8_t value) { WriteBytes(value, 1); }
    void Write(uint16_t value) { WriteBytes(value, 2); }
    void Write(int16_t value) { WriteBytes(static_cast<uint16_t>(value), 2); }
    void Write(uint32_t value) { WriteBytes(value, 4); }
    void Write(int32_t value) { WriteBytes(static_cast<uint32_t>(value), 4); }
    void Write(float source);
    // Three floats.
    void Write(engine::Vector3 point);
    template <class Enum>
    requires std::is_enum_v<Enum>
    void Write(Enum value) { Write(static_cast<std::underlying_type_t<Enum>>(value)); }

    uint8_t ReadByte() { return static_cast<uint8_t>(ReadBytes(1)); }
    uint16_t ReadUInt16() { return static_cast<uint16_t>(ReadBytes(2)); }
    int16_t ReadInt16() { return static_cast<int16_t>(ReadBytes(2)); }
    uint32_t ReadUInt32() { return ReadBytes(4); }
    int32_t ReadInt32() { return static_cast<int32_t>(ReadBytes(4)); }
    float ReadFloat();
    engine::Vector3 ReadVector3() { return {ReadFloat(), ReadFloat(), ReadFloat()}; }

    uint8_t DataLength() const { return Offset; }
    std::span<const uint8_t, MaxArguments> Args() const { return mArguments; }
    // Replaces all arguments, ready to be read. At most MaxArguments.
    void SetArgs(std::span<const uint8_t> arguments);

private:
    void WriteBytes(uint32_t value, int count);
    uint32_t ReadBytes(int count);

    std::array<uint8_t, MaxArguments> mArguments{};
};
