/*
 * Keeps one UDP client connected to the room of a match and turns what it reports into state and
 * events for the game. StartClient creates the client and subscribes to its two events, and
 * FrameStep drives it. m_pClient_OnMessageReceive handles the messages of the room here, while
 * battle messages go to OnLogicMessageRecieve or wait in a queue until FlushPendingLogicMessage.
 * The current user, his team and the progression are all looked up in the user list that SyncInfo
 * refreshes. A disconnect ends in Reset, which drops the client and destroys the owner.
 */
#include "realtime/CClientController.h"

#include "core/ZLog.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/scene/ComponentSingleton.h"
#include "realtime/network/ZBaseGameClient.h"
#include "session/ZServerManager.h"

#include <boost/json.hpp>

using namespace ZNetworkLayer;

CClientController* CClientController::Instance() {
    return engine::OnlyComponent<CClientController>("CClientController");
}

CClientController* CClientController::Existing() { return engine::ExistingComponent<CClientController>(); }

// Does nothing while a connection stands, even when another address or credential is given.
void CClientController::StartClient(const std::string& ip, int port, const std::string& credential) {
    if (!m_pClient) {
        m_pClient =
            std::make_shared<ZBaseGameClient>(engine::UdpSettings{.application = ApplicationIdentifier});
        // Subscribed only when the client is created; doing it on each call would handle every
        // event twice.
        m_pClient->OnConnectStatusChange.Add(this, &CClientController::_HandleConnectStatusChange);
        m_pClient->OnMessageReceive.Add(this, &CClientController::m_pClient_OnMessageReceive);
    }
    if (m_pClient->IsConnected()) return;
    m_pClient->Start();
    ZMessageBuffer hail;
    hail.Write(credential);
    hail.Write(ZServerManager::PVP_VERSION);
    const bool canConnect = m_pClient->Connect(ip, port, &hail);
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "[ClientController] connecting{0} port {1} canconnect {2}",
                     ip, port, canConnect);
    m_ClientStatus = ClientStatus::None;
    ServerIP = ip;
    ServerPort = port;
    mCredential = credential;
    // Battle messages left over from an earlier connection must not reach the listener of this
    // one.
    LogicMessagePendingQueue.clear();
}

void CClientController::Reset() {
    if (m_pClient) m_pClient->Stop();
    m_pClient = nullptr;
    InternalRoomState = GameRoomState::GameRoomLoading;
    m_UserInfo.clear();
    if (Owner()) Owner()->Destroy();
}

// The local copy of the pointer keeps the client alive until Update returns, even when a
// disconnect in it runs Reset and clears m_pClient.
void CClientController::FrameStep(float seconds) {
    // It may end the connection, and this object with it.
    if (const std::shared_ptr<ZBaseGameClient> client = m_pClient) client->Update(seconds);
}

void CClientController::ApplicationQuit() {
    if (m_pClient) m_pClient->Stop();
}

int CClientController::GetPing() const {
    return m_ClientStatus == ClientStatus::Connected && m_pClient ? m_pClient->GetPing() : -1;
}

std::string CClientController::GetStatistic() const { return m_pClient ? m_pClient->GetStatistics() : ""; }

ZUser CClientController::GetUserInfo(std::string_view connectionID) const {
    const auto user = std::ranges::find(m_UserInfo, connectionID, &ZUserInfo::ID);
    return user == m_UserInfo.end() ? nullptr : *user;
}

// None until a SyncInfo has brought an entry for the player, since only _MergeUserInfo fills the
// list.
ZUser CClientController::GetCurrentUser() const {
    if (ZUser user = GetUserInfo(m_UDID)) return user;
    // Who has come back keeps the ID of his first connection.
    const auto user =
        std::ranges::find(m_UserInfo, mCredential, [](const ZUser& one) { return one->GetUserText("cre"); });
    return user == m_UserInfo.end() ? nullptr : *user;
}

// Empty both when the player is not in the list yet and when his entry has no team.
std::optional<std::string> CClientController::GetCurrentTeam() const {
    const ZUser user = GetCurrentUser();
    const bool hasTeam = user && user->GetUserData(VORN::ENetworkUserDataKey::TEAM);
    return hasTeam ? std::optional(user->GetUserText(VORN::ENetworkUserDataKey::TEAM)) : std::nullopt;
}

// Users without a team are passed over; of several in one team, the first in the list is returned.
ZUser CClientController::GetUserWithTeam(std::string_view team) const {
    for (const ZUser& user : m_UserInfo) {
        const engine::Json* value = user->GetUserData(VORN::ENetworkUserDataKey::TEAM);
        if (value && engine::Text(*value) == team) return user;
    }
    return nullptr;
}

void CClientController::Ready() { SendHeader(CommonMessageHeader::Ready); }

void CClientController::LoadingComplete() { SendHeader(CommonMessageHeader::LoadingComplete); }

void CClientController::SendHeader(CommonMessageHeader header) {
    if (m_ClientStatus != ClientStatus::Connected) return;
    ZMessageBuffer message = CreateMessage(header);
    SendMessage(message, MessageChannel::Room);
}

void CClientController::SendMessage(ZMessageBuffer& message, MessageChannel channel) {
    if (m_pClient) m_pClient->SendMessageToServer(message, channel);
}

// One byte for the channel and then the text, the same layout that _HandleChatMessage reads.
void CClientController::SendChat(ChatChannel channel, const std::string& text) {
    ZMessageBuffer message = CreateMessage(CommonMessageHeader::ChatInComing);
    message.Write(static_cast<uint8_t>(channel));
    message.Write(text);
    SendMessage(message, MessageChannel::Chat);
}

