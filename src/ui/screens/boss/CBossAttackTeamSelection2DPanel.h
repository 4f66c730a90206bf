#pragma once

#include "ui/screens/teams/AttackTeamSelection.h"

// The team that goes into the lair of the guild's boss.
class CBossAttackTeamSelection2DPanel final : public AttackTeamSelection {
private:
    ZGeneralInfo::TeamSize Size() const override;
    PickedTeam::IDs LastTeam() const override;
    void _OnClickYes() override;
    const MatchRecord* Prepare(const boost::json::value& match, const Answer& answer) override;
};
