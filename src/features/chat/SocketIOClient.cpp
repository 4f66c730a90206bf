/*
 * Runs a socket.io connection by polling. Each Pump takes the frames that have arrived, answers
 * them or turns them into events, and then either sends a due ping or drops the socket and sets
 * the time of the next attempt. The phase decides what Emit does: send, hold back or drop.
 */
#include "features/chat/SocketIOClient.h"

#include "core/web/SocketIOPacket.h"
#include "engine/Clock.h"
#include "engine/device/WebSocket.h"

using engine::SecondsSinceStart;
using Kind = SocketIOPacket::Kind;

SocketIOClient::SocketIOClient(std::string url, Settings settings)
    : mURL(std::move(url)), mSettings(settings) {
    Connect();
}

SocketIOClient::~SocketIOClient() {
    // In this phase the socket may be null, between two attempts; in the other two phases there is
    // one.
    if (mPhase == Phase::Connecting) return;
    mSocket->Send(SocketIOPacket::Write(Kind::Disconnect));
    mSocket->Send(SocketIOPacket::Write(Kind::Close));
}

// A server that answers each ping in time is never silent for longer than this.
void SocketIOClient::Connect() {
    // With the default settings that is 25 + 60 = 85 seconds.
    mSocket = engine::OpenWebSocket(mURL, mSettings.pingInterval + mSettings.pingTimeout);
}

std::vector<SocketIOClient::Event> SocketIOClient::Pump() {
    if (!mSocket && SecondsSinceStart() >= mNextAttempt) Connect();
    if (!mSocket) return {};

    // Frames that follow a goodbye are still taken: &= calls Take each time, and no later frame
    // can make a false result true again.
    std::vector<Event> events;
    // Asked first, so that its last messages are not missed.
    bool stays = mSocket->GetState() != engine::WebSocket::State::Closed;
    while (const std::optional<std::string> frame = mSocket->Receive()) stays &= Take(*frame, events);
    if (stays) {
        KeepAlive();
        return events;
    }
    // The phase tells a failed attempt from a lost connection, so it must be read before it is
    // reset below.
    events.push_back({mPhase == Phase::Connecting ? "error" : "disconnect"});
    mSocket = nullptr;
    mPhase = Phase::Connecting;
    // What was held back for the lost connection is not sent on the next.
    mHeldBack.clear();
    mNextAttempt = SecondsSinceStart() + mSettings.reconnectDelay;
    return events;
}

bool SocketIOClient::Take(std::string_view frame, std::vector<Event>& events) {
    const SocketIOPacket packet = SocketIOPacket::Parse(frame);
    switch (packet.kind) {
        case Kind::Open: {
            const engine::Json* id = packet.argument ? engine::Find(*packet.argument, "sid") : nullptr;
            // Reported before the server admits the client, so what is emitted in response is held
            // back until then.
            events.push_back({"open", id ? engine::Share(*id) : nullptr});
            mPhase = Phase::Greeted;
            mNextPing = SecondsSinceStart() + mSettings.pingInterval;
            break;
        }
        case Kind::Connect:
            mPhase = Phase::Admitted;
            // Sent in the order in which they were emitted; the exchange leaves the list empty.
            for (std::string& held : std::exchange(mHeldBack, {})) mSocket->Send(std::move(held));
            break;
        case Kind::Ping: mSocket->Send(SocketIOPacket::Write(Kind::Pong)); break;
        case Kind::Event: events.push_back({packet.name, packet.argument}); break;
        case Kind::Error: events.push_back({"error", packet.argument}); break;
        case Kind::Close:
        case Kind::Disconnect: return false;
        case Kind::Pong:
        case Kind::Other: break;
    }
    return true;
}

void SocketIOClient::KeepAlive() {
    if (mPhase == Phase::Connecting || SecondsSinceStart() < mNextPing) return;
    // Counted from now and not from the missed time, so a long pause is followed by one ping and
    // not by a burst.
    mNextPing = SecondsSinceStart() + mSettings.pingInterval;
    mSocket->Send(SocketIOPacket::Write(Kind::Ping));
}

void SocketIOClient::Emit(std::string_view name, const engine::Json& argument) {
    if (mPhase == Phase::Admitted) {
        mSocket->Send(SocketIOPacket::WriteEvent(name, argument));
    } else if (mPhase == Phase::Greeted) {
        mHeldBack.push_back(SocketIOPacket::WriteEvent(name, argument));
    }
}
