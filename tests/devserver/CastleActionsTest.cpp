/*
 * Sieges of castles are tested from both ends: the player who attacks by request, and the rivals
 * who attack him once he is lord. Requests go through CastleStart and CastleEnd, and the second
 * needs the match id that the first left in the guest. Rivals come when FightRivals is run inside
 * Change; world.referee then decides their bout, so a test can choose the winner or do something
 * in the middle of the fight. As sieges and fame depend on time passed, the tests move the clock
 * first and then let the world catch up.
 */
#include "devserver/ServerFixture.h"
#include "devserver/game/modes/Campaign.h"
#include "devserver/game/modes/Castles.h"
#include "devserver/game/world/Dates.h"

using namespace devserver;

namespace {

constexpr char Fort[] = "22016";
constexpr char Teams[] = R"([["h3"],["h18"],["h5"]])";
// Given to FightRivals in place of its usual attacks, so that sieges alone are fought here.
constexpr Attack Siege[] = {{NextSiege, SettleSiege}};

class CastleActions : public ServerFixture {
protected:
    CastleActions() {
        Change([](Player& player) {
            for (const char* id : {"h3", "h18", "h5", "h7"}) player.AddCharacter(id);
            player.profile["Level"] = 12;
            player.Receive("CastleTicket", 3);
        });
    }

