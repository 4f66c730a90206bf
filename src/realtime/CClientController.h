#pragma once

#include "engine/Event.h"
#include "engine/scene/Component.h"
#include "realtime/network/RoomTypes.h"
#include "realtime/network/ZUserInfo.h"

#include <deque>

namespace ZNetworkLayer {
class ZBaseGameClient;
}

// The player's way into the room of a real-time match. It connects, knows who is there, and hands the
// messages of the battle to whoever plays it; they wait while nobody does.
//
// It ends with its connection: whoever comes back begins with a new one.
class CClientController final : public engine::Component {
public:
    enum class ClientStatus { None, Connected, Disconnect, Connecting };

    static CClientController* Instance();
    // The one there is, or none. Whoever only wants to take leave asks for this one.
    static CClientController* Existing();

    // The credential is the kind, ':' and the user name.
    void StartClient(const std::string& ip, int port, const std::string& credential);
    void Reset();

    ClientStatus GetStatus() const { return m_ClientStatus; }
    // The ID of the player's connection, once the room has accepted it.
    const std::string& GetMyUDID() const { return m_UDID; }
    // In milliseconds; -1 while not connected.
    int GetPing() const;
    std::string GetStatistic() const;

    // None when nobody has that ID.
    ZNetworkLayer::ZUser GetUserInfo(std::string_view connectionID) const;
    std::vector<ZNetworkLayer::ZUser> GetUserInfoList() const { return m_UserInfo; }
    // The player himself.
    ZNetworkLayer::ZUser GetCurrentUser() const;
    std::optional<std::string> GetCurrentTeam() const;
    ZNetworkLayer::ZUser GetUserWithTeam(std::string_view team) const;

    void Ready();
    void LoadingComplete();
    void SendChat(ZNetworkLayer::ChatChannel channel, const std::string& text);
    void UpdateUserInfo(const boost::json::object& data);
    // One that CreateMessage has begun; dropped while not connected.
    void SendMessage(ZNetworkLayer::ZMessageBuffer& message, ZNetworkLayer::MessageChannel channel);
    // Hands out what has waited, for a listener that has just come.
    void FlushPendingLogicMessage();
    static bool IsCommonMessage(int header) { return header > 0 && header < 12; }

    engine::Event<ClientStatus> OnStatusChange;
    engine::Event<const std::vector<ZNetworkLayer::ZUser>&> OnUserListChange;
    engine::Event<> OnPVPProgressionChange;
    engine::Event<> OnGameRoomStart;
    engine::Event<> OnActionPharseStart;
    engine::Event<ZNetworkLayer::ChatChannel, const std::string&> OnChatMessage;
    // The next byte to read is the one behind the header.
    engine::Event<ZNetworkLayer::ZFPSMessageHeader, ZNetworkLayer::ZReceivedMessage&> OnLogicMessageRecieve;

    ZNetworkLayer::GameRoomState InternalRoomState = ZNetworkLayer::GameRoomState::GameRoomWaitingRoom;
    VORN::EPVPGameProgression PVPGameProgression = VORN::EPVPGameProgression::Connected;
    std::string ServerIP;
    int ServerPort = 0;
    uint8_t GameMode = 0;
    uint8_t ConnectionIndex = 0;

    // Why the last connection ended. It outlives the controller.
    static inline std::string DisconnectReason;

protected:
    void FrameStep(float seconds) override;
    void ApplicationQuit() override;

private:
    struct QueueMessage {
        ZNetworkLayer::ZReceivedMessage Message;
        ZNetworkLayer::ZFPSMessageHeader Header;
    };

    void m_pClient_OnMessageReceive(ZNetworkLayer::ZReceivedMessage& message);
    void _HandleConnectStatusChange(const std::string& connectionID, engine::UdpStatus status);
    void _HandleConnectionAccept(ZNetworkLayer::ZReceivedMessage& message);
    void _HandleSyncInfo(ZNetworkLayer::ZReceivedMessage& message);
    void _HandleChatMessage(ZNetworkLayer::ZReceivedMessage& message);
    void HandleLogicMessage(ZNetworkLayer::ZFPSMessageHeader header,
                            ZNetworkLayer::ZReceivedMessage& message);
    void _MergeUserInfo(const engine::JsonArray& list);
    void UpdateProgression();
    void SendHeader(ZNetworkLayer::CommonMessageHeader header);

    std::shared_ptr<ZNetworkLayer::ZBaseGameClient> m_pClient;
    ClientStatus m_ClientStatus = ClientStatus::None;
    std::string m_UDID;
    std::string mCredential;
    std::vector<ZNetworkLayer::ZUser> m_UserInfo;
    std::deque<QueueMessage> LogicMessagePendingQueue;
};
