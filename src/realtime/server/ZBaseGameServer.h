#pragma once

#include "engine/Event.h"
#include "realtime/network/CompressionMethod.h"
#include "realtime/network/ZReceivedMessage.h"

namespace ZNetworkLayer {

class BaseCompoment;
class ZUserInfo;
enum class MessageChannel;

// The server's end of a match over UDP. It listens, sorts what has come and sends; what the messages mean is
// up to the servers that derive from it. Its host updates it in every step.
class ZBaseGameServer : public engine::Object {
public:
    // Port 0 takes any that is free.
    ZBaseGameServer(std::string applicationName, int port, bool needApproveNewConnection,
                    float connectionTimeout);
    ZBaseGameServer(const ZBaseGameServer&) = delete;
    virtual ~ZBaseGameServer();

    virtual void Start();
    // From now on it lets nobody in and plays a recorded match.
    virtual void StartReplay(const std::string& replayName);
    virtual void Stop();
    // Handles everything that has come.
    virtual void Update(float dt);
    // None when it has no such part.
    virtual BaseCompoment* GetComponent(std::string_view /*name*/) { return nullptr; }

    // All of them pack the message before they send it.
    void SendMessageToConnection(const ZConnection& connection, ZMessageBuffer& message,
                                 MessageChannel channel);
    void SendMessageToListConnection(const std::vector<ZConnection>& connections, ZMessageBuffer& message,
                                     MessageChannel channel);
    void SendMessageToAll(ZMessageBuffer& message, MessageChannel channel);

    static std::string _GetConnectionID(const ZConnection& connection);
    static void CacheConnectionID(const ZReceivedMessage& message, const std::string& connectionID);
    ZConnection GetConnectionByID(std::string_view connectionID) const;
    // His place among the connections, or -1.
    int GetConnectionIndex(const ZUserInfo& user) const;
    int GetConnectionCount() const;
    // All but those that wait for their loading, a list that the host keeps.
    void GetListActiveConnection(std::vector<ZConnection>& connections) const;
    void AddWaitingLoadingConnection(const ZConnection& connection);
    void RemoveWaitingLoadingConnection(const ZConnection& connection);
    void ClearWaitingLoadingConnection() { m_LoadingConnections.clear(); }

    // 0 and "" while it does not listen.
    int GetServerPort() const;
    std::string GetServerIP() const;
    std::string Statistics() const;

    virtual void MessageProcessing(ZReceivedMessage& message);
    virtual void HandleLatencyUpdate(ZReceivedMessage& /*message*/) {}
    // Whether to let somebody in; his hail is unread.
    virtual bool HandleApproveConnection(ZReceivedMessage& /*message*/) { return true; }
    virtual void HandleConnectionStatusChange(ZReceivedMessage& message);
    virtual void HandleApplicationDataMessage(ZReceivedMessage& message, bool fromTrustedConnect);
    virtual void HandleApplicationUnconnectedDataMessage(ZReceivedMessage& message);
    // One that was handled although it ended too soon, or held nonsense.
    virtual void HandleUnreadableMessage(ZReceivedMessage& /*message*/) {}

    // What a recorded match does to the server.
    virtual void AddReplayData(const std::vector<uint8_t>& /*data*/, const std::string& /*connectionID*/) {}
    virtual void UserConnectReplay(const std::string& /*connectionID*/, const std::string& /*credential*/) {}
    virtual void UserReconnectReplay(const std::string& /*connectionID*/, const std::string& /*credential*/) {
    }
    virtual void UserDisconnectReplay(const std::string& /*connectionID*/,
                                      const std::string& /*credential*/) {}

    engine::Event<const std::string&, engine::UdpStatus> OnConnectStatusChange;
    engine::Event<ZReceivedMessage&> OnMessageReceive;

    std::shared_ptr<const ZNetworkLayer::CompressionMethod> CompressionMethod = NoCompression();
    std::string ConnectionDenyReason;
    int LogLevel = 0;
    bool IsReplayMode = false;

private:
    std::vector<ZConnection> Connections() const;

    engine::UdpSettings m_ServerConfig;
    std::shared_ptr<engine::UdpPeer> m_Server;  // none while it does not listen
    std::vector<ZConnection> m_LoadingConnections;
    std::vector<engine::UdpMessage> m_IncommingBuffer;
};

}  // namespace ZNetworkLayer
