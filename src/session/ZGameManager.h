#pragma once

#include "session/HubManager.h"

namespace ZClientV2 {
class ZResponse;
}

// Keeps ZServerConfig as the server has it.
class ZGameManager final : public HubManager {
public:
    // Unless forced, it asks only when the profile has noted that the configuration has changed.
    void Refresh(bool isForce, bool isFlushNow);
    void OnGetOnlineConfigComplete(const ZClientV2::ZResponse& response);
};
