#pragma once

#include "ui/framework/CUxBase.h"

#include <span>

class CCharacter;
class ZUserProfile;

// How a bout has ended: both players, and what the winner may still say. The mode gives its buttons their
// actions, and with them leaves the battle.
class CArenaResultPopup final : public CUxBase {
public:
    using Profile = std::shared_ptr<const ZUserProfile>;

    // The first is the player's side. Any result but "win" is a loss.
    void SetData(const Profile& player, const Profile& enemy, const std::string& result);
    // Who fought, for the statistics.
    void SetStatistics(std::span<CCharacter* const> teamA, std::span<CCharacter* const> teamB);
    void SetAction(engine::Callback<> close, engine::Callback<> message);

private:
    void OnEnter() override;
    void OnBack() override { OnClickClose(); }
    void OnClickClose() { mActionClose(); }
    void OnClickMessage() { mActionMessage(); }
    void OnClickStatistics();

    std::span<CCharacter*const> mListTeamA, mListTeamB;  // lists of the battle, which lasts longer
    bool mIsWon = false;
    engine::Callback<> mActionClose, mActionMessage;
};
