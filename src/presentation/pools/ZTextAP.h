#pragma once

#include "engine/Json.h"
#include "engine/Math.h"

#include <string>
#include <vector>

// The style of a floating text: a row of "Configs/Database/TextAP".
struct ZTextAP {
    std::string Name;
    int Size = 0;
    engine::Color Color;
    std::string Icon;  // beside the health bar
    std::string Anim;
    std::string Font;
    // The stats that it serves: as written, and one by one.
    std::string EnumDataField;
    std::vector<std::string> DataFields;

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
};
