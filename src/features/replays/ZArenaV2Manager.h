#pragma once

#include "session/HubManager.h"
#include "session/connection/GameService.h"

// The requests of the second arena, which two teams a side fight.
class ZArenaV2Manager final : public HubManager {
public:
    using Completion = GameService::Completion;

    void MatchingArenaV2(const std::string& targetID, Completion completion);
    // A team that is empty is not named.
    void StartArenaV2(const std::string& targetJID, const std::string& teamA, const std::string& teamB,
                      Completion completion);
    void EndArenaV2(const std::string& matchID, const std::string& status, Completion completion);
    void GetArenaV2(const std::string& matchID, Completion completion);
};
