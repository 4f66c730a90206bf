/*
 * Tests robberies in both directions. When the player robs, Search finds a victim, Start opens the
 * match against the one found last, and RobEnd reports the result. When he is robbed, the test
 * moves the clock and lets FightRivals settle what has come due. A fixed referee decides the
 * bouts, so the outcome depends on the rules alone.
 */
#include "devserver/ServerFixture.h"
#include "devserver/game/modes/Arena.h"
#include "devserver/game/modes/Bouts.h"
#include "devserver/game/modes/Robbery.h"
#include "devserver/game/world/Dates.h"

using namespace devserver;
using engine::JsonObject;

namespace {

constexpr Attack Robber[] = {{NextRobbery, SettleRobbery}};

class RobberyActions : public ServerFixture {
protected:
    RobberyActions() {
        Change([](Player& player) {
            player.profile["Level"] = 12;
            for (const char* id : {"h2", "h18", "p1"}) player.AddCharacter(id);
            player.profile["Gold"] = 5000;
        });
        // The attacker wins each bout without a fight. The replay's name is what RobRevenge asks
        // for later.
        world.referee = [](const Bout&) { return BoutResult{true, "night1"}; };
    }

    int Search() { return guest.Act("RobMatching"); }
    // Needs a Search before it, as the victim is read from the guest's latest data.
    int Start() {
        return guest.Act("RobStart",
                         {{"matchingUDID", guest.At("_robMatch/matchingUDID")}, {"attackChars", "h2_p1"}});
    }
    // Whether somebody has robbed the player once that much time has passed.
    bool IsRobbedAfter(int64_t time) {
        bool isRobbed = false;
        world.MoveClock(time);
        // Compares the gold before and after within one change, so a robbery that takes no gold
        // counts as none. The clock stays moved, so the times of several calls add up, and a first
        // call with 0 serves to start the wait.
        Change([&](Player& player) {
            const int gold = player.Balance("Gold");
            FightRivals(player, Robber);
            isRobbed = player.Balance("Gold") < gold;
        });
        return isRobbed;
    }
};

TEST_F(RobberyActions, EachSearchCostsMoreUntilTheRobberyBegins) {
    // From 5,000 the searches take 100, 200, 400 and 400, so the price stops rising at 400.
    for (const int gold : {4900, 4700, 4300, 3900}) {
        EXPECT_EQ(Search(), 0);
        EXPECT_EQ(guest.Number("Gold"), gold);
        const int level = guest.Number("_robMatch/info/Level");
        EXPECT_TRUE(level >= 8 && level <= 13) << level;
        // A victim of level 8 is worth 400 + 640 = 1,040 gold.
        EXPECT_EQ(guest.Number("_robMatch/reward/Gold"), 400 + 80 * level);
    }
    EXPECT_EQ(Start(), 0);
    EXPECT_EQ(guest.Number("Rob/_CostLevel"), 0);
    EXPECT_EQ(guest.At("RobMatchData/me/Rob/ListDefenseCharacterID"), "h2_p1");
    EXPECT_EQ(Search(), 0);
    // What a search has found does not last: three minutes later the robbery can no longer begin.
    world.MoveClock(3 * Minute);
    EXPECT_EQ(Start(), 404);
}

TEST_F(RobberyActions, UntilOneSucceedsTheVictimsAreFarWeaker) {
    // Enough for the 90 searches below, which cost 36,000 at most.
    Change([](Player& player) { player.profile["Gold"] = 100'000; });
    const auto levels = [this] {
        std::set<int> found;
        for (int search = 0; search < 30; ++search) {
            EXPECT_EQ(Search(), 0);
            found.insert(guest.Number("_robMatch/info/Level"));
        }
        return found;
    };
    // The status is what the robbery ends with after the searches, so the weak victims of the
    // second round show that a lost robbery changes nothing.
    for (const char* status : {"lose", "win"}) {
        EXPECT_EQ(levels(), std::set{8}) << status;
        EXPECT_EQ(Start(), 0);
        guest.Act("RobEnd", {{"matchID", guest.At("RobMatchData/mid")}, {"status", status}});
        world.MoveClock(3 * Minute);
    }
    EXPECT_GT(levels().size(), 1u);
}

TEST_F(RobberyActions, EvenTheWeakestFindSomebodyElseEachTime) {
    Change([](Player& player) { player.profile["Level"] = 1; });
    for (int search = 0; search < 3; ++search) {
        // Before the first search there is no victim yet, so the first round compares with null.
        const engine::Json last = guest.At("_robMatch/info/_id");
        EXPECT_EQ(Search(), 0);
        EXPECT_NE(guest.At("_robMatch/info/_id"), last);
    }
}

TEST_F(RobberyActions, WhatIsWonIsPaidOnce) {
    Search();
    const int stake = guest.Number("_robMatch/reward/Gold");
    Start();
    const JsonObject end{{"matchID", guest.At("RobMatchData/mid")}, {"status", "win"}, {"replayID", ""}};
    // The same report is sent twice, as after a lost answer. Both answers name the reward, but the
    // gold stays at 5,000 less 100 for the search plus the stake.
    for (int time = 1; time <= 2; ++time) {
        EXPECT_EQ(guest.Act("RobEnd", end), 0);
        EXPECT_EQ(guest.Number("RewardInfo/Gold"), stake);
        EXPECT_EQ(guest.Number("Gold"), 4900 + stake);
    }
    EXPECT_EQ(guest.Act("RobHistory"), 0);
    EXPECT_EQ(guest.Number("RobHistory/0/reward/Gold"), stake);
}

TEST_F(RobberyActions, ARobberTakesOnlyWhatIsHardlyMissed) {
    Change([](Player& player) {
        for (const auto& [item, count] :
             {std::pair("pot_001_01", 4), {"itm_11", 9}, {"itm_12", 3}, {"sou_h2", 50}})
            player.AddItem(item, count);
        player.profile["Gold"] = 900'000;
        // Starts the wait for the first robbery, as IsRobbedAfter(0) does elsewhere.
        FightRivals(player, Robber);
    });
    EXPECT_TRUE(IsRobbedAfter(6 * Minute));
    Change([](Player& player) {
        EXPECT_EQ(player.Balance("Gold"), 900'000 - 12 * 100);
        // The stacks of 4 and 9 lose one piece each, the stack of 3 none, and sou_h2 none despite
        // its 50.
        for (const auto& [item, count] :
             {std::pair("pot_001_01", 3), {"itm_11", 8}, {"itm_12", 3}, {"sou_h2", 50}})
            EXPECT_EQ(player.Quantity(item), count) << item;
    });
}

TEST_F(RobberyActions, WhoeverWasRobbedIsLeftAloneUntilHeRobsHimself) {
    EXPECT_FALSE(IsRobbedAfter(0));
    EXPECT_TRUE(IsRobbedAfter(5 * Minute));
    EXPECT_FALSE(IsRobbedAfter(100 * Minute));
    EXPECT_TRUE(IsRobbedAfter(20 * Minute));
    Search();
    Start();
    // Even a lost robbery of his own ends the respite: now 46 minutes are enough, where 100 were
    // too few before.
    guest.Act("RobEnd", {{"matchID", guest.At("RobMatchData/mid")}, {"status", "lose"}});
    EXPECT_TRUE(IsRobbedAfter(46 * Minute));
}

// Else the player, who has looked at his history since it was due, would never be told.
TEST_F(RobberyActions, OneThatIsMadeUpForHappensNow) {
    IsRobbedAfter(0);
    world.MoveClock(60 * Minute);
    const std::string lastLook = DateText(world.Now());
    // The robbery was due long before the last look, yet must be dated after it. The dates are
    // compared as texts, so their form has to sort by time.
    EXPECT_TRUE(IsRobbedAfter(Second));
    EXPECT_EQ(guest.Act("RobHistory"), 0);
    EXPECT_GE(engine::Text(guest.At("RobHistory/0/time")), lastLook);
}

// Also when time goes on between them, as it does while they are fought.
TEST_F(RobberyActions, AnAbsenceBringsTwoAttacksAtMost) {
    // Static, so that the lambda below can use it without a capture.
    static constexpr Attack Challenger[] = {{NextChallenge, SettleChallenge}};
    int bouts = 0;
    world.referee = [&](const Bout&) { return BoutResult{true, engine::ToText(++bouts)}; };
    for (const int64_t absence : {int64_t{0}, Day}) {
        world.MoveClock(absence);
        for (int request = 0; request < 5; ++request) {
            world.MoveClock(Second);
            Change([](Player& player) { FightRivals(player, Challenger); });
        }
    }
    EXPECT_EQ(bouts, 2);
}

TEST_F(RobberyActions, ALossIsPaidBackOnceWithAllThatWasTaken) {
    IsRobbedAfter(0);
    IsRobbedAfter(5 * Minute);
    const auto takeRevenge = [&] { return guest.Act("RobRevenge", {{"replayID", "night1"}}); };
    EXPECT_EQ(takeRevenge(), 0);
    EXPECT_EQ(guest.Number("Diamond"), 90);
    // The stake for the victim's level plus the 250 that was taken: 1,290 at level 8.
    EXPECT_EQ(guest.Number("_robMatch/reward/Gold"), 400 + 80 * guest.Number("_robMatch/info/Level") + 250);
    EXPECT_EQ(takeRevenge(), 400);
}

TEST_F(RobberyActions, NobodyRobsWhoCannotPay) {
    const auto spend = [this](const char* currency) {
        Change([&](Player& player) { player.Pay(currency, player.Balance(currency)); });
    };
    // The search comes first, while there is gold for it; otherwise Start would have no victim and
    // the missing ticket would not be what is tested.
    EXPECT_EQ(Search(), 0);
    spend("RobberyTicket");
    EXPECT_EQ(Start(), 4090);
    spend("Gold");
    EXPECT_EQ(Search(), 4090);
    IsRobbedAfter(0);
    // Without gold a robbery could not be seen by IsRobbedAfter.
    Change([](Player& player) { player.Receive("Gold", 5000); });
    EXPECT_TRUE(IsRobbedAfter(6 * Minute));
    spend("Diamond");
    EXPECT_EQ(guest.Act("RobRevenge", {{"replayID", "night1"}}), 4090);
}

}  // namespace
