#pragma once

#include "engine/Json.h"

// The castles that a player holds.
class ZCastle {
public:
    // Throws ParseError for a bad value.
    void LoadJSON(const engine::Json& data);

    int Fame = 0;
};
