#pragma once

#include "engine/Json.h"

// What a character gains at certain levels, from a file of its own. These are no buffs that it carries: they
// are added to its stats as it is loaded.
class CBuffData {
public:
    // The lists stand side by side: entry i of each belongs to the level LevelList[i].
    struct Data {
        std::vector<float> DamageList;  // in the character's own element
        std::vector<float> ResistancePowerList;
        std::vector<float> HPList;
        std::vector<float> LevelList;
        std::vector<float> SkillPowerPhysicalList;
    };

    // Reads a list of objects such as {"Level": "10_20", "HP": "100_200"}, of which the last one counts.
    std::optional<engine::ParseError> LoadJson(const engine::Json& list);

    std::string CharID;
    Data CharBuffData;
};
