/*
 * Runs a room and its turn manager, and feeds both from the network. Each update advances the
 * room, then the turns while the room fights, and handles messages last, so what arrives meets
 * turns that have already advanced. A message's first byte decides whether the room or this server
 * reads the rest.
 */
#include "realtime/server/ZLockStepServer.h"

#include "engine/Log.h"
#include "realtime/network/RoomTypes.h"
#include "realtime/network/ZAction.h"
#include "realtime/server/GameRoomCompoment.h"

namespace ZNetworkLayer {

using Header = ZLockStepMessageHeader;

ZLockStepServer::ZLockStepServer(std::string applicationName, int port, GameRoomCompoment& room,
                                 float connectionTimeout)
    : ZBaseGameServer(std::move(applicationName), port, false, connectionTimeout),
      m_GameRoomController(room),
      m_LockStepManager(*this, room) {
    room.SetGameServer(this);
}

void ZLockStepServer::Update(float dt) {
    m_GameRoomController.Update(dt);
    _StateUpdate(dt);
    ZBaseGameServer::Update(dt);
}

void ZLockStepServer::_StateUpdate(float dt) {
    if (m_GameRoomController.GetGameRoomState() != GameRoomState::GameRoomActionPharse) return;
    // The manager is given milliseconds: a step of 0.025 s hands it 25.
    m_LockStepManager.Update(dt * 1000);
}

void ZLockStepServer::HandleConnectionStatusChange(ZReceivedMessage& message) {
    m_GameRoomController.HandleConnectionStatusChange(message);
}

void ZLockStepServer::HandleApplicationDataMessage(ZReceivedMessage& message, bool) {
    const int header = message.Read<uint8_t>();
    if (!message.Ok()) return;
    if (GameRoomCompoment::IsMessageHeaderValid(header)) {
        m_GameRoomController.HandleApplicationDataMessage(header, message,
                                                          _GetConnectionID(message.SenderConnection()));
    } else if (_IsLockStepMessageValid(header)) {
        _ProcessLockStepMessage(static_cast<Header>(header), message);
    }
}

bool ZLockStepServer::_IsLockStepMessageValid(int header) {
    // Action is itself a message and counts, while Count only marks the end.
    return header >= static_cast<int>(Header::Action) && header < static_cast<int>(Header::Count);
}

void ZLockStepServer::_ProcessLockStepMessage(Header header, ZReceivedMessage& message) {
    LockStepManager::LockStepUser* const user =
        m_LockStepManager.GetUserWithConnectionID(_GetConnectionID(message.SenderConnection()));
    if (!user) return;  // somebody who only looks on
    if (header == Header::Action) return TakeActions(message);
    // Any other header in the valid range has no effect.
    if (header != Header::TurnConfim) return;
    const auto turn = message.Read<int32_t>();
    if (message.Ok()) user->SetCurrentTurn(turn);
}

// Reads the turn, a count in one byte and then that many actions, all for the same turn. Each goes
// to the manager as soon as it is read, so a failure does not undo the earlier ones: of three
// actions with a broken second, the first stays, the second returns to the pool and the third is
// not read. A full pool ends the reading too.
void ZLockStepServer::TakeActions(ZReceivedMessage& message) {
    const auto turn = message.Read<int32_t>();
    for (int left = message.Read<uint8_t>(); left > 0; --left) {
        ZAction* const action = ZActionPool::Create();
        if (!action) return engine::LogError("The match has no room for more actions");
        if (!action->DeSerialize(message)) return ZActionPool::Destroy(action);
        m_LockStepManager.AddTurnAction(turn, action);
    }
}

}  // namespace ZNetworkLayer
