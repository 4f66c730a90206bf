#pragma once

#include "engine/Enum.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Connections over UDP: whatever is sent arrives once, and in order on each channel. Nothing runs beside the
// game: messages travel only while a peer reads or flushes.
namespace engine {

enum class UdpStatus : uint8_t { None = 0, InitiatedConnect = 1, Connected = 5, Disconnected = 7 };
BOOST_DESCRIBE_ENUM(UdpStatus, None, InitiatedConnect, Connected, Disconnected)

// One other end. It may be kept as long as somebody likes: once it is over, it takes everything and does
// nothing. A plain one was never connected: a recorded match is played with such.
class UdpConnection {
public:
    static constexpr int Channels = 4;
    static constexpr size_t LargestMessage = 64 << 10;

    explicit UdpConnection(uint64_t id) : Id(id) {}
    UdpConnection(const UdpConnection&) = delete;
    virtual ~UdpConnection() = default;

    virtual UdpStatus Status() const { return UdpStatus::None; }
    // False when it is not connected, or when the message is too large.
    virtual bool Send(int /*channel*/, std::span<const uint8_t> /*message*/) { return false; }
    // Lets in who has asked for it.
    virtual void Approve() {}
    // Also refuses who has asked. The other end gets what was sent before, and then the reason.
    virtual void Disconnect(std::string_view /*reason*/) {}

    // Drawn on this side, so that nobody can take another's.
    const uint64_t Id;
    // A name for those who use it.
    std::string Tag;
};

struct UdpAddress {
    std::string host;
    uint16_t port = 0;
};

// What a peer has received, or noticed.
struct UdpMessage {
    enum class Kind {
        StatusChanged,
        ConnectionApproval,  // somebody asks to be let in
        Data,
        ConnectionLatencyUpdated,
        UnconnectedData,
        WarningMessage,
    };
    BOOST_DESCRIBE_NESTED_ENUM(Kind, StatusChanged, ConnectionApproval, Data, ConnectionLatencyUpdated,
                               UnconnectedData, WarningMessage)

    Kind kind = Kind::Data;
    std::shared_ptr<UdpConnection> connection;  // none for unconnected data
    std::vector<uint8_t> bytes;                 // of data; what the other end gave when it asked to be let in
    UdpStatus status = UdpStatus::None;
    std::string text;    // the reason of a status, or the warning
    float seconds = 0;   // that a message takes there and back
    UdpAddress address;  // where unconnected data came from
};

struct UdpSettings {
    std::string application;  // only peers of the same one connect
    uint16_t port = 0;        // a server listens here; 0 takes any that is free
    double timeout = 10;      // seconds of silence after which a connection counts as lost
    bool asksForApproval = false;
};

class UdpPeer {
public:
    virtual ~UdpPeer() = default;
    // Ends all connections, and tells the reason as well as one can without waiting for an answer.
    virtual void Shutdown(std::string_view reason) = 0;

    // For clients. Another attempt that is under way ends. Whatever comes of it is told as a status.
    virtual void Connect(const UdpAddress& server, std::span<const uint8_t> hail) = 0;

    // The connections that stand, in the order in which they came.
    virtual std::vector<std::shared_ptr<UdpConnection>> Connections() const = 0;
    // Sends what waits, and appends what has come.
    virtual void Read(std::vector<UdpMessage>& into) = 0;
    virtual void Flush() = 0;
    // To any address, with no connection. It may be lost.
    virtual void SendUnconnected(const UdpAddress& to, std::span<const uint8_t> message) = 0;

    virtual UdpAddress LocalAddress() const = 0;
    virtual std::string Statistics() const = 0;
};

// A server's, on loopback and for at most eight connections. None when the port is taken.
std::unique_ptr<UdpPeer> ListenUdp(const UdpSettings& settings);
// A client's.
std::unique_ptr<UdpPeer> OpenUdp(const UdpSettings& settings);

}  // namespace engine
