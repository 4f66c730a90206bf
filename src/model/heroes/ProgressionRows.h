#pragma once

#include "battle/entities/character/StatBonus.h"
#include "engine/Json.h"
#include "engine/Math.h"

// The steps by which heroes and pets grow, and what each costs.

// A row of "CharacterStarInfo".
struct ZCharacterStarInfo {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int _Star = 0;
    int SummonSoul = 0;         // soul stones that summon somebody with this star
    int UpgradeSoul = 0;        // soul stones for the next star
    int MaxSoulAlmighty = 0;    // so many of those may be almighty ones
    int LevelHeroRequired = 0;  // before it may be unsummoned
    int UnsummonRewardHero = 0;
    int UnsummonRewardPet = 0;
    int Skin = 0;
    // The tints of the model.
    engine::Color ShaderMask1{0, 0, 0, 0};
    engine::Color ShaderMask2{0, 0, 0, 0};
};

// A row of "CharacterQualityInfo".
struct ZCharacterQualityInfo {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int _Quality = 0;
    int MaxStar = 0;  // the next quality asks for all of them
    int SoulQuantity = 0;
    int MaxSoulAlmighty = 0;
    int DiamondQuantity = 0;
};

// A row of "CharacterGradeInfo".
struct ZCharacterGradeInfo {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int _Grade = 0;
    std::string Name;  // a language key: what a locked skill says, with a place for the grade
};

// A row of "CharacterLevelInfo".
struct ZCharacterLevelInfo {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    uint16_t _Level = 0;
    int RequiredExp = 0;  // to leave it
};

// The table "PowerInfo": the stats that count for a hero's power, and their weights in a tower's.
class ZPowerInfo {
public:
    // A bad row does not stop the others; the answer tells of all.
    std::optional<engine::ParseError> LoadJSON_Attribute(const engine::Json& list);

    const StatBonus& Data() const { return m_dicAttribute; }

private:
    StatBonus m_dicAttribute;
};
