/*
 * Carries messages between programs over ENet, with a handshake of its own on top. Once ENet has
 * connected, the client sends a hail; the server checks it and answers with a welcome, at once or
 * after Approve, and only then is data accepted. Peer owns the ENet host and the Connection
 * objects, and each link's data pointer leads back to its Connection until Forget clears it. What
 * happens is queued in mNotices and handed over by Read, which also drives ENet and checks for
 * newcomers that take too long, so it has to be called regularly.
 */
#include "engine/device/Udp.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Random.h"

#include <enet/enet.h>

#include <chrono>
#include <utility>

namespace engine {

namespace {

using Kind = UdpMessage::Kind;
using Bytes = std::span<const uint8_t>;

// The first byte of every packet between two peers.
enum class Packet : uint8_t { Data, Hail, Welcome, Farewell };

// Newcomers who have not been let in count too, since each takes one of ENet's slots as soon as it
// connects.
constexpr size_t MostConnections = 8;
// Whatever comes beyond is read the next time, so that a flood does not stop the game.
constexpr int MostEventsAtOnce = 1000;
constexpr uint32_t MillisecondsBetweenReports = 1000;
// What is not connected begins with this. ENet would take it for a compressed packet, and never sends such.
constexpr std::string_view UnconnectedMark = "\xFF\xFFUV";
// A peer that closes cannot wait to hear whether its last word has arrived.
constexpr int FarewellsAtTheEnd = 3;

uint32_t SteadyTime() {
    using namespace std::chrono;
    // The cut to 32 bits wraps after about 49 days. Differences stay right because they are
    // unsigned: from 4294967000 to 200 is 496 ms.
    return static_cast<uint32_t>(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}

// ENet reads the device's clock. When that is put right, it would take the leap for a long silence.
void KeepTime() { enet_time_set(SteadyTime()); }

Bytes BytesOf(std::string_view text) { return {reinterpret_cast<const uint8_t*>(text.data()), text.size()}; }

std::string TextOf(Bytes bytes) { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }

// Drawn at random, so that peers need no common counter to tell connections apart.
uint64_t NewId() {
    uint64_t id;
    std::memcpy(&id, SecretBytes(sizeof id).data(), sizeof id);
    return id;
}

UdpAddress ToUdpAddress(const ENetAddress& address) {
    char host[64] = "";
    enet_address_get_host_ip(&address, host, sizeof host);
    return {host, address.port};
}

// The host may be a name as well as a number, so this can wait for a lookup. None when it cannot
// be resolved.
std::optional<ENetAddress> ToENetAddress(const UdpAddress& address) {
    ENetAddress found{.port = address.port};
    if (enet_address_set_host(&found, address.host.c_str()) != 0) return std::nullopt;
    return found;
}

// Puts the kind in front of the content, so a message of 10 bytes makes a packet of 11. ENet owns
// the packet once it is queued; if sending is refused, for instance because the link is not
// connected, it is still ours and must be destroyed.
void Post(ENetPeer* link, int channel, Packet kind, Bytes content,
          ENetPacketFlag flag = ENET_PACKET_FLAG_RELIABLE) {
    ENetPacket* const packet = enet_packet_create(nullptr, content.size() + 1, flag);
    packet->data[0] = static_cast<uint8_t>(kind);
    std::copy(content.begin(), content.end(), packet->data + 1);
    if (enet_peer_send(link, static_cast<uint8_t>(channel), packet) != 0) enet_packet_destroy(packet);
}

class Peer;

class Connection final : public UdpConnection {
public:
    // The link keeps a raw pointer to this object, so Forget must clear it before the object goes.
    Connection(Peer& peer, ENetPeer* link) : UdpConnection(NewId()), home(&peer), link(link) {
        link->data = this;
    }

    UdpStatus Status() const override { return status; }
    bool Send(int channel, Bytes message) override;
    void Approve() override;
    void Disconnect(std::string_view reason) override;

    Peer* home;  // none once it is over
    ENetPeer* link;
    UdpStatus status = UdpStatus::None;
    bool hasHailed = false;
    // Must be declared before lastReport, which starts from it. The first latency report thus
    // comes a second after the start at the earliest.
    const uint32_t since = SteadyTime();
    uint32_t lastReport = since;
};

class Peer final : public UdpPeer {
public:
    Peer(const UdpSettings& settings, ENetHost* host, bool isServer)
        : mSettings(settings), mIsServer(isServer), mHost(host, enet_host_destroy) {
        host->intercept = Intercept;
        // Above what we take, so that one who sends more is noticed, and not only never heard again.
        host->maximumPacketSize = 2 * UdpConnection::LargestMessage;
        host->maximumWaitingData = 16 * UdpConnection::LargestMessage;
    }
    // Runs while mHost is still alive, which the farewells need. After an explicit Shutdown no
    // connections are left, so this one sends nothing.
    ~Peer() override { Shutdown(""); }

    void Shutdown(std::string_view reason) override;
    void Connect(const UdpAddress& server, Bytes hail) override;
    std::vector<std::shared_ptr<UdpConnection>> Connections() const override;
    void Read(std::vector<UdpMessage>& into) override;
    void Flush() override;
    void SendUnconnected(const UdpAddress& to, Bytes message) override;
    UdpAddress LocalAddress() const override;
    std::string Statistics() const override;

    void Welcome(Connection& connection);
    void Dismiss(Connection& connection, std::string_view reason);

private:
    bool HasMore() const;
    void Handle(const ENetEvent& event);
    void Greet(ENetPeer* link);
    void Take(Connection& connection, Bytes packet);
    void TakeHail(Connection& connection, Bytes hail);
    void Refuse(Connection& connection, const std::string& why);
    void SetStatus(Connection& connection, UdpStatus status, std::string_view reason = "");
    void Forget(Connection& connection);
    void LookAfter(Connection& connection);
    void Tell(const Connection& connection, UdpMessage notice);
    static int Intercept(ENetHost* host, ENetEvent*);

    const UdpSettings mSettings;
    const bool mIsServer;
    const std::unique_ptr<ENetHost, decltype(&enet_host_destroy)> mHost;
    // Handed out as shared pointers, so the game may hold a connection longer than this list does.
    std::vector<std::shared_ptr<Connection>> mConnections;  // those that are not over
    std::vector<uint8_t> mHail;
    std::vector<UdpMessage> mNotices;

    // ENet hands what is not connected to a plain function.
    static inline Peer* sReading = nullptr;
};

bool Connection::Send(int channel, Bytes message) {
    // Data sent before the welcome would make the server refuse the client, so it is stopped here.
    if (status != UdpStatus::Connected) return false;
    if (channel < 0 || channel >= Channels || message.size() > LargestMessage) {
        LogError("A message of " + ToText(message.size()) + " bytes cannot be sent on channel " +
                 ToText(channel));
        return false;
    }
    Post(link, channel, Packet::Data, message);
    return true;
}

void Connection::Approve() {
    // Does nothing for a connection that is over or already let in, so a late or repeated approval
    // is harmless.
    if (home && status == UdpStatus::None) home->Welcome(*this);
}

void Connection::Disconnect(std::string_view reason) {
    if (home) home->Dismiss(*this, reason);
}

void Peer::Shutdown(std::string_view reason) {
    // Unsequenced packets are not sent again when lost, so the farewell goes out several times.
    // Flushing in each round puts the copies into separate datagrams. The connections are then
    // forgotten without a notice to our own side.
    for (int i = 0; i < FarewellsAtTheEnd; ++i) {
        for (const auto& connection : mConnections) {
            Post(connection->link, 0, Packet::Farewell, BytesOf(reason), ENET_PACKET_FLAG_UNSEQUENCED);
        }
        Flush();
    }
    while (!mConnections.empty()) Forget(*mConnections.back());
}

void Peer::Connect(const UdpAddress& server, Bytes hail) {
    while (!mConnections.empty()) Forget(*mConnections.back());
    // A client's host has a single slot, and enet_host_connect needs a free one. The reset frees
    // it at once, without waiting for the former server.
    enet_peer_reset(&mHost->peers[0]);
    const std::optional<ENetAddress> address = ToENetAddress(server);
    ENetPeer* const link =
        address ? enet_host_connect(mHost.get(), &*address, UdpConnection::Channels, 0) : nullptr;
    if (!link) {
        // The failure arrives through Read like any other end of a connection. The notice needs a
        // connection to name, so it gets a bare one that belongs to no peer.
        mNotices.push_back({.kind = Kind::StatusChanged,
                            .connection = std::make_shared<UdpConnection>(NewId()),
                            .status = UdpStatus::Disconnected,
                            .text = "unknown address"});
        return;
    }
    // Kept because it can only be sent once ENet reports the link as connected; Handle does that.
    mHail.assign(hail.begin(), hail.end());
    Greet(link);
    // Greet has just appended the new connection, so back() is the right one. Leaving None here
    // also makes sure that a failed attempt is reported later, see SetStatus.
    SetStatus(*mConnections.back(), UdpStatus::InitiatedConnect);
}

std::vector<std::shared_ptr<UdpConnection>> Peer::Connections() const {
    std::vector<std::shared_ptr<UdpConnection>> standing;
    for (const auto& connection : mConnections) {
        if (connection->status == UdpStatus::Connected) standing.push_back(connection);
    }
    return standing;
}

void Peer::Read(std::vector<UdpMessage>& into) {
    // Intercept receives only the host and finds its peer through this pointer. All peers share
    // it, so two of them must not be read at the same time.
    sReading = this;
    ENetEvent event;
    for (int i = 0; i < MostEventsAtOnce; ++i) {
        KeepTime();
        const int found = enet_host_service(mHost.get(), &event, 0);
        // Below 0 ENet has refused a packet, such as one that is too large. More may wait behind it, and
        // behind an empty one, for which ENet says 0 as well.
        if (found > 0) Handle(event);
        if (found == 0 && !HasMore()) break;
    }
    // Goes over a copy, because LookAfter may refuse a connection and so erase it from
    // mConnections. The copy also keeps it alive until the loop ends.
    for (const auto& connection : std::vector(mConnections)) LookAfter(*connection);
    // This includes notices made between two reads, for example by Connect or Disconnect.
    std::ranges::move(mNotices, std::back_inserter(into));
    mNotices.clear();
}

void Peer::Flush() {
    KeepTime();
    enet_host_flush(mHost.get());
}

bool Peer::HasMore() const {
    // Goes in as what to wait for and comes back as what is ready. With a wait of 0 the call only
    // asks.
    enet_uint32 sought = ENET_SOCKET_WAIT_RECEIVE;
    return enet_socket_wait(mHost->socket, &sought, 0) == 0 && sought == ENET_SOCKET_WAIT_RECEIVE;
}

void Peer::SendUnconnected(const UdpAddress& to, Bytes message) {
    const std::optional<ENetAddress> address = ToENetAddress(to);
    if (!address) return;
    std::string packet = std::string(UnconnectedMark) + TextOf(message);
    const ENetBuffer buffer{.data = packet.data(), .dataLength = packet.size()};
    // Goes past ENet's links but through the same socket, so the receiver sees the port that the
    // peer itself uses. Nothing is repeated if the packet is lost.
    enet_socket_send(mHost->socket, &*address, &buffer, 1);
}

// Asks the socket and not the settings, because a client names no port and the system picks one
// when it first sends.
UdpAddress Peer::LocalAddress() const {
    ENetAddress address{};
    enet_socket_get_address(mHost->socket, &address);
    return ToUdpAddress(address);
}

std::string Peer::Statistics() const {
    return Format("{0} connections, {1} bytes sent in {2} packets, {3} bytes received in {4} packets",
                  Connections().size(), mHost->totalSentData, mHost->totalSentPackets,
                  mHost->totalReceivedData, mHost->totalReceivedPackets);
}

void Peer::Handle(const ENetEvent& event) {
    // Null once Forget has run. Packets that still arrive on such a link are dropped, and its
    // disconnect event is ignored because the end has been dealt with already.
    auto* const connection = static_cast<Connection*>(event.peer->data);
    if (event.type == ENET_EVENT_TYPE_RECEIVE) {
        if (connection) Take(*connection, {event.packet->data, event.packet->dataLength});
        // Take copies what it keeps, so the packet can go in either case.
        enet_packet_destroy(event.packet);
    } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
        if (!connection) return;
        SetStatus(*connection, UdpStatus::Disconnected, "no answer");
        Forget(*connection);
    } else if (mIsServer) {
        Greet(event.peer);
        // On a bad line ENet would send less and less, on both sides, until the match could not keep up.
        enet_peer_throttle_configure(event.peer, ENET_PEER_PACKET_THROTTLE_INTERVAL,
                                     ENET_PEER_PACKET_THROTTLE_ACCELERATION, 0);
    } else if (connection) {
        // The 0 marks where the application's name ends: "abc" with a hail of 2 bytes makes 6
        // bytes, before Post adds the kind. TakeHail splits at the first 0, so the name must not
        // contain one.
        std::vector<uint8_t> hail(mSettings.application.begin(), mSettings.application.end());
        hail.push_back(0);
        hail.insert(hail.end(), mHail.begin(), mHail.end());
        Post(event.peer, 0, Packet::Hail, hail);
    } else {
        enet_peer_reset(event.peer);  // nobody connects to a client
    }
}

void Peer::Greet(ENetPeer* link) {
    const auto timeout = Truncate<enet_uint32>(mSettings.timeout * 1000);
    // Equal lower and upper limits make ENet give up after just this time without an
    // acknowledgement: 10 seconds in the settings become 10000 ms for both. The 0 leaves ENet's
    // own retry limit in place.
    enet_peer_timeout(link, 0, timeout, timeout);
    mConnections.push_back(std::make_shared<Connection>(*this, link));
}

void Peer::Take(Connection& connection, Bytes packet) {
    // An empty packet has no kind. Taken as a hail it is refused on both sides: a client accepts
    // none, and a server finds no application in it.
    const auto kind = packet.empty() ? Packet::Hail : static_cast<Packet>(packet[0]);
    const Bytes content = packet.subspan(std::min<size_t>(packet.size(), 1));
    if (kind == Packet::Farewell) {
        // Copied first, because Forget may destroy the connection. The link is closed last, and
        // disconnect_now raises no event for it on this side.
        ENetPeer* const link = connection.link;
        SetStatus(connection, UdpStatus::Disconnected, TextOf(content));
        Forget(connection);
        return enet_peer_disconnect_now(link, 0);
    }
    // Other channels may be faster than the word that the server has let us in.
    const bool isLetIn = !mIsServer && (kind == Packet::Welcome || kind == Packet::Data);
    if (isLetIn && connection.status != UdpStatus::Connected) SetStatus(connection, UdpStatus::Connected);
    if (kind == Packet::Welcome && isLetIn) return;

    if (mIsServer && kind == Packet::Hail && !connection.hasHailed) {
        TakeHail(connection, content);
    } else if (kind == Packet::Data && connection.status == UdpStatus::Connected &&
               content.size() <= UdpConnection::LargestMessage) {
        Tell(connection, {.kind = Kind::Data, .bytes = {content.begin(), content.end()}});
    } else {
        Refuse(connection, "unreadable message");
    }
}

void Peer::TakeHail(Connection& connection, Bytes hail) {
    // Set before the check, so that a second hail falls through to Refuse in Take.
    connection.hasHailed = true;
    const auto end = std::ranges::find(hail, 0);
    const size_t length = static_cast<size_t>(end - hail.begin());
    if (end == hail.end() || TextOf(hail.first(length)) != mSettings.application) {
        return Refuse(connection, "wrong application");
    }
    if (!mSettings.asksForApproval) return Welcome(connection);
    // The status stays None until the game calls Approve or Disconnect. The bytes are what follows
    // the 0, perhaps none.
    Tell(connection, {.kind = Kind::ConnectionApproval, .bytes = {end + 1, hail.end()}});
}

void Peer::Welcome(Connection& connection) {
    Post(connection.link, 0, Packet::Welcome, {});
    SetStatus(connection, UdpStatus::Connected);
}

void Peer::Refuse(Connection& connection, const std::string& why) {
    // The warning comes first, because Dismiss ends by forgetting the connection and Tell could no
    // longer find it.
    Tell(connection, {.kind = Kind::WarningMessage, .text = why});
    Dismiss(connection, why);
}

void Peer::Dismiss(Connection& connection, std::string_view reason) {
    Post(connection.link, 0, Packet::Farewell, BytesOf(reason));
    // Closes only after the queued packets have gone out, so the farewell is still sent; a plain
    // disconnect would drop it.
    enet_peer_disconnect_later(connection.link, 0);
    SetStatus(connection, UdpStatus::Disconnected, reason);
    Forget(connection);
}

void Peer::SetStatus(Connection& connection, UdpStatus status, std::string_view reason) {
    // Of a newcomer whom the server has never let in, nobody hears that he has left.
    const bool isKnown = connection.status != UdpStatus::None || status != UdpStatus::Disconnected;
    // Only changes of status are recorded here. Ending a connection also takes Forget, which
    // callers run afterwards so that the notice can still name it.
    connection.status = status;
    if (isKnown)
        Tell(connection, {.kind = Kind::StatusChanged, .status = status, .text = std::string(reason)});
}

// Cuts the ties without a notice. If the game still holds the connection, the missing home and the
// status make its methods do nothing, so its link is not used again. The erasure comes last and
// may destroy the object, so callers must not touch it afterwards.
void Peer::Forget(Connection& connection) {
    connection.link->data = nullptr;
    connection.home = nullptr;
    connection.status = UdpStatus::Disconnected;
    std::erase_if(mConnections, [&](const auto& other) { return other.get() == &connection; });
}

void Peer::LookAfter(Connection& connection) {
    const uint32_t now = SteadyTime();
    // Status None covers both a newcomer who sent no hail and one whose approval is still pending,
    // so the game has to decide within the same timeout.
    if (connection.status == UdpStatus::None && now - connection.since > mSettings.timeout * 1000) {
        return Refuse(connection, "no hail");
    }
    // Until the first acknowledgement, roundTripTime is only ENet's starting value and not worth
    // reporting.
    const bool isMeasured = connection.link->lastReceiveTime > 0;
    if (connection.status != UdpStatus::Connected || !isMeasured ||
        now - connection.lastReport < MillisecondsBetweenReports) {
        return;
    }
    connection.lastReport = now;
    // ENet counts in milliseconds: a round trip of 45 is reported as 0.045 seconds.
    Tell(connection, {.kind = Kind::ConnectionLatencyUpdated,
                      .seconds = static_cast<float>(connection.link->roundTripTime) / 1000});
}

void Peer::Tell(const Connection& connection, UdpMessage notice) {
    // Finds the shared pointer that belongs to the reference, so that the notice keeps the
    // connection alive. It must still be in mConnections, hence the rule to tell first and forget
    // afterwards.
    const auto known = std::ranges::find(mConnections, &connection, &std::shared_ptr<Connection>::get);
    notice.connection = *known;
    mNotices.push_back(std::move(notice));
}

int Peer::Intercept(ENetHost* host, ENetEvent*) {
    const Bytes packet(host->receivedData, host->receivedDataLength);
    const Bytes mark = BytesOf(UnconnectedMark);
    // Returning 0 lets ENet handle the packet as its own; 1 at the end says that it has been dealt
    // with.
    if (packet.size() < mark.size() || !std::ranges::equal(packet.first(mark.size()), mark)) return 0;
    const Bytes content = packet.subspan(mark.size());
    sReading->mNotices.push_back({.kind = Kind::UnconnectedData,
                                  .bytes = {content.begin(), content.end()},
                                  .address = ToUdpAddress(host->receivedAddress)});
    return 1;
}

// An address makes a server, null a client. ENet is started once per process, by the first call.
// Null is returned if that failed or no host could be made, for instance because the port is
// taken. The two zeros set no bandwidth limit.
std::unique_ptr<UdpPeer> Open(const UdpSettings& settings, const ENetAddress* address, size_t connections) {
    static const bool isReady = enet_initialize() == 0;
    ENetHost* const host =
        isReady ? enet_host_create(address, connections, UdpConnection::Channels, 0, 0) : nullptr;
    if (!host) return nullptr;
    return std::make_unique<Peer>(settings, host, address != nullptr);
}

}  // namespace

std::unique_ptr<UdpPeer> ListenUdp(const UdpSettings& settings) {
    ENetAddress address{.port = settings.port};
    // Bound to the loopback address, so only programs on the same machine can reach this server.
    enet_address_set_host_ip(&address, "127.0.0.1");
    return Open(settings, &address, MostConnections);
}

std::unique_ptr<UdpPeer> OpenUdp(const UdpSettings& settings) { return Open(settings, nullptr, 1); }

}  // namespace engine
