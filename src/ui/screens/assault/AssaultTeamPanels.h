#pragma once

#include "ui/screens/teams/AttackTeamSelection.h"

// Who storms another player's bases.
class CAssaultV2AttackTeamSelection2DPanel final : public AttackTeamSelection {
private:
    ZGeneralInfo::TeamSize Size() const override;
    PickedTeam::IDs LastTeam() const override;
    const MatchRecord* Prepare(const boost::json::value& match) override;
    void Refuse(const Answer& answer) override;
    void _OnClickYes() override;
    void OnClickBack() override;
};

// Who holds one of the player's own. Nobody holds two.
class CAssaultV2DefenseTeamSelection2DPanel final : public CTeamSelection2DPanel {
private:
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void OnClickBack() override;
};
