#pragma once

#include "engine/Json.h"

// One websocket message of socket.io, revision 3, as client and server both write them.
struct SocketIOPacket {
    // Other is whatever the game has no use for: acknowledgements, other namespaces, nonsense.
    enum class Kind { Open, Close, Ping, Pong, Connect, Disconnect, Event, Error, Other };

    static SocketIOPacket Parse(std::string_view frame);
    // One that carries nothing, or a value.
    static std::string Write(Kind kind);
    static std::string Write(Kind kind, const engine::Json& value);
    static std::string WriteEvent(std::string_view name, const engine::Json& argument);

    Kind kind = Kind::Other;
    std::string name;             // of an event
    engine::SharedJson argument;  // the first of an event, the handshake, or the error; else none
};
