/*
 * Fights guild wars as the leader of g1, from the choice of an enemy to the remembered result. A
 * war is started by request or by Avenge, attacks are started and reported in pairs, and moving
 * the clock brings raids by the rivals and finally the end. The state is read from the last answer
 * through War, so an action that returns it must come first.
 */
#include "devserver/ServerFixture.h"
#include "devserver/game/guilds/GuildWar.h"
#include "devserver/game/world/Boards.h"

namespace {

using devserver::Data, devserver::Guild, devserver::GuildWar, devserver::Minute, devserver::Player;

// Leads the Lamplighters, who have six veterans beside him.
class GuildWars : public ServerFixture {
protected:
    static constexpr const char* Hero = "h2";

    // The order matters: the level and hero come before the request to join, and SetRole needs a
    // player who already belongs to the guild. The last Load tells the guest what was changed
    // behind its back.
    GuildWars() {
        Change([](Player& player) {
            player.profile["Level"] = 20;
            player.AddCharacter(Hero);
            player.Receive("Diamond", 500);
        });
        guest.Act("GuildJoin", {{"guildName", "g1"}});
        Change([](Player& player) {
            Guild guild(player.world, "g1");
            guild.SetRole(MemberId(player), devserver::Role::Leader);
            guild.AddPoints(3000);
        });
        guest.Load();
    }

