#pragma once

#include "engine/Singleton.h"

#include <string>
#include <vector>

// Adds the daily claims of subscriptions to the player's tasks, and counts what waits to be collected.
class ZQuestManager : public engine::Singleton<ZQuestManager> {
public:
    // The profile has changed.
    void OnQuestListRefresh();
    void _UpdateTaskCanCollect();

    bool HasSubActive = false;  // some subscription has days left
    int NumTaskCanCollect = 0;
    std::vector<std::string> TaskDoneType;  // the journal's tabs in which they wait
};
