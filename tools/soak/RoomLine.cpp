// Rooms over a line that loses and delays packets, in real time.
#include "engine/Clock.h"
#include "support/RoomTable.h"
#include "support/servers/UdpRelay.h"

#include <fmt/format.h>

#include <chrono>

namespace {

using namespace ZNetworkLayer;
using engine::SecondsSinceStart;

// Everybody goes on in real time, for so long at most.
bool Wait(RoomTable<>& table, double seconds, const std::function<bool()>& done) {
    // Asks done before looking at the time, and again in each round, so done may also do work,
    // such as taking messages. Server and guests move only in here: outside of a Wait nothing is
    // received.
    const double start = SecondsSinceStart();
    while (!done()) {
        if (SecondsSinceStart() - start > seconds) return false;
        table.server.Update(0.005f);
        for (RoomGuest* guest : table.guests) guest->client.Update(0.005f);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return true;
}

struct Line {
    double loss;
    int delay;  // milliseconds each way
};

class RoomLines : public testing::TestWithParam<Line> {};

TEST_P(RoomLines, LosesNothing) {
    constexpr int Turns = 200;
    RoomTable<> table;
    UdpRelay line(table.server.GetServerPort(), GetParam().loss, std::chrono::milliseconds(GetParam().delay));
    RoomGuest guest;
    table.guests = {&guest};
    guest.Join(line.Port());
    ASSERT_TRUE(Wait(table, 20, [&] { return !guest.ownID.empty(); }));

    // Both are indexed by turn: when a message was sent, and how long it was on its way.
    std::vector<double> sent;
    std::vector<double> taken;
    // A failed assertion leaves only this lambda, not the test.
    const auto hear = [&] {
        while (guest.Heard(ZFPSMessageHeader::ObjectInfo)) {
            const int turn = guest.Take(ZFPSMessageHeader::ObjectInfo).Read<int32_t>();
            ASSERT_EQ(turn, static_cast<int>(taken.size())) << "in the order of sending";
            // The size is read before the new entry is added, so it is the turn of this message:
            // with 3 taken, it is sent[3].
            taken.push_back(SecondsSinceStart() - sent[taken.size()]);
        }
    };
    for (int turn = 0; turn < Turns; ++turn) {
        ZMessageBuffer message = CreateMessage(ZFPSMessageHeader::ObjectInfo);
        message.Write(int32_t{turn});
        // Ballast, so that the messages have some weight on the line.
        message.WriteBytes(std::vector<uint8_t>(200));
        table.server.SendMessageToAll(message, MessageChannel::Room);
        sent.push_back(SecondsSinceStart());
        // Never done, so this lasts the full tenth of a second and sets the pace: 200 turns take
        // about 20 seconds. The false that it returns means nothing here.
        Wait(table, 0.1, [&] {
            hear();
            return false;
        });
    }
    // Time for the stragglers, which may have to be sent again after the last turn.
    EXPECT_TRUE(Wait(table, 20, [&] {
        hear();
        return taken.size() == Turns;
    }));
    // Sorted only now that all hearing is over, as until here the place in the list is the turn.
    // Of 200, the median is then at 100 and the 95th of 100 at 190.
    std::ranges::sort(taken);
    fmt::print(
        "{:.0f}% lost, {} ms each way: median {:.0f} ms, 95th of 100 {:.0f}, worst {:.0f}; {:.2f} kB/s\n",
        GetParam().loss * 100, GetParam().delay, taken[Turns / 2] * 1000, taken[Turns * 95 / 100] * 1000,
        taken.back() * 1000,
        static_cast<double>(line.bytesFromServer) / 1000 / (SecondsSinceStart() - sent[0]));
}

INSTANTIATE_TEST_SUITE_P(, RoomLines, testing::Values(Line{0, 0}, Line{0.05, 50}, Line{0.1, 100}));

TEST(RoomLine, AVanishedPlayerIsNoticed) {
    RoomTable<> table;
    UdpRelay line(table.server.GetServerPort());
    RoomGuest guest;
    table.guests = {&guest};
    guest.Join(line.Port());
    ASSERT_TRUE(Wait(table, 5, [&] { return !guest.ownID.empty(); }));
    // From here on the relay drops everything, and neither side is told. Server and guest each
    // have to conclude from the silence that the other is gone.
    line.loss = 1;
    const double cut = SecondsSinceStart();
    EXPECT_TRUE(Wait(table, 20, [&] { return table.server.GetConnectionCount() == 0; }));
    fmt::print("The room notices after {:.1f} s\n", SecondsSinceStart() - cut);
    EXPECT_TRUE(Wait(table, 20, [&] { return guest.status == engine::UdpStatus::Disconnected; }));
}

TEST(RoomLine, NobodyAnswersADeadPort) {
    RoomTable<> table;
    // Asked while the server still runs; after Stop the guest knocks at a port where this server
    // no longer listens.
    const int port = table.server.GetServerPort();
    table.server.Stop();
    RoomGuest guest;
    table.guests = {&guest};
    guest.Join(port);
    const double start = SecondsSinceStart();
    // The guest has to give up by himself within 20 seconds, and not go on trying to connect.
    EXPECT_TRUE(Wait(table, 20, [&] { return guest.status == engine::UdpStatus::Disconnected; }));
    fmt::print("A dead port is known after {:.1f} s\n", SecondsSinceStart() - start);
}

}  // namespace
