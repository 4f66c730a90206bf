/*
 * Throws bad input at a room and checks that the other guests can play on. It comes in three
 * layers: senseless messages from a seated guest, raw datagrams from a socket without a
 * connection, and ENet peers that don't keep to the room's greeting. After each, a well-behaved
 * guest must still be connected or heard, which shows more than a server that merely hasn't
 * crashed.
 */
#include "realtime/server/ZLockStepServer.h"
#include "support/RoomTable.h"
#include "support/TestLog.h"

#include <enet/enet.h>

#include <random>

namespace {

using namespace ZNetworkLayer;
using Header = CommonMessageHeader;

using Bytes = std::vector<uint8_t>;

// Every header, with nothing, with nonsense, and with a message that ends too soon.
std::vector<Bytes> Nonsense() {
    // The fixed seed gives the same bytes on each run and each call, so a failure can be repeated.
    std::mt19937 dice(1);
    // Starts with one message that has no bytes at all, not even a header.
    std::vector<Bytes> messages{{}};
    for (int header = 0; header < 256; ++header) {
        // Length 0 leaves the header alone. With four lengths for each of 256 headers, this makes
        // 1024 messages.
        for (const int length : {0, 1, 5, 40}) {
            Bytes& message = messages.emplace_back(1, static_cast<uint8_t>(header));
            for (int i = 0; i < length; ++i) message.push_back(static_cast<uint8_t>(dice()));
        }
    }
    for (const std::string_view text : {"null", "[]", "{", R"({"team":{"a":[1]},"ready":"yes","name":7})"}) {
        ZMessageBuffer message = CreateMessage(Header::Playerinfo);
        message.Write(text);
        messages.push_back(message.Bytes());
        // The last byte is cut off, so the message promises more text than it holds.
        messages.push_back({message.Bytes().begin(), message.Bytes().end() - 1});
    }
    return messages;
}

template <class Server>
void ExpectSurvival() {
    AllowErrors();
    RoomTable<Server> table;
    RoomGuest vandal, guest;
    table.Seat(vandal);
    table.Seat(guest);
    const auto sendAll = [&] {
        for (const Bytes& message : Nonsense()) vandal.Say(ZMessageBuffer(message), MessageChannel::Room);
        table.Settle();
    };
    sendAll();
    EXPECT_EQ(guest.status, engine::UdpStatus::Connected);
    // The nonsense may have marked the vandal as ready, as a bare header is enough for that. This
    // takes it back, so that BeginBattle starts from a known state.
    vandal.TellOfHimself(R"({"ready": false})");
    table.Settle();
    table.BeginBattle();
    sendAll();
    EXPECT_EQ(guest.status, engine::UdpStatus::Connected);
    guest.TellOfHimself(R"({"_h": "h18"})");
    // The guest's news must travel through the room to the vandal, so both the room and the
    // vandal's own connection still have to work.
    EXPECT_TRUE(table.Until([&] { return vandal.users.find("h18") != std::string::npos; }));
}

TEST(RoomStories, NonsenseHarmsNobody) {
    ExpectSurvival<ZFPSServer>();
    // The same messages go to a second kind of server, which handles what happens in battle with
    // code of its own.
    ExpectSurvival<ZLockStepServer>();
}

// Speaks to the room without our rules.
class Savage {
public:
    explicit Savage(int port) {
        ENetAddress address{.port = static_cast<uint16_t>(port)};
        enet_address_set_host_ip(&address, "127.0.0.1");
        // This only begins the connection. It is made while Update is being called, and
        // isConnected tells when it is there.
        mPeer = enet_host_connect(mHost, &address, 4, 0);
    }
    Savage(const Savage&) = delete;
    // The peer belongs to the host and goes with it, so it isn't freed separately.
    ~Savage() { enet_host_destroy(mHost); }

