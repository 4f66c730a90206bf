#pragma once

#include "engine/Json.h"

namespace engine {
class WebSocket;
}

// A client of socket.io, revision 3. While it is pumped it connects, keeps the connection alive, and connects
// again when that breaks. Dropping it says goodbye.
class SocketIOClient {
public:
    // In seconds.
    struct Settings {
        int reconnectDelay = 5;
        int pingInterval = 25;
        int pingTimeout = 60;
    };

    // One of the server's, or one of these: "open" with the connection's ID, "disconnect", and "error" with
    // what the server said, or with nothing when it could not be reached.
    struct Event {
        std::string name;
        engine::SharedJson argument;  // or none
    };

    SocketIOClient(std::string url, Settings settings);
    ~SocketIOClient();

    // Once a frame: all that has happened since the last time.
    std::vector<Event> Pump();
    // Dropped unless the connection is open.
    void Emit(std::string_view name, const engine::Json& argument);

private:
    // The server greets first, and then lets the client in.
    enum class Phase { Connecting, Greeted, Admitted };

    void Connect();
    // False when the server has said goodbye.
    bool Take(std::string_view frame, std::vector<Event>& events);
    void KeepAlive();

    const std::string mURL;
    const Settings mSettings;
    std::unique_ptr<engine::WebSocket> mSocket;  // none between two attempts
    Phase mPhase = Phase::Connecting;
    std::vector<std::string> mHeldBack;  // until it is admitted: the server would not hear them
    // Real seconds since the game started.
    double mNextAttempt = 0;
    double mNextPing = 0;
};
