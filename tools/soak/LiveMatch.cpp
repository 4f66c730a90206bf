// Real-time matches in a real room and in real time, between two players who have no game, over good and bad
// lines.
#include "battle/control/input/CInputCommand.h"
#include "battle/control/input/CInputCommandList.h"
#include "battle/entities/BattleTypes.h"
#include "engine/Clock.h"
#include "match/replay/RCommand.h"
#include "support/Program.h"
#include "support/Sparring.h"
#include "support/servers/UdpRelay.h"

#include <fmt/format.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>

namespace {

using namespace ZNetworkLayer;
using engine::SecondsSinceStart;
using Key = EReplayPropertiesKey;

constexpr double SecondsBetweenOrders = 2;

// Of the programs that have ended.
double ProcessorSeconds() {
    // The system adds a child's time only once it has ended and been waited for. A running room is
    // therefore missing here.
    rusage used{};
    getrusage(RUSAGE_CHILDREN, &used);
    const auto seconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) / 1e6; };
    return seconds(used.ru_utime) + seconds(used.ru_stime);
}

// Sends a hero here and there, and notes how long it takes until the room tells that his move was counted.
class Fighter : public engine::Object {
public:
    explicit Fighter(int port) {
        // Listens before joining, so that the messages that create the entities are not missed.
        partner.Guest().client.OnMessageReceive.Add(this, &Fighter::Look);
        partner.Join(port);
    }
    void Update() {
        partner.Update();
        // One order at a time: the hand must be known, the last order counted, and a move left to
        // spend. Until the room has told of moves, mMoves is 0 and nothing is sent.
        if (mHand != 0 && !mIsWaiting && mMoves > 0 && SecondsSinceStart() - mOrdered > SecondsBetweenOrders)
            Order();
    }

    SparringPartner partner;
    // Seconds from an order to the news that its move was counted, one entry for each order
    // answered.
    std::vector<double> waits;

private:
    void Look(ZReceivedMessage& message) {
        // The message is read from its start here and then put back to where it stood, so that
        // this look does not disturb whoever else reads it.
        const size_t read = message.Position();
        message.SetPosition(0);
        const auto header = static_cast<ZFPSMessageHeader>(message.Read<uint8_t>());
        // ObjectInfo has four more bytes between the header and the number of commands,
        // SpawnObject has not. Without skipping them the count would be read from the wrong place.
        if (header == ZFPSMessageHeader::ObjectInfo) message.Read<uint32_t>();
        if (header == ZFPSMessageHeader::ObjectInfo || header == ZFPSMessageHeader::SpawnObject) {
            CReplayManager::RCommand command;
            for (int left = message.Read<uint16_t>(); left > 0 && command.ReadFromMessage(message); --left) {
                if (command.Header == EReplayCommandHeader::EntityInfo) Note(command.Args);
                command.Args.clear();
            }
        }
        message.SetPosition(read);
    }

    // The time, the entity, and of a hand: keys with one value each.
    void Note(const std::vector<Value>& told) {
        const auto entity = told[1].To<uint16_t>().value_or(0);
        mEntities.insert(entity);
        // Pairs begin at index 2, after time and entity. A last key without a value is left out.
        for (size_t i = 2; i + 1 < told.size(); i += 2) {
            if (told[i].To<int>() != static_cast<int>(Key::EInputTurnToMove)) continue;
            // The room creates three heroes for each side, and then a hand for each.
            const std::vector<uint16_t> all(mEntities.begin(), mEntities.end());
            // The set is sorted, so this relies on IDs that rise in the order of creation: heroes
            // at 0 to 2 and 3 to 5, hands at 6 and 7. With fewer than eight entities the places
            // are not yet certain, and own stays 0. The hero to be sent is the last of his side,
            // at 2 or 5.
            const bool isTeamA = partner.Guest().IsSaidToBe("_t") == "0";
            const uint16_t own = all.size() < 8 ? 0 : all[isTeamA ? 6 : 7];
            if (entity != own) continue;
            mHand = own;
            mHero = all[isTeamA ? 2 : 5];
            const int moves = told[i + 1].To<int>().value_or(0);
            // Only a falling count answers an order: from 3 to 2 while waiting notes a time, from
            // 2 to 3, as when moves are given back, does not. The first exchange stores the count
            // in either case, and the second runs only after a fall, so a rise leaves the order
            // waiting.
            if (std::exchange(mMoves, moves) > moves && std::exchange(mIsWaiting, false))
                waits.push_back(SecondsSinceStart() - mOrdered);
        }
    }