void CClientController::UpdateUserInfo(const engine::JsonObject& data) {
    if (m_pClient) m_pClient->UpdateUserInfo(data);
}

void CClientController::_HandleConnectStatusChange(const std::string&, engine::UdpStatus status) {
    if (status == engine::UdpStatus::InitiatedConnect) m_ClientStatus = ClientStatus::Connecting;
    if (status == engine::UdpStatus::Connected) m_ClientStatus = ClientStatus::Connected;
    if (status == engine::UdpStatus::Disconnected) {
        // Has to be read before Reset, which lets go of the client.
        DisconnectReason = m_pClient->DisconnectReason;
        engine::ResetWithSingletons([] { DisconnectReason.clear(); });
        Reset();
        // Set after Reset, and the listeners are told last, so they find the user list already
        // empty.
        m_ClientStatus = ClientStatus::Disconnect;
    }
    OnStatusChange.Raise(m_ClientStatus);
}

void CClientController::m_pClient_OnMessageReceive(ZReceivedMessage& message) {
    const auto header = message.Read<uint8_t>();
    if (!message.Ok()) return;
    switch (static_cast<CommonMessageHeader>(header)) {
        case CommonMessageHeader::ConnectionAccept: return _HandleConnectionAccept(message);
        case CommonMessageHeader::SyncInfo: return _HandleSyncInfo(message);
        case CommonMessageHeader::Start: return OnGameRoomStart.Raise();
        case CommonMessageHeader::GameStart:
            // The listeners run before InternalRoomState changes, so they still see the former
            // state.
            OnActionPharseStart.Raise();
            InternalRoomState = GameRoomState::GameRoomActionPharse;
            return;
        case CommonMessageHeader::ChatOutgoing: return _HandleChatMessage(message);
        default:
            // Room headers without a case above are ignored, such as Playerinfo with 2.
            // SpawnObject, with 14, lies outside 1 to 11 and goes on as a battle message.
            if (!IsCommonMessage(header)) HandleLogicMessage(static_cast<ZFPSMessageHeader>(header), message);
    }
}

void CClientController::_HandleConnectionAccept(ZReceivedMessage& message) {
    m_UDID = message.Read<std::string>();
    m_ClientStatus = ClientStatus::Connected;
    InternalRoomState = static_cast<GameRoomState>(message.Read<uint8_t>());
    GameMode = message.Read<uint8_t>();
    ConnectionIndex = message.Read<uint8_t>();
}

// Text that is not a JSON array leaves the user list as it was.
void CClientController::_HandleSyncInfo(ZReceivedMessage& message) {
    const std::optional<engine::Json> users = engine::ParseJson(message.Read<std::string>());
    if (users && users->is_array()) _MergeUserInfo(users->get_array());
}

void CClientController::_HandleChatMessage(ZReceivedMessage& message) {
    const auto channel = static_cast<ChatChannel>(message.Read<uint8_t>());
    const auto text = message.Read<std::string>();
    if (message.Ok()) OnChatMessage.Raise(channel, text);
}

// The queue is not looked at when somebody listens, so a new listener has to flush it at once, or
// fresh messages overtake the waiting ones.
void CClientController::HandleLogicMessage(ZFPSMessageHeader header, ZReceivedMessage& message) {
    if (OnLogicMessageRecieve.Any()) return OnLogicMessageRecieve.Raise(header, message);
    LogicMessagePendingQueue.push_back({std::move(message), header});
}

void CClientController::FlushPendingLogicMessage() {
    while (OnLogicMessageRecieve.Any() && !LogicMessagePendingQueue.empty()) {
        QueueMessage waiting = std::move(LogicMessagePendingQueue.front());
        // Taken out before it is raised, so a handler that flushes again does not get the same
        // message twice. Should the listener leave midway, the rest stays queued.
        LogicMessagePendingQueue.pop_front();
        OnLogicMessageRecieve.Raise(waiting.Header, waiting.Message);
    }
}

// Treats the list as complete. With A and B known and a list of B and C, B is updated in the same
// object, C is added, and A remains in gone and is removed.
void CClientController::_MergeUserInfo(const engine::JsonArray& list) {
    std::vector<ZUser> gone = m_UserInfo;
    for (const engine::Json& item : list) {
        const engine::Json* id = engine::Find(item, "_id");
        if (!id) continue;
        ZUser user = GetUserInfo(engine::Text(*id));
        if (!user) {
            user = std::make_shared<ZUserInfo>(nullptr, engine::Text(*id), "");
            m_UserInfo.push_back(user);
        }
        user->DesierializeJsonObject(item.get_object());
        std::erase(gone, user);
    }
    std::erase_if(m_UserInfo, [&](const ZUser& user) { return std::ranges::find(gone, user) != gone.end(); });
    // The listeners get a copy, so one that causes a Reset does not empty the list under the
    // others.
    OnUserListChange.Raise(std::vector(m_UserInfo));
    // Comes after the merge because it reads the progression from the refreshed entry of the
    // current user.
    UpdateProgression();
}

void CClientController::UpdateProgression() {
    const ZUser user = GetCurrentUser();
    const std::optional<int> progression = user ? user->GetGameProgression() : std::nullopt;
    if (!progression || *progression == static_cast<int>(PVPGameProgression)) return;
    // Stored before the event, so listeners read the new value. An unchanged or absent progression
    // raises nothing.
    PVPGameProgression = static_cast<VORN::EPVPGameProgression>(*progression);
    OnPVPProgressionChange.Raise();
    engine::LogInfo("PVP Progression: " + engine::EnumName(PVPGameProgression));
}
