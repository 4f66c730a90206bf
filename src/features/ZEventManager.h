#pragma once

#include "engine/Json.h"
#include "session/HubManager.h"

// The events that the server has announced.
class ZEventManager : public HubManager {
public:
    class ZEvent {
    public:
        // For this player, and now.
        bool IsAvailable() const;

        engine::SharedJson DisplayDataGameMode;  // its banner, or none
    };
    class ZEventAnnouncement : public ZEvent {};

    const std::vector<std::shared_ptr<ZEventAnnouncement>>& ListEventAnnouncement() const {
        return mListEventAnnouncement;
    }

private:
    std::vector<std::shared_ptr<ZEventAnnouncement>> mListEventAnnouncement;
};
