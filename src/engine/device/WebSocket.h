#pragma once

#include <memory>
#include <optional>
#include <string>

namespace engine {

// One connection for text messages. It runs beside the game; ask it once a frame. Dropping it still sends
// what waits, and then says goodbye.
class WebSocket {
public:
    enum class State { Connecting, Open, Closed };

    virtual ~WebSocket() = default;

    // Closed is for good; what came before can still be received.
    virtual State GetState() const = 0;
    // The oldest message that has come, or none.
    virtual std::optional<std::string> Receive() = 0;
    // Goes out as soon as the connection is open.
    virtual void Send(std::string message) = 0;
};

// To a "ws" or "wss" address; the certificate of the latter must be one that the device trusts, for that
// host. A server that says nothing for so many real seconds counts as gone.
std::unique_ptr<WebSocket> OpenWebSocket(const std::string& url, int longestSilence);

// Whether one is still connecting. A game that is advanced by hand waits for it.
bool IsWebSocketConnecting();

}  // namespace engine
