#pragma once

#include "netstate/ZSerializeProperties.h"
#include "realtime/network/ZUserInfo.h"
#include "realtime/server/ZBaseGameServer.h"

#include <map>

namespace ZNetworkLayer {

class ChatComponent;
class GameRoomCompoment;
class NetworkRecorderCompoment;

// A server that simulates nothing: whatever one player tells of the objects of the battle, it passes on to the
// others of the room. It keeps the battle's clock, and can record a match and play it again.
class ZFPSServer : public ZBaseGameServer, public ZTimeDelegate {
public:
    // The room must outlive it.
    ZFPSServer(std::string applicationName, int port, GameRoomCompoment& room, float connectionTimeout,
               bool isCheckCredential = false, bool isRecordReplay = false);
    ~ZFPSServer() override;

    // Begins a new recording.
    void SetReplayName(const std::string& name);

    void Update(float dt) override;
    // "GameRoom", "Profiler" (the recorder) or "Chat".
    BaseCompoment* GetComponent(std::string_view name) override;
    bool HandleApproveConnection(ZReceivedMessage& message) override;
    void HandleConnectionStatusChange(ZReceivedMessage& message) override;
    void HandleLatencyUpdate(ZReceivedMessage& message) override;
    void HandleApplicationDataMessage(ZReceivedMessage& message, bool fromTrustedConnect) override;
    void AddReplayData(const std::vector<uint8_t>& data, const std::string& connectionID) override;
    void UserConnectReplay(const std::string& connectionID, const std::string& credential) override;

    // In milliseconds. It runs only while the room fights.
    float GetSimulateTime() const override { return m_SimulateTime; }

    // For servers that keep the objects of the players.
    virtual void AddNewObject(ZUserInfo& /*user*/, ZReceivedMessage& /*message*/) {}
    virtual void UpdateObjectInfo(ZUserInfo& /*user*/, ZReceivedMessage& /*message*/) {}
    virtual void RemoveObject(ZUserInfo& /*user*/, ZReceivedMessage& /*message*/) {}

    bool IsCheckCredential;
    bool IsAutoForwardObjectInfoMessage = true;
    // The latest turn that each player has played, by his connection's ID.
    std::map<std::string, uint32_t> ClientConfirmTurn;

protected:
    static bool _IsFPSMessageValid(int header);
    void _ProcessFPSMessage(int header, ZReceivedMessage& message);

private:
    void _StateUpdate(float dt);
    void Relay(int header, ZReceivedMessage& message);
    void ConfirmTurn(ZReceivedMessage& message);

    GameRoomCompoment& m_GameRoomController;
    std::unique_ptr<NetworkRecorderCompoment> m_NetworkRecordCompoment;
    std::unique_ptr<ChatComponent> m_ChatComponent;
    std::vector<ZUser> m_UserList;
    float m_SimulateTime = 0;
};

}  // namespace ZNetworkLayer
