/*
 * Looks up described enumeration entries in declared order, from value to name and from text to
 * value.
 */
#include "engine/Enum.h"

namespace engine::internal {

std::string EnumName(std::span<const EnumEntry> entries, int64_t value) {
    for (const EnumEntry& entry : entries) {
        if (entry.value == value) return entry.name;
    }
    return ToText(value);
}

std::optional<int64_t> ParseEnum(std::span<const EnumEntry> entries, std::string_view text, Case letters) {
    const std::optional<int64_t> number = ParseNumber<int64_t>(text);
    for (const EnumEntry& entry : entries) {
        // Text that is no number leaves the number empty, which equals no entry.
        if (Equal(entry.name, text, letters) || entry.value == number) return entry.value;
    }
    return std::nullopt;
}

}  // namespace engine::internal
