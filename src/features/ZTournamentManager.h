#pragma once

#include "session/AskServer.h"
#include "session/HubManager.h"

// Asks for the overview of the tournaments, and knows when it is out of date.
class ZTournamentManager final : public HubManager {
public:
    // The caller hands the answer's profile document to ZTournament.
    void OnTournamentLoadGeneralInfo(ServerAnswered completion);

    static void RemindUpdateTournamentGeneral();
    static void JustUpdatedTournamentGeneral();
    static bool IsNeedUpdateTournamentGeneral();
};
