#pragma once

#include "engine/Json.h"

// A player's mine.
class ZMine {
public:
    // Throws ParseError for a bad value.
    void LoadJSON(const engine::Json& data);

    int MineLevel = 0;
};
