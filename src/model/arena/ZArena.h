#pragma once

#include "engine/Json.h"

// A player's standing in the arena.
class ZArena {
public:
    // Throws ParseError for a bad value.
    void LoadJSON(const engine::Json& data);
    void SaveJSON(engine::JsonObject& into) const;

    void SetTurns(int turns);
    void SetNextTime(int64_t time);
    void SetDefenseTeam(const std::vector<std::string>& ids);
};
