#pragma once

#include "ui/screens/assault/StormTeamSelection.h"

// The team that storms another player's bases.
class CAssaultV2AttackTeamSelection2DPanel final : public StormTeamSelection {
public:
    CAssaultV2AttackTeamSelection2DPanel();

private:
    void _OnClickYes() override;
    void Refuse(const Answer& answer) override;
};

// The team that holds one of the player's bases. Nobody stands in two.
class CAssaultV2DefenseTeamSelection2DPanel final : public CTeamSelection2DPanel {
private:
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void OnClickBack() override;
};
