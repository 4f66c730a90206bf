/*
 * Runs a MatchRoom and its guests in one process, connected through the room's server port.
 * Nothing moves by itself: Until updates the room and the guests in turn until a condition holds
 * or time runs out. Bout seats two sparring partners who play a real match, and tests forged
 * messages, nonsense, leaving and late arrival. MatchRooms uses bare guests who join but never
 * begin, and moves the room's clock by hand to reach its limit of 20 seconds.
 */
#include "app/Registration.h"
#include "engine/device/Input.h"
#include "room/HostMode.h"
#include "room/MatchRoom.h"
#include "support/GameTime.h"
#include "support/Sparring.h"

namespace {

using namespace ZNetworkLayer;
using Header = ZFPSMessageHeader;

// A whole match, hosted by the test itself, for two players who have no game.
class Bout : public testing::Test {
protected:
    Bout() {
        RegisterGame();
        RegisterHostMode();
        engine::Input::FeedScreen(engine::Input::UsualScreen, 0);
        room = std::make_unique<MatchRoom>(MatchRoom::Settings{.seed = 7, .waitsForPlayers = true});
        // left has his ownID before right starts to join, so they arrive in the same order in
        // every run.
        for (SparringPartner* player : {&left, &right}) {
            player->Join(room->Server().GetServerPort());
            EXPECT_TRUE(Until([&] { return !player->Guest().ownID.empty(); }));
        }
    }

    bool Until(const std::function<bool()>& done) {
        // The limit is 60 seconds of real time, while the room is told of one millisecond per
        // pass, however long the pass took.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!done()) {
            if (std::chrono::steady_clock::now() > end) return false;
            room->Update(0.001f);
            left.Update();
            right.Update();
        }
        return true;
    }
    bool PlayTurns(int count) {
        // The goal is fixed once, when the lambda is made: called at turn 3 with 10, it waits for
        // turn 13.
        return Until([this, last = Turn() + count] { return Turn() >= last; });
    }
    // The last that both have seen.
    int Turn() const {
        const std::map<std::string, uint32_t>& seen = room->Server().ClientConfirmTurn;
        // Zero until two clients have confirmed something; then the first and last entries are the
        // two of them, and the slower one counts: 12 and 9 give 9.
        return seen.size() < 2 ? 0 : static_cast<int>(std::min(seen.begin()->second, seen.rbegin()->second));
    }
    const ZUserInfo& User(SparringPartner& player) {
        auto* players = dynamic_cast<GameRoomCompoment*>(room->Server().GetComponent("GameRoom"));
        // The player must already be known to the room, as the found user is dereferenced at once.
        return *players->GetUserWithConnectionID(player.Guest().ownID);
    }

    std::unique_ptr<MatchRoom> room;
    SparringPartner left, right;
};

