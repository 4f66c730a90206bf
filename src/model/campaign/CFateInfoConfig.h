#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Groups of characters who gain abilities when they meet in a battle. The lists stand side by side.
class CFateInfoConfig {
public:
    // Who must stand on the player's side, and who against it.
    std::vector<std::vector<std::string>> FateTeamAList, FateTeamBList;
    std::vector<std::vector<uint32_t>> FateAbilityList;
};
