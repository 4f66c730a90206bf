#pragma once

#include "engine/Event.h"
#include "realtime/network/CompressionMethod.h"
#include "realtime/network/ZReceivedMessage.h"

#include <boost/json/fwd.hpp>

#include <deque>
#include <functional>
#include <map>

namespace ZNetworkLayer {

class NetworkProfilerCompoment;
enum class MessageChannel;

// A client's end of a match over UDP. It knows nothing of rooms: it connects, sends, and hands out what has
// come whenever its owner updates it.
class ZBaseGameClient : public engine::Object {
public:
    static constexpr int64_t MAX_MS_CHECK_PING = 60000;
    static constexpr int32_t PING_CHECK_MAGIC_CODE = 90388;
    static constexpr int32_t PONG_CHECK_MAGIC_CODE = 220389;

    // Gets the milliseconds that an answer took, or -1 when none came.
    using PingCallback = std::function<void(int)>;

    ZBaseGameClient(std::string applicationIdentifier, double connectionTimeout);
    explicit ZBaseGameClient(engine::UdpSettings config);
    ZBaseGameClient(const ZBaseGameClient&) = delete;
    virtual ~ZBaseGameClient();

    virtual void Start();
    virtual void Stop();

    // False when there is a connection already.
    bool Connect(const std::string& ip, int port, const ZMessageBuffer* hail = nullptr);
    bool IsConnected() const { return Server() != nullptr; }
    // In milliseconds; -1 while not connected.
    int GetPing() const;
    // Of its connection to the server, as this end knows it.
    std::string GetConnectionID();
    std::string GetStatistics() const;

    // Dropped while not connected.
    void SendMessageToServer(ZMessageBuffer& message, MessageChannel channel);
    // Changes what the room tells everybody of this player.
    void UpdateUserInfo(const boost::json::object& data);
    // Asks any server whether it is there, without a connection.
    void CheckPing(const std::string& ip, int port, PingCallback callback);

    // Handles the oldest messages that have come, and leaves the rest for the next time.
    void Update(float dt);

    virtual void MessageProcessing(ZReceivedMessage& message);
    virtual void HandleConnectionStatusChange(ZReceivedMessage& message);
    virtual void HandleApplicationDataMessage(ZReceivedMessage& message, bool fromTrustedConnect);
    virtual void HandleApplicationUnconnectedDataMessage(ZReceivedMessage& message);

    // With the connection's ID.
    engine::Event<const std::string&, engine::UdpStatus> OnConnectStatusChange;
    // Its header is still unread.
    engine::Event<ZReceivedMessage&> OnMessageReceive;

    std::shared_ptr<const ZNetworkLayer::CompressionMethod> CompressionMethod = NoCompression();
    std::string DisconnectReason;  // of the last change of the connection's status
    int MSG_PROCESSING_PER_FRAME = 5;
    int LogLevel = 0;

    NetworkProfilerCompoment& Profiler() { return *m_NetworkCompoment; }

private:
    struct SUnconnectedPingCheck {
        int32_t TicketID;
        int64_t BeginTime;  // Unix milliseconds
        PingCallback Callback;
    };

    // None while not connected.
    ZConnection Server() const;
    const std::string& _GetConnectionID(const ZConnection& connection);
    void ReadNetwork();
    void FailOldPingChecks();
    void EndPingCheck(size_t index, int milliseconds);

    engine::UdpSettings m_ServerConfig;
    std::shared_ptr<engine::UdpPeer> m_Client;
    std::vector<engine::UdpMessage> m_IncommingBuffer;
    std::deque<ZReceivedMessage> m_IncommingMessageQueue;
    std::unique_ptr<NetworkProfilerCompoment> m_NetworkCompoment;
    std::map<uint64_t, std::string> m_ConnectionHashCache;
    float m_Latency = 0;  // seconds
    std::vector<SUnconnectedPingCheck> m_PingExplorer;
};

}  // namespace ZNetworkLayer
