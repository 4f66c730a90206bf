#pragma once

#include "features/ActionSender.h"

// Asks for the overview of the tournaments, and knows when it is out of date.
class ZTournamentManager final : public ActionSender {
public:
    // The caller hands the answer's profile document to ZTournament.
    void OnTournamentLoadGeneralInfo(Completion completion);

    static void RemindUpdateTournamentGeneral();
    static void JustUpdatedTournamentGeneral();
    static bool IsNeedUpdateTournamentGeneral();
};
