#pragma once

#include <cstdint>

namespace VORN {

// The analytics services that a build can report to. Only the first has a rule.
enum class EAnalyticType : uint8_t { Web, Second, Third, Fourth };

}  // namespace VORN
