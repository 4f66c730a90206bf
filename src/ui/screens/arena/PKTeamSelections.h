#pragma once

#include "ui/screens/teams/CTeamSelection2DPanel.h"

// The team that steps into the ring against a neighbour. Go begins the bout.
class CPKAttackTeamSelection2DPanel final : public CTeamSelection2DPanel {
public:
    // From whatever panel is shown, to which it leads back.
    static void Open(const std::shared_ptr<ZUserProfile>& enemy);

    void SetEnemy(std::shared_ptr<ZUserProfile> enemy) { mEnemy = std::move(enemy); }
    // "" for the last panel on the player's way.
    void SetPrevPanel(std::string panelName) { mPrevPanel = std::move(panelName); }

private:
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void OnClickBack() override;
    void _OnPKStartComplete(const Answer& answer);
    void OnRefused(const Answer& answer);

    std::shared_ptr<ZUserProfile> mEnemy;
    std::string mPrevPanel;
};

// The team that meets those who call the player out.
class CPKDefenseTeamSelection2DPanel final : public CTeamSelection2DPanel {
private:
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void OnClickBack() override;
};
