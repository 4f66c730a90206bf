// What a player finds after the clock of his device was put right.
#include "devserver/ServerFixture.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/modes/Castles.h"
#include "devserver/game/world/Boards.h"

namespace {

using namespace devserver;

// Starts at noon with a player who has a castle, a guild and a subscription, so that a jump of the
// clock has something to spoil. Each visit is a new log-in, and log-ins are where a change of day
// is noticed.
class Clock : public ServerFixture {
protected:
    Clock() {
        world.MoveClock(Day - world.Now() % Day + 12 * Hour);
        Change([](Player& player) {
            player.profile["Level"] = 20;
            player.profile["Subs"] = {{"monthly", {{"dayLeft", 9}}}};
        });
        TakeCastle();
        // This first visit also fills mVisit, which Letters uses without a check.
        EXPECT_EQ(VisitAfter(0).Act("GuildJoin", {{"guildName", "g1"}}), 0);
    }

    // He comes when the clock shows so much more, or less.
    Guest& VisitAfter(int64_t time) {
        world.MoveClock(time);
        // The former visit is destroyed here, so a reference from an earlier call must not be used
        // after the next one.
        mVisit = std::make_unique<Guest>(server->Address());
        return *mVisit;
    }
    void TakeCastle() {
        Change([](Player& player) {
            Castle(player.world, "22008").Crown(player, std::vector<Team>(TeamsOfSiege), player.world.Now());
        });
    }
    // Fetches the mail anew on each call and counts all letters with this title, old ones
    // included. Tests therefore compare with an earlier count or know the whole number.
    int Letters(std::string_view title) {
        mVisit->Ask("/message", "me", {}, "zmessage");
        return static_cast<int>(std::ranges::count(mVisit->data.as_array(), title, [](const auto& letter) {
            return engine::Get<std::string>(letter, "m_Title");
        }));
    }

private:
    std::unique_ptr<Guest> mVisit;
};

TEST_F(Clock, AVisitInTheWrongMonthCostsNothing) {
    Guest& wrong = VisitAfter(30 * Day);
    EXPECT_EQ(wrong.Act("GuildAttendence"), 0);
    EXPECT_EQ(wrong.Act("MineCollect", {{"MineType", 0}}), 0);
    // Spends in the wrong month what the right one must still have.
    Change([](Player& player) {
        player.Pay("PkTicket", 5);
        player.Pay("LGTicket", 1);
        player.UseTicket("CrusadeTicket");
    });

    Guest& right = VisitAfter(-30 * Day);
    EXPECT_EQ(right.Number("PkTicket"), 5);
    EXPECT_EQ(right.Number("Subs/monthly/dayLeft"), 9);
    EXPECT_TRUE(right.At("Offer/fund").is_object()) << "still on sale";
    // Attendance was already taken 30 days ahead, and that must not use up today's.
    EXPECT_EQ(right.Act("GuildAttendence"), 0);
    const int prizes = Letters("_mail_castleTitle");
    TakeCastle();

    Guest& later = VisitAfter(Hour);
    EXPECT_EQ(later.Number("LGTicket"), 1);
    EXPECT_EQ(later.Act("MineCollect", {{"MineType", 0}}), 0);
    Change([](Player& player) { player.UseTicket("CrusadeTicket"); });
    VisitAfter(Day);
    // One day of holding the castle brings one letter more, neither none nor a second for the
    // month that was undone.
    EXPECT_EQ(Letters("_mail_castleTitle"), prizes + 1);
}

TEST_F(Clock, ACastleThatWasTakenInAnotherMonthEarnsFame) {
    world.referee = [](const Bout&) { return BoutResult{false, "siege1"}; };
    VisitAfter(30 * Day);
    // He is crowned 30 days ahead, so after the step back his rule begins in the future. Fame
    // counted from that moment alone would stand still for a month.
    TakeCastle();
    VisitAfter(-30 * Day);
    const auto fameAfter = [&](int64_t time) {
        VisitAfter(time);
        int fame = 0;
        Change([&](Player& player) {
            constexpr Attack Siege[] = {{NextSiege, SettleSiege}};
            // Lets the castle catch up before the fame is read. The referee above makes each rival
            // lose, so the castle is not taken from him meanwhile.
            FightRivals(player, Siege);
            fame = player["TotalCastleScore"].Number();
        });
        return fame;
    };
    const int fame = fameAfter(5 * Hour);
    EXPECT_GT(fameAfter(2 * Hour), fame);
}

TEST_F(Clock, CastlesAreStillBesiegedOneAfterTheOther) {
    // Out and back again: the clock ends where it was, but the castles have seen a later time.
    for (const int64_t step : {30 * Day, -30 * Day}) VisitAfter(step);
    int busyAtOnce = 0;
    // Sixty looks, four minutes apart, each of which lets the castles move on before asking. A
    // single look with both of them under siege fails the test.
    for (int64_t passed = 0; passed < 4 * Hour; passed += 4 * Minute) {
        world.MoveClock(4 * Minute);
        Change([&](Player& player) {
            AdvanceCastles(player);
            const auto isBusy = [&](const char* node) {
                return Castle(player.world, node).BusyUntil(player) > 0;
            };
            busyAtOnce += isBusy("22016") && isBusy("22024");
        });
    }
    EXPECT_EQ(busyAtOnce, 0);
}

TEST_F(Clock, ADayThatHasBegunIsNotLivedTwice) {
    Change([](Player& player) {
        // A place on today's board, for which a letter is due once the day is over.
        SetScore(player.world, engine::Format("boss:single_global:{0}", player.world.Today()), player.id,
                 300);
    });
    // From noon this leads to 00:30 of the next day. The steps below go back to 23:30 and forward
    // to 00:30 again, crossing midnight both ways without a new day beginning.
    EXPECT_EQ(VisitAfter(12 * Hour + 30 * Minute).Act("GuildAttendence"), 0);
    Change([](Player& player) { player.Pay("PkTicket", 5); });
    for (const int64_t step : {-Hour, Hour}) {
        Guest& again = VisitAfter(step);
        EXPECT_EQ(again.Number("PkTicket"), 0);
        EXPECT_EQ(again.Act("GuildAttendence"), 409);
        EXPECT_EQ(Letters("_mail_bossTitle"), 2) << "for his place and the guild's";
        EXPECT_EQ(Letters("_mail_castleTitle"), 1);
    }
    // Only a day that is really new fills the tickets up again.
    EXPECT_EQ(VisitAfter(Day).Number("PkTicket"), 5);
}

TEST_F(Clock, AVisitInAnotherWeekWipesNothing) {
    constexpr int FirstMonday = 4;  // of 1970
    // Goes to the Sunday of this week. Day 0 was a Thursday, so day 4 was a Monday, and the
    // remainder is 0 on Mondays and 6 on Sundays: on a Wednesday it is 2, and 6 - 2 = 4 days are
    // added.
    VisitAfter((6 - (world.Now() / Day - FirstMonday) % 7) * Day);
    const int64_t sunday = world.Now() / Day;
    // The pack is named after the week and its key after the day, both counted from 1970, so they
    // fit this Sunday only.
    const engine::JsonObject candles{{"packID", engine::Format("candles_{0}", (sunday - FirstMonday) / 7)},
                                     {"bank_key", engine::Format("lv_0_{0}", sunday)}};
    Change([](Player& player) { player.Pay("Energy", 30); });
    int refusal = 0;
    // Into the next week, into another month and back to the first day of 1970, each time with a
    // return to the same Sunday.
    for (const int64_t step : {Day, 30 * Day, -sunday * Day}) {
        VisitAfter(step);
        Guest& back = VisitAfter(-step);
        EXPECT_EQ(back.Number("ListEvTask/0/Count"), 30) << step / Day;
        EXPECT_EQ(back.Act("EventBankCollect", candles), refusal) << step / Day;
        // The first return may collect. The later ones must be refused, or a jump would have wiped
        // the note that he did.
        refusal = 4091;  // once a day
    }
}

TEST_F(Clock, AFirstVisitIn1970CostsNothing) {
    // Whole days only, so the time of day stays the same on the first day of 1970.
    const int64_t years = world.Now() / Day * Day;
    world.MoveClock(-years);
    TakeCastle();
    const Guest early(server->Address(), "early");
    EXPECT_GT(early.Number("LGTicket"), 0);
    world.MoveClock(years);
    const Guest later(server->Address(), "early");
    EXPECT_TRUE(later.At("Offer/fund").is_object()) << "still on sale";
    const engine::Json tasks = later.At("ListTask");
    EXPECT_TRUE(std::ranges::none_of(tasks.as_array(), [](const auto& task) {
        return engine::Get<std::string>(task, "Status") == "timeout";
    }));
    // The hours paid for are capped at 30 days: 10 * (720 + 2) = 7220 at most, with two hours to
    // spare for the edges. Fifty years paid in full would come to more than four million.
    constexpr int FameAnHour = 10, MostHours = 30 * 24;
    Change([](Player& player) {
        EXPECT_LE(ScoreOf(player.world, "castle:total", player.id), FameAnHour * (MostHours + 2))
            << "not for each hour of these years";
    });
}

}  // namespace
