#pragma once

#include "netstate/ZSerializeProperties.h"
#include "realtime/network/ZUserInfo.h"
#include "realtime/server/ZBaseGameServer.h"

#include <map>

namespace ZNetworkLayer {

class ChatComponent;
class GameRoomCompoment;
class NetworkRecorderCompoment;
enum class ZFPSMessageHeader : uint8_t;

// A server that simulates nothing: whatever one player tells of the objects of the battle, it passes on to
// the others of the room. It keeps the battle's clock, and can record a match and play it again.
class ZFPSServer : public ZBaseGameServer, public ZTimeDelegate {
public:
    // The room must outlive it.
    ZFPSServer(std::string applicationName, int port, GameRoomCompoment& room, float connectionTimeout,
               bool isCheckCredential = false, bool isRecordReplay = false);
    ~ZFPSServer() override;

    // Begins a new recording.
    void SetReplayName(const std::string& name);

    void Update(float dt) override;
    // "GameRoom", or "Profiler" for the recorder.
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
    // The messages of the battle: headers from SpawnObject to TurnConfirm.
    virtual void _ProcessFPSMessage(ZFPSMessageHeader header, ZReceivedMessage& message);

private:
    using ObjectHook = void (ZFPSServer::*)(ZUserInfo&, ZReceivedMessage&);

    void _StateUpdate(float dt);
    static bool _IsFPSMessageValid(int header);
    // Returns how many others there are.
    size_t Relay(ZReceivedMessage& message, ObjectHook hook, bool isForwarded);
    ZUser FindUser(std::string_view connectionID) const;
    // As it came, with its header.
    void ForwardMessageTolist(const std::vector<ZConnection>& connections, const ZReceivedMessage& message,
                              MessageChannel channel);
    void ConfirmTurn(ZReceivedMessage& message);

    GameRoomCompoment& m_GameRoomController;
    std::unique_ptr<NetworkRecorderCompoment> m_NetworkRecordCompoment;
    std::unique_ptr<ChatComponent> m_ChatComponent;
    std::vector<ZUser> m_UserList;
    float m_SimulateTime = 0;
};

}  // namespace ZNetworkLayer
