#pragma once

#include "model/constants/ZGeneralInfo.h"

#include <string>
#include <vector>

class ZCharacter;

// A team that the player is putting together.
struct PickedTeam {
    using IDs = std::vector<std::string>;

    bool Has(std::string_view id) const;
    // The heroes in it, or the pets, and the places for them.
    int Count(bool isHero) const;
    int Places(bool isHero) const { return isHero ? size.MaxNumHero : size.MaxNumPet; }
    // Whether another one fits in; the player is told when not.
    bool CheckRoomFor(const ZCharacter& newcomer) const;

    IDs ids;
    ZGeneralInfo::TeamSize size;
};
