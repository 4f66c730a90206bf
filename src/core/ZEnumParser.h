#pragma once

#include "engine/Enum.h"

#include <typeinfo>

// Enumeration values by name, remembered for the whole run. A name must be written exactly; once it was read,
// it is known in any letter case.
namespace ZEnumParser {

namespace internal {
std::optional<int64_t> ParseEnum(const char* enumType, std::span<const engine::EnumEntry> entries,
                                 std::string_view key);
}

// None for a name that the enumeration lacks.
template <class Enum>
std::optional<Enum> ParseEnum(std::string_view key) {
    const auto value = internal::ParseEnum(typeid(Enum).name(), engine::EnumEntries<Enum>(), key);
    return value ? std::optional(static_cast<Enum>(*value)) : std::nullopt;
}

}  // namespace ZEnumParser
