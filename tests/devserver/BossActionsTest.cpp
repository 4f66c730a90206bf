#include "devserver/ServerFixture.h"
#include "devserver/game/Boards.h"
#include "devserver/game/Guilds.h"

namespace {

using devserver::Day, devserver::Hour, devserver::Player;

constexpr int64_t Minute = 60 * devserver::Second;

class BossActions : public ServerFixture {
protected:
    // Members of the guild for which the boss starts by itself, early in the day.
    BossActions() {
        world.MoveClock(Day - world.Now() % Day + Minute);
        for (Guest* each : {&guest, &other}) {
            world.Change(each->id, [](Player& player) { player.profile["Level"] = 16; });
            EXPECT_EQ(each->Act("GuildJoin", {{"guildName", "g1"}}), 0);
        }
    }

    int Fight(Guest& fighter, int score) {
        world.Change(fighter.id, [](Player& player) {
            player.Receive("BossTicket", 1);
            devserver::ObjectAt(player.profile, "_CurrencyBlock").erase("BossTicket");
        });
        EXPECT_EQ(fighter.Act("GuildBossMatchStart", {{"heroes", "h2"}}), 0);
        const std::string match = devserver::Data(fighter.At("boss/_id")).Text();
        return fighter.Act("GuildBossMatchEnd", {{"matchid", match}, {"score", score}});
    }
    static int Score(const Guest& of) {
        for (const engine::Json& record : of.At("bosslb/singlelb").as_array()) {
            if (record.at("member") == of.id) return record.at("score").to_number<int>();
        }
        return 0;
    }

    Guest other{server->Address(), "other"};
};

TEST_F(BossActions, TheGuildPaysOnceADayAndTheBestFightCounts) {
    EXPECT_EQ(guest.Act("GuildBossMatchStart", {{"heroes", "h2"}}), 400);
    const int points = guest.Number("guild/m_Data/GuildPoint");
    EXPECT_EQ(guest.Act("GuildBossStart"), 408) << "no member may";
    EXPECT_EQ(guest.Act("GuildBossAutoStart"), 0);
    EXPECT_EQ(other.Act("GuildBossAutoStart"), 0);
    EXPECT_EQ(other.Number("guild/m_Data/GBoss/enable"), 1);
    EXPECT_EQ(other.Number("guild/m_Data/GuildPoint"), points - 100);

    EXPECT_EQ(Fight(guest, 500), 0);
    EXPECT_EQ(guest.Number("ListItem/pot_001_02"), 2);
    EXPECT_EQ(Fight(guest, 300), 0);
    EXPECT_EQ(Score(guest), 500);
    EXPECT_EQ(Fight(guest, 100'000'000), 0);
    EXPECT_LT(Score(guest), 100'000) << "more than such a team can do";
}

TEST_F(BossActions, UnknownAndOldFightsCountForNothingAndNobodyFightsASleeper) {
    EXPECT_EQ(guest.Act("GuildBossAutoStart"), 0);
    EXPECT_EQ(guest.Act("GuildBossMatchEnd", {{"matchid", ""}, {"score", 9}}), 4092);
    EXPECT_EQ(guest.Act("GuildBossMatchStart", {{"heroes", "h2"}}), 0);
    const std::string match = devserver::Data(guest.At("boss/_id")).Text();
    world.MoveClock(23 * Hour + 59 * Minute);
    EXPECT_EQ(guest.Act("GuildBossMatchEnd", {{"matchid", match}, {"score", 9}}), 4093);
    world.MoveClock(3 * Hour + 55 * Minute);
    EXPECT_EQ(guest.Act("GuildBossAutoStart"), 400);
}

TEST_F(BossActions, BothRanksArePaidTheNextDay) {
    EXPECT_EQ(guest.Act("GuildBossAutoStart"), 0);
    EXPECT_EQ(Fight(guest, 1000), 0);
    world.MoveClock(Day);
    Guest later(server->Address());
    later.Load();
    later.Ask("/message", "me", {}, "zmessage");
    const std::string mail = engine::WriteJson(later.data);
    EXPECT_THAT(mail, testing::HasSubstr("_mail_bossWords"));
    EXPECT_THAT(mail, testing::HasSubstr("_mail_bossGuildWords"));
}

}  // namespace
