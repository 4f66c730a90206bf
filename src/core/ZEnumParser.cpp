#include "core/ZEnumParser.h"

namespace ZEnumParser {

namespace {

std::unordered_map<std::string, int64_t> DBEnumParser;

}  // namespace

std::optional<int64_t> ParseEnum(const char* enumType, std::span<const engine::EnumEntry> entries,
                                 std::string_view key) {
    const std::string name = std::string(enumType) + "." + engine::ToLower(key);
    if (const auto known = DBEnumParser.find(name); known != DBEnumParser.end()) return known->second;
    const std::optional<int64_t> value = engine::internal::ParseEnum(entries, key, engine::Case::Exact);
    if (value) DBEnumParser.emplace(name, *value);
    return value;
}

}  // namespace ZEnumParser
