/*
 * Tells the life of a room from both ends: meeting, readiness, loading, battle, chat, leaving and
 * coming back. Some tests use the game's own client controller, others only simple guests, and the
 * table steps the room until a condition holds. Both the wall clock and the game's clock can be
 * moved by hand, so that long waits and sudden jumps take no real time.
 */
#include "realtime/CClientController.h"
#include "support/RoomTable.h"
#include "support/TestLog.h"

#include <boost/json.hpp>
#include <sys/time.h>

namespace {

// Added to the wall clock by the function below. It is shared by all tests in this program, so
// whoever moves it has to bring it back to 0.
int64_t clockAhead = 0;  // seconds

}  // namespace

// The transport asks the device for the time with this.
extern "C" int gettimeofday(timeval* time, void*) noexcept {
    timespec now{};
    clock_gettime(CLOCK_REALTIME, &now);
    *time = {now.tv_sec + clockAhead, now.tv_nsec / 1000};
    return 0;
}

namespace {

using namespace ZNetworkLayer;
using Header = CommonMessageHeader;

// The game's own way into the room, which its frames drive.
CClientController* Enter(int port) {
    CClientController* const player = CClientController::Instance();
    player->StartClient("127.0.0.1", port, "test:player");
    return player;
}

TEST(RoomStories, TwoPlayersMeetAndStart) {
    RoomTable table;
    RoomGuest guest;
    CClientController* const player = Enter(table.server.GetServerPort());
    int starts = 0, phases = 0;
    struct : engine::Object {
    } listener;
    player->OnGameRoomStart.Add(&listener, [&] { ++starts; });
    player->OnActionPharseStart.Add(&listener, [&] { ++phases; });
    table.Seat(guest);
    // The two sides learn of each other by messages, so the test waits until the list holds both
    // before it asks for either.
    ASSERT_TRUE(table.Until([&] { return player->GetUserInfoList().size() == 2; }));
    EXPECT_TRUE(player->GetCurrentUser());
    EXPECT_TRUE(player->GetUserInfo(guest.ownID));
    EXPECT_NE(player->GetMyUDID(), guest.ownID);

    player->Ready();
    table.Settle();
    EXPECT_EQ(starts, 0) << "One of them is not ready";
    // The guest also claims an id and a result that aren't his to set. He is still found under the
    // id the room gave him, and the result isn't passed on.
    guest.TellOfHimself(R"({"_h": "h1,h2", "_id": "somebody else", "_mr": "{}"})");
    guest.Say(Header::Ready);
    ASSERT_TRUE(table.Until([&] { return starts == 1 && guest.Heard(Header::Start) == 1; }));
    const ZUser other = player->GetUserInfo(guest.ownID);
    ASSERT_TRUE(other);
    EXPECT_EQ(other->GetUserText("_h"), "h1,h2");
    EXPECT_FALSE(other->GetUserData("_mr")) << "Only the battle tells who has won";

    // As with readiness, both must report before the phase begins, and each side is told of it
    // once.
    player->LoadingComplete();
    guest.Say(Header::LoadingComplete);
    ASSERT_TRUE(table.Until([&] { return phases == 1 && guest.Heard(Header::GameStart) == 1; }));
    EXPECT_EQ(player->InternalRoomState, GameRoomState::GameRoomActionPharse);

    guest.Leave();
    EXPECT_TRUE(table.Until([&] { return player->GetUserInfoList().size() == 1; }));
    table.server.Stop();
    // The controller goes away after the server has stopped, so the player pointer must not be
    // used from here on. The reason is static and can still be read.
    EXPECT_TRUE(AdvanceUntil([] { return !CClientController::Existing(); }));
    EXPECT_EQ(CClientController::DisconnectReason, "bye");
}

TEST(RoomStories, AClockThatIsPutRightEndsNoMatch) {
    RoomTable table;
    RoomGuest one, other;
    table.Seat(one);
    table.Seat(other, "test:other");
    table.BeginBattle();
    // The leaps add up to 12 + 3600 - 3612 = 0, so the clock is right again for the tests that
    // follow.
    for (const int64_t leap : {12, 3600, -3612}) {
        // The word is sent before the clock moves and handled after it, so a message is under way
        // during the leap, when a transport that measures waiting times could take its peer for
        // lost.
        one.Chat(ChatChannel::Global, "a word on its way");
        one.client.Update(table.step);
        clockAhead += leap;
        table.Settle();
        EXPECT_EQ(table.server.GetConnectionCount(), 2) << leap;
    }
}

TEST(RoomStories, RefusesAnotherGame) {
    RoomTable table;
    RoomGuest stranger("ANOTHER");
    // He is never let in, so he is put on the table's list by hand, which lets the table step him
    // along with the room.
    table.guests = {&stranger};
    stranger.Join(table.server.GetServerPort());
    ASSERT_TRUE(table.Until([&] { return stranger.status == engine::UdpStatus::Disconnected; }));
    EXPECT_EQ(stranger.client.DisconnectReason, "wrong application");
    EXPECT_EQ(table.server.GetConnectionCount(), 0);
}

TEST(RoomStories, DropsWhoLoadsTooLong) {
    HandClock clock;
    RoomTable table;
    RoomGuest quick, slow;
    table.Seat(quick);
    table.Seat(slow);
    quick.Say(Header::Ready);
    slow.Say(Header::Ready);
    ASSERT_TRUE(table.Until([&] { return quick.Heard(Header::Start) && slow.Heard(Header::Start); }));
    quick.Say(Header::LoadingComplete);
    // Exactly 30 seconds is still allowed. The extra thousandth below takes it over the limit, to
    // 30.001.
    clock.Pass(30);
    table.Settle();
    EXPECT_EQ(slow.status, engine::UdpStatus::Connected);
    clock.Pass(0.001);
    ExpectError("Max Loading Time");
    // Dropping the slow one is also what frees the quick one: the game starts for him without
    // waiting any longer.
    ASSERT_TRUE(table.Until([&] { return quick.Heard(Header::GameStart) == 1; }));
    EXPECT_TRUE(table.Until([&] { return slow.status == engine::UdpStatus::Disconnected; }));
    EXPECT_EQ(slow.client.DisconnectReason, "LoadingTimeOut");
}

TEST(RoomStories, TeamChatStaysInTheTeam) {
    RoomTable table;
    RoomGuest speaker, friendOfHis, rival, loner;
    for (RoomGuest* guest : {&speaker, &friendOfHis, &rival, &loner}) table.Seat(*guest);
    speaker.TellOfHimself(R"({"team": "red"})");
    friendOfHis.TellOfHimself(R"({"team": "red"})");
    rival.TellOfHimself(R"({"team": "blue"})");
    table.Settle();
    speaker.Chat(ChatChannel::Team, "left flank");
    // He has no team, so his team message reaches nobody, himself included. The counts at the end
    // would show it.
    loner.Chat(ChatChannel::Team, "anybody?");
    table.Settle();
    for (RoomGuest* guest : {&speaker, &friendOfHis}) {
        ZMessageBuffer said = guest->Take(Header::ChatOutgoing);
        // The channel comes before the text in the message, and reading has to keep that order.
        EXPECT_EQ(said.Read<uint8_t>(), static_cast<uint8_t>(ChatChannel::Team));
        EXPECT_EQ(said.Read<std::string>(), "left flank");
    }
    rival.Chat(ChatChannel::Global, "");
    table.Settle();
    // Two guests have already taken the team message, and the others never got it, so each is left
    // with the global one. An empty text is passed on like any other.
    for (const RoomGuest* guest : table.guests) EXPECT_EQ(guest->Heard(Header::ChatOutgoing), 1);
}

TEST(RoomStories, WhoComesBackIsWhoHeWas) {
    RoomTable table(true);
    table.room.AllowReconnect = true;
    CClientController* player = Enter(table.server.GetServerPort());
    RoomGuest guest, impostor;
    table.Seat(guest, "test:a guest of long name");
    ASSERT_TRUE(table.Until([&] { return player->GetUserInfoList().size() == 2; }));
    EXPECT_EQ(player->GetCurrentUser()->GetPlayerName(), "player");
    // The name comes from what follows the colon. Long ones are cut to 9 letters and three dots,
    // 12 in all.
    EXPECT_EQ(player->GetUserInfo(guest.ownID)->GetPlayerName(), "a guest o...");

    table.guests.push_back(&impostor);
    // He gives the name of a player who is still in the room, so he is turned away even though
    // coming back is allowed.
    impostor.Join(table.server.GetServerPort(), "test:player");
    ASSERT_TRUE(table.Until([&] { return impostor.status == engine::UdpStatus::Disconnected; }));

    player->UpdateUserInfo({{"_h", "h2"}});
    table.Settle();
    const std::string firstID = player->GetMyUDID();
    player->Reset();
    // The room must have noticed the leaving first. Before that, the returning player would look
    // just like the impostor.
    ASSERT_TRUE(table.Until([&] { return table.room.Users().size() == 1; }));
    player = Enter(table.server.GetServerPort());
    ASSERT_TRUE(table.Until([&] { return player->GetCurrentUser() != nullptr; }));
    // He comes back under a new id but with his old data, so nothing should hold on to the id
    // across a return.
    EXPECT_NE(player->GetMyUDID(), firstID);
    EXPECT_EQ(player->GetCurrentUser()->GetUserText("_h"), "h2");
}

}  // namespace
