#pragma once

#include "ui/framework/CUxBase.h"

#include <span>

class CCharacter;
class ZReward;
class ZUserProfile;

// How a robbery has ended: both players, and what the robber carries home.
class CRobberyResultPopup final : public CUxBase {
public:
    using Profile = std::shared_ptr<const ZUserProfile>;

    // The first is the robber. Any result but "win" is a defeat, and brings nothing.
    void SetData(const Profile& player, const Profile& enemy, const std::shared_ptr<const ZReward>& reward,
                 std::string_view result);
    // Who fought, for the statistics.
    void SetStatistics(std::span<CCharacter* const> teamA, std::span<CCharacter* const> teamB);

private:
    void OnInit() override;
    void OnBack() override { OnClickClose(); }
    void OnClickClose();
    void OnClickStatistics();

    std::span<CCharacter*const> mListTeamA, mListTeamB;  // lists of the battle, which lasts longer
};
