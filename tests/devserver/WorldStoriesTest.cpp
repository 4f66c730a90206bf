/*
 * Plays longer stories on servers that keep their world in a folder on disk. Games saved with
 * older tables and documents damaged between two runs must not shut anyone out, so those tests
 * start the server again on the same folder. Others check that old mail goes while a player is
 * only connected to the chat, and when an attack lights a badge or sends a notice. One of them
 * goes through the game's own account and server classes instead of a bare guest.
 */
#include "devserver/Methods.h"
#include "devserver/ServerFixture.h"
#include "devserver/chat/ChatRooms.h"
#include "devserver/game/modes/Castles.h"
#include "devserver/game/world/Mail.h"
#include "engine/Text.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "support/Player.h"
#include "support/TestLog.h"

namespace {

using devserver::Hour;

// A guest's file from before players had cards and rivals had rosters: with a hero, a name and a first win.
void WriteOldGame(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    // Opening the file already creates today's tables. They are dropped so that the old player
    // table, which has no card column, can take their place, and the version is put back to 0 last
    // so that the next opening finds an old file.
    devserver::Database file(folder / "players.sqlite");
    for (const char* statement : {
             "drop table match",
             "drop table score",
             "drop table mail",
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
             "insert into player values (-60, 'rival', 'Ives Tallow', '', '',"
             " '{\"_id\": \"r60\", \"Name\": \"s1:Ives Tallow\", \"Level\": 30, \"ListHero\": []}')",
             "pragma user_version = 0",
         }) {
        devserver::Run(file, statement);
    }
}

TEST(WorldStories, ASavedGameFromBeforeTheModesGoesOn) {
    const std::filesystem::path folder = engine::GameFolders().persistent / "server";
    WriteOldGame(folder);
    // The first start brings the old file up to date and the second opens the result. Both must
    // show the same game, so nothing may be added twice.
    for (int start = 0; start < 2; ++start) {
        const auto server = devserver::DevServer::Start(folder);
        ASSERT_TRUE(server);
        Guest guest(server->Address());
        EXPECT_EQ(guest.At("Name"), "s1:Annabel");
        EXPECT_EQ(guest.Number("Diamond"), 100);  // it had none yet, and no training record
        EXPECT_EQ(guest.Number("Training/Lv"), 1);
        EXPECT_EQ(guest.Ask("/match", "campaign_begin",
                            {{"nodeId", "20002"}, {"selectedHero", "h2"}, {"selectedPet", ""}}),
                  0);
        server->GameWorld().Change("r60", [](devserver::Player& rival) {
            // The old file has r60 at level 30 without heroes. It gets 3 + 30 / 4 = 10, limited to
            // nine.
            EXPECT_EQ(rival["ListHero"].Items().size(), 9u);
            // The old file has no row for r56 at all, and still it can be met and has its guild.
            EXPECT_EQ(rival.world.Meet("r56")["_server"]["guild"].Text(), "g1");
        });

        Guest stranger(server->Address(), "stranger");
        // A name is taken even if it is written in other letter cases or with spaces at its end.
        EXPECT_EQ(stranger.Act("SetName", {{"name", "ANNABEL  "}}), 400);
    }
}

TEST(WorldStories, DamagedDocumentsLockNobodyOutAndAreKept) {
    const std::filesystem::path folder = engine::GameFolders().persistent / "server";
    const auto start = [&] { return devserver::DevServer::Start(folder); };
    const auto guildOf = [](const Guest& member) {
        return engine::Get<std::string>(member.At("guild"), "_id");
    };
    {
        const auto server = start();
        Guest founder(server->Address(), "founder"), member(server->Address(), "member");
        // Gives both players the level and the diamonds for what they do with guilds below.
        for (const Guest* each : {&founder, &member}) {
            server->GameWorld().Change(each->id, [](devserver::Player& player) {
                player.profile["Level"] = 20;
                player.Receive("Diamond", 1000);
                devserver::ClaimCastle(player, "22008");
            });
        }
        EXPECT_EQ(founder.Act("GuildCreate"), 0);
        // The rivals' guilds are g1 to g4, so the first one founded by a player gets the next
        // number.
        EXPECT_EQ(guildOf(founder), "g5");
        EXPECT_EQ(member.Act("GuildJoin", {{"guildName", "g1"}}), 0);
    }
    // Opens the file anew for each statement and closes it on return, so nothing here still holds
    // it when the server starts again. The damage below is done through it as well, for its effect
    // and not for a number.
    const auto count = [&](const char* statement) {
        devserver::Database file(folder / "players.sqlite");
        devserver::Query rows(file, statement);
        rows.Next();
        return rows.Integer(0);
    };
    // Counted before the damage, to be compared with the number of copies kept at the end.
    const int64_t documents = count("select count(*) from shared");
    // Cuts the last character off every shared document, empties the profile of one rival, leaves
    // all rivals with a card that is only an opening brace, and adds a letter that cannot be
    // parsed.
    for (const char* damage :
         {"update shared set content = substr(content, 1, length(content) - 1)",
          "update player set profile = '' where id = -20", "update player set card = '{' where id < 0",
          "insert into mail (player, letter) values (1, '{')"}) {
        count(damage);
    }

    // Has to come before the start, since reading the damaged documents is what logs this error.
    ExpectError("cannot be read and begins anew");
    {
        const auto server = start();
        ASSERT_TRUE(server);
        Guest founder(server->Address(), "founder"), member(server->Address(), "member");
        EXPECT_NE(founder.At("Castle/22008"), nullptr);
        // The founder still has the castle, both in the profile the guest sees and in the world's
        // own record.
        server->GameWorld().Change(founder.id, [](devserver::Player& player) {
            EXPECT_TRUE(devserver::Castle(player.world, "22008").IsHeldBy(player));
        });
        // One letter that cannot be parsed must not keep the whole list from being answered.
        EXPECT_EQ(founder.Ask("/message", "me", {}, "zmessage"), 0);
        // The old guild is lost with its document, so its founder is free to found another.
        EXPECT_EQ(founder.Act("GuildCreate"), 0);
        EXPECT_EQ(guildOf(founder), "g6") << "nobody gets the number of a lost guild";
        EXPECT_EQ(member.Act("GuildJoin", {{"guildName", "g1"}}), 0);
        // The 16 rivals of g1 and this member. The guild was filled again after the damage, and
        // the member, who had joined before, is counted once.
        EXPECT_EQ(member.At("guild/m_MemberCount"), 17);
    }
    // Each damaged document is kept under a name that begins with damaged:, so their number equals
    // the count taken before.
    EXPECT_EQ(count("select count(*) from shared where name glob 'damaged:*'"), documents);
}

TEST(WorldStories, TheWorldGoesOnWhileAPlayerOnlyLooksOn) {
    const auto server = devserver::DevServer::Start(engine::GameFolders().persistent / "server");
    devserver::World& world = server->GameWorld();
    const std::string id = Guest(server->Address()).id;
    world.Change(id, [](devserver::Player& player) { devserver::Mail(player, {.title = "Hello"}); });
    // The letter is now an hour short of a week old.
    world.MoveClock(7 * devserver::Day - Hour);

    devserver::ChatRooms rooms(world);
    // The ping is the only thing that reaches the world from this player, who sends no further
    // request.
    rooms.onPing = [&](int64_t player) { devserver::LookOn(world, player); };
    auto chatter = rooms.Identify("/socket.io/?token=" + engine::UrlEncode(Guest(server->Address()).token));
    ASSERT_TRUE(chatter);
    // What the room sends back doesn't matter here, so it is dropped.
    chatter->send = [](const std::string&) {};
    rooms.Enter(*chatter);
    const auto letters = [&] {
        const devserver::Transaction reading(world.database);
        devserver::Query count(world.database, "select count(*) from mail where letter like '%Hello%'");
        count.Next();
        return count.Integer(0);
    };
    // The first ping comes at 6 days and 23 hours and leaves the letter. Two hours later it is
    // older than a week, and the second ping removes it.
    for (const int64_t left : {1, 0}) {
        // "2" is the ping of the socket.io protocol.
        rooms.Hear(*chatter, "2");
        EXPECT_EQ(letters(), left);
        world.MoveClock(2 * Hour);
    }
}

TEST(WorldStories, ARivalsAttackLightsTheBadgeAtEveryLogInUntilItsHistoryIsRead) {
    Player player(Profile().Level(10));
    // Starts the game afresh and logs in each time, so the number comes from the server's answer
    // and not from what the client still knew.
    const auto logIn = [&] {
        ZServerManager::ReturnToStart();
        player.Settle().LogIn();
        return ZUserProfile::Instance()->Notice().PKHistory;
    };
    EXPECT_EQ(logIn(), 0);
    // Time in which a rival can attack. Until then there is nothing to show.
    player.clock.Pass(6 * 60);
    EXPECT_EQ(logIn(), 1);
    EXPECT_EQ(logIn(), 1);
    // Asking for the history is what puts the badge out. The action is first queued, then sent by
    // the flush, and its answer is there once the player has settled.
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::ArenaV1History);
    ZAccount::Instance()->FlushAction(nullptr);
    player.Settle();
    const engine::Json* history = ZAccount::Instance()->LastFlushActionResponse->ProfilePart("A1History");
    ASSERT_TRUE(history);
    EXPECT_EQ(history->as_array().size(), 1u);
    EXPECT_EQ(logIn(), 0);
}

