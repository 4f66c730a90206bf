#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace ZNetworkLayer {

// A message, written and read bit by bit: every value stands right behind the one before it, its lowest bit
// first, so that a bool takes one bit.
//
// A reader takes what it needs and asks Ok() afterwards: once something could not be read, everything that
// follows reads as 0.
class ZMessageBuffer {
public:
    ZMessageBuffer() = default;
    explicit ZMessageBuffer(std::vector<uint8_t> received);

    void Write(bool value) { WriteBits(value, 1); }
    void Write(uint8_t value) { WriteBits(value, 8); }
    void Write(int8_t value) { WriteBits(static_cast<uint8_t>(value), 8); }
    void Write(uint16_t value) { WriteBits(value, 16); }
    void Write(int16_t value) { WriteBits(static_cast<uint16_t>(value), 16); }
    void Write(uint32_t value) { WriteBits(value, 32); }
    void Write(int32_t value) { WriteBits(static_cast<uint32_t>(value), 32); }
    void Write(uint64_t value) { WriteBits(value, 64); }
    void Write(int64_t value) { WriteBits(static_cast<uint64_t>(value), 64); }
    void Write(float value);
    // The count of its bytes, as a variable number, and the bytes.
    void Write(std::string_view text);
    // Seven bits a byte, the lowest first; the top bit tells that more follow.
    void WriteVariable(uint32_t value);
    void WriteBytes(std::span<const uint8_t> bytes);

    // Any type that Write takes, std::string for a text.
    template <class T>
    T Read();
    uint32_t ReadVariable();
    // Fills all of `bytes`, with zeros when so many are not left.
    void ReadBytes(std::span<uint8_t> bytes);

    // Whether everything so far could be read.
    bool Ok() const { return !mFailed; }
    // Where the next read begins, in bits. Setting it forgets a failure.
    size_t Position() const { return mPosition; }
    void SetPosition(size_t position);

    const std::vector<uint8_t>& Bytes() const { return mBytes; }
    size_t BitCount() const { return mBits; }
    // Empties it and keeps its memory.
    void Clear();

private:
    void WriteBits(uint64_t value, int count);
    uint64_t ReadBits(int count);
    size_t BitsLeft() const { return mBits - mPosition; }
    void Fail() { mFailed = true; }

    std::vector<uint8_t> mBytes;
    size_t mBits = 0;
    size_t mPosition = 0;
    bool mFailed = false;
};

template <class T>
T ZMessageBuffer::Read() {
    return static_cast<T>(ReadBits(sizeof(T) * 8));
}
template <>
bool ZMessageBuffer::Read<bool>();
template <>
float ZMessageBuffer::Read<float>();
template <>
std::string ZMessageBuffer::Read<std::string>();

}  // namespace ZNetworkLayer
