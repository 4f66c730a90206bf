#pragma once

#include "engine/Object.h"

#include <string>

namespace ZNetworkLayer {

class ZMessageBuffer;
class ZReceivedMessage;

// A part of a game server: it gets the steps, messages and notices of its owner, and takes up those that it
// cares for.
class BaseCompoment : public engine::Object {
public:
    BaseCompoment() = default;
    BaseCompoment(const BaseCompoment&) = delete;
    virtual ~BaseCompoment() = default;

    virtual void Update(float /*dt*/) {}
    // The next byte to read is the one behind the header.
    virtual void HandleApplicationDataMessage(int /*header*/, ZReceivedMessage& /*message*/,
                                              const std::string& /*connectionID*/) {}
    virtual void HandleConnectionStatusChange(ZReceivedMessage& /*message*/) {}
    virtual void HandleConnectionLatencyUpdated(ZReceivedMessage& /*message*/) {}
    virtual void HandleSendMessage(ZMessageBuffer& /*message*/) {}
};

}  // namespace ZNetworkLayer
