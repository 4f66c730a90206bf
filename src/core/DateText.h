#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace ZCore {

// A date as servers write it, in UTC: "2024-03-09T18:30:00.250Z", "2024/03/09 18:30 +07:00", "2024-03-09".
// Without a zone it is taken as UTC. None for anything else.
std::optional<int64_t> ParseDate(std::string_view text);

}  // namespace ZCore
