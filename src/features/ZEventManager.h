#pragma once

#include "engine/Json.h"
#include "session/HubManager.h"

class ZTaskInfo;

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

    // The first row of an event's task with that ID, or none.
    std::shared_ptr<ZTaskInfo> GetTaskInfo(std::string_view taskID) const;

private:
    std::vector<std::shared_ptr<ZEventAnnouncement>> mListEventAnnouncement;
};