    int Start(const char* teams = Teams) {
        return guest.Act("CastleStart", {{"nodeID", 22016}, {"attackChars", teams}});
    }
    // Call it only after a Start that was answered with 0, because the id is taken from that
    // answer.
    int End(const char* status) {
        return guest.Act("CastleEnd", {{"mid", guest.At("CastleMatchData/mid")}, {"status", status}});
    }
    // One star at the fort's node is what CastleStart asks for; without it the answer is 400.
    void WinAtTheFort() {
        Change([](Player& player) { NoteWin(player, player.world.Row("NodeInfo", Fort), 1); });
    }
};

TEST_F(CastleActions, ASiegeNeedsAStarThreeTeamsAndATicket) {
    EXPECT_EQ(Start(), 400);
    WinAtTheFort();
    EXPECT_EQ(Start(R"([["h3"],["h18"]])"), 4091);
    // Three teams, but h3 is in two of them, which is refused just like a missing team.
    EXPECT_EQ(Start(R"([["h3"],["h18"],["h3"]])"), 4091);
    EXPECT_EQ(Start(), 0);
    EXPECT_EQ(guest.Number("CastleMatchData/buffID"), 400002);
    EXPECT_EQ(End("lose"), 0);
    // Three tickets were handed out by the fixture, so it is the wait that stops him and not an
    // empty purse.
    EXPECT_EQ(Start(), 4095) << "the ticket rests";
}

TEST_F(CastleActions, TheWinnersStayAndEarnFameByTheHour) {
    WinAtTheFort();
    Start();
    EXPECT_EQ(End("win"), 0);
    // The first hour is paid at once. After 61 minutes one more hour is full, which makes 20 + 20
    // = 40 below.
    EXPECT_EQ(guest.Number("TotalCastleScore"), 20);
    // The path counts from zero: the third team, its first hero.
    EXPECT_EQ(guest.At("Castle/22016/Defends/2/0"), "h5");
    guest.Act("CastleHistory", {{"nodeID", 22016}});
    EXPECT_NE(guest.At("CastleHistory/22016/1/mejid"), "") << "whom they have beaten";
    world.MoveClock(61 * Minute);
    EXPECT_EQ(guest.Act("CastleGetDefend", {{"nodeID", 22016}}), 0);
    EXPECT_EQ(guest.Number("TotalCastleScore"), 40);
    EXPECT_EQ(guest.Act("CastleSetDefend", {{"nodeID", 22016}, {"defends", R"([["h3"],["h18"],["h7"]])"}}),
              0);
    // He does not hold 22024, so there is nothing to defend.
    EXPECT_EQ(guest.Act("CastleSetDefend", {{"nodeID", 22024}, {"defends", Teams}}), 4090);
    Change([](Player& player) { ClaimCastle(player, "22008"); });
    // The change above put h7 in the place of h5, so h5 is free again while h3 and h18 are still
    // at the fort.
    EXPECT_EQ(guest.Act("CastleSetDefend", {{"nodeID", 22008}, {"defends", Teams}}), 4091)
        << "two of them defend the fort";
}

TEST_F(CastleActions, AnEmptyCastleBelongsToWhoeverWinsFirst) {
    Change([](Player& player) {
        ClaimCastle(player, "22008");
        ClaimCastle(player, "20008");
        EXPECT_TRUE(Castle(player.world, "22008").IsHeldBy(player));
        // Two claims were made and one castle is listed: the claim of 20008 adds nothing. The
        // rival's claim below comes too late as well, since 22008 has its lord.
        EXPECT_EQ(player["Castle"].Members().size(), 1u);
        ClaimCastle(player.world.Meet("r20"), "22008");
        EXPECT_TRUE(Castle(player.world, "22008").IsHeldBy(player));
    });
}

TEST_F(CastleActions, NobodyBesiegesANewLordForTwoHours) {
    for (const char* node : {"22008", Fort}) {
        const auto isSiegeOwed = [&] {
            bool isOwed = false;
            Change([&](Player& player) { isOwed = Castle(player.world, node).IsSiegeOwed(); });
            return isOwed;
        };
        // The answer is dropped. It is only a look at the castle before the three days pass, so
        // that this old look cannot make a siege due under the new lord.
        isSiegeOwed();
        world.MoveClock(3 * Day);  // in which it stands empty, or nobody hears of its lord
        Change([&](Player& player) { Castle(player.world, node).Crown(player, {}, player.world.Now()); });
        // The wait runs from the crowning: nothing is owed at once or after two hours, but it is
        // after 2 hours and 5 minutes.
        EXPECT_FALSE(isSiegeOwed()) << node;
        world.MoveClock(2 * Hour);
        EXPECT_FALSE(isSiegeOwed()) << node;
        world.MoveClock(5 * Minute);
        EXPECT_TRUE(isSiegeOwed()) << node;
    }
}

TEST_F(CastleActions, AfterADayAwayALordOwesOneSiegeAndTheWeakerRivalComesFirst) {
    std::vector<int> besiegers;  // their levels
    world.referee = [&](const Bout& siege) {
        // Notes who came and lets him lose: the first field of BoutResult says whether the
        // attacker won. The lord therefore stays and can be besieged again.
        besiegers.push_back(Data(siege.attacker)["Level"].Number());
        return BoutResult{false, "siege1"};
    };
    Change([](Player& player) {
        for (const char* id : {"h3", "h18", "h5"}) player.Character(id)["Level"] = 12;
        Castle fort(player.world, Fort);
        fort.CountSiege();  // the turns of his predecessor are not his
        fort.Crown(player, {}, player.world.Now());
    });
    // A day and ten minutes would have room for a dozen sieges, yet it brings one, and the next 2
    // hours and 10 minutes bring one more. Asking three times each time shows that further
    // requests add none.
    for (const int64_t away : {Day, 2 * Hour}) {
        world.MoveClock(away + 10 * Minute);
        for (int request = 1; request <= 3; ++request)
            Change([](Player& player) { FightRivals(player, Siege); });
    }
    ASSERT_EQ(besiegers.size(), 2);
    EXPECT_LT(besiegers[0], besiegers[1]);
}

TEST_F(CastleActions, ARivalsSiegeKeepsOthersWaitingAndMayCostTheCastle) {
    WinAtTheFort();
    Start();
    End("win");
    world.referee = [](const Bout&) { return BoutResult{true, "siege1"}; };
    const auto isHeldAfter = [&](int64_t time) {
        bool isHeld = false;
        world.MoveClock(time);
        Change([&](Player& player) {
            FightRivals(player, Siege);
            isHeld = Castle(player.world, Fort).IsHeldBy(player);
        });
        return isHeld;
    };
    // 100 minutes are within the two hours of peace; with the 70 that follow it is 170, and the
    // siege is lost.
    EXPECT_TRUE(isHeldAfter(100 * Minute));
    // Minute 169 of his rule. The siege fell due much earlier, but its record has to carry the
    // time at which it was fought.
    const std::string lastLook = DateText(world.Now() + 69 * Minute);
    EXPECT_FALSE(isHeldAfter(70 * Minute));
    EXPECT_EQ(guest.Act("CastleHistoryIndividual"), 0);
    EXPECT_EQ(guest.At("CastleHistoryIndividual/0/status"), "lose");
    EXPECT_EQ(guest.Number("CastleHistoryIndividual/0/nodeID"), 22016);
    EXPECT_GE(engine::Text(guest.At("CastleHistoryIndividual/0/time")), lastLook);
}

TEST_F(CastleActions, ARivalMakesRoomForAPlayerWhoComesWhileTheyFight) {
    const Guest other(server->Address(), "other");
    world.referee = [&](const Bout&) {
        // Runs while the rival's bout is being decided, so another player is at the gates before
        // the result is settled. The rival's victory is then dropped, and the lord keeps his
        // castle.
        world.Change(other.id, [](Player& besieger) { Castle(besieger.world, Fort).Besiege(besieger); });
        return BoutResult{true, "siege1"};
    };
    Change([](Player& player) { Castle(player.world, Fort).Crown(player, {}, player.world.Now()); });
    world.MoveClock(3 * Hour);
    Change([](Player& player) {
        FightRivals(player, Siege);
        EXPECT_TRUE(Castle(player.world, Fort).IsHeldBy(player));
    });
}

TEST_F(CastleActions, YesterdaysFameIsPaidByMail) {
    Change([](Player& player) { ClaimCastle(player, "22008"); });
    world.MoveClock(Day);
    Change([](Player& player) {
        const auto letters = [&] {
            Query count(player.world.database, "select count(*) from mail where player = ?", {player.id});
            count.Next();
            return count.Integer(0);
        };
        // Counted before AdvanceCastles runs, so the letter has to come from its first call; the
        // second call must not send it again.
        const int64_t before = letters();
        for (int time = 1; time <= 2; ++time) {
            AdvanceCastles(player);
            EXPECT_EQ(letters(), before + 1);
        }
    });
}

}  // namespace