    // Valid until it is asked again.
    Data War(const char* path) {
        mTold = guest.At(std::string("GWBattle/") + path);
        return mTold;
    }
    int Attack(int target) {
        return guest.Act("GuildWarMatchStart", {{"targetIndex", target}, {"attackChars", Hero}});
    }
    // The id comes from the last answer, so this must follow an accepted Attack.
    int Report(const char* status) {
        return guest.Act("GuildWarMatchEnd", {{"matchID", guest.At("GWMatchData/mid")}, {"status", status}});
    }

private:
    // War's result looks into this copy, which therefore has to outlive the call. Numbers wanted
    // later are taken out at once, as with stars in the first test.
    engine::Json mTold;
};

TEST_F(GuildWars, AnAttackIsPaidForAndAWinTakesTheStarsOnce) {
    EXPECT_EQ(guest.Act("GuildWarRank"), 0);
    EXPECT_EQ(guest.Act("GuildWarRegister"), 0);
    EXPECT_EQ(guest.Act("GuildWarStart", {{"targetid", "nobody"}}), 0);
    // The same request was accepted a moment ago. Now a war is on, and no second one can begin.
    EXPECT_EQ(guest.Act("GuildWarStart", {{"targetid", "nobody"}}), 400);
    EXPECT_EQ(guest.Act("GuildWarBattleInfo"), 0);
    EXPECT_EQ(War("Defend").Members().size(), 5u);
    EXPECT_EQ(War("Attack").Members().size(), 7u);
    // The shares are rounded up: 7.2, 10.8 and 14.4 stars become 8, 11 and 15.
    EXPECT_EQ(engine::Text(guest.At("GWBattle/History/Checkpoint")), "[8,11,15]")
        << "at least 40, 60 and 80% of 18 stars";

    EXPECT_EQ(Attack(0), 0);
    EXPECT_EQ(Report("win"), 0);
    const int stars = War("Attack")[guest.id]["currentStar"].Number();
    EXPECT_GT(stars, 0);
    EXPECT_EQ(War("History/LostStar").Number(), stars);
    // A beaten target is refused with 4093, one whose attack has begun but is not reported with
    // 4092.
    EXPECT_EQ(Attack(0), 4093);
    EXPECT_EQ(Attack(1), 0);
    EXPECT_EQ(Attack(1), 4092);
    EXPECT_EQ(Attack(2), 0);
    // 100 from the start and 500 from the fixture, less 20. The two refused attacks do not count,
    // so the one on target 2 is the third.
    EXPECT_EQ(guest.Number("Diamond"), 580) << "the third attack costs 20";
}

TEST_F(GuildWars, TheRivalsRaidAndTheEndIsRememberedAndPaid) {
    guest.Act("GuildWarRegister");
    guest.Act("GuildWarStart");
    Attack(0);
    Report("win");
    world.MoveClock(21 * Minute);
    guest.Act("GuildWarBattleInfo");
    EXPECT_GT(War("Log").Items().size(), 1u) << "his own fight, and those of the rivals";
    // 121 minutes since the start, after which the war is no longer found and has moved to the
    // log.
    world.MoveClock(100 * Minute);
    EXPECT_EQ(guest.Act("GuildWarBattleInfo"), 404);
    EXPECT_EQ(guest.Act("GuildWarBattleLog"), 0);
    const engine::Json log = guest.At("GWBattleLog");
    const std::vector<Data> wars = Data(log).Items();
    ASSERT_EQ(wars.size(), 2u) << "and the siege that came meanwhile";
    // Both wars involve g1. In its own it is the attacker, idA, while in the siege it is the other
    // side.
    const auto own = std::ranges::find_if(wars, [](Data war) { return war["idA"].Text() == "g1"; });
    ASSERT_NE(own, wars.end());
    EXPECT_GT((*own)["AttackInfo"][guest.id].Number(), 0);
    guest.Act("GetLeaderboard", {{"name", "g1:gwarstar"}, {"pageNo", 0}, {"pageSize", 999}});
    EXPECT_FALSE(guest.At("Leaderboard/data").as_array().empty());
}

TEST_F(GuildWars, AWarEndsAlsoWhenItsDefendersHaveGone) {
    Guest founder(server->Address(), "founder");
    world.Change(founder.id, [](Player& player) {
        player.profile["Level"] = 20;
        Guild guild = Guild::Found(player.world, {});
        guild.Admit(player, devserver::Role::Leader);
        devserver::EnterWars(guild);
    });
    Change([](Player& player) {
        Guild attackers(player.world, "g1");
        devserver::EnterWars(attackers);
        // Avenge finds a past war by attacker, defender and time, so this entry is g5_g1_1. It
        // lets g1 attack g5, the guild founded above.
        devserver::ListAt(attackers.Notes(), "pastWars")
            .push_back({{"idA", "g5"}, {"idB", "g1"}, {"time", 1}});
        GuildWar::Avenge(attackers, MemberId(player), "g5_g1_1");
    });
    // The founder was the one member of g5, so nobody defends it now. The board, the running war
    // and its end must cope with that.
    world.Change(founder.id, [](Player& player) { Guild(player.world, "g5").Remove(player); });
    EXPECT_EQ(guest.Act("GetLeaderboard", {{"name", "gw1"}, {"pageNo", 0}, {"pageSize", 9}}), 0);
    EXPECT_EQ(guest.Act("GuildWarBattleInfo"), 0);
    world.MoveClock(121 * Minute);
    EXPECT_EQ(guest.Act("GuildWarBattleInfo"), 404);
}

TEST_F(GuildWars, ALostDefenceIsAvengedOnce) {
    guest.Act("GuildWarRegister");
    Change([](Player& player) {
        Guild guild(player.world, "g1");
        devserver::ListAt(guild.Notes(), "pastWars")
            .push_back(
                {{"idA", "g2"}, {"idB", "g1"}, {"time", 1700}, {"revenge", false}, {"atkBattleScore", 10}});
    });
    // One off in the time, and so no known war.
    EXPECT_EQ(guest.Act("GuildWarRevenge", {{"logID", "g2_g1_1701"}}), 400);
    EXPECT_EQ(guest.Act("GuildWarRevenge", {{"logID", "g2_g1_1700"}}), 0);
    // Ends the revenge, so that the refusal below is not due to a war still running.
    EXPECT_EQ(guest.Act("GuildWarBattleEnd"), 0);
    EXPECT_EQ(guest.Act("GuildWarRevenge", {{"logID", "g2_g1_1700"}}), 400);
}

}  // namespace
