#pragma once

#include "session/connection/ZGMManagerClient.h"

namespace ZClientV2 {

// Sends through the connector, which knows server and tickets.
class ZGMManagerClientV2 : public ZGMManagerClient {
protected:
    void _ProcessRequest(const RequestPointer& request) override;
};

}  // namespace ZClientV2
