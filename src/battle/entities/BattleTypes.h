#pragma once

#include "engine/Enum.h"

#include <cstdint>
#include <utility>
#include <vector>

namespace VORN {

enum class EEntityType : uint8_t { UserInput, Character, Rune, Projectile, Skill };
BOOST_DESCRIBE_ENUM(EEntityType, UserInput, Character, Rune, Projectile, Skill)

enum class ETeam : uint8_t { TeamA, TeamB, Neutral, None, TeamC };
BOOST_DESCRIBE_ENUM(ETeam, TeamA, TeamB, Neutral, None, TeamC)

enum class EElemental { Physical, Fire, Ice, Lightning, Poison, Darkness, Arcane, Light, Count, Unknown };
BOOST_DESCRIBE_ENUM(EElemental, Physical, Fire, Ice, Lightning, Poison, Darkness, Arcane, Light, Count,
                    Unknown)

enum class EHitType : uint8_t { Normal, Combo, Skill, AoeNormal, AoeCombol, AoeSkill, None };
BOOST_DESCRIBE_ENUM(EHitType, Normal, Combo, Skill, AoeNormal, AoeCombol, AoeSkill, None)

// What was decided about a hit before it lands; a set of flags.
enum class EApllyDamageCondition : uint8_t {
    None = 0,
    isCritical = 1,
    isAccuracy = 2,
    isEvasion = 4,
    isPierceResistance = 8,
    isPierceShield = 16,
};

// Files and logs call the first of either "NULL".
enum class ETargetType : uint8_t { None, ENEMY, ALLY, RUNE };
enum class ESkillSlotType : uint8_t {
    None,
    PASSIVE,
    UNIT,
    INSTANT,
    INSTANT_NOT_INTERRUPT,
    POINT,
    COMBINATION
};

// The damage of one hit, in the order in which it lands. Each element stands there once.
using DamageByElement = std::vector<std::pair<EElemental, int>>;

}  // namespace VORN

template <>
std::span<const engine::EnumEntry> engine::EnumEntries<VORN::ETargetType>();
template <>
std::span<const engine::EnumEntry> engine::EnumEntries<VORN::ESkillSlotType>();
