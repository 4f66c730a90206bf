/*
 * Turns a connection's ID into text of fixed width and back. Both ways reverse the bytes, so each
 * undoes the other.
 */
#include "realtime/network/ZReceivedMessage.h"

#include <fmt/format.h>

#include <charconv>

namespace ZNetworkLayer {

namespace {

constexpr size_t Digits = 16;

uint64_t LowestByteFirst(uint64_t id) { return __builtin_bswap64(id); }

}  // namespace

// An ID of 1 becomes 0100000000000000.
std::string ToConnectionID(uint64_t id) { return fmt::format("{:016X}", LowestByteFirst(id)); }

std::optional<uint64_t> ParseConnectionID(std::string_view name) {
    uint64_t id = 0;
    const char* const end = name.data() + name.size();
    // Parsing must use up all 16 characters; small hexadecimal letters are accepted too.
    if (name.size() != Digits || std::from_chars(name.data(), end, id, 16).ptr != end) return std::nullopt;
    return LowestByteFirst(id);
}

}  // namespace ZNetworkLayer
