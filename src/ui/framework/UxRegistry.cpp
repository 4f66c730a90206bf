/*
 * Maps screen names to the functions that make them, in one registry created on first use.
 */
#include "ui/framework/UxRegistry.h"

#include "engine/Log.h"
#include "ui/framework/UxCatalog.h"

UxRegistry& UxRegistry::Get() {
    static UxRegistry registry;
    return registry;
}

void UxRegistry::Add(std::string_view name, Entry entry) {
    if (!UxCatalog::Lists(name)) return engine::LogError("no screen is called " + std::string(name));
    const Entry* known = Find(name);
    // The same class may register again, and its new entry replaces the old; another class is
    // refused and the first stays.
    if (known && *known->type != *entry.type) {
        return engine::LogError("two screens are called " + std::string(name));
    }
    entries.insert_or_assign(std::string(name), std::move(entry));
}

const UxRegistry::Entry* UxRegistry::Find(std::string_view name) const {
    const auto found = entries.find(name);
    return found == entries.end() ? nullptr : &found->second;
}
