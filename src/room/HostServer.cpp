/*
 * Decides who may connect to a room and which battle messages get through. A newcomer needs the
 * right version, a room still waiting and a free seat. Later, turn confirmations go to the base
 * server, orders go out through OnOrders to the room, and other headers are ignored.
 */
#include "room/HostServer.h"

#include "realtime/network/RoomTypes.h"
#include "realtime/server/GameRoomCompoment.h"
#include "room/MatchRoom.h"
#include "session/BuildConfig.h"

using namespace ZNetworkLayer;

namespace {

constexpr float SecondsOfSilence = 10;

}  // namespace

HostServer::HostServer(int port, GameRoomCompoment& room)
    : ZFPSServer(ApplicationIdentifier, port, room, SecondsOfSilence), mRoom(room) {
    ConnectionDenyReason = "This room has no place for you.";
}

bool HostServer::HandleApproveConnection(ZReceivedMessage& message) {
    // Read only to move on to the version, the second string of the message.
    message.Read<std::string>();  // his credential, which proves nothing
    const bool isOurVersion = message.Read<std::string>() == _BuildConfig::PVP_VERSION;
    const bool isWaiting = mRoom.GetGameRoomState() == GameRoomState::GameRoomWaitingRoom;
    // The base class is asked last, and only when the checks before it pass.
    return isOurVersion && isWaiting && GetConnectionCount() < MatchRoom::Players &&
           ZFPSServer::HandleApproveConnection(message);
}

void HostServer::HandleUnreadableMessage(ZReceivedMessage& message) {
    message.SenderConnection()->Disconnect("This makes no sense.");
}

void HostServer::_ProcessFPSMessage(ZFPSMessageHeader header, ZReceivedMessage& message) {
    if (header == ZFPSMessageHeader::TurnConfirm) return ZFPSServer::_ProcessFPSMessage(header, message);
    if (header == ZFPSMessageHeader::InputInfo)
        OnOrders.Raise(_GetConnectionID(message.SenderConnection()), message);
}
