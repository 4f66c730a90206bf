/*
 * Numbers and names the stats that a character can have, so that code and data can refer to one by
 * either. The numbers are written out and have gaps, because they are also used outside the code:
 * renumbering a stat would make existing data point to another one. The names count just as much,
 * so renaming one is a change of data too. The list of names for lookups is defined in the source
 * file and must match this enum.
 */
#pragma once

#include <cstdint>

#include "engine/Enum.h"

namespace VORN {

// The stats of a character. Buffs, level tables and files name them by these names or numbers; the name is also
// that of the property.
enum class EEntityDataFields : uint8_t {
    // None is 0, so a zeroed field names no stat.
    None = 0, ID = 1, Name = 2, Elemental = 3, CharacterType = 4, SkillID = 5, BodyRadius = 6,
    LockRange = 7, HP = 9, HPRegen = 10, FuryMax = 11, FuryRegen = 12, FuryChargeForEveryAttack = 13,
    FuryChargeForEveryPercentHPLost = 14, Resistance_Physical = 16, Chance_PierceRes = 18,
    Chance_Evasion = 20, MovementSpeed = 21, Damage_Physical = 23, AttackRange = 25, BaseAttackTime = 26,
    DamageCriticalPower_Physical = 27, DamageCriticalPower_Fire = 28, Chance_Critical = 29,
    HealingPower = 31, DelayAttackTime = 32, Chance_Accuracy = 33, DamagePower_Physical = 34,
    DamagePower_Fire = 35, SkillPower_Physical = 36, Shield_Physical = 37, Shield_Fire = 38,
    // Do not compute a resistance from an element here: Physical is 16, Ice to Light are 39 to 44,
    // and Fire comes after them as 45.
    Resistance_Ice = 39, Resistance_Lightning = 40, Resistance_Poison = 41, Resistance_Darkness = 42,
    Resistance_Arcane = 43, Resistance_Light = 44, Resistance_Fire = 45, Shield_Ice = 53,
    Shield_Lightning = 54, Shield_Poison = 55, Shield_Darkness = 56, Shield_Arcane = 57, Shield_Light = 58,
    DamagePower_Ice = 59, DamagePower_Lightning = 60, DamagePower_Poison = 61, DamagePower_Darkness = 62,
    DamagePower_Arcane = 63, DamagePower_Light = 64, Damage_Fire = 65, Damage_Ice = 66,
    Damage_Lightning = 67, Damage_Poison = 68, Damage_Darkness = 69, Damage_Arcane = 70, Damage_Light = 71,
    DamageCriticalPower_Ice = 72, DamageCriticalPower_Lightning = 73, DamageCriticalPower_Poison = 74,
    DamageCriticalPower_Darkness = 75, DamageCriticalPower_Arcane = 76, DamageCriticalPower_Light = 77,
    Chance_PierceShield = 93, CharacterRole = 95, MovementSpeedMax = 104, MovementSpeedMin = 105,
    MovementPower = 106, MovementPowerMax = 107, MovementPowerMin = 108, LifeStealPower = 109,
    AttackSpeed = 110, HPPower = 111, ResistancePower = 112, ResistanceFactor = 113,
    // This group and the BaseResistance group do run without gaps from Physical to Light: 114 plus
    // 2 is CounterResistance_Ice, 130 plus 2 is BaseResistance_Ice.
    CounterResistance_Physical = 114, CounterResistance_Fire = 115, CounterResistance_Ice = 116,
    CounterResistance_Lightning = 117, CounterResistance_Poison = 118, CounterResistance_Darkness = 119,
    CounterResistance_Arcane = 120, CounterResistance_Light = 121, BaseResistance_Physical = 130,
    BaseResistance_Fire = 131, BaseResistance_Ice = 132, BaseResistance_Lightning = 133,
    BaseResistance_Poison = 134, BaseResistance_Darkness = 135, BaseResistance_Arcane = 136,
    BaseResistance_Light = 137, Damage = 138, Chance_LifeSteal = 139, AttackSpeedMax = 140,
    // 144 is the highest number in use; the underlying type ends at 255.
    AttackSpeedMin = 141, DamageCriticalPower = 143, Resistance = 144,
};

}  // namespace VORN

// Too many for BOOST_DESCRIBE_ENUM.
template <>
std::span<const engine::EnumEntry> engine::EnumEntries<VORN::EEntityDataFields>();
