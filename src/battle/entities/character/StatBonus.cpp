/*
 * Keeps named amounts in a plain list that is searched from the front, so lookups cost a pass over
 * the entries but the order of insertion survives. Reading from JSON goes through operator[],
 * which makes names unique.
 */
#include "battle/entities/character/StatBonus.h"

#include "engine/Json.h"
#include "engine/Log.h"

std::optional<StatBonus> StatBonus::FromJson(const engine::Json& object) {
    if (!engine::IsObject(object)) return std::nullopt;
    StatBonus bonus;
    for (const auto& [name, value] : engine::Members(object)) {
        if (const std::optional<float> amount = engine::As<float>(value)) {
            // A name that comes again overwrites the amount and keeps its first position.
            bonus[name] = *amount;
        } else {
            engine::LogError("The bonus to " + std::string(name) + " is no number: " + engine::Text(value));
        }
    }
    return bonus;
}

float& StatBonus::operator[](std::string_view name) {
    const auto found = std::ranges::find(mEntries, name, &Entry::first);
    // The reference points into the vector, so adding another new name may leave it dangling.
    return found != mEntries.end() ? found->second : mEntries.emplace_back(name, 0.0f).second;
}

const float* StatBonus::Find(std::string_view name) const {
    const auto found = std::ranges::find(mEntries, name, &Entry::first);
    return found != mEntries.end() ? &found->second : nullptr;
}

float StatBonus::Get(std::string_view name) const {
    const float* amount = Find(name);
    return amount ? *amount : 0;
}
