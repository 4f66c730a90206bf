#pragma once

#include "realtime/server/LockStepManager.h"
#include "realtime/server/ZBaseGameServer.h"

namespace ZNetworkLayer {

enum class ZLockStepMessageHeader : uint8_t;

// A server that passes on what the players do, turn by turn. Every player simulates the whole battle, and a
// turn is played only when all of them know it.
class ZLockStepServer final : public ZBaseGameServer {
public:
    // The room must outlive it.
    ZLockStepServer(std::string applicationName, int port, GameRoomCompoment& room, float connectionTimeout);

    LockStepManager& Turns() { return m_LockStepManager; }

    // In seconds, as for every server.
    void Update(float dt) override;
    void HandleConnectionStatusChange(ZReceivedMessage& message) override;
    void HandleApplicationDataMessage(ZReceivedMessage& message, bool fromTrustedConnect) override;

private:
    void _StateUpdate(float dt);
    static bool _IsLockStepMessageValid(int header);
    void _ProcessLockStepMessage(ZLockStepMessageHeader header, ZReceivedMessage& message);
    void TakeActions(ZReceivedMessage& message);

    GameRoomCompoment& m_GameRoomController;
    LockStepManager m_LockStepManager;
};

}  // namespace ZNetworkLayer
