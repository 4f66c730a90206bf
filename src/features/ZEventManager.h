#pragma once

#include "engine/Json.h"
#include "session/HubManager.h"

namespace ZClientV2 {
class ZResponse;
}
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

    // "d" of the data is the text of "EVENT_CONFIG".
    void OnGetOnlineConfigComplete(const ZClientV2::ZResponse& response);

    std::string WebViewMode = "popup";  // with any other, pages open in the system's browser

private:
    std::vector<std::shared_ptr<ZEventAnnouncement>> mListEventAnnouncement;
};
