#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

// A date as servers and tables write it, in the device's local time: "2024-05-01T12:00:00.000Z",
// "2024-05-01 19:00+07:00", "2024/5/1", "5/1/2024 7:00:00 PM". Without a zone it is local already.
std::optional<int64_t> ParseLocalDate(std::string_view text);

}  // namespace engine
