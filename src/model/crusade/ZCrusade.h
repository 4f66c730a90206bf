#pragma once

#include "engine/Json.h"

// A player's crusade.
class ZCrusade {
public:
    // Throws ParseError for a bad value.
    void LoadJSON(const engine::Json& data);
};
