#pragma once

#include "engine/Enum.h"

#include <array>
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

constexpr size_t ElementCount = static_cast<size_t>(EElemental::Count);
constexpr std::array<EElemental, ElementCount> Elements{
    EElemental::Physical, EElemental::Fire,     EElemental::Ice,    EElemental::Lightning,
    EElemental::Poison,   EElemental::Darkness, EElemental::Arcane, EElemental::Light};
// One of the eight, and neither Count nor Unknown.
constexpr bool IsElement(EElemental element) { return static_cast<size_t>(element) < ElementCount; }

enum class ECharacterType : uint8_t { Hero, Creep, Barrack, Tower };
BOOST_DESCRIBE_ENUM(ECharacterType, Hero, Creep, Barrack, Tower)

enum class ECharacterAttackType : uint8_t { Melee, Range, RangeLineRenderer };
BOOST_DESCRIBE_ENUM(ECharacterAttackType, Melee, Range, RangeLineRenderer)

enum class EHitType : uint8_t { Normal, Combo, Skill, AoeNormal, AoeCombol, AoeSkill, None };
BOOST_DESCRIBE_ENUM(EHitType, Normal, Combo, Skill, AoeNormal, AoeCombol, AoeSkill, None)

// A plain swing or shot, on one target or on an area.
constexpr bool IsNormalHit(EHitType type) { return type == EHitType::Normal || type == EHitType::AoeNormal; }
// The same or a combo: what can miss, be critical by chance, and charge fury.
constexpr bool IsWeaponHit(EHitType type) {
    return IsNormalHit(type) || type == EHitType::Combo || type == EHitType::AoeCombol;
}

// What was decided about a hit before it lands; a set of flags.
enum class EApllyDamageCondition : uint8_t {
    None = 0,
    isCritical = 1,
    isAccuracy = 2,
    isEvasion = 4,
    isPierceResistance = 8,
    isPierceShield = 16,
};

// What became of a hit; a set of flags.
enum class EHitStatus {
    None = 0,
    Miss = 1,
    Critical = 2,
    Evasion = 4,
    PierceResistance = 8,
    Block = 16,
    Absorb = 32,
    Greater = 64,
    Less = 128,
    IgnoreDamage = 256,
};

template <class Flags>
concept HitFlagSet = std::same_as<Flags, EApllyDamageCondition> || std::same_as<Flags, EHitStatus>;
template <HitFlagSet Flags>
constexpr Flags operator|(Flags set, Flags flag) {
    return static_cast<Flags>(static_cast<int>(set) | static_cast<int>(flag));
}
template <HitFlagSet Flags>
constexpr Flags& operator|=(Flags& set, Flags flag) {
    return set = set | flag;
}
template <HitFlagSet Flags>
constexpr bool HasFlag(Flags set, Flags flag) {
    return (static_cast<int>(set) & static_cast<int>(flag)) != 0;
}

// Whom a scan of an area accepts, seen from the caster. "WithOutMC" leaves the caster out, "Element" asks for
// the caster's element, and "_Pet" takes creeps as well. Numbers without a name accept everybody.
enum class EScanMode : uint8_t {
    AllEnemy,
    AllEnemyAlive,
    AllAlliance,
    AllAllianceAlive,
    All,
    AllAlive,
    AllAllianceAliveWithOutMC,
    AllAllianceElementAlive = 8,
    AllAllianceAliveElementWithOutMC,
    AllEnemyElementAlive,
    AllAlive_Hero,
    AllAlliance_Hero,
    AllAllianceAlive_Hero,
    AllAllianceElementAlive_Hero,
    AllAllianceAliveWithOutMC_Hero,
    AllAllianceAliveElementWithOutMC_Hero,
    AllEnemy_Hero,
    AllEnemyAlive_Hero,
    AllEnemyElementAlive_Hero,
    None,
    AllAlive_Pet,
    AllAlliance_Pet,
    AllAllianceAlive_Pet,
    AllAllianceElementAlive_Pet,
    AllAllianceAliveWithOutMC_Pet,
    AllAllianceAliveElementWithOutMC_Pet,
    AllEnemy_Pet,
    AllEnemyAlive_Pet,
    AllEnemyElementAlive_Pet,
};
BOOST_DESCRIBE_ENUM(EScanMode, AllEnemy, AllEnemyAlive, AllAlliance, AllAllianceAlive, All, AllAlive,
                    AllAllianceAliveWithOutMC, AllAllianceElementAlive, AllAllianceAliveElementWithOutMC,
                    AllEnemyElementAlive, AllAlive_Hero, AllAlliance_Hero, AllAllianceAlive_Hero,
                    AllAllianceElementAlive_Hero, AllAllianceAliveWithOutMC_Hero,
                    AllAllianceAliveElementWithOutMC_Hero, AllEnemy_Hero, AllEnemyAlive_Hero,
                    AllEnemyElementAlive_Hero, None, AllAlive_Pet, AllAlliance_Pet, AllAllianceAlive_Pet,
                    AllAllianceElementAlive_Pet, AllAllianceAliveWithOutMC_Pet,
                    AllAllianceAliveElementWithOutMC_Pet, AllEnemy_Pet, AllEnemyAlive_Pet,
                    AllEnemyElementAlive_Pet)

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