    void Order() {
        CInputCommandList list;
        CInputCommand& command = *CInputCommand::Create(VORN::EInputCommand::SELECT_POINT);
        command.Write(mHero);
        command.Write(uint16_t{0});
        command.Write(VORN::ETargetType::None);
        // The number of waits picks the side: the first order goes to -100, the second to 100, so
        // that the hero has a way to go each time.
        command.Write(engine::Vector3{waits.size() % 2 ? 100.0f : -100.0f, 0, 40});
        list.AddCommand(command);
        ZMessageBuffer message = CreateMessage(ZFPSMessageHeader::InputInfo);
        // The hand comes before the list of commands, as the room has to know whose input it is.
        message.Write(mHand);
        list.Serialize(message);
        partner.Guest().Say(std::move(message), MessageChannel::Logic);
        mOrdered = SecondsSinceStart();
        mIsWaiting = true;
    }

    std::set<uint16_t> mEntities;
    uint16_t mHand = 0, mHero = 0;
    int mMoves = 0;
    bool mIsWaiting = false;
    // Starts at the making of the fighter, so the first order also comes after the pause at the
    // earliest.
    double mOrdered = SecondsSinceStart();
};

struct Line {
    double loss;
    int delay;  // milliseconds each way
    // In seconds, and the limit for 95 of 100 orders; the slowest few may take longer.
    double longestWait;
};

class LiveMatch : public testing::TestWithParam<Line> {};

TEST_P(LiveMatch, EndsAlikeForBoth) {
    const Line& quality = GetParam();
    const double workBefore = ProcessorSeconds();
    const double start = SecondsSinceStart();
    Program room("vorn_room", {"-parent", engine::ToText(getpid())}, STDOUT_FILENO);
    // The room prints its port as its first line. Anything that is no number becomes 0 and ends
    // the test here.
    const int port = engine::ParseNumber<int>(room.ReadLine()).value_or(0);
    ASSERT_GT(port, 0);
    const double ready = SecondsSinceStart() - start;

    UdpRelay line(port, quality.loss, std::chrono::milliseconds(quality.delay));
    // Both play through the relay, so loss and delay meet both alike.
    Fighter left(line.Port()), right(line.Port());
    const double began = SecondsSinceStart();
    // Goes on until both have heard of a winner, not just one, and gives up after 200 seconds.
    while (SecondsSinceStart() - began < 200 && !(left.partner.Winner() && right.partner.Winner())) {
        left.Update();
        right.Update();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    const double seconds = SecondsSinceStart() - began;
    ASSERT_TRUE(left.partner.Winner() && right.partner.Winner());
    EXPECT_EQ(left.partner.Winner(), right.partner.Winner());
    left.partner.Leave();
    right.partner.Leave();
    // The room has to end before its processor time is read below.
    room.End(SIGTERM);

    std::vector<double> waits = left.waits;
    waits.insert(waits.end(), right.waits.begin(), right.waits.end());
    ASSERT_GE(waits.size(), 10u);
    std::ranges::sort(waits);
    // With 40 waits this is index 38, the second longest; with 20 or fewer it is the longest.
    const double usual = waits[waits.size() * 95 / 100];
    EXPECT_LT(usual, quality.longestWait);
    // The bytes are divided by 1000 for kilobytes and by 2 for the players: 600000 in 100 seconds
    // are 3 kB/s for each. The share of a core includes the start of the room, as workBefore was
    // taken ahead of it.
    fmt::print(
        "{:.0f}% lost, {} ms each way: up after {:.1f} s; {:.0f} s, {:.2f} kB/s to each player, {:.0f}% of a "
        "core; "
        "of {} orders the median shows after {:.0f} ms, 95 of 100 within {:.0f}, all within {:.0f}\n",
        quality.loss * 100, quality.delay, ready, seconds,
        static_cast<double>(line.bytesFromServer) / 2000 / seconds,
        (ProcessorSeconds() - workBefore) / seconds * 100, waits.size(), waits[waits.size() / 2] * 1000,
        usual * 1000, waits.back() * 1000);
}

INSTANTIATE_TEST_SUITE_P(, LiveMatch,
                         testing::Values(Line{0, 0, 0.3}, Line{0.05, 50, 0.6}, Line{0.1, 100, 5}));

}  // namespace
