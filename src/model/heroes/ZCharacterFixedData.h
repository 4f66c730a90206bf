#pragma once

#include "engine/Json.h"

class ZCharacter;

// A hero at its place in somebody's line-up.
struct ZCharacterFixedData {
    // A hero that it holds already is updated in place.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int Index = 0;
    std::shared_ptr<ZCharacter> Data;
    bool IsVisible = false;  // to the player who picks a team against it
};
