/*
 * Tests the lottery and the claims for tasks, calendar, offers, subscriptions and friends' codes.
 * Most claims depend on the day, so the tests move the clock and act through new log-ins of the
 * same player. Balances are compared with the 100 diamonds and 10,000 gold of a new player, which
 * shows that a refusal neither pays nor costs anything.
 */
#include "devserver/ServerFixture.h"
#include "support/Profile.h"

namespace {

using devserver::Data;
using devserver::Day;
using devserver::Hour;
using devserver::Player;

class ServerLottery : public ServerFixture {
protected:
    // "h18@1"
    std::string Draw(int shopID) {
        EXPECT_EQ(guest.Act("Lottery", {{"shopID", shopID}}), 0);
        const engine::Json prizes = guest.At("ListRewardInfo");
        // The last prize of the list counts. An answer without a list gives an empty text, which
        // matches no expected prize.
        return prizes.is_array() ? Data(prizes.as_array().back())["GraduatedItem"].Text() : "";
    }
};

TEST_F(ServerLottery, TheFirstTwoDrawsCompleteTheFirstTeam) {
    // The hero picked at the start, then the two draws expected. The draws go through h2, h18 and
    // h3 in this order and leave out the one already owned: whoever picked h3 gets h2 and then
    // h18.
    const std::array<std::string, 3> teams[] = {
        {"h2", "h18", "h3"}, {"h3", "h2", "h18"}, {"h18", "h2", "h3"}};
    for (const auto& [picked, first, second] : teams) {
        // Makes the player new again for each row. Without erasing the notes, the draws of the row
        // before would count as the first two.
        Change([&](Player& player) {
            player.profile["ListHero"] = engine::JsonArray();
            player.Notes().erase("draws");
            player.AddCharacter(picked);
            player.Receive("Diamond", 60);
        });
        EXPECT_EQ(Draw(101), first + "@1");
        EXPECT_EQ(Draw(102), second + "@1");
    }
}

TEST_F(ServerLottery, RefusesWhatThePlayerCannotHave) {
    Change([](Player& player) { player.Receive("Diamond", 100); });
    // Paid with a ticket, so the player still has all 200 diamonds at the end, and the same shop
    // is refused right after.
    Draw(122);
    // The used ticket, too few diamonds, too low a VIP level, no lottery, no row.
    for (const int shopID : {122, 112, 103, 1001, 7})
        EXPECT_EQ(guest.Act("Lottery", {{"shopID", shopID}}), 400);
    guest.Load();
    EXPECT_EQ(guest.Number("Diamond"), 200);
    EXPECT_EQ(guest.Number("Gold"), 10'000);
}

TEST_F(ServerLottery, PaysAWatchedVideo) {
    EXPECT_EQ(guest.Act("Lottery", {{"shopID", 1801}}), 400) << "there are none without play money";
    world.isPlayMoney = true;
    EXPECT_EQ(guest.Act("Lottery", {{"shopID", 1801}}), 0);
    EXPECT_EQ(guest.Act("Lottery", {{"shopID", 1801}}), 400) << "it takes a rest";
    guest.Load();
    // One video was accepted and brought five diamonds. The attempts before and after it added
    // nothing.
    EXPECT_EQ(guest.Number("Diamond"), 105);
    EXPECT_EQ(guest.Number("VideoAdsTicket"), 4);
}

TEST_F(ServerLottery, EveryPrizeExistsAndTheOddsAddUp) {
    Change([&](Player&) {
        for (const auto& [name, pack] : world.Setting("Lottery")["Packs"].Members()) {
            for (const Data odds : {pack["Odds"], pack["LastOfTen"]}) {
                int weights = 0;
                for (const Data line : odds.Items()) {
                    weights += line["Weight"].Number();
                    for (const std::string& id : line["OneOf"].Pieces())
                        EXPECT_TRUE(world.Find("ItemInfo", "_ID", id) ||
                                    world.Find("CharacterInfo", "_ID", id))
                            << id;
                }
                // The weights are percentages. A pack may lack one of the two tables, and then the
                // sum stays 0.
                EXPECT_EQ(weights, odds ? 100 : 0) << name;
            }
        }
    });
}

class ServerClaims : public ServerFixture {
protected:
    int Claim(const std::string& taskID) { return guest.Act("TaskComplete", {{"taskID", taskID}}); }
    // To that hour of the next day, on which the player comes.
    void ComeBackAt(int hour) {
        // First to the next midnight, then on to the hour: from 10:00 with hour 6 it is 14 + 6
        // hours. The log-in afterwards makes the player present on that day.
        world.MoveClock(Day - world.Now() % Day + hour * Hour);
        Guest(server->Address()).Load();
    }
    // With a log-in of its own, as tokens last only a day.
    int ActAnew(const std::string& action, const engine::JsonObject& arguments) {
        return Guest(server->Address()).Act(action, arguments);
    }
};

TEST_F(ServerClaims, ATaskPaysOnceAndOnlyWhenItIsDone) {
    EXPECT_EQ(Claim("d2"), 400);
    guest.Act("Lottery", {{"shopID", 121}});
    // The draw above has done the task. It cost no diamonds, so the ten now paid make 110, and the
    // refusals around it leave that alone.
    EXPECT_EQ(Claim("d2"), 0);
    EXPECT_EQ(guest.Number("Diamond"), 110);
    EXPECT_EQ(Claim("d2"), 400);
    EXPECT_EQ(Claim("nothing"), 400);
}

TEST_F(ServerClaims, WhatHelpsAHeroCountsForTheTaskThatAsksForIt) {
    Change([](Player& player) {
        Profile().Level(13).Hero("h2", 13).Item("sou_h2", 99).ApplyTo(player);
        // The first item that h2 needs for the first grade, which is the one that itemIndex 1 puts
        // on below.
        player.AddItem(player.world.Row("CharacterInfo", "h2")["ListGradeItem1"].Pieces().front());
    });
    const std::tuple<const char*, const char*, engine::JsonObject> deeds[] = {
        {"a401", "HeroEquipItem", {{"heroID", "h2"}, {"itemIndex", 1}}},
        {"d6", "HeroSkillUp", {{"heroID", "h2"}, {"skillIndex", 0}, {"newLevel", 2}}},
        {"a301", "HeroEvolutionStar", {{"heroID", "h2"}, {"useAlmi", "0"}}},
    };
    for (const auto& [task, action, arguments] : deeds) {
        Change([&](Player& player) {
            // The list is replaced by a single fresh task, so a count of 1 can come from nothing
            // but the action that follows. The parentheses matter: they ask for one element of
            // this value.
            player.profile["ListTask"] =
                engine::JsonArray(1, engine::JsonObject{{"_ID", task}, {"Status", "doing"}, {"Count", 0}});
        });
        EXPECT_EQ(guest.Act(action, arguments), 0) << action;
        Change([&](Player& player) {
            EXPECT_EQ(player["ListTask"].Items().front()["Count"].Number(), 1) << action;
        });
    }
}

TEST_F(ServerClaims, AMealIsServedOnlyInItsHours) {
    // At six in the morning d3 is being served and d4 is not.
    ComeBackAt(6);
    EXPECT_EQ(ActAnew("TaskComplete", {{"taskID", "d4"}}), 400);
    EXPECT_EQ(ActAnew("TaskComplete", {{"taskID", "d3"}}), 0);
}

TEST_F(ServerClaims, TheCalendarPaysVipsMoreAndBeginsAnew) {
    Change([](Player& player) { player.profile["VIP"] = {{"_VIP", 3}, {"Exp", 0}}; });
    guest.Load();
    for (int day = 1; day <= 8; ++day) {
        // Seven days make a round: day 7 gives s7, and day 8 gives (8 - 1) % 7 + 1 = 1, so s1 must
        // be claimable again.
        const std::string task = engine::Format("s{0}", (day - 1) % 7 + 1);
        EXPECT_EQ(ActAnew("EventInvidualTaskComplete", {{"taskID", task}}), 0) << day;
        ComeBackAt(1);
    }
    Change([](Player& player) { EXPECT_EQ(player.Balance("Diamond"), 100 + 2 * 20 + 100); });
}

TEST_F(ServerClaims, OffersAndWelcomesRunOut) {
    // Enough level and diamonds are given, so that the two refusals after eight days come from the
    // time that has passed.
    Change([](Player& player) {
        player.profile["Level"] = 10;
        player.Receive("Diamond", 1000);
    });
    EXPECT_EQ(Claim("i1"), 400);
    world.MoveClock(8 * Day);
    EXPECT_EQ(ActAnew("BuyOffer", {{"offerID", "fund"}}), 400);
    EXPECT_EQ(ActAnew("EventInvidualTaskComplete", {{"taskID", "r1"}}), 400);
}

TEST_F(ServerClaims, ASubscriptionPaysOnceADayUntilItEnds) {
    Change([](Player& player) { player.profile["Subs"] = {{"monthly", {{"dayLeft", 2}}}}; });
    guest.Load();
    // Two days are left, so two claims are paid and the third day is refused. A second claim on
    // the same day is refused each time.
    for (const int answer : {0, 0, 400}) {
        EXPECT_EQ(ActAnew("ClaimSubscription", {{"subsID", "monthly"}}), answer);
        EXPECT_EQ(ActAnew("ClaimSubscription", {{"subsID", "monthly"}}), 400);
        ComeBackAt(1);
    }
}

TEST_F(ServerClaims, AFriendsCodeCountsOnceForBoth) {
    Guest other(server->Address(), "friend");
    // Both log in first, as the codes are read from what the log-in brought.
    guest.Load();
    other.Load();
    const engine::Json own = other.At("_refCode"), code = guest.At("_refCode");
    EXPECT_EQ(other.Act("RefCode", {{"refCode", own}}), 409);
    EXPECT_EQ(other.Act("RefCode", {{"refCode", ""}}), 409);
    EXPECT_EQ(other.Act("RefCode", {{"refCode", code}}), 0);
    EXPECT_EQ(other.Act("RefCode", {{"refCode", code}}), 400);
    // The code was entered by the other player, yet the task of its owner is done as well. The
    // repeated attempt is not counted.
    EXPECT_EQ(Claim("f2"), 0);
    EXPECT_EQ(guest.Number("_refCodeCount"), 1);
}

}  // namespace
