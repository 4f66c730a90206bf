#pragma once

#include "realtime/network/RoomTypes.h"
#include "realtime/network/ZBaseGameClient.h"

#include <functional>

// A player of a real-time match who has no game: a plain client that remembers what it hears.
class RoomGuest : public engine::Object {
public:
    explicit RoomGuest(const std::string& application = "RUDV2");

    void Join(int port, const std::string& credential = "test:guest");
    void Leave() { client.Stop(); }
    // A message without a body, or one that CreateMessage has begun.
    void Say(ZNetworkLayer::CommonMessageHeader header);
    void Say(ZNetworkLayer::ZMessageBuffer message, ZNetworkLayer::MessageChannel channel);
    // In JSON.
    void TellOfHimself(std::string_view data);
    void Chat(ZNetworkLayer::ChatChannel channel, const std::string& text);

    // How often he has heard this.
    template <class Header>
    int Heard(Header header) const {
        return static_cast<int>(heard.count(static_cast<uint8_t>(header)));
    }
    // The first such message he has not taken yet, behind its header; an empty one when there is none.
    template <class Header>
    ZNetworkLayer::ZMessageBuffer Take(Header header) {
        return TakeFirst(static_cast<uint8_t>(header));
    }
    // What the room's latest word on its players says of him; "" for nothing.
    std::string IsSaidToBe(std::string_view key) const;
    std::string users;  // that word, as JSON text
    std::string ownID;

    ZNetworkLayer::ZBaseGameClient client;
    engine::UdpStatus status = engine::UdpStatus::None;

private:
    void Hear(ZNetworkLayer::ZReceivedMessage& message);
    ZNetworkLayer::ZMessageBuffer TakeFirst(uint8_t header);

    std::multimap<uint8_t, std::vector<uint8_t>> heard;  // by header, without it
};
