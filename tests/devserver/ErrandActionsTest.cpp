// The errands of the crusade, and the mine, on the server.
#include "devserver/ServerFixture.h"
#include "devserver/game/modes/Campaign.h"
#include "devserver/game/world/Dates.h"
#include "support/Profile.h"

using namespace devserver;

namespace {

// Sent as the pack of CrusadeStart, so these must match the numbers by which the server knows the
// errands.
constexpr int TollRoad = 1, HerbHunt = 2, ThawFestival = 3;

// Gives every test a traveller of level 15 with nine tickets, on a Friday at eleven. The hour
// matters: HerbHunt is open then and ThawFestival is not yet.
class ErrandActions : public ServerFixture {
protected:
    ErrandActions() {
        Have([](Player& player) {
            Profile().Level(15).Hero("h3", 15).Has("CrusadeTicket", 9).ApplyTo(player);
        });
    }

    void Have(const Profile::Change& change) { world.Change(traveller.id, change); }
    // Whoever has rested can set out again.
    int Start(int errand, int level = 15, const char* team = "h2_h3") {
        return traveller.Act("CrusadeStart", {{"pack", errand}, {"level", level}, {"attackChars", team}});
    }
    // Reports on the match that the last SetOut stored. The id is kept afterwards, so a second
    // call reports the same match again.
    int End(const char* status) {
        return traveller.Act("CrusadeEnd", {{"matchID", mMatch}, {"status", status}, {"replayID", ""}});
    }
    void SetOut(int errand) {
        EXPECT_EQ(Start(errand), 0);
        mMatch = traveller.At("CrusadeV2Match/mid");
    }
    // Reads the stored player rather than the last answer, so it also sees what Have changed and
    // what an action did not mention.
    int Balance(const char* currency) {
        int balance = 0;
        Have([&](Player& player) { balance = player.Balance(currency); });
        return balance;
    }

    // The festival opens an hour later.
    const bool mIsFridayAtEleven = [this] {
        // Unix time began on a Thursday, so three more days make the remainder count from Monday,
        // and Friday at eleven is 4 days and 11 hours. Adding Week keeps the step from being
        // negative: on a Saturday at midnight it is 4d 11h - 5d + 7d = 6d 11h, forward to the next
        // Friday.
        constexpr int64_t Week = 7 * Day, UntilMonday = 3 * Day, Eleven = 4 * Day + 11 * Hour;
        world.MoveClock((Eleven - (world.Now() + UntilMonday) % Week + Week) % Week);
        return true;
    }();
    // Members are initialised in the order of their declaration, so the clock has already jumped
    // when this guest is made. Placed above it, the guest would begin up to a week too early.
    Guest traveller{server->Address(), "traveller"};
    engine::Json mMatch;
};

TEST_F(ErrandActions, TheCampKeepsItsHoursAndWhatBeganInTimeCounts) {
    EXPECT_EQ(Start(ThawFestival), 4090);
    SetOut(HerbHunt);
    world.MoveClock(55 * Minute);
    // It is 11:55, and HerbHunt no longer lets anybody set out. The match begun at 11:00 can still
    // be won below.
    EXPECT_EQ(Start(HerbHunt), 4090);
    const int coins = Balance("MGold"), points = Balance("TrainingPoint");
    // The same win is reported twice. Both reports are accepted, but the balances stay at one
    // payment.
    for (int time = 1; time <= 2; ++time) {
        EXPECT_EQ(End("win"), 0);
        EXPECT_EQ(Balance("MGold"), coins + 30) << "paid once";
        EXPECT_EQ(Balance("TrainingPoint"), points + 10);
    }
    // Twelve o'clock, when the festival opens.
    world.MoveClock(5 * Minute);
    SetOut(ThawFestival);
    EXPECT_EQ(End("lose"), 0);
    EXPECT_EQ(Balance("MGold"), coins + 30);
}

TEST_F(ErrandActions, NobodySetsOutWhoMayNotOrCannotPay) {
    EXPECT_EQ(Start(TollRoad, 20), 400) << "a higher level";
    EXPECT_EQ(Start(TollRoad, 16), 400) << "no such errand";
    EXPECT_EQ(Start(TollRoad, 15, "h2_h4"), 400) << "somebody else's hero";
    EXPECT_EQ(Start(TollRoad, 15, ""), 400) << "nobody";
    EXPECT_EQ(Balance("CrusadeTicket"), 9);
    SetOut(TollRoad);
    // This refusal takes no ticket either: of nine, just the one for the accepted start is gone.
    EXPECT_EQ(Start(TollRoad), 400) << "the party rests";
    EXPECT_EQ(Balance("CrusadeTicket"), 8);
    // One price at a time is emptied and then refilled, so the second round lacks energy but not
    // tickets. The clock moves on first, lest the party's rest be the reason for the refusal.
    for (const char* price : {"CrusadeTicket", "Energy"}) {
        world.MoveClock(6 * Minute);
        Have([&](Player& player) { player.Pay(price, player.Balance(price)); });
        EXPECT_EQ(Start(TollRoad), 400) << price;
        Have([&](Player& player) { player.Receive(price, 60); });
    }
}

class MineActions : public ServerFixture {
protected:
    enum Mine { Gold, Potions, Gems };

