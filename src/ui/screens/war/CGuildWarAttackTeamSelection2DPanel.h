#pragma once

#include "ui/screens/teams/AttackTeamSelection.h"

// Who storms the bases of an enemy guild's member. The battle is an assault.
class CGuildWarAttackTeamSelection2DPanel final : public AttackTeamSelection {
private:
    ZGeneralInfo::TeamSize Size() const override;
    PickedTeam::IDs LastTeam() const override;
    const MatchRecord* Prepare(const boost::json::value& match) override;
    void Refuse(const Answer& answer) override;
    void _OnClickYes() override;
    void OnClickBack() override;
};
