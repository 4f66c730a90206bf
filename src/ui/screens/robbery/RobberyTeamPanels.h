#pragma once

#include "ui/screens/teams/AttackTeamSelection.h"

// The team that robs somebody. The victim waits only for a while.
class CRobberyAttackTeamSelection2DPanel final : public AttackTeamSelection {
public:
    static void Open(const std::shared_ptr<ZUserProfile>& enemy, bool isRevenge);

    void SetEnemy(std::shared_ptr<ZUserProfile> enemy) { mEnemy = std::move(enemy); }
    void SetRevenge(bool isRevenge) { mIsRevenge = isRevenge; }

private:
    ZGeneralInfo::TeamSize Size() const override;
    EnemyTeam Opponents() const override;
    PickedTeam::IDs LastTeam() const override;
    const MatchRecord* Prepare(const boost::json::value& match, const Answer& answer) override;
    void Refuse(const Answer& answer) override;
    void _OnClickYes() override;
    void TellTimeOut();
    void _OnClickYesBack();
    void OnClickBack() override;

    std::shared_ptr<ZUserProfile> mEnemy;
    bool mIsRevenge = false;
};

// The team that guards the player's own larder.
class CRobberyDefenseTeamSelection2DPanel final : public CTeamSelection2DPanel {
private:
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void OnClickBack() override;
};

namespace RobberyTeams {

// Revenge has been paid for, and is lost when the player leaves.
void AskToStopRevenge(engine::Callback<> stop);

}  // namespace RobberyTeams
