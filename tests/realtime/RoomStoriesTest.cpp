#include "realtime/CClientController.h"
#include "realtime/RoomTable.h"
#include "support/TestLog.h"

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
    ASSERT_TRUE(table.Until([&] { return player->GetUserInfoList().size() == 2; }));
    EXPECT_TRUE(player->GetCurrentUser());
    EXPECT_TRUE(player->GetUserInfo(guest.ownID));
    EXPECT_NE(player->GetMyUDID(), guest.ownID);

    player->Ready();
    table.Settle();
    EXPECT_EQ(starts, 0) << "One of them is not ready";
    guest.TellOfHimself(R"({"_h": "h1,h2", "_id": "somebody else", "_mr": "{}"})");
    guest.Say(Header::Ready);
    ASSERT_TRUE(table.Until([&] { return starts == 1 && guest.Heard(Header::Start) == 1; }));
    const ZUser other = player->GetUserInfo(guest.ownID);
    ASSERT_TRUE(other);
    EXPECT_EQ(other->GetUserText("_h"), "h1,h2");
    EXPECT_FALSE(other->GetUserData("_mr")) << "Only the battle tells who has won";

    player->LoadingComplete();
    guest.Say(Header::LoadingComplete);
    ASSERT_TRUE(table.Until([&] { return phases == 1 && guest.Heard(Header::GameStart) == 1; }));
    EXPECT_EQ(player->InternalRoomState, GameRoomState::GameRoomActionPharse);

    guest.Leave();
    EXPECT_TRUE(table.Until([&] { return player->GetUserInfoList().size() == 1; }));
    table.server.Stop();
    EXPECT_TRUE(AdvanceUntil([] { return !CClientController::Existing(); }));
    EXPECT_EQ(CClientController::DisconnectReason, "bye");
}

TEST(RoomStories, RefusesAnotherGame) {
    RoomTable table;
    RoomGuest stranger("ANOTHER");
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
    clock.Pass(30);
    table.Settle();
    EXPECT_EQ(slow.status, engine::UdpStatus::Connected);
    clock.Pass(0.001);
    ExpectError("Max Loading Time");
    ASSERT_TRUE(table.Until([&] { return quick.Heard(Header::GameStart) == 1; }));
    EXPECT_TRUE(table.Until([&] { return slow.status == engine::UdpStatus::Disconnected; }));
    EXPECT_EQ(slow.client.DisconnectReason, "LoadingTimeOut");
}

}  // namespace
