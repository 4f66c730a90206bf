/*
 * Reads the header in a message's first byte and sends the message on its way: the room and the
 * chat get theirs, while the battle's own can go to the other players and then reach a hook for
 * deriving servers. Senders are looked up in m_UserList, a copy of the room's list that the room's
 * event renews and that a replay fills one player at a time. Recorded messages enter through
 * MessageProcessing, under the connection of the player who sent them.
 */
#include "realtime/server/ZFPSServer.h"

#include "core/ZLog.h"
#include "engine/Json.h"
#include "engine/Numbers.h"
#include "realtime/server/ChatComponent.h"
#include "realtime/server/GameRoomCompoment.h"
#include "realtime/server/NetworkRecorderCompoment.h"

#include <boost/json.hpp>

namespace ZNetworkLayer {

using ZCore::ZLog::Log;
using Header = ZFPSMessageHeader;

ZFPSServer::ZFPSServer(std::string applicationName, int port, GameRoomCompoment& room,
                       float connectionTimeout, bool isCheckCredential, bool isRecordReplay)
    : ZBaseGameServer(std::move(applicationName), port, true, connectionTimeout),
      IsCheckCredential(isCheckCredential),
      m_GameRoomController(room),
      m_NetworkRecordCompoment(std::make_unique<NetworkRecorderCompoment>(isRecordReplay)),
      m_ChatComponent(std::make_unique<ChatComponent>(*this)) {
    room.SetGameServer(this);
    // The room gets a copy of the flag, while HandleApproveConnection reads the server's own.
    // Whoever changes it later has to change both.
    room.IsCheckCredential = isCheckCredential;
    ZSerializeProperties::SetTimeDelegate(this);

    NetworkRecorderCompoment* const recorder = m_NetworkRecordCompoment.get();
    // Relay and FindUser read this copy and do not ask the room, so a player counts as a sender
    // only once the room has raised this event with him in the list.
    room.OnUserListChange.Add(this, [this](const std::vector<ZUser>& users) { m_UserList = users; });
    room.OnUserConnect.Add(recorder, [recorder](const ZUser& user) { recorder->OnUserConnect(*user); });
    room.OnUserDisconnect.Add(recorder, [recorder](const ZUser& user) { recorder->OnUserDisconnect(*user); });
    room.OnUserReconnect.Add(
        recorder, [recorder](const ZUser& user, const std::string&) { recorder->OnUserReconnect(*user); });
}

ZFPSServer::~ZFPSServer() {
    // Another server may have taken over as the time delegate since. Only the one still registered
    // clears it, so the other keeps its place.
    if (ZSerializeProperties::TimeDelegate() == this) ZSerializeProperties::SetTimeDelegate(nullptr);
}

void ZFPSServer::SetReplayName(const std::string& name) { m_NetworkRecordCompoment->Reset(name); }

void ZFPSServer::Update(float dt) {
    m_GameRoomController.Update(dt);
    m_NetworkRecordCompoment->Update(dt);
    _StateUpdate(dt);
    // Messages are handled last, so they meet a room and a clock that have already taken this
    // step.
    ZBaseGameServer::Update(dt);
}

void ZFPSServer::_StateUpdate(float dt) {
    if (m_GameRoomController.GetGameRoomState() != GameRoomState::GameRoomActionPharse) return;
    // Only whole milliseconds are added: a step of 0.0167 s adds 16.
    m_SimulateTime += static_cast<float>(engine::Truncate(dt * 1000));
}

BaseCompoment* ZFPSServer::GetComponent(std::string_view name) {
    if (name == "GameRoom") return &m_GameRoomController;
    if (name == "Profiler") return m_NetworkRecordCompoment.get();
    return nullptr;
}

// A replay refuses everybody, and without the credential check the hail stays unread. With the
// check, the hail must hold a credential that no user of the room has yet; the room learns which
// connection it belongs to before the answer is yes.
bool ZFPSServer::HandleApproveConnection(ZReceivedMessage& message) {
    if (IsReplayMode) return false;
    if (!IsCheckCredential) return true;
    const auto credential = message.Read<std::string>();
    if (!message.Ok()) {
        Log(ZCore::ZLog::LOG_EXCEPTION, "Exception the request has no credential");
        return false;
    }
    Log(ZCore::ZLog::LOG_WARNING, "Approve Check " + credential);
    if (m_GameRoomController.GetUserWithCredential(credential)) return false;
    m_GameRoomController.AddPlayerCredentialMap(_GetConnectionID(message.SenderConnection()), credential);
    return true;
}

void ZFPSServer::HandleConnectionStatusChange(ZReceivedMessage& message) {
    m_GameRoomController.HandleConnectionStatusChange(message);
}

void ZFPSServer::HandleLatencyUpdate(ZReceivedMessage& message) {
    const std::string connectionID = _GetConnectionID(message.SenderConnection());
    const ZUser user = m_GameRoomController.GetUserWithConnectionID(connectionID);
    // Seconds become milliseconds: 0.05 is stored as 50. A connection without a user is passed
    // over.
    if (user) user->SetUserData("ping", engine::Json(engine::ToText(message.Notice.seconds * 1000)));
}

// The header is read off here and handed on as a number; a message too short to have one is
// dropped. The room's range is tested first, and a header in neither range is ignored.
void ZFPSServer::HandleApplicationDataMessage(ZReceivedMessage& message, bool) {
    const int header = message.Read<uint8_t>();
    if (!message.Ok()) return;
    const std::string connectionID = _GetConnectionID(message.SenderConnection());
    if (GameRoomCompoment::IsMessageHeaderValid(header)) {
        m_GameRoomController.HandleApplicationDataMessage(header, message, connectionID);
        m_ChatComponent->HandleApplicationDataMessage(header, message, connectionID);
    } else if (_IsFPSMessageValid(header)) {
        _ProcessFPSMessage(static_cast<Header>(header), message);
        m_NetworkRecordCompoment->HandleApplicationDataMessage(header, message, connectionID);
    }
}

bool ZFPSServer::_IsFPSMessageValid(int header) {
    // Begin and Count only mark the ends, so both are shut out.
    return header > static_cast<int>(Header::Begin) && header < static_cast<int>(Header::Count);
}

void ZFPSServer::_ProcessFPSMessage(Header header, ZReceivedMessage& message) {
    switch (header) {
        case Header::SpawnObject:
            // Relay runs once, and its count gives one log line for each other player: three in a
            // list of four, none when the sender is not in it.
            for (size_t told = Relay(message, &ZFPSServer::AddNewObject, true); told > 0; --told) {
                Log(ZCore::ZLog::LOG_FUNCTION, "Send Spawn " + _GetConnectionID(message.SenderConnection()));
            }
            return;
        case Header::UnSpawnObject: Relay(message, &ZFPSServer::RemoveObject, true); return;
        case Header::ObjectInfo:
            // With the flag off nothing is sent on, but the hook still gets the message.
            Relay(message, &ZFPSServer::UpdateObjectInfo, IsAutoForwardObjectInfoMessage);
            return;
        case Header::TurnConfirm: return ConfirmTurn(message);
        default: return;
    }
}

// Sends the message to everybody in the list but its sender, then runs the hook, which reads on
// from behind the header. The hook runs even when nothing is forwarded or nobody else is there,
// but not for an unknown sender.
size_t ZFPSServer::Relay(ZReceivedMessage& message, ObjectHook hook, bool isForwarded) {
    const ZUser sender = FindUser(_GetConnectionID(message.SenderConnection()));
    if (!sender) return 0;  // somebody who only looks on
    std::vector<ZConnection> others;
    for (const ZUser& user : m_UserList) {
        // Both pointers come from m_UserList, so comparing them is enough and the IDs are not
        // needed.
        if (user != sender) others.push_back(user->Connection());
    }
    if (isForwarded) ForwardMessageTolist(others, message, MessageChannel::Room);
    (this->*hook)(*sender, message);
    return others.size();
}

ZUser ZFPSServer::FindUser(std::string_view connectionID) const {
    const auto user = std::ranges::find(m_UserList, connectionID, &ZUserInfo::ID);
    return user == m_UserList.end() ? nullptr : *user;
}

void ZFPSServer::ForwardMessageTolist(const std::vector<ZConnection>& connections,
                                      const ZReceivedMessage& message, MessageChannel channel) {
    // Sending packs the buffer it is given. Packing a copy leaves the received message as it was
    // for the hook that reads it next.
    ZMessageBuffer copy(message.Bytes());
    SendMessageToListConnection(connections, copy, channel);
}

void ZFPSServer::ConfirmTurn(ZReceivedMessage& message) {
    const auto turn = message.Read<uint32_t>();
    if (!message.Ok()) return;
    // The first confirmation makes the entry, which starts at 0. Taking the larger number keeps a
    // late or repeated one from setting the player back: after 7, a 5 leaves 7.
    uint32_t& latest = ClientConfirmTurn[_GetConnectionID(message.SenderConnection())];
    latest = std::max(latest, turn);
}

// Adds a recorded player straight to the list, without telling the room. His connection is built
// from the number in the recorded ID; an ID that cannot be parsed adds nobody.
void ZFPSServer::UserConnectReplay(const std::string& connectionID, const std::string&) {
    const std::optional<uint64_t> id = ParseConnectionID(connectionID);
    if (!IsReplayMode || !id) return;
    Log(ZCore::ZLog::LOG_WARNING, "UserConnectReplay " + connectionID);
    m_UserList.push_back(
        std::make_shared<ZUserInfo>(std::make_shared<engine::UdpConnection>(*id), connectionID, ""));
}

// The player must be in the list already, as UserConnectReplay puts him there; data for an unknown
// ID is dropped. The message names his connection as its sender, so the handlers look him up as
// they do for live ones.
void ZFPSServer::AddReplayData(const std::vector<uint8_t>& data, const std::string& connectionID) {
    const ZUser user = FindUser(connectionID);
    if (!IsReplayMode || !user) return;
    ZReceivedMessage message({.connection = user->Connection(), .bytes = data});
    MessageProcessing(message);
}

}  // namespace ZNetworkLayer