    void Send(std::string_view packet) {
        enet_peer_send(mPeer, 0, enet_packet_create(packet.data(), packet.size(), ENET_PACKET_FLAG_RELIABLE));
    }
    void Update() {
        ENetEvent event;
        // A timeout of 0 takes what is there without waiting, so the room in the same thread can
        // be stepped in turn.
        while (enet_host_service(mHost, &event, 0) > 0) {
            if (event.type == ENET_EVENT_TYPE_CONNECT) isConnected = true;
            if (event.type == ENET_EVENT_TYPE_DISCONNECT) isConnected = false;
            // ENet hands a received packet over to the receiver, who has to destroy it.
            if (event.type == ENET_EVENT_TYPE_RECEIVE) enet_packet_destroy(event.packet);
        }
    }

    bool isConnected = false;

private:
    ENetHost* const mHost = enet_host_create(nullptr, 1, 4, 0, 0);
    ENetPeer* mPeer;
};

// ENet takes an empty one for the end of all that has come, and refuses a large one.
TEST(RoomStories, DatagramsOfStrangersHoldNobodyUp) {
    RoomTable table;
    RoomGuest guest;
    table.Seat(guest);
    table.Settle();
    ENetAddress address{.port = static_cast<uint16_t>(table.server.GetServerPort())};
    enet_address_set_host_ip(&address, "127.0.0.1");
    for (const size_t size : {0, 5000}) {
        std::string content(size, 'x');
        const ENetBuffer datagram{.data = content.data(), .dataLength = size};
        // A bare socket is used, so these bytes reach the room's port without any connection or
        // ENet framing.
        const ENetSocket stranger = enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM);
        // They are all queued before the guest speaks, so the room finds them ahead of his
        // message.
        for (int i = 0; i < 20; ++i) EXPECT_EQ(enet_socket_send(stranger, &address, &datagram, 1), size);
        enet_socket_destroy(stranger);

        const std::string hero = engine::Format("h{0}", size);
        guest.TellOfHimself(R"({"_h": ")" + hero + R"("})");
        int steps = 0;
        EXPECT_TRUE(table.Until([&] { return ++steps, guest.users.find(hero) != std::string::npos; }));
        // 20 datagrams passed in fewer than 10 steps can't have cost a step each, as they would if
        // every one ended the room's reading.
        EXPECT_LT(steps, 10) << size;
    }
}

TEST(RoomStories, WhoKeepsNoRuleIsThrownOut) {
    RoomTable table;
    RoomGuest guest;
    table.Seat(guest);
    // The length is given because the greeting ends in a zero byte, which would be lost if the
    // text were measured up to its first zero.
    const std::string hail("\1RUDV2\0", 7);
    const std::string tooLarge(engine::UdpConnection::LargestMessage + 2, '\0');
    // In order: an empty packet, a greeting without its last byte, five zeros, a single wrong
    // byte, the greeting said twice, and a right greeting followed by a message over the limit.
    const std::vector<std::vector<std::string>> manners = {{""},    {"\1RUDV2"},  {std::string(5, '\0')},
                                                           {"\77"}, {hail, hail}, {hail, tooLarge}};
    for (const std::vector<std::string>& packets : manners) {
        Savage savage(table.server.GetServerPort());
        const auto until = [&](bool isConnected) {
            // Room and savage are stepped together, since neither connecting nor being thrown out
            // can finish with only one of them running.
            return table.Until([&] {
                savage.Update();
                return savage.isConnected == isConnected;
            });
        };
        // The connection itself succeeds for anybody who speaks ENet. The room judges by the
        // packets that follow.
        ASSERT_TRUE(until(true));
        for (const std::string& packet : packets) savage.Send(packet);
        EXPECT_TRUE(until(false)) << "manner " << &packets - manners.data();
    }
    table.Settle();
    // Only the guest is left, so none of the six kept a place in the count.
    EXPECT_EQ(table.server.GetConnectionCount(), 1);
    EXPECT_EQ(guest.status, engine::UdpStatus::Connected);
}

}  // namespace
