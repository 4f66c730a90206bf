#pragma once

#include <string_view>

// A hero is trained in its own element. Should a document name several, the last of these holds.
inline constexpr std::string_view TrainedDamages[] = {
    "Damage_Arcane", "Damage_Darkness",  "Damage_Fire",     "Damage_Ice",
    "Damage_Light",  "Damage_Lightning", "Damage_Physical", "Damage_Poison",
};
