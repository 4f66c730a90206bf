/*
 * Checks the records a room keeps of its users, teams and connections, and what it tells of them.
 * Users and teams are told in full once and later by their changes, so the order of calls decides
 * what a text contains. The users are tested alone, while the teams and connections need a room
 * with seated guests.
 */
#include "realtime/server/ZBaseGameServer.h"
#include "support/RoomTable.h"

#include <boost/json.hpp>

namespace {

using namespace ZNetworkLayer;
using Header = CommonMessageHeader;

TEST(ZUserInfo, TellsAllOrWhatHasChanged) {
    ZUserInfo user(nullptr, "7", "Lan");
    EXPECT_EQ(engine::WriteJson(user.SerializeToJsonObject(true)),
              R"({"name":"Lan","ready":false,"_id":"7","kill":0,"death":0})");
    user.SetCre("test:lan");
    // Two changes before the next telling give one entry with the last value, 2. Telling it uses
    // the change up, so the third text lacks kill, while the id and cre are repeated.
    user.SetUserData("kill", 1);
    user.SetUserData("kill", 2);
    EXPECT_EQ(engine::WriteJson(user.SerializeToJsonObject(false)),
              R"({"_id":"7","cre":"test:lan","kill":2})");
    EXPECT_EQ(engine::WriteJson(user.SerializeToJsonObject(false)), R"({"_id":"7","cre":"test:lan"})");
}

TEST(ZUserInfo, KeepsWhatAMessageLacks) {
    ZUserInfo user(nullptr, "7", "Lan");
    EXPECT_FALSE(user.GetGameProgression());
    // Numbers may come as text. The ping is cut and not rounded, so 45.8 becomes 45, and the name
    // stays because the message has none.
    user.DesierializeJsonObject({{"_id", "7"}, {"ping", "45.8"}, {"_p", "6"}});
    EXPECT_EQ(user.m_Ping, 45);
    EXPECT_EQ(user.GetPlayerName(), "Lan");
    EXPECT_EQ(user.GetGameProgression(), 6);
    // Values that can't be read are treated differently: the ping keeps its 45, but the
    // progression becomes empty.
    user.DesierializeJsonObject({{"ping", "fast"}, {"_p", "soon"}, {"ready", "yes"}});
    EXPECT_EQ(user.m_Ping, 45);
    EXPECT_FALSE(user.GetGameProgression());
    EXPECT_FALSE(user.IsWaitingRoomReady()) << "Only true is true";
}

TEST(GameRoomCompoment, TellsOfTeamsAndTheirScores) {
    RoomTable table;
    RoomGuest left, right;
    table.Seat(left);
    table.Seat(right);
    // One guest gives his team as a number and the other as text. Both must land in the same team
    // "1".
    left.TellOfHimself(R"({"team": 1})");
    right.TellOfHimself(R"({"team": "1", "kill": 3})");
    table.Settle();
    EXPECT_EQ(table.room.GetScoreBoard(),
              " " + left.ownID + " -[KILL]: 0 -[DEATH]: 0 \n " + right.ownID + " -[KILL]: 3 -[DEATH]: 0 \n");
    // Takes everything waiting and returns the last message, so earlier ones can't be mistaken for
    // the newest. With nothing waiting it returns an empty text.
    const auto lastTeams = [&] {
        std::string teams;
        while (left.Heard(Header::SyncTeamInfo)) teams = left.Take(Header::SyncTeamInfo).Read<std::string>();
        return teams;
    };
    EXPECT_EQ(lastTeams(), R"([{"_id":"1","_usrs":[")" + left.ownID + R"(",")" + right.ownID + R"("]}])");
    table.room.GetTeamByName("1").SetTeamInfo("colour", "red");
    table.room.SendTeamInfo();
    table.Settle();
    // Only the colour has changed since the last telling, so the members aren't listed again.
    EXPECT_EQ(lastTeams(), R"([{"_id":"1","colour":"red"}])");
    right.Leave();
    left.TellOfHimself(R"({"team": "2"})");
    table.Settle();
    // A team whose last member has gone stays in the list with no users, and its colour is told
    // again.
    EXPECT_EQ(lastTeams(),
              R"([{"_id":"1","_usrs":[],"colour":"red"},{"_id":"2","_usrs":[")" + left.ownID + R"("]}])");
}

TEST(GameRoomCompoment, LetsTheHostDecideWhenToGoOn) {
    RoomTable table;
    std::function<void()> goOn;
    int asked = 0;
    // The room hands over its next step instead of taking it. The step is kept here, so the match
    // can't start before the test calls it.
    table.room.DelegationGoToLoadingCheck = [&](std::function<void()> step) {
        goOn = std::move(step);
        ++asked;
    };
    // Names what players may set for themselves. Of the two keys sent below, _h is stored and team
    // is dropped.
    table.room.PlayerKeys = {"_h"};
    RoomGuest guest;
    table.Seat(guest);
    guest.TellOfHimself(R"({"_h": "h2", "team": "red"})");
    guest.Say(Header::Ready);
    table.Settle();
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(guest.Heard(Header::Start), 0);
    EXPECT_EQ(table.room.Users()[0]->GetUserText("_h"), "h2");
    EXPECT_FALSE(table.room.Users()[0]->GetUserData("team"));
    // The oversized value is refused as a whole, not shortened: the old h2 remains.
    guest.TellOfHimself(R"({"_h": ")" + std::string(5000, 'h') + "\"}");
    table.Settle();
    EXPECT_EQ(table.room.Users()[0]->GetUserText("_h"), "h2") << "Nobody may fill the room's messages";
    goOn();
    EXPECT_TRUE(table.Until([&] { return guest.Heard(Header::Start) == 1; }));
}

TEST(ZBaseGameServer, KnowsItsConnections) {
    RoomTable table;
    EXPECT_EQ(table.server.GetServerIP(), "127.0.0.1");
    RoomGuest left, right;
    table.Seat(left);
    table.Seat(right);
    const ZConnection first = table.server.GetConnectionByID(left.ownID);
    const ZConnection second = table.server.GetConnectionByID(right.ownID);
    ASSERT_TRUE(first && second);
    EXPECT_FALSE(table.server.GetConnectionByID("dummy"));
    EXPECT_EQ(table.server.GetConnectionIndex(*table.room.Users()[1]), 1);
    std::vector<ZConnection> active;
    // Whoever is still loading doesn't count as active, so only the second connection is listed
    // until the first is taken off again.
    table.server.AddWaitingLoadingConnection(first);
    table.server.GetListActiveConnection(active);
    EXPECT_EQ(active, std::vector{second});
    table.server.RemoveWaitingLoadingConnection(first);
    // The same vector is passed again and must end with two entries, not three, so the call
    // replaces what it held.
    table.server.GetListActiveConnection(active);
    EXPECT_EQ(active, (std::vector{first, second}));
    table.server.Stop();
    EXPECT_EQ(table.server.GetServerIP(), "");
    EXPECT_EQ(table.server.GetServerPort(), 0);
}

}  // namespace
