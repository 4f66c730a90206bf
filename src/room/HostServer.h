#pragma once

#include "realtime/server/ZFPSServer.h"

// The server of a match that its host fights. It passes nothing on: what players send of the battle are their
// orders. Whoever sends what cannot be read is dropped.
class HostServer final : public ZNetworkLayer::ZFPSServer {
public:
    HostServer(int port, ZNetworkLayer::GameRoomCompoment& room);

    // By the ID of his connection, with the message behind its header.
    engine::Event<const std::string&, ZNetworkLayer::ZReceivedMessage&> OnOrders;

    // Only as many as play, and nobody after the beginning.
    bool HandleApproveConnection(ZNetworkLayer::ZReceivedMessage& message) override;
    void HandleUnreadableMessage(ZNetworkLayer::ZReceivedMessage& message) override;

private:
    void _ProcessFPSMessage(ZNetworkLayer::ZFPSMessageHeader header,
                            ZNetworkLayer::ZReceivedMessage& message) override;

    ZNetworkLayer::GameRoomCompoment& mRoom;
};
