#pragma once

#include "engine/Json.h"

// An entry of the list "skill" of a gem or tablet. Either value may be missing.
struct GemAbility {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // A line for each value, for developers; positions count from 0.
    std::string DebugText(size_t position) const;

    std::optional<uint32_t> skillID;
    std::optional<uint16_t> offset;
};
