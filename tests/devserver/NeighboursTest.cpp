/*
 * Tests how players affect each other through the world: shared turns, notices, refusals, threads
 * and damaged profiles. Work is done inside a Turn, in which Meet hands out players and Notify
 * queues news; Commit makes both take effect, and a turn that ends without it leaves no trace. The
 * fixture records in heard who is sent a notice, and the guests then ask the server for what was
 * really stored.
 */
#include "devserver/ServerFixture.h"
#include "devserver/game/world/Boards.h"
#include "devserver/game/world/Turn.h"

#include <sqlite3.h>

#include <future>

namespace {

using devserver::Player, devserver::Refusal, devserver::Turn;
using engine::JsonArray, engine::JsonObject;

class Neighbours : public ServerFixture {
protected:
    Neighbours() {
        // Records the receiver as an account id, which can be compared with a Guest's id.
        world.sendNotice = [this](int64_t player, const engine::Json&) {
            heard.push_back(devserver::AccountId(player));
        };
    }

    // Leaves a profile that is not valid JSON, written past the Player class, which could not
    // produce it.
    void Damage(const Guest& victim) {
        Turn turn(world);
        devserver::Run(world.database, "update player set profile = '{' where id = ?",
                       {devserver::PlayerNumber(victim.id)});
        turn.Commit();
    }

    Guest other{server->Address(), "other"};
    std::vector<std::string> heard;
};

TEST_F(Neighbours, AreTheSameWhoeverMeetsThemAndHearTheNews) {
    {
        Turn turn(world);
        // Each Meet in a turn must give the same player: 10,000 + 5 + 7 is 10,012, and a separate
        // copy would lose one of the sums.
        world.Meet(other.id).Receive("Gold", 5);
        world.Meet(other.id).Receive("Gold", 7);
        world.Meet(other.id).Grant({.accountExp = 7});
        world.Notify(world.Meet(other.id).id, "newMessage");
        EXPECT_TRUE(heard.empty());
        turn.Commit();
    }
    EXPECT_EQ(heard, std::vector{other.id});
    other.Act("DeviceResume");
    EXPECT_EQ(other.Number("Gold"), 10'012);
    EXPECT_EQ(other.At("_AccLevelUp"), JsonArray{1});
    // The level-up is told in one answer and not repeated in the next.
    other.Act("DeviceResume");
    EXPECT_EQ(other.At("_AccLevelUp"), nullptr);
}

TEST_F(Neighbours, HearWhatTheirGuildIsTold) {
    Change([&](Player& player) {
        // The guest himself is not given this guild, so the other is the one who hears.
        world.Meet(other.id).Notes()["guild"] = "g1";
        player.world.NotifyGuild("g1", "ghistory");
    });
    EXPECT_EQ(heard, std::vector{other.id});
}

TEST_F(Neighbours, NoticeNothingOfWhatWasRefused) {
    const auto rob = [&](int gold) {
        // The payment comes last on purpose, so that a refusal finds the guest's gold and the
        // notice already changed and has to undo both.
        world.Meet(guest.id).Receive("Gold", gold);
        world.Notify(world.Meet(other.id).id, "rob_end");
        world.Meet(other.id).Pay("Gold", gold);
    };
    {
        Turn turn(world);
        world.Try([&] { rob(100); });
        // After the first robbery the other has 9,900, one less than is asked here. Try takes back
        // this attempt alone and passes the Refusal on, while the first 100 stay in the turn.
        EXPECT_THROW(world.Try([&] { rob(9'901); }), Refusal);
        turn.Commit();
    }
    {
        // Ends without Commit, so neither its gold nor its notice may show below.
        const Turn abandoned(world);
        rob(100);
    }
    EXPECT_EQ(heard, std::vector{other.id});
    guest.Load();
    other.Load();
    EXPECT_EQ(guest.Number("Gold"), 10'100);
    EXPECT_EQ(other.Number("Gold"), 9'900);
}

TEST_F(Neighbours, LoseAndDoubleNothingWhenTheyActOnEachOtherAtOnce) {
    constexpr int Gifts = 50;
    const auto give = [&](const std::string& from, const std::string& to) {
        // The names are copied, since the thread goes on after give has returned.
        return std::async(std::launch::async, [&, from, to] {
            for (int gift = 0; gift < Gifts; ++gift) {
                Turn turn(world);
                // Whoever receives is met after the pause, when the other thread may have changed
                // his gold. Each side gives 50 times 10, so both must end with the 10,000 they
                // began with.
                world.Meet(from).Pay("Gold", 10);
                // The other may act while this one waits for something slow.
                if (gift % 10 == 0) world.StepAside([] { std::this_thread::yield(); });
                world.Meet(to).Receive("Gold", 10);
                turn.Commit();
            }
        });
    };
    auto there = give(guest.id, other.id), back = give(other.id, guest.id);
    // Waits for the thread and rethrows what it may have thrown.
    there.get();
    back.get();
    guest.Load();
    other.Load();
    EXPECT_EQ(guest.Number("Gold"), 10'000);
    EXPECT_EQ(other.Number("Gold"), 10'000);
}

TEST_F(Neighbours, AreNotHarmedByADamagedProfile) {
    Change([](Player& player) { player.AddCharacter("h2"); });
    Damage(other);
    EXPECT_EQ(guest.Act("SetName", {{"name", "Annabel"}}), 0);
    EXPECT_EQ(guest.Act("GetLeaderboard", {{"name", "hpow"}, {"pageNo", 0}, {"pageSize", 100}}), 0);
    EXPECT_EQ(other.Load(), 500);
    EXPECT_EQ(guest.Act("ArenaStart", {{"targetjid", other.id}, {"attackChars", "h2"}}), 500);
}

// Whoever had won a node that is no longer in the game has his day too.
TEST_F(Neighbours, HaveTheirDayWhateverHasBecomeOfOneOfThem) {
    Guest traveller(server->Address(), "traveller");
    for (Guest* each : {&guest, &other, &traveller}) {
        world.Change(each->id, [&](Player& player) {
            player.profile["Level"] = 20;
            devserver::ObjectAt(player.profile, "Campaign")["ListNode"] = {{"20001", 0}, {"29999", 3}};
            devserver::SetScore(world, "boss:single_global:" + std::to_string(world.Today()), player.id, 300);
        });
        EXPECT_EQ(each->Act("GuildJoin", {{"guildName", "g1"}}), 0);
        EXPECT_EQ(each->Act("GuildAttendence"), 0);
    }
    // The damaged account was set up between the other two, so a new day that stopped at him would
    // show in one of them.
    Damage(other);
    world.MoveClock(devserver::Day);
    for (const char* name : {"guest", "traveller"}) {
        Guest today(server->Address(), name);
        EXPECT_EQ(today.Act("GuildAttendence"), 0) << name;
        today.Ask("/message", "me", {}, "zmessage");
        EXPECT_THAT(engine::WriteJson(today.data), testing::HasSubstr("_mail_bossTitle")) << name;
    }
}

}  // namespace
