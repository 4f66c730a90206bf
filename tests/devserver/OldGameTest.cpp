/*
 * Tests that a database with an older player table is still playable. WriteOldGame builds such a
 * file by hand in the folder where the server will look for it, and the test then starts the
 * server on it and plays on as the guest whose row it holds.
 */
#include "devserver/Database.h"
#include "devserver/ServerFixture.h"

#include <boost/json.hpp>

namespace {

// A guest's file from before players had cards, with a hero, a name and a first win.
void WriteOldGame(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    // Opening the file sets up today's tables, which is why the player table can be dropped first
    // and then made anew in its old form. The file is closed again on return, before the server
    // opens it.
    devserver::Database file(folder / "players.sqlite");
    for (const char* statement : {
             "drop table player",
             "create table player (id integer primary key, kind text not null, name text not null,"
             " salt text not null, password text not null, profile text not null, unique (kind, name)) "
             "strict",
             "insert into player values (1, 'anonymous', 'guest',"
             " 'b70ef500ab85a21709520f623ba5507661c3cbcfea2b6c27',"
             " 'c393e3dea5797985315a97cba88e0bf4dbf0b4add0021c4065aff5e1de0cfe79',"
             R"('{"_id": "u1", "Name": "s1:Annabel", "Level": 2, "Tutorial": 410000, "Gold": 10600,
                 "ListHero": [{"_ID": "h2", "Level": 2, "Exp": 0, "Quality": 1, "Star": 1, "Grade": 1,
                               "ItemStars": [-1, -1, -1, -1, -1, -1], "Skills": [1, 1, 0, 0, 1]}],
                 "Campaign": {"HighestChapter": 1, "HighestNodeID": 20002, "ListNode": {"20001": 3, "20002": 0},
                              "Status": {}},
                 "ListTask": [], "_server": {"day": 20813, "loginDay": 20813}}'))",
             "pragma user_version = 0",
         }) {
        // The order matters: the version is set back last, which marks the finished file as an old
        // one for the next start.
        devserver::Run(file, statement);
    }
}

TEST(OldGame, GoesOn) {
    const std::filesystem::path folder = engine::GameFolders().persistent / "server";
    WriteOldGame(folder);
    // The first start has to convert the file, the second has to accept what the first one left.
    // Server and guest are gone at the end of each round, so the file is opened anew.
    for (int start = 0; start < 2; ++start) {
        const auto server = devserver::DevServer::Start(folder);
        ASSERT_TRUE(server);
        Guest guest(server->Address());
        EXPECT_EQ(guest.At("Name"), "s1:Annabel");
        EXPECT_EQ(guest.Number("Diamond"), 100);  // it had none yet
        EXPECT_EQ(guest.Ask("/match", "campaign_begin",
                            {{"nodeId", "20002"}, {"selectedHero", "h2"}, {"selectedPet", ""}}),
                  0);

        // The name from the old profile must count as taken, even in other letters and with spaces
        // after it.
        Guest stranger(server->Address(), "stranger");
        EXPECT_EQ(stranger.Act("SetName", {{"name", "ANNABEL  "}}), 400);
    }
}

}  // namespace
