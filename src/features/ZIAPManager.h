#pragma once

#include "session/HubManager.h"

namespace ZClientV2 {
class ZResponse;
}

// Keeps the catalogue of purchases as the server has it.
class ZIAPManager final : public HubManager {
public:
    // Unless forced, it asks only when the profile has noted that the configuration has changed.
    void Refresh(bool isForce, bool isFlushNow);
    // "d" of the data is the text of "IAP_CONFIG".
    void OnGetOnlineConfigComplete(const ZClientV2::ZResponse& response);

private:
    void Request(bool isFlushNow);
};
