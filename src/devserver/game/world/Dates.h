#pragma once

#include <cstdint>
#include <string>

namespace devserver {

// Milliseconds since 1970 as clients read a date: "2024-05-01T12:00:00Z".
std::string DateText(int64_t milliseconds);

}  // namespace devserver
