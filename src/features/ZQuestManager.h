#pragma once

#include "engine/Singleton.h"

// The player's quests, as the journal shows them.
class ZQuestManager : public engine::Singleton<ZQuestManager> {
public:
    // The profile has changed.
    void OnQuestListRefresh();
};
