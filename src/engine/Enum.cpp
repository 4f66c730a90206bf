#include "engine/Enum.h"

namespace engine::internal {

std::string EnumName(std::span<const EnumEntry> entries, int64_t value) {
    for (const EnumEntry& entry : entries) {
        if (entry.value == value) return entry.name;
    }
    return ToText(value);
}

std::optional<int64_t> ParseEnum(std::span<const EnumEntry> entries, std::string_view text, Case letters) {
    for (const EnumEntry& entry : entries) {
        if (Equal(entry.name, text, letters)) return entry.value;
    }
    return ParseNumber<int64_t>(text);
}

}  // namespace engine::internal