TEST(WorldStories, OnlyABattleThatCountsIsHeardOf) {
    const auto server = devserver::DevServer::Start(engine::GameFolders().persistent / "server");
    devserver::World& world = server->GameWorld();
    std::vector<std::string> heard;
    // Notes who is sent a notice, so the test can check both the receiver and the number of
    // notices.
    world.sendNotice = [&](int64_t player, const engine::Json&) {
        heard.push_back(devserver::AccountId(player));
    };
    // Set before the guests below log in, because it gives each new player the hero that
    // ArenaStart needs.
    world.onNewPlayer = [](devserver::Player& player) { player.AddCharacter("h2"); };
    Guest attacker(server->Address(), "attacker"), thief(server->Address(), "thief");
    const Guest target(server->Address(), "target");

    ASSERT_EQ(attacker.Act("ArenaStart", {{"targetjid", target.id}, {"attackChars", "h2"}}), 0);
    const engine::JsonObject end{{"matchID", attacker.At("AMatchData/mid")}, {"status", "win"}};
    // The match belongs to the attacker. Someone else who knows its id is refused, and the target
    // hears nothing.
    EXPECT_EQ(thief.Act("ArenaEnd", end), 400);
    EXPECT_EQ(heard, std::vector<std::string>{});
    // Ending the match again is answered with 0 as well, but the target is told only once.
    for (int repeated = 0; repeated < 2; ++repeated) EXPECT_EQ(attacker.Act("ArenaEnd", end), 0);
    EXPECT_EQ(heard, std::vector{target.id});
}

}  // namespace
