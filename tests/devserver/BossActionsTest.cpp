/*
 * Two members of one guild fight the guild's boss by requests, while the test turns the world's
 * clock to reach midnight and the boss's hours of sleep. The fixture first sets the time, then
 * logs both in, then gives them level, hero and tickets and lets them join. A fight is a start,
 * which yields a match id, and an end, which hands in that id with a score. What came of it is
 * read from the answers kept in each guest or from the guild itself.
 */
#include "devserver/ServerFixture.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/world/Boards.h"

namespace {

using devserver::Day, devserver::Hour, devserver::Minute, devserver::Player;

class BossActions : public ServerFixture {
protected:
    // Members of the guild for which the boss starts by itself.
    BossActions() {
        for (Guest* each : {&fighter, &other}) {
            world.Change(each->id, [](Player& player) {
                player.profile["Level"] = 16;
                if (!player.Owns("h2")) player.AddCharacter("h2");
                player.Receive("BossTicket", 2);
            });
            EXPECT_EQ(each->Act("GuildJoin", {{"guildName", "g1"}}), 0);
        }
    }

    int64_t GoToNoon() {
        // Goes to one minute past noon of the next day: at 15:00 it adds 9 hours to midnight, then
        // 12 hours and a minute.
        world.MoveClock(Day - world.Now() % Day + Day / 2 + Minute);
        return world.Now();
    }
    int Points() {
        int points = 0;
        world.Change(fighter.id, [&](Player& player) {
            points = devserver::Guild(player.world, "g1")["GuildPoint"].Number();
        });
        return points;
    }

    int Fight(Guest& who, int score) {
        // Every fight gets a ticket of its own, and the BossTicket entry in _CurrencyBlock is
        // dropped so that nothing noted by an earlier fight holds up the next.
        world.Change(who.id, [](Player& player) {
            player.Receive("BossTicket", 1);
            devserver::ObjectAt(player.profile, "_CurrencyBlock").erase("BossTicket");
        });
        EXPECT_EQ(who.Act("GuildBossMatchStart", {{"heroes", "h2"}}), 0);
        const std::string match = devserver::Data(who.At("boss/_id")).Text();
        return who.Act("GuildBossMatchEnd", {{"matchid", match}, {"score", score}});
    }
    // Zero also means that the member is not on the list, so a test has to expect a score above it
    // to prove anything.
    static int Score(const Guest& of) {
        const engine::Json around = of.At("bosslb/singlelb");
        for (const engine::Json& record : around.as_array()) {
            if (engine::Get<std::string>(record, "member") == of.id) return engine::Get<int>(record, "score");
        }
        return 0;
    }

    // It is noon when they come: he is awake, and a log-in lasts until tomorrow's.
    const int64_t mNoon = GoToNoon();
    // Must stay below mNoon: members are initialized in the order of their declaration, and both
    // guests log in right here, before the constructor's body runs.
    Guest fighter{server->Address(), "fighter"}, other{server->Address(), "other"};
};

TEST_F(BossActions, TheGuildPaysOnceADayAndTheBestFightCounts) {
    const int points = Points();
    EXPECT_EQ(fighter.Act("GuildBossStart"), 408) << "no member may";
    EXPECT_EQ(fighter.Act("GuildBossAutoStart"), 0);
    // The second start is answered like the first but costs nothing: the guild is 100 points
    // poorer, not 200.
    EXPECT_EQ(other.Act("GuildBossAutoStart"), 0);
    EXPECT_EQ(other.At("guild/m_Data/GBoss/enable"), true);
    EXPECT_EQ(Points(), points - 100);

    EXPECT_EQ(Fight(fighter, 500), 0);
    EXPECT_EQ(fighter.Number("ListItem/pot_001_02"), 2);
    EXPECT_EQ(Fight(fighter, 300), 0);
    // The best fight stands; a sum would be 800 and the latest fight 300.
    EXPECT_EQ(Score(fighter), 500);
    // An impossible score is not refused, only cut down, so the answer is still 0.
    EXPECT_EQ(Fight(fighter, 100'000'000), 0);
    EXPECT_LT(Score(fighter), 100'000) << "more than such a team can do";
}

TEST_F(BossActions, UnknownAndOldFightsCountForNothingAndNobodyFightsASleeper) {
    EXPECT_EQ(fighter.Act("GuildBossAutoStart"), 0);
    EXPECT_EQ(fighter.Act("GuildBossMatchEnd", {{"matchid", ""}, {"score", 9}}), 4092);
    EXPECT_EQ(fighter.Act("GuildBossMatchStart", {{"heroes", "h2"}}), 0);
    const std::string match = devserver::Data(fighter.At("boss/_id")).Text();
    // It is now about 01:01 of the next day, and the fight was begun the day before.
    world.MoveClock(13 * Hour);
    EXPECT_EQ(fighter.Act("GuildBossMatchEnd", {{"matchid", match}, {"score", 9}}), 4093);
    // That makes it about 03:55, when the boss is asleep.
    world.MoveClock(2 * Hour + 54 * Minute);
    EXPECT_EQ(fighter.Act("GuildBossAutoStart"), 400);
}

TEST_F(BossActions, WhoeverIsInTheMillAtMidnightFightsOnWhenHisGuildPaysByItself) {
    const auto letPayByItself = [this](int isOn) {
        world.Change(fighter.id, [=](Player& player) {
            devserver::Guild(player.world, "g1").Settings()["_IsAutoBossStart"] = isOn;
        });
    };
    letPayByItself(0);
    EXPECT_EQ(fighter.Act("GuildBossMatchStart", {{"heroes", "h2"}}), 400);
    letPayByItself(1);
    // Nobody has sent GuildBossAutoStart here: with the setting on, the start of the match is
    // enough.
    EXPECT_EQ(Fight(fighter, 1000), 0);
    world.MoveClock(13 * Hour);
    EXPECT_EQ(Fight(fighter, 300), 0);
    // A new day has its own score, or the 1000 from before midnight would still stand as the best.
    EXPECT_EQ(Score(fighter), 300);
}

TEST_F(BossActions, BothRanksArePaidTheNextDay) {
    EXPECT_EQ(fighter.Act("GuildBossAutoStart"), 0);
    EXPECT_EQ(Fight(fighter, 1000), 0);
    world.MoveClock(13 * Hour);
    fighter.Load();
    fighter.Ask("/message", "me", {}, "zmessage");
    const std::string mail = engine::WriteJson(fighter.data);
    EXPECT_THAT(mail, testing::HasSubstr("_mail_bossWords"));
    EXPECT_THAT(mail, testing::HasSubstr("_mail_bossGuildWords"));
}

}  // namespace
