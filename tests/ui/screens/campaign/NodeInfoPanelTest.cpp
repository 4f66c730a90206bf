// The board that shows all about a node, as the notice board leads there.
#include "data/CUserCache.Account.h"
#include "devserver/DevServer.h"
#include "devserver/game/modes/Campaign.h"
#include "devserver/game/modes/Castles.h"
#include "devserver/game/world/Rivals.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "model/profile/ZUserProfile.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "ui/framework/Screens.h"

namespace {

using testing::HasSubstr;

// Opens the board by way of an event on the notice board, so every test of this fixture starts
// with the panel on the furthest node.
class NodeInfoPanel : public testing::Test {
protected:
    NodeInfoPanel() {
        // The player is a member and thus ready before this body runs. The party is saved before
        // the panel opens, which shows it as Party 1.
        CUserCache::SetCampaignTeamParty({"h2", "h3"}, 0);
        player.Tap("EventButtons/Event").Settle().Tap("Tabs/The Lamp That Flickers").Settle();
        player.WaitFor("ImgEvent").Wait(0.5f).Picture("Lamp").Tap("Page/Go").Settle();
    }

    // 21008 is the elite battle that goes with node 20008. Its win with three stars lets the tests
    // raid it without fighting first.
    static void WinElite(devserver::Player& account) {
        devserver::NoteWin(account, account.world.Row("NodeInfo", "21008"), 3);
    }

    Player player{Profile()
                      .Level(20)
                      .Hero("h2", 20)
                      .Hero("h3", 15)
                      .Won(20008)
                      .Has("RaidTicket", 15)
                      .Has("Energy", 300)
                      .With(WinElite)};
};

TEST_F(NodeInfoPanel, LeadsAlongTheRoadAndThroughTheParties) {
    ASSERT_EQ(player.Screen(), "NodeInfoPanel");
    player.Picture("Furthest");
    const std::string furthest = player.Reads("TextTitle");
    // The panel opens on the node that is still to be won; one step to the left lies 20008, which
    // has been won.
    player.Tap("NodeInfoPanel/Left").Wait(0.2f).Picture("Won");
    EXPECT_NE(player.Reads("TextTitle"), furthest);
    // The portraits are named by level, so these are h2 with 20 and h3 with 15.
    EXPECT_TRUE(player.Sees("Character/20") && player.Sees("Character/15"));
    EXPECT_EQ(player.Reads("txtParty"), "Party 1");
    // The parties form a ring: to the left of the first comes the fifth, which nobody has filled,
    // so Go has no one to send.
    player.Tap("CharacterParty/Left").Wait(0.2f).Picture("Empty");
    EXPECT_EQ(player.Reads("txtParty"), "Party 5");
    EXPECT_EQ(player.Reads("Mode/Text"), "Hard");
    EXPECT_EQ(player.Tap("Go").Reads("Title"), "NOBODY TO SEND");
    player.Tap("All right").Tap("InfoView/Right").Picture("Enemies");
    EXPECT_EQ(player.Reads("txtInfo"), "Who waits here");
    // Moving on to another node also turns the info view back from the foes to the finds.
    player.Tap("NodeInfoPanel/Right").Wait(0.2f);
    EXPECT_EQ(player.Reads("txtInfo"), "Possible finds");
    EXPECT_EQ(player.Tap("Elite 1").Reads("Title"), "ELITE 1 IS CLOSED");
    EXPECT_THAT(player.Reads("Content"), HasSubstr("level 11, and 3★"));
    player.Tap("Confirm").Tap("HUDBack").Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel");
}

TEST_F(NodeInfoPanel, RaidsAnEliteAndBuysNewTries) {
    player.Tap("NodeInfoPanel/Left").Tap("Elite 1").Wait(0.2f).Picture("Elite");
    EXPECT_EQ(player.Reads("TurnPlayed"), "Tries today (3/3)");
    player.Tap("Raid 3").Settle().Picture("Raid").Tap("Exit").Settle();
    // 15 - 3 = 12 tickets. The same twelve are taken away on the server further down, so the
    // client offers a raid that the server refuses.
    EXPECT_EQ(player.Reads("TicketAmount"), "12");
    EXPECT_THAT(player.Tap("New tries").Reads("Content"), HasSubstr("Bought today: 0/1"));
    player.Picture("Reset").Tap("Yes").Settle();
    EXPECT_EQ(player.Reads("TurnPlayed"), "Tries today (3/3)");

    // The last raid's finds are not shown again.
    OnServer(player, [](devserver::Player& account) { account.Pay("RaidTicket", 12); });
    ExpectError("You cannot pay for that.");
    player.Tap("Raid 3").Settle();
    // Just the error lies over the panel; a summary of finds here would belong to the earlier
    // raid.
    EXPECT_EQ(player.Screen(), "NodeInfoPanel+Dialog1ButtonPopup");
}

TEST_F(NodeInfoPanel, WhoHasTooFewTicketsIsSoldMore) {
    player.Tap("NodeInfoPanel/Left").Tap("Raid 10").Settle().Tap("Exit").Settle();
    // 15 - 10 = 5, too few for another ten, so the next tap offers tickets instead of raiding.
    EXPECT_EQ(player.Reads("TicketAmount"), "5");
    player.Tap("Raid 10").Picture("TooFew").Tap("Confirm").Settle();
    EXPECT_THAT(player.Reads("Board"), testing::StartsWith("Buy raid tickets"));
    player.Tap("Buy").Settle().Tap("Board/Exit").Settle();
    EXPECT_EQ(player.Reads("TicketAmount"), engine::ToText(Me().RaidTicket()));
    EXPECT_GT(Me().RaidTicket(), 5);
}

TEST_F(NodeInfoPanel, ShowsTheLordAndFights) {
    OnServer(player, [](devserver::Player& account) {
        devserver::Castle(account.world, "22008")
            .Crown(devserver::RivalOfLevel(account.world, 12), {}, account.world.Now());
    });
    // The step to the left is needed here as well, because the castle crowned above belongs to the
    // node already won.
    player.Tap("NodeInfoPanel/Left").Tap("Castle Lord").Settle().Wait(0.2f).Picture("Castle");
    EXPECT_EQ(player.Reads("Value"), "10");
    EXPECT_EQ(player.Reads("CastleLordGroup/Time/Text"), "1 second");
    // A lord of one second shows his first team and still hides the second.
    EXPECT_NE(player.Reads("Title1/Text"), "???");
    EXPECT_EQ(player.Reads("Title2/Text"), "???");
    player.Tap("Besiege").Settle();
    EXPECT_EQ(player.Screen(), "CastleAttackTeamSelection2DPanel");
    ShowPanel("NodeInfoPanel");
    player.Settle().Tap("Go").WaitUntil(CMatchManager::IsPlaying, 60);
    player.Tap("Pause").Tap("Quit").Settle();
    // After a battle that was given up, the panel must find its party again when it is built anew.
    ShowPanel("NodeInfoPanel");
    EXPECT_TRUE(player.Settle().Sees("Character/20"));
}

}  // namespace
