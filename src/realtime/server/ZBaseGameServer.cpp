/*
 * Runs the server's end of the UDP connections. Start opens the port, and each Update reads the
 * waiting notices, unpacks the data messages, hands them to the handler for their kind and flushes
 * at the end. Handlers pass status changes and data on through events, approve or refuse
 * newcomers, and answer pings from senders without a connection. Outgoing messages meet in
 * SendMessageToListConnection, which compresses them. Connections are found by the ID kept in
 * their Tag, and without a running peer the queries give empty results.
 */
#include "realtime/server/ZBaseGameServer.h"

#include "core/ZLog.h"
#include "engine/Guard.h"
#include "engine/Numbers.h"
#include "realtime/network/RoomTypes.h"
#include "realtime/network/ZBaseGameClient.h"
#include "realtime/network/ZUserInfo.h"

namespace ZNetworkLayer {

using Kind = engine::UdpMessage::Kind;

// Just stores the settings; the port is not opened before Start.
ZBaseGameServer::ZBaseGameServer(std::string applicationName, int port, bool needApproveNewConnection,
                                 float connectionTimeout)
    : m_ServerConfig{.application = std::move(applicationName),
                     .port = engine::Saturate<uint16_t>(port),
                     .timeout = connectionTimeout,
                     .asksForApproval = needApproveNewConnection} {}

ZBaseGameServer::~ZBaseGameServer() = default;

// Does nothing while the server runs. After a failure m_Server stays null, so the server counts as
// stopped and Start can be called again.
void ZBaseGameServer::Start() {
    if (m_Server) return;
    m_Server = engine::ListenUdp(m_ServerConfig);
    if (!m_Server) engine::LogError("Port " + engine::ToText(m_ServerConfig.port) + " cannot be listened on");
}

// Opens no port itself, so without Start there is nothing for Update to read.
void ZBaseGameServer::StartReplay(const std::string&) { IsReplayMode = true; }

void ZBaseGameServer::Stop() {
    if (!m_Server) return;
    m_Server->Shutdown("bye");
    m_Server = nullptr;
}

void ZBaseGameServer::Update(float) {
    // A handler may stop the server.
    const std::shared_ptr<engine::UdpPeer> server = m_Server;
    if (!server) return;
    server->Read(m_IncommingBuffer);
    // The round goes on to its end even when a handler stops the server, since the local pointer
    // keeps the peer alive.
    for (engine::UdpMessage& notice : m_IncommingBuffer) {
        ZReceivedMessage message(std::move(notice));
        // Just data messages are compressed. One that cannot be unpacked is dropped here and does
        // not reach HandleUnreadableMessage.
        if (message.Notice.kind == Kind::Data && !CompressionMethod->Decompress(message)) continue;
        engine::Guarded("A message of a player", [&] { MessageProcessing(message); });
        // Asked after the handling, because it is the handler's reading that shows whether the
        // content was too short or malformed.
        if (message.Notice.kind == Kind::Data && !message.Ok()) HandleUnreadableMessage(message);
    }
    m_IncommingBuffer.clear();
    // Comes after the handlers, so that it covers what they have sent during this round.
    server->Flush();
}

void ZBaseGameServer::MessageProcessing(ZReceivedMessage& message) {
    const ZConnection& sender = message.SenderConnection();
    switch (message.Notice.kind) {
        case Kind::StatusChanged: return HandleConnectionStatusChange(message);
        case Kind::UnconnectedData: return HandleApplicationUnconnectedDataMessage(message);
        case Kind::ConnectionApproval:
            // The reason is read after the handler has returned, so a handler that refuses can
            // still set it for this very connection. This is the one case here that needs a
            // sender; unconnected data may come without one.
            return HandleApproveConnection(message) ? sender->Approve()
                                                    : sender->Disconnect(ConnectionDenyReason);
        case Kind::Data: return HandleApplicationDataMessage(message, true);
        case Kind::ConnectionLatencyUpdated: return HandleLatencyUpdate(message);
        case Kind::WarningMessage:
            return ZCore::ZLog::Log(LogLevel, "[ZBaseGameServer][{0}]{1}",
                                    engine::EnumName(message.Notice.kind), message.Notice.text);
    }
}

void ZBaseGameServer::HandleConnectionStatusChange(ZReceivedMessage& message) {
    const engine::UdpStatus status = message.Notice.status;
    const std::string connectionID = _GetConnectionID(message.SenderConnection());
    ZCore::ZLog::Log(LogLevel, "[ZBaseGameServer][ConnectionStatusChange] {0} -> {1}", connectionID,
                     engine::EnumName(status));
    // Raised before CacheConnectionID sets the Tag. A listener that hears of Connected should use
    // the ID it is given and not count on GetConnectionByID to find the newcomer yet.
    OnConnectStatusChange.Raise(connectionID, status);
    if (status == engine::UdpStatus::Connected) CacheConnectionID(message, connectionID);
}

void ZBaseGameServer::HandleApplicationDataMessage(ZReceivedMessage& message, bool) {
    OnMessageReceive.Raise(message);
}

// A ping is two 32-bit numbers, the magic code and a ticket. Anything else is ignored without an
// answer. The ticket goes back unchanged, so the asker can tell which ping was answered.
void ZBaseGameServer::HandleApplicationUnconnectedDataMessage(ZReceivedMessage& message) {
    const auto magic = message.Read<int32_t>();
    const auto ticket = message.Read<int32_t>();
    if (!message.Ok() || magic != ZBaseGameClient::PING_CHECK_MAGIC_CODE) return;
    engine::LogError("Recieve Ping Ticket: " + engine::ToText(ticket));
    ZMessageBuffer answer;
    answer.Write(ZBaseGameClient::PONG_CHECK_MAGIC_CODE);
    answer.Write(ticket);
    // Sent without compression, so the asker must read it raw. The server may have been stopped by
    // an earlier message of the same round.
    if (m_Server) m_Server->SendUnconnected(message.Notice.address, answer.Bytes());
}

void ZBaseGameServer::SendMessageToConnection(const ZConnection& connection, ZMessageBuffer& message,
                                              MessageChannel channel) {
    if (connection) SendMessageToListConnection({connection}, message, channel);
}

// The connections must not be null; SendMessageToConnection sorts that out for a single one. The
// message is compressed once, in place, and the same bytes go to each receiver. Afterwards the
// buffer holds the packed form, so another sending needs a newly written message.
void ZBaseGameServer::SendMessageToListConnection(const std::vector<ZConnection>& connections,
                                                  ZMessageBuffer& message, MessageChannel channel) {
    if (connections.empty() || !CompressionMethod->Compress(message)) return;
    for (const ZConnection& connection : connections) {
        connection->Send(static_cast<int>(channel), message.Bytes());
    }
}

// Includes the connections that are still loading, unlike the list from GetListActiveConnection.
void ZBaseGameServer::SendMessageToAll(ZMessageBuffer& message, MessageChannel channel) {
    SendMessageToListConnection(Connections(), message, channel);
}

// Gives an empty list when the server is not running, so sending, searching and counting need no
// check of their own.
std::vector<ZConnection> ZBaseGameServer::Connections() const {
    return m_Server ? m_Server->Connections() : std::vector<ZConnection>();
}

std::string ZBaseGameServer::_GetConnectionID(const ZConnection& connection) {
    return connection ? ToConnectionID(connection->Id) : "dummy";
}

void ZBaseGameServer::CacheConnectionID(const ZReceivedMessage& message, const std::string& connectionID) {
    message.SenderConnection()->Tag = connectionID;
}

ZConnection ZBaseGameServer::GetConnectionByID(std::string_view connectionID) const {
    for (const ZConnection& connection : Connections()) {
        // A connection has an empty Tag until it is cached, and the first test keeps an empty ID
        // from matching such a one.
        if (!connection->Tag.empty() && connection->Tag == connectionID) return connection;
    }
    return nullptr;
}

// The place in the present list of connections, so it may change when somebody leaves. It is -1
// when the user's connection is not there.
int ZBaseGameServer::GetConnectionIndex(const ZUserInfo& user) const {
    const std::vector<ZConnection> connections = Connections();
    const auto place = std::ranges::find(connections, user.Connection());
    return place == connections.end() ? -1 : static_cast<int>(place - connections.begin());
}

int ZBaseGameServer::GetConnectionCount() const { return static_cast<int>(Connections().size()); }

// Replaces whatever the caller's list held. Active means connected and not marked as waiting for
// loading.
void ZBaseGameServer::GetListActiveConnection(std::vector<ZConnection>& connections) const {
    connections = Connections();
    std::erase_if(connections, [this](const ZConnection& connection) {
        return std::ranges::find(m_LoadingConnections, connection) != m_LoadingConnections.end();
    });
}

void ZBaseGameServer::AddWaitingLoadingConnection(const ZConnection& connection) {
    m_LoadingConnections.push_back(connection);
}

// Removes every entry of this connection, so one call undoes several additions.
void ZBaseGameServer::RemoveWaitingLoadingConnection(const ZConnection& connection) {
    std::erase(m_LoadingConnections, connection);
}

// Asked of the open socket and not of the settings, so it is 0 until Start has succeeded and again
// after Stop.
int ZBaseGameServer::GetServerPort() const { return m_Server ? m_Server->LocalAddress().port : 0; }

std::string ZBaseGameServer::GetServerIP() const { return m_Server ? m_Server->LocalAddress().host : ""; }

std::string ZBaseGameServer::Statistics() const { return m_Server ? m_Server->Statistics() : ""; }

}  // namespace ZNetworkLayer
