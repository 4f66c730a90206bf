/*
 * Works out which stats a character's cheering raises and by how much. GetBonusAttribute turns the
 * three keys in a character's row into stats, and GetAttribute reads the amount for a stat from
 * the row of a star rating. Damage keys are general in the table but become the stat of the
 * character's element; ColumnOf goes the other way and folds the stats of all elements into one
 * column by the prefix of their names.
 */
#include "tables/CDataManager.h"

#include "battle/entities/EEntityDataFields.h"
#include "engine/Log.h"
#include "model/heroes/CheerRows.h"
#include "model/heroes/ZCharacterInfo.h"

using VORN::EEntityDataFields;

namespace {

constexpr int MostStars = 7;

// Stats that exist once for each element, whose name follows.
constexpr std::string_view DamageOf = "Damage_";
// This name does not begin with DamageOf, whose underscore follows "Damage" at once, so a stat can
// match only one of the two prefixes.
constexpr std::string_view CriticalPowerOf = "DamageCriticalPower_";

using Column = float ZCheerAttributeMapping::*;
// Pairs the stats that have a column of their own. Those that depend on an element are matched by
// name in ColumnOf.
constexpr std::pair<EEntityDataFields, Column> Columns[] = {
    {EEntityDataFields::HP, &ZCheerAttributeMapping::HP},
    {EEntityDataFields::HPRegen, &ZCheerAttributeMapping::HPRegen},
    {EEntityDataFields::FuryRegen, &ZCheerAttributeMapping::FuryRegen},
    {EEntityDataFields::Chance_PierceRes, &ZCheerAttributeMapping::Chance_PierceRes},
    {EEntityDataFields::Chance_Evasion, &ZCheerAttributeMapping::Chance_Evasion},
    {EEntityDataFields::Chance_Critical, &ZCheerAttributeMapping::Chance_Critical},
    {EEntityDataFields::HealingPower, &ZCheerAttributeMapping::HealingPower},
    {EEntityDataFields::SkillPower_Physical, &ZCheerAttributeMapping::SkillPower_Physical},
    {EEntityDataFields::ResistancePower, &ZCheerAttributeMapping::ResistancePower},
};

// None for a stat that cheering does not raise.
Column ColumnOf(EEntityDataFields stat) {
    for (const auto& [field, column] : Columns) {
        if (field == stat) return column;
    }
    const std::string name = engine::EnumName(stat);
    if (name.starts_with(DamageOf)) return &ZCheerAttributeMapping::AttackDamage;
    if (name.starts_with(CriticalPowerOf)) return &ZCheerAttributeMapping::CriticalDamage;
    return nullptr;
}

// An unknown name is logged and becomes None, so one bad key in a row does not spoil the other
// two.
EEntityDataFields StatNamed(std::string_view name) {
    const auto stat = engine::ParseEnum<EEntityDataFields>(name);
    if (!stat) engine::LogError(engine::Format("[CDataManager] No stat is named {0}.", name));
    return stat.value_or(EEntityDataFields::None);
}

}  // namespace

std::vector<std::string> CDataManager::GetListCheerTeamID(std::string_view characterID) {
    const auto character = GetCharacterInfo(characterID);
    return character ? character->CheerTeam() : std::vector<std::string>();
}

std::shared_ptr<ZCheerSlotInfo> CDataManager::GetCheerSlotInfo(int slot) {
    return ListCheerSlotInfo.Find(&ZCheerSlotInfo::Slot, slot);
}

std::shared_ptr<ZCheerAttributeMapping> CDataManager::GetCheerAttributeMapping(int star) {
    return ListCheerAttributeMapping.Find(&ZCheerAttributeMapping::Star, star);
}

std::array<EEntityDataFields, 3> CDataManager::GetBonusAttribute(std::string_view charID) {
    const auto row = ListCharacterCheerInfo.FindLast(&ZCharacterCheerInfo::CharacterID, charID);
    // Without a row, all three entries are the enum's zero value.
    if (!row) return {};
    return {GetDataFieldCheer(row->BonusAttribute1, charID), GetDataFieldCheer(row->BonusAttribute2, charID),
            GetDataFieldCheer(row->BonusAttribute3, charID)};
}

EEntityDataFields CDataManager::GetDataFieldCheer(std::string_view dfKey, std::string_view charID) {
    // These two keys name no single stat. For a character whose element is called X,
    // "AttackDamage" becomes "Damage_X" and "CriticalDamage" becomes "DamageCriticalPower_X";
    // other keys are taken as stat names directly.
    const bool isDamage = dfKey == "AttackDamage";
    if (!isDamage && dfKey != "CriticalDamage") return StatNamed(dfKey);
    const auto character = GetCharacterInfo(charID);
    if (!character) return EEntityDataFields::None;
    return StatNamed(std::string(isDamage ? DamageOf : CriticalPowerOf) +
                     engine::EnumName(character->Element()));
}

float CDataManager::GetAttribute(EEntityDataFields df, int star) {
    // Ratings outside the range use the nearest end: 9 reads the row for 7, and 0 reads the row
    // for 1.
    const auto row = GetCheerAttributeMapping(std::clamp(star, 1, MostStars));
    const Column column = ColumnOf(df);
    // The member pointer picks the column out of the row. A missing row or a stat without a column
    // counts as no bonus.
    return row && column ? *row.*column : 0;
}
