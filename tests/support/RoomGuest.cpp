/*
 * Connects a bare network client to a room and keeps each message by its header until a test takes
 * it. Hear also picks out the room's word on its players and the guest's own ID, which IsSaidToBe
 * brings together.
 */
#include "support/RoomGuest.h"

#include "engine/Json.h"

#include <boost/json.hpp>

using namespace ZNetworkLayer;

RoomGuest::RoomGuest(const std::string& application) : client(application, 10) {
    client.OnMessageReceive.Add(this, &RoomGuest::Hear);
    client.OnConnectStatusChange.Add(
        this, [this](const std::string&, engine::UdpStatus changed) { status = changed; });
}

void RoomGuest::Join(int port, const std::string& credential) {
    client.Start();
    // The credential goes before "003", and both travel with the connection request.
    ZMessageBuffer hail;
    hail.Write(credential);
    hail.Write(std::string_view("003"));
    client.Connect("127.0.0.1", port, &hail);
}

void RoomGuest::Say(CommonMessageHeader header) { Say(CreateMessage(header), MessageChannel::Room); }

void RoomGuest::Say(ZMessageBuffer message, MessageChannel channel) {
    client.SendMessageToServer(message, channel);
}

void RoomGuest::TellOfHimself(std::string_view data) {
    client.UpdateUserInfo(engine::ParseJson(data)->get_object());
}

void RoomGuest::Chat(ChatChannel channel, const std::string& text) {
    ZMessageBuffer message = CreateMessage(CommonMessageHeader::ChatInComing);
    message.Write(static_cast<uint8_t>(channel));
    message.Write(text);
    Say(std::move(message), MessageChannel::Chat);
}

std::string RoomGuest::IsSaidToBe(std::string_view key) const {
    // Before any word has come, or if it is no JSON, the answer is "".
    const engine::SharedJson said = engine::ParseShared(users);
    if (!said) return "";
    for (const engine::Json& user : engine::Items(*said)) {
        if (engine::Get<std::string>(user, "_id") == ownID) return engine::Get<std::string>(user, key);
    }
    return "";
}

void RoomGuest::Hear(ZReceivedMessage& message) {
    const auto header = message.Read<uint8_t>();
    // Copied without the first byte, the header. Equal headers are all kept, so Heard can count
    // them.
    heard.emplace(header, std::vector(message.Bytes().begin() + 1, message.Bytes().end()));
    if (header == static_cast<uint8_t>(CommonMessageHeader::SyncInfo)) users = message.Read<std::string>();
    if (header == static_cast<uint8_t>(CommonMessageHeader::ConnectionAccept))
        ownID = message.Read<std::string>();
}

ZMessageBuffer RoomGuest::TakeFirst(uint8_t header) {
    // Equal headers stay in order of arrival, so this is the oldest. If there is none, it is the
    // next higher header: with 3 and 7 heard, asking for 5 finds 7, hence the check.
    const auto first = heard.lower_bound(header);
    if (first == heard.end() || first->first != header) return {};
    ZMessageBuffer message(std::move(first->second));
    heard.erase(first);
    return message;
}
