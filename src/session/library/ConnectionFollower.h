#pragma once

#include "session/connection/ZServerConnector.h"

// This folder is the part of the client library that the game itself does not use. Its components ask through
// the connector's typed requests, and read the answers as they come, without an envelope.
namespace ZClientV2 {

// A component that follows the state of the connection from its creation on.
class ConnectionFollower : public engine::Component {
protected:
    using ConnectorState = ZServerConnector::ZServerConnectorState;

    // `logTag` stands before its line for each change: "[ZShop]".
    explicit ConnectionFollower(std::string_view logTag) : mLogTag(logTag) {}

    void Created() override;
    virtual void _OnStateChange(ConnectorState state) = 0;

private:
    const std::string_view mLogTag;
};

}  // namespace ZClientV2
