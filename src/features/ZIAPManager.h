#pragma once

#include "session/HubManager.h"

namespace ZClientV2 {
class ZResponse;
}

// Keeps the catalogue of purchases as the server has it.
class ZIAPManager : public HubManager {
public:
    // "d" of the data is the text of "IAP_CONFIG".
    void OnGetOnlineConfigComplete(const ZClientV2::ZResponse& response);
};
