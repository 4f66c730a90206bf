#pragma once

#include "engine/Json.h"

// A player's standing in the arena.
class ZArena {
public:
    // Throws ParseError for a bad value.
    void LoadJSON(const engine::Json& data);
    void SaveJSON(engine::JsonObject& into) const;

    void SetDefenseTeam(const std::vector<std::string>& ids);
};
