#pragma once

#include "engine/Json.h"

// Up to four heroes cheer for another; each adds to three of its stats, the more the higher its own star.

// What it takes to fill a slot: a row of "CheerSlotInfo".
struct ZCheerSlotInfo {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int Slot = 0;  // from 1
    // Of the hero who is cheered. Only the level is checked on the device.
    int Level = 0;
    int Grade = 0;
    int Quality = 0;
    int Star = 0;
    std::string EquipCurrency;
    int EquipPrice = 0;
};

// The stats that a hero raises by cheering: a row of "CharacterCheerInfo". Each is the name of a stat,
// "None", or "AttackDamage" and "CriticalDamage" for those of its own element.
struct ZCharacterCheerInfo {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string CharacterID;
    std::string BonusAttribute1;
    std::string BonusAttribute2;
    std::string BonusAttribute3;
};

// By how much a hero of one star raises them: a row of "CheerAttributeMapping".
struct ZCheerAttributeMapping {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int Star = 0;
    float HP = 0;
    float AttackDamage = 0;
    float ResistancePower = 0;
    float SkillPower_Physical = 0;
    float HPRegen = 0;
    float FuryRegen = 0;
    float HealingPower = 0;
    float Chance_Evasion = 0;
    float Chance_PierceRes = 0;
    float Chance_Critical = 0;
    float CriticalDamage = 0;
};
