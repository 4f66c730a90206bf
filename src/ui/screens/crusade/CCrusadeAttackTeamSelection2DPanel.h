#pragma once

#include "ui/screens/teams/CTeamSelection2DPanel.h"

// The party that goes on the errand that the player has chosen. Each errand keeps its own.
class CCrusadeAttackTeamSelection2DPanel final : public CTeamSelection2DPanel {
private:
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void OnClickBack() override;
};
