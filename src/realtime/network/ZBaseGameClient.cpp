/*
 * Runs the client end of one UDP peer by polling. Update moves what the peer has received into a
 * queue, unpacking data on the way, and passes a limited number of messages to the virtual
 * handlers, which raise the events. Sending goes the other way, through compression and the
 * profiler to the server's connection. Ping checks need no connection: a random ticket ties each
 * answer to its entry in m_PingExplorer. Start must come first, since without a peer connecting,
 * sending and ping checks do nothing.
 */
#include "realtime/network/ZBaseGameClient.h"

#include "core/ZLog.h"
#include "core/ZSystem.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Random.h"
#include "realtime/network/NetworkProfilerCompoment.h"
#include "realtime/network/RoomTypes.h"

#include <boost/json.hpp>

namespace ZNetworkLayer {

using Kind = engine::UdpMessage::Kind;

ZBaseGameClient::ZBaseGameClient(std::string applicationIdentifier, double connectionTimeout)
    : ZBaseGameClient({.application = std::move(applicationIdentifier), .timeout = connectionTimeout}) {}

ZBaseGameClient::ZBaseGameClient(engine::UdpSettings config)
    : m_ServerConfig(std::move(config)),
      m_NetworkCompoment(std::make_unique<NetworkProfilerCompoment>(false)) {}

// Defined here because the header only declares NetworkProfilerCompoment, and unique_ptr needs the
// complete type to destroy it.
ZBaseGameClient::~ZBaseGameClient() = default;

// A second call keeps the open peer and its connections, and clears only the reason.
void ZBaseGameClient::Start() {
    DisconnectReason.clear();
    if (!m_Client) m_Client = engine::OpenUdp(m_ServerConfig);
}

void ZBaseGameClient::Stop() {
    if (!m_Client) return;
    m_Client->Shutdown("bye");
    m_Client = nullptr;
}

bool ZBaseGameClient::Connect(const std::string& ip, int port, const ZMessageBuffer* hail) {
    if (!m_Client || IsConnected()) return false;
    const engine::UdpAddress address{ip, engine::Saturate<uint16_t>(port)};
    m_Client->Connect(address, hail ? std::span(hail->Bytes()) : std::span<const uint8_t>());
    return true;
}

// The peer's first connection stands for the server. IsConnected, GetPing and sending all go by
// this, so they agree on what connected means.
ZConnection ZBaseGameClient::Server() const {
    const std::vector<ZConnection> connections =
        m_Client ? m_Client->Connections() : std::vector<ZConnection>();
    return connections.empty() ? nullptr : connections.front();
}

int ZBaseGameClient::GetPing() const {
    // A latency of 0.25 seconds gives 250. Until the first latency notice comes, a connected
    // client reports 0.
    return IsConnected() ? engine::Truncate(static_cast<double>(m_Latency) * 1000) : -1;
}

std::string ZBaseGameClient::GetStatistics() const { return m_Client ? m_Client->Statistics() : ""; }

void ZBaseGameClient::SendMessageToServer(ZMessageBuffer& message, MessageChannel channel) {
    const ZConnection server = Server();
    // Compression comes first, so that the profiler and the connection both get the message as it
    // is after that step. If it fails, nothing is sent.
    if (!server || !CompressionMethod->Compress(message)) return;
    m_NetworkCompoment->HandleSendMessage(message);
    server->Send(static_cast<int>(channel), message.Bytes());
}

void ZBaseGameClient::UpdateUserInfo(const engine::JsonObject& data) {
    ZMessageBuffer message = CreateMessage(CommonMessageHeader::Playerinfo);
    message.Write(engine::WriteJson(data));
    SendMessageToServer(message, MessageChannel::Room);
}

// Before Start no check is recorded, so the callback is not called at all.
void ZBaseGameClient::CheckPing(const std::string& ip, int port, PingCallback callback) {
    if (!m_Client) return;
    const int32_t ticket = engine::Random(0, std::numeric_limits<int32_t>::max());
    m_PingExplorer.push_back({ticket, ZCore::ZSystem::GetUnixLocalTime(), std::move(callback)});
    ZMessageBuffer message;
    message.Write(PING_CHECK_MAGIC_CODE);
    message.Write(ticket);
    m_Client->SendUnconnected({ip, engine::Saturate<uint16_t>(port)}, message.Bytes());
}

void ZBaseGameClient::Update(float) {
    // A handler may stop the client.
    if (const std::shared_ptr<engine::UdpPeer> client = m_Client) {
        // This reads through m_Client, so it must run before a handler can stop the client. The
        // steps after the handlers use the local pointer, which keeps the peer alive.
        ReadNetwork();
        // With a limit of 5 and 12 messages waiting, three calls handle 5, 5 and 2.
        for (int i = 0; i < MSG_PROCESSING_PER_FRAME && !m_IncommingMessageQueue.empty(); ++i) {
            ZReceivedMessage message = std::move(m_IncommingMessageQueue.front());
            m_IncommingMessageQueue.pop_front();
            MessageProcessing(message);
        }
        // Comes after the messages, so an answer handled in this call still ends its check with a
        // time, even when the limit has just passed.
        FailOldPingChecks();
        client->Flush();
    }
}

void ZBaseGameClient::ReadNetwork() {
    m_Client->Read(m_IncommingBuffer);
    for (engine::UdpMessage& notice : m_IncommingBuffer) {
        ZReceivedMessage message(std::move(notice));
        // Only data is unpacked; the other notices are queued as they came. Data that can't be
        // unpacked is dropped here and reaches no handler.
        if (message.Notice.kind == Kind::Data && !CompressionMethod->Decompress(message)) continue;
        m_IncommingMessageQueue.push_back(std::move(message));
    }
    m_IncommingBuffer.clear();
}

void ZBaseGameClient::FailOldPingChecks() {
    const int64_t now = m_PingExplorer.empty() ? 0 : ZCore::ZSystem::GetUnixLocalTime();
    // Goes by index because a callback may start another check and so make the vector move its
    // entries. After a removal the next entry has slid into place i, so i stays. A check begun at
    // 1000 fails from 61001 on, not yet at 61000.
    for (size_t i = 0; i < m_PingExplorer.size();) {
        if (now - m_PingExplorer[i].BeginTime > MAX_MS_CHECK_PING) {
            EndPingCheck(i, -1);
        } else {
            ++i;
        }
    }
}

// The entry is gone before the callback runs, so the callback may start a new check and can't be
// called twice for this one.
void ZBaseGameClient::EndPingCheck(size_t index, int milliseconds) {
    const PingCallback callback = std::move(m_PingExplorer[index].Callback);
    m_PingExplorer.erase(m_PingExplorer.begin() + static_cast<ptrdiff_t>(index));
    callback(milliseconds);
}

void ZBaseGameClient::MessageProcessing(ZReceivedMessage& message) {
    switch (message.Notice.kind) {
        case Kind::StatusChanged: return HandleConnectionStatusChange(message);
        case Kind::UnconnectedData: return HandleApplicationUnconnectedDataMessage(message);
        case Kind::Data:
            m_NetworkCompoment->HandleApplicationDataMessage(static_cast<int>(CommonMessageHeader::Count),
                                                             message,
                                                             _GetConnectionID(message.SenderConnection()));
            return HandleApplicationDataMessage(message, true);
        case Kind::ConnectionLatencyUpdated: m_Latency = message.Notice.seconds; return;
        case Kind::WarningMessage:
            return ZCore::ZLog::Log(LogLevel, "[ZBaseGameClient][{0}]{1}",
                                    engine::EnumName(message.Notice.kind), message.Notice.text);
        case Kind::ConnectionApproval: return;
    }
}

void ZBaseGameClient::HandleConnectionStatusChange(ZReceivedMessage& message) {
    const engine::UdpStatus status = message.Notice.status;
    const std::string connectionID = _GetConnectionID(message.SenderConnection());
    // Set before the event is raised, so that listeners can read the reason for the change they
    // are told of.
    DisconnectReason = message.Notice.text;
    ZCore::ZLog::Log(LogLevel, "[ZBaseGameClient][ConnectionStatusChange] {0} -> {1} -> {2}", connectionID,
                     engine::EnumName(status), DisconnectReason);
    if (status == engine::UdpStatus::Connected) message.SenderConnection()->Tag = connectionID;
    OnConnectStatusChange.Raise(connectionID, status);
}

void ZBaseGameClient::HandleApplicationDataMessage(ZReceivedMessage& message, bool) {
    OnMessageReceive.Raise(message);
}

void ZBaseGameClient::HandleApplicationUnconnectedDataMessage(ZReceivedMessage& message) {
    // Both numbers are read before anything is judged, so one Ok covers a message that is too
    // short. An answer whose check has already failed finds no ticket and is ignored. A check
    // begun at 1000 and answered at 1250 gives its callback 250.
    const bool isPong = message.Read<int32_t>() == PONG_CHECK_MAGIC_CODE;
    const auto ticket = message.Read<int32_t>();
    const auto check = std::ranges::find(m_PingExplorer, ticket, &SUnconnectedPingCheck::TicketID);
    if (!isPong || !message.Ok() || check == m_PingExplorer.end()) return;
    engine::LogError("RecievePong");
    const int64_t taken = ZCore::ZSystem::GetUnixLocalTime() - check->BeginTime;
    EndPingCheck(static_cast<size_t>(check - m_PingExplorer.begin()), engine::Saturate<int>(taken));
}

std::string ZBaseGameClient::GetConnectionID() {
    const ZConnection server = Server();
    return server ? _GetConnectionID(server) : "";
}

// The name is made on first use; a finished one has 16 digits, so an empty one must be new. The
// reference stays good as the cache grows, because a map doesn't move its entries.
const std::string& ZBaseGameClient::_GetConnectionID(const ZConnection& connection) {
    std::string& name = m_ConnectionHashCache[connection->Id];
    if (name.empty()) name = ToConnectionID(connection->Id);
    return name;
}

}  // namespace ZNetworkLayer
