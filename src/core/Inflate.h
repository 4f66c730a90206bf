#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace ZCore {

// The text inside zlib or gzip data. None when it is damaged, or longer than `longest`: a few bytes from
// outside may be made to fill the memory.
std::optional<std::string> Inflate(std::string_view compressed, size_t longest);
// The text as zlib data; empty when memory ran out.
std::string Deflate(std::string_view text);

}  // namespace ZCore
