/*
 * Supplies the table that links the number of each character stat to its name, for code that turns
 * one into the other. The entries are built at compile time from the enumerators themselves, and
 * the engine's generic enum lookup reaches them through the specialization at the end. The table
 * is kept by hand, so a stat added to the enum has to be added here as well.
 */
#include "battle/entities/EEntityDataFields.h"

namespace {

// Takes both the number and the text from one identifier, so the two cannot drift apart: FIELD(HP)
// becomes the pair 9 and "HP". A misspelt name does not compile.
#define FIELD(name) \
    engine::EnumEntry { static_cast<int64_t>(VORN::EEntityDataFields::name), #name }
// A position in this array is not the number of the stat, since the enum has gaps: HP stands at
// index 8 but has the number 9. Look entries up by their value, never by index.
constexpr engine::EnumEntry DataFields[] = {
    FIELD(None), FIELD(ID), FIELD(Name), FIELD(Elemental), FIELD(CharacterType), FIELD(SkillID),
    FIELD(BodyRadius), FIELD(LockRange), FIELD(HP), FIELD(HPRegen), FIELD(FuryMax), FIELD(FuryRegen),
    FIELD(FuryChargeForEveryAttack), FIELD(FuryChargeForEveryPercentHPLost), FIELD(Resistance_Physical),
    FIELD(Chance_PierceRes), FIELD(Chance_Evasion), FIELD(MovementSpeed), FIELD(Damage_Physical),
    FIELD(AttackRange), FIELD(BaseAttackTime), FIELD(DamageCriticalPower_Physical),
    FIELD(DamageCriticalPower_Fire), FIELD(Chance_Critical), FIELD(HealingPower), FIELD(DelayAttackTime),
    FIELD(Chance_Accuracy), FIELD(DamagePower_Physical), FIELD(DamagePower_Fire),
    FIELD(SkillPower_Physical), FIELD(Shield_Physical), FIELD(Shield_Fire), FIELD(Resistance_Ice),
    FIELD(Resistance_Lightning), FIELD(Resistance_Poison), FIELD(Resistance_Darkness),
    FIELD(Resistance_Arcane), FIELD(Resistance_Light), FIELD(Resistance_Fire), FIELD(Shield_Ice),
    FIELD(Shield_Lightning), FIELD(Shield_Poison), FIELD(Shield_Darkness), FIELD(Shield_Arcane),
    FIELD(Shield_Light), FIELD(DamagePower_Ice), FIELD(DamagePower_Lightning), FIELD(DamagePower_Poison),
    FIELD(DamagePower_Darkness), FIELD(DamagePower_Arcane), FIELD(DamagePower_Light), FIELD(Damage_Fire),
    FIELD(Damage_Ice), FIELD(Damage_Lightning), FIELD(Damage_Poison), FIELD(Damage_Darkness),
    FIELD(Damage_Arcane), FIELD(Damage_Light), FIELD(DamageCriticalPower_Ice),
    FIELD(DamageCriticalPower_Lightning), FIELD(DamageCriticalPower_Poison),
    FIELD(DamageCriticalPower_Darkness), FIELD(DamageCriticalPower_Arcane),
    FIELD(DamageCriticalPower_Light), FIELD(Chance_PierceShield), FIELD(CharacterRole),
    FIELD(MovementSpeedMax), FIELD(MovementSpeedMin), FIELD(MovementPower), FIELD(MovementPowerMax),
    FIELD(MovementPowerMin), FIELD(LifeStealPower), FIELD(AttackSpeed), FIELD(HPPower),
    FIELD(ResistancePower), FIELD(ResistanceFactor), FIELD(CounterResistance_Physical),
    FIELD(CounterResistance_Fire), FIELD(CounterResistance_Ice), FIELD(CounterResistance_Lightning),
    FIELD(CounterResistance_Poison), FIELD(CounterResistance_Darkness), FIELD(CounterResistance_Arcane),
    FIELD(CounterResistance_Light), FIELD(BaseResistance_Physical), FIELD(BaseResistance_Fire),
    FIELD(BaseResistance_Ice), FIELD(BaseResistance_Lightning), FIELD(BaseResistance_Poison),
    FIELD(BaseResistance_Darkness), FIELD(BaseResistance_Arcane), FIELD(BaseResistance_Light),
    FIELD(Damage), FIELD(Chance_LifeSteal), FIELD(AttackSpeedMax), FIELD(AttackSpeedMin),
    FIELD(DamageCriticalPower), FIELD(Resistance),
};
#undef FIELD

}  // namespace

// The header declares this specialization, so every user of the enum gets this table and not the
// general template.
template <>
std::span<const engine::EnumEntry> engine::EnumEntries<VORN::EEntityDataFields>() {
    // The span only refers to the array, which exists for the whole run, so callers may keep it.
    // Its length comes from the array type and follows when entries are added.
    return DataFields;
}