    int Collect(int mine) { return guest.Act("MineCollect", {{"MineType", mine}}); }
    // Gold is set to 0 before collecting, so the result is exactly what the mine gave.
    int GoldAfter(int64_t time) {
        world.MoveClock(time);
        Change([](Player& player) { player.profile["Gold"] = 0; });
        EXPECT_EQ(Collect(Gold), 0);
        return guest.Number("Gold");
    }
};

// A run takes ten minutes and brings 40 gold. After 25 minutes two runs are paid and five minutes
// are left over, so five more complete the third. In 9h 5m there would be 54 runs, but the mine is
// full at 48, which makes 1920. The five minutes beyond are then lost: had they counted, the last
// nine would have completed a run.
TEST_F(MineActions, WhatWasBegunCountsForTheNextRunUnlessTheMineWasFull) {
    EXPECT_EQ(Collect(Gold), 0);
    EXPECT_EQ(Collect(Gold), 400) << "empty";
    EXPECT_EQ(GoldAfter(25 * Minute), 2 * 40);
    EXPECT_EQ(GoldAfter(5 * Minute), 40);
    EXPECT_EQ(GoldAfter(9 * Hour + 5 * Minute), 1920);
    world.MoveClock(9 * Minute);
    EXPECT_EQ(Collect(Gold), 400);
}

TEST_F(MineActions, ADeeperMineTakesStarsAndGold) {
    const auto dig = [this] { return guest.Act("MineUpgrade"); };
    for (const int closed : {-1, int{Potions}, int{Gems}, 3}) EXPECT_EQ(Collect(closed), 400) << closed;
    EXPECT_EQ(dig(), 400) << "no stars";
    Change([](Player& player) { Profile().Won(20024).Has("Gold", 1000).ApplyTo(player); });
    // A new mine is full and brings 1920, which with the 1000 from above leaves the player 80
    // short of the price.
    EXPECT_EQ(Collect(Gold), 0);
    EXPECT_EQ(dig(), 400) << "2920 of 3000 gold";
    Change([](Player& player) { player.Receive("Gold", 100'000); });
    for (int level = 2; level <= 3; ++level) EXPECT_EQ(dig(), 0);
    // The second dig, to level 3, has opened the gem mine, which was closed to Collect before.
    EXPECT_EQ(guest.Number("Mine/GemLevel"), 1);
}

TEST_F(MineActions, GemsWaitInTheRockWhileTheirBoxIsFull) {
    Change([](Player& player) {
        ObjectAt(player.profile, "Mine")["GemLevel"] = 1;
        for (int count = player.VipRow()["MaxGem"].Number(); count > 0; --count) player.AddGem("gem_fire", 1);
    });
    EXPECT_EQ(Collect(Gems), 400);
    // One free place is enough, and no time passes in between: the refused attempt has not used up
    // the waiting gem.
    Change([](Player& player) { ListAt(player.profile, "Gem").pop_back(); });
    EXPECT_EQ(Collect(Gems), 0);
}

}  // namespace
