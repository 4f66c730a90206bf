#pragma once

#include "battle/entities/character/StatBonus.h"

#include <cstdint>

namespace VORN {
enum class EEntityDataFields : uint8_t;
}
class ZCharacter;
class ZSkillInfo;

// The numbers that the hero screens show, worked out as a battle does.
namespace HeroNumbers {

// What a skill does at a level, which is at least 1; none without a definition.
std::optional<std::string> DescribeSkill(const ZSkillInfo& skill, int level, int quality);

// A stat times its display scale, without gems and with them.
struct ShownStat {
    float base, total;
};
// As it would be with this star and this quality.
ShownStat StatOf(ZCharacter& character, VORN::EEntityDataFields field, int star, int quality);

// All that a grade gives, as far as it differs from the one before.
StatBonus BonusOfGrade(const ZCharacter& hero, int grade);
// What a step adds to the one before it; a star at the character's level. Empty where a table is missing.
StatBonus GainOfGrade(const ZCharacter& hero, int grade);
StatBonus GainOfStar(const ZCharacter& character, int star);
StatBonus GainOfQuality(const ZCharacter& character, int quality);
// "Health +450, Damage +15"
std::string ListGains(const ZCharacter& character, const StatBonus& gains);

}  // namespace HeroNumbers
