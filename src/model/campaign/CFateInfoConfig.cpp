/*
 * Puts together one fate team from parallel lists, found by its name.
 */
#include "model/campaign/CFateInfoConfig.h"

#include <algorithm>

std::optional<CFateInfoConfig::FateTeam> CFateInfoConfig::GetFateTeamByTeamName(
    std::string_view teamName) const {
    const auto found = std::ranges::find(FateTeamNameList, teamName);
    if (found == FateTeamNameList.end()) return std::nullopt;
    // The name's position indexes the other four lists, so each must be at least as long.
    const auto fate = static_cast<size_t>(found - FateTeamNameList.begin());
    return FateTeam{FateTeamAList[fate], FateTeamBList[fate], FateAbilityList[fate],
                    FateAbilityDesList[fate]};
}
