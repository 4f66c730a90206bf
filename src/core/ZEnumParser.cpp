/*
 * Looks a name up in one map shared by all enumerations, then among the given entries. Only names
 * that were found are added, so an unknown one is searched for again each time.
 */
#include "core/ZEnumParser.h"

namespace ZEnumParser {

namespace {

std::unordered_map<std::string, int64_t> DBEnumParser;

}  // namespace

std::optional<int64_t> internal::ParseEnum(const char* enumType, std::span<const engine::EnumEntry> entries,
                                           std::string_view key) {
    // The type in front keeps equal member names of different enumerations apart.
    const std::string name = std::string(enumType) + "." + engine::ToLower(key);
    if (const auto known = DBEnumParser.find(name); known != DBEnumParser.end()) return known->second;
    const auto entry = std::find_if(entries.begin(), entries.end(),
                                    [&](const engine::EnumEntry& member) { return key == member.name; });
    if (entry == entries.end()) return std::nullopt;
    return DBEnumParser.emplace(name, entry->value).first->second;
}

}  // namespace ZEnumParser
