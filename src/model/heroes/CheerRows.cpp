/*
 * Turns rows of the three cheer tables into structs. Each LoadJSON hands its row, the object
 * itself and a static table of keys and members to ReadRecord, and passes on the error that comes
 * back, if there is one. A new column needs both a member in the header and an entry in the table
 * here.
 */
#include "model/heroes/CheerRows.h"

using engine::Json;
using engine::JsonField;
using engine::ParseError;

std::optional<ParseError> ZCheerSlotInfo::LoadJSON(const Json& data) {
    // Static, so the table is built on the first call and shared by all rows after it.
    static const JsonField<ZCheerSlotInfo> Fields[] = {
        {"Slot", &ZCheerSlotInfo::Slot},
        {"Level", &ZCheerSlotInfo::Level},
        {"Grade", &ZCheerSlotInfo::Grade},
        {"Quality", &ZCheerSlotInfo::Quality},
        {"Star", &ZCheerSlotInfo::Star},
        {"EquipCurrency", &ZCheerSlotInfo::EquipCurrency},
        {"EquipPrice", &ZCheerSlotInfo::EquipPrice},
    };
    return ReadRecord(data, *this, Fields);
}

std::optional<ParseError> ZCharacterCheerInfo::LoadJSON(const Json& data) {
    // The three stat names are taken as plain text. Nothing here checks that such a stat exists.
    static const JsonField<ZCharacterCheerInfo> Fields[] = {
        {"CharacterID", &ZCharacterCheerInfo::CharacterID},
        {"BonusAttribute1", &ZCharacterCheerInfo::BonusAttribute1},
        {"BonusAttribute2", &ZCharacterCheerInfo::BonusAttribute2},
        {"BonusAttribute3", &ZCharacterCheerInfo::BonusAttribute3},
    };
    return ReadRecord(data, *this, Fields);
}

std::optional<ParseError> ZCheerAttributeMapping::LoadJSON(const Json& data) {
    // One column for each stat that cheering can raise, with Star telling which row it is. The
    // stats are floats, while Star is a whole number.
    static const JsonField<ZCheerAttributeMapping> Fields[] = {
        {"Star", &ZCheerAttributeMapping::Star},
        {"HP", &ZCheerAttributeMapping::HP},
        {"AttackDamage", &ZCheerAttributeMapping::AttackDamage},
        {"ResistancePower", &ZCheerAttributeMapping::ResistancePower},
        {"SkillPower_Physical", &ZCheerAttributeMapping::SkillPower_Physical},
        {"HPRegen", &ZCheerAttributeMapping::HPRegen},
        {"FuryRegen", &ZCheerAttributeMapping::FuryRegen},
        {"HealingPower", &ZCheerAttributeMapping::HealingPower},
        {"Chance_Evasion", &ZCheerAttributeMapping::Chance_Evasion},
        {"Chance_PierceRes", &ZCheerAttributeMapping::Chance_PierceRes},
        {"Chance_Critical", &ZCheerAttributeMapping::Chance_Critical},
        {"CriticalDamage", &ZCheerAttributeMapping::CriticalDamage},
    };
    return ReadRecord(data, *this, Fields);
}
