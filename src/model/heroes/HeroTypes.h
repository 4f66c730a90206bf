#pragma once

#include "engine/Enum.h"

#include <map>
#include <string>
#include <string_view>

namespace VORN {

enum class ECharacterRole { DamageDealer, Nuker, Supporter, Tanker };
BOOST_DESCRIBE_ENUM(ECharacterRole, DamageDealer, Nuker, Supporter, Tanker)

}  // namespace VORN

// An ID is a letter and a number; the letter tells the kind.
inline bool IsHeroID(std::string_view id) { return id.starts_with('h'); }
inline bool IsPetID(std::string_view id) { return id.starts_with('p'); }

// Points by the names of stats: "HP", "Damage_Fire". What is missing counts 0.
using StatBonus = std::map<std::string, float>;
