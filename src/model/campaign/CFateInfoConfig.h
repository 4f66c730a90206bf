#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Groups of characters who gain abilities when they meet in a battle. The lists stand side by side.
class CFateInfoConfig {
public:
    struct FateTeam {
        std::vector<std::string> TeamA, TeamB;
        std::vector<uint32_t> Ability;
        std::vector<std::string> AbilityDes;
    };

    // None for a name that no fate has.
    std::optional<FateTeam> GetFateTeamByTeamName(std::string_view teamName) const;

    // Language keys, and pictures.
    std::vector<std::string> FateTeamNameList, FateTeamAvatarList;
    // Who must stand on the player's side, and who against it.
    std::vector<std::vector<std::string>> FateTeamAList, FateTeamBList;
    // The skills that all of them gain, and the language keys that tell of these.
    std::vector<std::vector<uint32_t>> FateAbilityList;
    std::vector<std::vector<std::string>> FateAbilityDesList;
};
