#pragma once

#include "session/HubManager.h"

// The requests of guild and guild war, and the marks of what is out of date.
class ZGuildManager : public HubManager {
public:
    static void RemindUpdateGuildWar();
};