TEST_F(Bout, WhoPretendsToBeTheRoomIsNotHeard) {
    ASSERT_TRUE(PlayTurns(1));
    // Read before the forged texts go out, because it is what the room must still hold afterwards.
    const std::string team = User(right).GetUserText("_t");
    right.Guest().TellOfHimself(
        R"({"_mr": "{\"win\":1,\"canRetry\":false}", "_t": "0", "team": "0", "ready": false})");
    for (const Header header :
         {Header::SpawnObject, Header::UnSpawnObject, Header::ObjectInfo, Header::ChatAll}) {
        ZMessageBuffer message = CreateMessage(header);
        message.Write(uint32_t{99'999});
        message.Write(uint16_t{0});
        right.Guest().Say(std::move(message), MessageChannel::Logic);
    }
    // Ten more turns give the forged messages time to do their harm before anything is checked,
    // and show that the match goes on.
    ASSERT_TRUE(PlayTurns(10));
    EXPECT_EQ(User(right).GetUserText("_t"), team);
    EXPECT_FALSE(left.Winner());
    EXPECT_FALSE(right.Winner());
    EXPECT_LT(Turn(), 1000) << "The other one has confirmed a turn that never was";
}

TEST_F(Bout, WhoTalksNonsenseHasLost) {
    ASSERT_TRUE(PlayTurns(1));
    // The message breaks off after a single byte behind its header. The room drops the sender and
    // gives the match to the other side; when he leaves too, the room is over.
    right.Guest().Say(ZMessageBuffer({static_cast<uint8_t>(Header::InputInfo), 1}), MessageChannel::Logic);
    ASSERT_TRUE(Until([this] { return left.Winner().has_value(); }));
    EXPECT_EQ(engine::ToText(*left.Winner()), User(left).GetUserText("_t"));
    EXPECT_EQ(right.Guest().status, engine::UdpStatus::Disconnected);
    left.Leave();
    EXPECT_TRUE(Until([this] { return room->IsOver(); }));
}

TEST_F(Bout, WhoLeavesBeforeItBeginsHasLostToo) {
    // right has heard the start, but no confirmed turn is awaited before he leaves.
    ASSERT_TRUE(Until([this] { return right.Guest().Heard(CommonMessageHeader::Start) > 0; }));
    right.Leave();
    ASSERT_TRUE(Until([this] { return left.Winner().has_value(); }));
    EXPECT_EQ(engine::ToText(*left.Winner()), User(left).GetUserText("_t"));
}

TEST_F(Bout, NobodyComesLate) {
    ASSERT_TRUE(PlayTurns(1));
    RoomGuest late;
    late.Join(room->Server().GetServerPort());
    EXPECT_TRUE(Until([&] {
        // Until updates only left and right, so the late guest has to be updated inside the
        // condition.
        late.client.Update(0);
        return late.status == engine::UdpStatus::Disconnected;
    }));
    EXPECT_EQ(late.users, "");
}

// Others want the room.
class MatchRooms : public testing::Test {
protected:
    MatchRooms() {
        RegisterGame();
        RegisterHostMode();
        room = std::make_unique<MatchRoom>(MatchRoom::Settings{.secondsToBegin = 20});
    }

    bool Until(const std::function<bool()>& done) {
        return AwaitInRealTime(done, [this] {
            room->Update(0.001f);
            first.client.Update(0);
            second.client.Update(0);
        });
    }
    bool Enter(RoomGuest& guest) {
        guest.Join(room->Server().GetServerPort());
        return Until([&] { return !guest.ownID.empty(); });
    }
    bool IsLetGo(const RoomGuest& guest) {
        return Until([&] { return guest.status == engine::UdpStatus::Disconnected; });
    }

    std::unique_ptr<MatchRoom> room;
    RoomGuest first, second;
};

// The 20 seconds count from the arrival of the second player: after 15 + 15 the room is still open
// though the first has waited for 30, and 5 more make it 20 since the second came.
TEST_F(MatchRooms, EndWhenTwoPlayersNeverBegin) {
    ASSERT_TRUE(Enter(first));
    room->Update(15);
    ASSERT_TRUE(Enter(second));
    room->Update(15);
    EXPECT_FALSE(room->IsOver());
    room->Update(5);
    EXPECT_TRUE(room->IsOver());
}

TEST_F(MatchRooms, LetGoWhoIsAloneAndNeverBegins) {
    ASSERT_TRUE(Enter(first));
    room->Update(15);
    ASSERT_TRUE(Enter(second));
    first.Leave();
    // The room must have noticed the departure before its clock is moved, since the time that
    // follows is meant to count for a player who is alone.
    ASSERT_TRUE(Until([this] { return room->Server().GetConnectionCount() == 1; }));
    room->Update(15);
    EXPECT_FALSE(room->IsOver());
    EXPECT_EQ(second.status, engine::UdpStatus::Connected) << "He has not been alone for long";
    room->Update(5);
    // Unlike with two idle players, the room itself does not end here: it lets the lone guest go
    // and keeps his place open.
    EXPECT_TRUE(IsLetGo(second));
    EXPECT_TRUE(room->HasFreePlace()) << "for whoever is on his way";
}

TEST_F(Bout, BothHearTheSameResult) {
    ASSERT_TRUE(Until([this] { return left.Winner() && right.Winner(); }));
    EXPECT_EQ(left.Winner(), right.Winner());
}

}  // namespace
