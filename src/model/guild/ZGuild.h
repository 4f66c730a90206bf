#pragma once

#include "engine/Json.h"

// The player's guild, or one of the guild browser.
class ZGuild {
public:
    // Throws ParseError for a bad value.
    void LoadJSON(const engine::Json& data, bool isMyGuild);

    std::string _ID;  // "" for a player without one
    int GuildPoint = 0;
};
