#pragma once

#include "ui/screens/assault/StormTeamSelection.h"

// Who storms another player's bases.
class CAssaultV2AttackTeamSelection2DPanel final : public StormTeamSelection {
public:
    CAssaultV2AttackTeamSelection2DPanel();

private:
    void _OnClickYes() override;
    void Refuse(const Answer& answer) override;
};

// Who holds one of the player's own. Nobody holds two.
class CAssaultV2DefenseTeamSelection2DPanel final : public CTeamSelection2DPanel {
private:
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void OnClickBack() override;
};
