#pragma once

#include "engine/Json.h"

// How heroes and their stats are shown.

// A hero's fate board: a row of "FateDisplay". Names and pictures are lists, joined by '|'.
struct ZFateDisplay {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string CharacterID = "null";
    std::string TeamName = "null";
    std::string EnemyName = "null";
    std::string TeamAvatar = "null";
    std::string EnemyAvatar = "null";
};

// The size of the units that a line-up gives this label, and of their effects: a row of "ScaleInfo".
struct ZScaleInfo {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string _Label;
    float Scale = 0;
    float ParticleScale = 0;
};

// A stat is shown times its scale, with so many decimals: a row of "AttributeScale".
struct ZAttributeScale {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string Attribute;
    uint16_t Scale = 0;
    uint16_t Digits = 0;
};
