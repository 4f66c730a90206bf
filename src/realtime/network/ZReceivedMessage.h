#pragma once

#include "engine/device/Udp.h"
#include "netstate/ZMessageBuffer.h"

namespace ZNetworkLayer {

using ZConnection = std::shared_ptr<engine::UdpConnection>;

// Something that the network has received or noticed. Its bytes are read as any message.
class ZReceivedMessage : public ZMessageBuffer {
public:
    explicit ZReceivedMessage(engine::UdpMessage message)
        : ZMessageBuffer(std::move(message.bytes)), Notice(std::move(message)) {}

    const ZConnection& SenderConnection() const { return Notice.connection; }

    // All but the bytes.
    engine::UdpMessage Notice;
};

// A message to send, begun with the byte that tells what it is.
template <class Header>
ZMessageBuffer CreateMessage(Header header) {
    ZMessageBuffer message;
    message.Write(static_cast<uint8_t>(header));
    return message;
}

// A connection's name: its 64-bit ID in 16 capital hexadecimal digits, the lowest byte first.
std::string ToConnectionID(uint64_t id);
// And back; none when it is no such name.
std::optional<uint64_t> ParseConnectionID(std::string_view name);

}  // namespace ZNetworkLayer
