#pragma once

#include "session/HubManager.h"

// Asks for the overview of the tournaments, and knows when it is out of date.
class ZTournamentManager : public HubManager {
public:
    static void RemindUpdateTournamentGeneral();
};
