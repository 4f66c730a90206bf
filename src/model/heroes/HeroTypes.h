#pragma once

#include "battle/entities/character/StatBonus.h"
#include "engine/Enum.h"

#include <string_view>

namespace VORN {

enum class ECharacterRole { DamageDealer, Nuker, Supporter, Tanker };
BOOST_DESCRIBE_ENUM(ECharacterRole, DamageDealer, Nuker, Supporter, Tanker)

}  // namespace VORN

// An ID is a letter and a number; the letter tells the kind.
inline bool IsHeroID(std::string_view id) { return id.starts_with('h'); }
inline bool IsPetID(std::string_view id) { return id.starts_with('p'); }

// The soul stone that fits everyone.
inline constexpr char AlmightySoulID[] = "sou_almighty";
