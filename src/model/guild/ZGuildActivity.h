#pragma once

#include "engine/Json.h"

// What has happened in the player's guild.
class ZGuildActivity {
public:
    // One that the chat server has pushed.
    void AddNewActivity(const engine::Json& data);
};
