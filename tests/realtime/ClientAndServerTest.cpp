/*
 * Runs a real server and a real client in one process and checks how they connect, exchange, pack
 * and measure. Nothing moves unless both are updated, which Pair does in turn while it waits for a
 * condition. Tests that count what one update achieves call the two updates themselves.
 */
#include "realtime/network/NetworkProfilerCompoment.h"
#include "realtime/server/ZBaseGameServer.h"
#include "support/GameTime.h"
#include "support/RoomGuest.h"
#include "support/TestLog.h"

namespace {

using namespace ZNetworkLayer;
using Header = CommonMessageHeader;

// A bare server and a bare client, connected.
struct Pair {
    // The port is known only after the server has started, so the guest joins last. Later tests
    // can take the connection for granted.
    Pair() {
        server.Start();
        guest.Join(server.GetServerPort());
        EXPECT_TRUE(Until([&] { return guest.client.IsConnected(); }));
    }
    bool Until(const std::function<bool()>& done) {
        return AdvanceUntil([&] {
            server.Update(0);
            guest.client.Update(0);
            return done();
        });
    }

    ZBaseGameServer server{"RUDV2", 0, true, 10};
    RoomGuest guest;
};

TEST(ZBaseGameClient, HandlesFiveMessagesAtATime) {
    Pair pair;
    for (uint8_t i = 0; i < 7; ++i) {
        ZMessageBuffer message = CreateMessage(Header::Count);
        message.Write(i);
        pair.server.SendMessageToAll(message, MessageChannel::Room);
    }
    // One update sends all seven, but the client takes in five and leaves two for its next update.
    // The numbers inside show that none is lost and that the order holds.
    pair.server.Update(0);
    pair.guest.client.Update(0);
    EXPECT_EQ(pair.guest.Heard(Header::Count), 5);
    pair.guest.client.Update(0);
    for (uint8_t i = 0; i < 7; ++i) EXPECT_EQ(pair.guest.Take(Header::Count).Read<uint8_t>(), i);
}

TEST(ZBaseGameClient, ConnectsOnceAndKnowsItsPing) {
    Pair pair;
    ZBaseGameClient& client = pair.guest.client;
    // A client that is connected refuses a second connection and keeps the first.
    EXPECT_FALSE(client.Connect("127.0.0.1", 1));
    EXPECT_EQ(client.GetConnectionID().size(), 16u);
    // The latency comes in seconds and is cut, not rounded, to milliseconds: 0.0456 becomes 45.
    ZReceivedMessage latency(
        {.kind = engine::UdpMessage::Kind::ConnectionLatencyUpdated, .seconds = 0.0456f});
    client.MessageProcessing(latency);
    EXPECT_EQ(client.GetPing(), 45);
    pair.server.Stop();
    ASSERT_TRUE(pair.Until([&] { return !client.IsConnected(); }));
    EXPECT_EQ(client.DisconnectReason, "bye");
    // Without a connection there is no ping, and -1 says so.
    EXPECT_EQ(client.GetPing(), -1);
}

TEST(ZBaseGameClient, AsksAServerWhetherItIsThere) {
    HandClock clock;
    Pair pair;
    std::vector<int> answers;
    const auto note = [&](int milliseconds) { answers.push_back(milliseconds); };
    // Both halves of a successful ping are logged as errors, so they have to be expected although
    // nothing fails.
    ExpectError("Recieve Ping Ticket: ");
    ExpectError("RecievePong");
    pair.guest.client.CheckPing("127.0.0.1", pair.server.GetServerPort(), note);
    // The clock moves before anyone is updated, so the whole 30 milliseconds lie between question
    // and answer.
    clock.Pass(0.03);
    ASSERT_TRUE(pair.Until([&] { return answers.size() == 1; }));
    EXPECT_EQ(answers[0], 30);

    // Nobody answers at this port. Two questions wait at once, and each must get its own -1. At
    // exactly 60 seconds they still wait; a millisecond later they are given up.
    pair.guest.client.CheckPing("127.0.0.1", 1, note);
    pair.guest.client.CheckPing("127.0.0.1", 1, note);
    clock.Pass(60);
    pair.guest.client.Update(0);
    EXPECT_EQ(answers.size(), 1u);
    clock.Pass(0.001);
    pair.guest.client.Update(0);
    EXPECT_EQ(answers, (std::vector{30, -1, -1}));
}

TEST(ZBaseGameClient, PacksWhatBothSidesUnpack) {
    Pair pair;
    // Both sides need the same method, since one unpacks what the other has packed.
    pair.server.CompressionMethod = pair.guest.client.CompressionMethod = ZlibCompression();
    NetworkProfilerCompoment& profiler = pair.guest.client.Profiler();
    const std::string text(10'000, 'a');
    std::vector<std::string> heard;
    pair.server.OnMessageReceive.Add(&pair.guest, [&](ZReceivedMessage& message) {
        // The header byte comes first and has to be read off before the text.
        message.Read<uint8_t>();
        heard.push_back(message.Read<std::string>());
    });
    // The first message goes out with the profiler off, so only the second is counted. With a
    // single entry the smallest and the largest size are the same.
    for (const bool isCounted : {false, true}) {
        profiler.Enable = isCounted;
        ZMessageBuffer message = CreateMessage(Header::Count);
        message.Write(text);
        pair.guest.Say(std::move(message), MessageChannel::Room);
    }
    ASSERT_TRUE(pair.Until([&] { return heard.size() == 2; }));
    EXPECT_EQ(heard, (std::vector{text, text}));
    ASSERT_EQ(profiler.m_SendDataBase.size(), 1u);
    const auto& [header, sent] = *profiler.m_SendDataBase.begin();
    EXPECT_EQ(sent.Count, 1);
    // The size is taken after packing: 10,000 equal letters shrink to less than 100 bytes.
    EXPECT_LT(sent.TotalSize, 100);
    EXPECT_EQ(sent.MinSize, sent.MaxSize);
}

TEST(ConnectionID, ShowsTheLowestByteFirst) {
    // 258 is 0x0102, so the byte 02 comes before 01 and six empty bytes follow.
    EXPECT_EQ(ToConnectionID(258), "0201000000000000");
    EXPECT_EQ(ToConnectionID(0x0102030405060708), "0807060504030201");
    EXPECT_EQ(ParseConnectionID("0201000000000000"), 258u);
    // An ID has exactly 16 hexadecimal digits. These are empty, no number, one digit too long, and
    // of the right length but with a letter that is no digit.
    for (const char* wrong : {"", "dummy", "02010000000000000", "020100000000000G"}) {
        EXPECT_FALSE(ParseConnectionID(wrong)) << wrong;
    }
}

}  // namespace
