#pragma once

#include "ui/screens/teams/CTeamSelection2DPanel.h"

// Who goes on the errand that the player has chosen. Each errand keeps a party of its own.
class CCrusadeAttackTeamSelection2DPanel final : public CTeamSelection2DPanel {
private:
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void OnClickBack() override;
};
