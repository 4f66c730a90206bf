#pragma once

#include "ui/screens/arena/TournamentTeams.h"
#include "ui/screens/teams/CTeamSelection2DPanel.h"

// One of the teams for the cup. Whoever stands in another one is not offered.
class CArenaV1TournamentTeamSelection2DPanel final : public CTeamSelection2DPanel {
public:
    // The number of the team, from 1.
    static void Open(int teamNumber);

private:
    bool OnLoadBegin() override;
    bool OnLoadSelection() override;
    void _OnClickYes() override;
    void OnClickBack() override;
    std::optional<TournamentTeams::Teams> _GetTeamsData();

    size_t mTeam = 0;  // from 0
};
