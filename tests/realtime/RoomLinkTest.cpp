/*
 * Checks how a room reports to the master server that started it, and when it decides to quit. A
 * small web server plays the master and keeps the questions it gets, while time is handed to the
 * link by hand through Update. The rest reads command lines, first in the class alone and then in
 * the real room program.
 */
#include "engine/device/Http.h"
#include "realtime/server/ZServerComunicateCompoment.h"
#include "support/Program.h"
#include "support/RoomTable.h"
#include "support/servers/WebServer.h"

#include <boost/json.hpp>
#include <unistd.h>

namespace {

using ZNetworkLayer::ZServerComunicateCompoment;

TEST(RoomStories, TheMasterHearsOfTheRoom) {
    WebServer master([](const WebQuestion&) { return WebAnswer{.body = "welcome"}; });
    RoomTable table;
    // The last number is how long the room may stand empty: the steps of 20 and 10 below add up to
    // 30, and only then does NeedQuit turn true.
    ZServerComunicateCompoment link(table.server, 2, 30);
    ASSERT_TRUE(link.ParseCommandline("vorn_room -roomid 7 -startuplink " + master.Url("/start") +
                                      " -keepallivelink " + master.Url("/alive")));
    const auto heard = [&] {
        // The count is taken first, so only a question that comes after this call is accepted.
        // Waiting for the traffic to end lets the link finish with the answer before the next
        // step.
        const size_t before = master.Questions().size();
        EXPECT_TRUE(
            AdvanceUntil([&] { return master.Questions().size() > before && !engine::IsHttpUnderWay(); }));
        const WebQuestion question = master.Questions().back();
        return question.path + " " + engine::UrlDecode(question.body).value_or("");
    };
    link.SendStartupInfo();
    EXPECT_EQ(heard(), "/start id=7&data=OK@@7@@0@@");
    link.SetRoomInfo("port", 7000);
    link.Update(1);
    EXPECT_EQ(heard(), R"(/alive id=7&data=OK@@7@@1@@{"port":7000})");
    link.Update(2);
    EXPECT_EQ(heard(), R"(/alive id=7&data=OK@@7@@0@@{"port":7000})");

    RoomGuest guest;
    table.Seat(guest);
    link.RoomID.clear();
    // 31 is more than the limit, but time with a guest in the room doesn't count as empty.
    link.Update(31);
    EXPECT_FALSE(link.NeedQuit) << "Somebody is there";
    guest.Leave();
    ASSERT_TRUE(table.Until([&] { return table.server.GetConnectionCount() == 0; }));
    link.Update(20);
    EXPECT_FALSE(link.NeedQuit);
    link.Update(10);
    EXPECT_TRUE(link.NeedQuit);
}

TEST(ZServerComunicateCompoment, ReadsItsCommandLine) {
    RoomTable table;
    ZServerComunicateCompoment link(table.server, 2, 30);
    EXPECT_TRUE(link.ParseCommandline("-gamename vorn -loglevel 2 -externalip 10.0.0.1 -port 5 -roomid a"));
    EXPECT_EQ(link.GameName + link.ExternalIP + link.RoomID, "vorn10.0.0.1a");
    EXPECT_EQ(link.LogLevel, 2);
    // An option at the end without its value fails the reading. RoomID, which was "a" before, is
    // empty after the failed attempts.
    EXPECT_FALSE(link.ParseCommandline("-gamename other -roomid"));
    EXPECT_FALSE(link.ParseCommandline("-loglevel high"));
    EXPECT_EQ(link.RoomID, "");
}

TEST(ZServerComunicateCompoment, ARoomTakesAllItsOptions) {
    Program room("vorn_room", {"-gamename", "vorn", "-externalip", "10.0.0.1", "-loglevel", "2"},
                 STDERR_FILENO);
    std::string line;
    // An empty line ends the search as well, and then the check below fails instead of the loop
    // running on.
    do {
        line = room.ReadLine();
    } while (!line.empty() && line.find("CommandLine Output") == std::string::npos);
    // Options that weren't given stay as blanks between the dashes, so the places of the others
    // don't shift.
    EXPECT_THAT(line, testing::EndsWith("Output vorn -  - 2 -  -  - 10.0.0.1"));
}

}  // namespace
