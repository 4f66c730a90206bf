// The nights in other people's orchards, as they are played.
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "devserver/DevServer.h"
#include "devserver/game/modes/Bouts.h"
#include "devserver/game/player/Player.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/IMatchMode.h"
#include "model/profile/ZUserProfile.h"
#include "model/robbery/ZRobbery.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

using Account = devserver::Player;

// A raid that is fought out takes far longer than a change of screen, so SeeTheEnd gives the
// result popup this much time.
constexpr float LongestRaid = 110;

// Everybody has a level of his own, by which he is tapped.
const Profile Scrumper = Profile()
                             .Level(20)
                             .Hero("h2", 20)
                             .Hero("h18", 19)
                             .Hero("h3", 18)
                             .Hero("p1", 17)
                             .Has("Gold", 5000)
                             .Set("Tutorial", "410000");

// The gold lies last among the goods.
int GoldAmong(const std::string& goods) { return std::stoi(goods.substr(goods.rfind(' ') + 1)); }

// The test library builds this fixture anew for each story, so each one begins with a fresh player
// of the Scrumper profile. The steps build on one another: OpenLarder comes before Search, a team
// panel must be open for PickTeam, and a team must be picked before Begin.
class RobberyStories : public testing::Test {
protected:
    Player& OpenLarder() { return player.Tap("Robbery").WaitFor("Party").Settle(); }
    Player& Search() { return player.Tap("Rob/Button").WaitFor("PopupRobberyEnemy").Settle(); }
    // The heroes are tapped by level: 20, 19 and 18 are h2, h18 and h3 of the profile. Level 17 is
    // the pet p1, so the Pets tab is opened first. Nothing is confirmed here; the caller still has
    // to tap Selection/Go, itself or through Begin.
    Player& PickTeam() {
        for (const char* level : {"20", "19", "18"}) player.Tap(std::string("Characters/") + level);
        return player.Tap("Pets").Tap("Characters/17");
    }
    void Begin() { player.Tap("Selection/Go").WaitUntil(CMatchManager::IsPlaying, 60); }
    void SeeTheEnd() { player.WaitFor("PopupRobberyResult", LongestRaid).Settle(); }
    // Health zero takes a whole side out at once, and the match then comes to its end by its own
    // rules. It needs characters on the field, so Begin comes first.
    void SendToSleep(const std::vector<CCharacter*>& side) {
        for (CCharacter* one : side) one->SetHealth(0);
        SeeTheEnd();
    }

    // With the next request. Nobody else attacks meanwhile, and he gets away.
    void LetARobberCome() {
        // The attacks of these two are put off until a day from now, so that the six minutes
        // passed below make neither of them due.
        OnServer(player, [](Account& account) {
            engine::JsonObject& attacks = devserver::ObjectAt(account.Notes(), "attacks");
            for (const char* other : {"pk", "as2h"})
                devserver::ObjectAt(attacks, other)["due"] = account.world.Now() + devserver::Day;
        });
        // The bout is not fought: this referee ignores what it is given and returns the same
        // result each time, so the story does not hang on how strong the defenders are. It stays
        // in place until another is set.
        player.Server().GameWorld().referee = [](const devserver::Bout&) {
            return devserver::BoutResult{true, "night1"};
        };
        player.clock.Pass(6 * 60);
    }
    void OpenHistory() { player.Tap("BG_Left/History").Settle().Wait(1); }
    // A grey button is still on the screen, so Sees could not tell the two states apart.
    bool IsUsable(std::string_view button) const { return !player.Find(button)->Get<CUxButton>()->IsGray(); }

    Player player{Scrumper};
};

TEST_F(RobberyStories, MidnightBringsThePriceOfASearchDown) {
    OpenLarder();
    Search().PressBack().Settle();
    EXPECT_EQ(player.Reads("GoldBox/Gold"), "200");
    // The first search has raised the price from 100 to 200. The panel stays open while the two
    // hours pass, so the price must fall on the screen itself, without a new visit.
    player.clock.Pass(2 * 3600);
    player.Wait(3).Picture("Midnight");
    EXPECT_EQ(player.Reads("GoldBox/Gold"), "100");
}

TEST_F(RobberyStories, WhatWasAtStakeIsInTheSackAndInTheChest) {
    OpenLarder().Picture("Empty").Tap("Setup");
    PickTeam().Tap("Selection/Go").WaitFor("Party").Settle().Picture("Larder");
    EXPECT_TRUE(player.Sees("Party/20") && !player.Sees("Party/Empty"));
    EXPECT_EQ(player.Reads("GoldBox/Gold"), "100");
    Search();
    const std::string first = player.Reads("Panel/Name");
    EXPECT_EQ(player.Reads("MatchingCost"), "200");
    player.Tap("Change").WaitFor("PopupRobberyEnemy").Settle().Picture("Victim");
    EXPECT_NE(player.Reads("Panel/Name"), first);
    // Read after both searches have been paid for, so that the difference at the end is the loot
    // alone.
    const int gold = Me().Gold();
    // The text is kept as it is shown and compared with the result popup and, later, with the
    // chest in the history. All three must list the same goods in the same order.
    const std::string stake = player.Reads("PopupRobberyEnemy/Rewards");
    player.Tap("Fight").Settle();
    PickTeam().Picture("Team");
    Begin();
    player.Wait(6).Picture("Orchard");
    SendToSleep(CEntityManager::Instance()->EnemyCharacters);
    player.Picture("Won");
    EXPECT_EQ(player.Reads("PopupRobberyResult/Rewards"), stake);
    EXPECT_EQ(Me().Gold(), gold + GoldAmong(stake));
    player.Tap("Statistics").Settle().PressBack();
    player.Tap("Quit").WaitFor("Party").Settle();
    ExpectAgreement(player);
    EXPECT_TRUE(player.Sees("BlockTime"));
    // While BlockTime is shown, the button asks before it searches. Yes lifts the block, and the
    // price stands at 100 again although two searches have gone before.
    player.Tap("Rob/Button").Tap("Yes").Settle();
    EXPECT_TRUE(!player.Sees("BlockTime") && player.Reads("GoldBox/Gold") == "100");
    EXPECT_EQ(Me().Diamond(), 90);
    OpenHistory();
    player.Tap("TabAttack").Settle().Wait(1).Picture("Attacks").Tap("Scroll/Item").Settle().Picture("Chest");
    EXPECT_EQ(player.Reads("ItemList"), stake);
    // This was his own raid, so there is nobody to take revenge on.
    EXPECT_FALSE(player.Sees("RobBack"));

    player.Tap("Exit").Settle().Tap("Scroll/Replay").WaitUntil(CMatchManager::IsReplayMode);
    // Replay mode is on before its panel exists, hence this second wait. Pause is tapped on that
    // panel.
    player.WaitUntil([] { return CMatchManager::Mode()->PlayPanel() != nullptr; }).Wait(5).Picture("Replay");
    player.Tap("Pause").Tap("Quit").WaitFor("TabHistory").Settle();
    EXPECT_EQ(player.Screen(), "RobberyPanel");
}

TEST_F(RobberyStories, WhoeverDawdlesFindsTheDoorShut) {
    OpenLarder();
    Search().Tap("Fight").Settle();
    PickTeam();
    // The time runs out while the team panel is open. Begin would not do here, since it waits for
    // a match that never starts.
    player.clock.Pass(171);
    player.Tap("Selection/Go");
    EXPECT_EQ(player.Reads("Title"), "TOO LATE");
    player.Tap("Close").WaitFor("Party").Settle();
    EXPECT_EQ(player.Screen(), "RobberyPanel");
}

TEST_F(RobberyStories, WhoeverHasNoTicketBuysOneAndGoesOn) {
    // Paying out the whole balance leaves no ticket, however many the account began with. It
    // happens on the server alone, so the device has to log in again to learn of it.
    OnServer(player,
             [](Account& account) { account.Pay("RobberyTicket", account.Balance("RobberyTicket")); });
    ZServerManager::ReturnToStart();
    player.Settle().LogIn();
    OpenLarder();
    // Fight is tapped once: after the purchase the raid goes on to the team selection by itself.
    Search().Tap("Fight").Settle().Picture("Ticket").Tap("Buy").Settle().Wait(1);
    EXPECT_EQ(player.Screen(), "RobberyAttackTeamSelection2DPanel");
}

TEST_F(RobberyStories, WhoeverIsStillThereWhenTheTimeIsUpIsCaught) {
    OpenLarder();
    Search().Tap("Fight").Settle();
    PickTeam();
    Begin();
    player.WaitUntil([] { return CMatchManager::Mode()->PlayingState == VORN::EMatchPlaying::Playing; }, 30);
    CMatchManager::Quit();
    // With one point of health the enemies are weak but still standing, so it is the clock that
    // decides and not the fight.
    for (CCharacter* one : CEntityManager::Instance()->EnemyCharacters) one->SetHealth(1);
    // One long step carries the match past its limit, so the story need not sit through it.
    CVORN::Instance()->FixedUpdate(90);
    SeeTheEnd();
    player.Picture("Lost");
    EXPECT_TRUE(player.Sees("TitleLose"));
    EXPECT_FALSE(player.Sees("PopupRobberyResult/Rewards"));
    player.Tap("Quit").WaitFor("Party").Settle().Tap("HUDBack").Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel");
}

TEST_F(RobberyStories, ARobberTakesALittleAndCanBeRobbedBackOnce) {
    OnServer(player, [](Account& account) { account.AddItem("pot_001_01", 5); });
    // These wait on the device until the player leaves the screen.
    OpenHero(player).Tap("Skills").Tap("Skill_0/Enable").Tap("Skill_0/Enable");
    // The division comes first and drops the odd gold: 5000 gives 50 * 5 = 250, while 4990 gives
    // 49 * 5 = 245. It is read after the skills were tapped, so their cost does not count as loot.
    const int gold = Me().Gold(), taken = gold / 100 * 5;
    LetARobberCome();
    player.Tap("HUDBack").Settle().Tap("HUDBack").Settle();
    OpenLarder();
    OpenHistory();
    player.Picture("Robbed");
    EXPECT_EQ(player.Screen(), "RobberyPanel+RobberyStatisticsPopup");
    EXPECT_EQ(player.Reads("PopupRobberyStatistics/Items"), engine::Format("x {0} x 1", taken));
    EXPECT_EQ(Me().Gold(), gold - taken);
    ExpectAgreement(player);
    player.Tap("Confirm").Settle().Picture("Defences").Tap("BG_Left/Robbery").Settle().Picture("Protected");
    // Only the front of the time is compared, because the seconds go on running.
    EXPECT_TRUE(player.Reads("txtProtectTime/Time").starts_with("01:5"));

    OpenHistory();
    player.Tap("Scroll/Item").Settle().Picture("Gone").Tap("RobBack").WaitFor("PopupRobberyEnemy").Settle();
    player.Picture("Revenge");
    EXPECT_EQ(Me().Diamond(), 90);
    EXPECT_FALSE(IsUsable("PopupRobberyEnemy/Change"));
    // The robber's stake includes what he took: with 250 taken, at least 650 gold must be on
    // offer.
    EXPECT_GE(GoldAmong(player.Reads("PopupRobberyEnemy/Rewards")), 400 + taken);
    player.Tap("Panel/Exit");
    EXPECT_EQ(player.Reads("Title"), "LET HIM OFF?");
    // No keeps the revenge open, and Fight leads on to the team panel. Leaving from there with Yes
    // uses the revenge up, though no match was played.
    player.Tap("No").Tap("Fight").Settle().Tap("HUDBack").Tap("Yes").WaitFor("Party").Settle();

    // After a new login the refusal must rest on what the account has kept, not on what the panel
    // remembers.
    ZServerManager::ReturnToStart();
    player.Settle().LogIn();
    OpenLarder();
    OpenHistory();
    player.Tap("Scroll/Item").Settle().Tap("RobBack").WaitFor("You have had your revenge for this night.");
}

TEST_F(RobberyStories, NewsThatDidNotArriveIsFetchedAtTheNextVisit) {
    OpenLarder();
    OpenHistory();
    player.Tap("BG_Left/Robbery").Settle();
    LetARobberCome();
    // The search is the request with which the robber comes, while the history has already been
    // opened once and was empty.
    Search().Tap("Panel/Exit").Settle();
    // What is refused takes all with it that was asked for later.
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::MineUpgrade, {});
    ExpectError("You have too few stars for that.");
    OpenHistory();
    // The request for the history was lost with the refused action, so this visit shows nothing.
    // The next one must ask again instead of taking the history for up to date.
    EXPECT_FALSE(player.Sees("PopupRobberyStatistics"));
    player.Tap("BG_Left/Robbery").Settle();
    OpenHistory();
    EXPECT_TRUE(player.Sees("PopupRobberyStatistics"));
}

TEST_F(RobberyStories, AnEmptyHistoryIsAskedForAtEachVisit) {
    OpenLarder();
    OpenHistory();
    player.Tap("BG_Left/Robbery").Settle();
    LetARobberCome();
    // No other request lies between the robber and this visit, so the visit itself has to ask,
    // although the last answer was empty.
    OpenHistory();
    EXPECT_TRUE(player.Sees("PopupRobberyStatistics"));
}

// The referee has fought it as players fight.
TEST_F(RobberyStories, ANightThatNobodySawCanBeWatched) {
    LetARobberCome();
    // This has to follow LetARobberCome, which puts in a referee of its own with a fixed result.
    EmployReferee(player);
    OpenLarder();
    OpenHistory();
    // A bout that is really fought may go either way, so the popup about losses may or may not be
    // there.
    if (player.Sees("PopupRobberyStatistics")) player.Tap("Confirm").Settle();
    player.Tap("Scroll/Replay").WaitUntil(CMatchManager::IsReplayMode);
    player.WaitUntil([] { return CMatchManager::Mode()->PlayPanel() != nullptr; }).Wait(6).Picture("Night");
    EXPECT_TRUE(player.Sees("Player 1"));
    player.Tap("Pause").Tap("Quit").WaitFor("TabHistory").Settle();
}

}  // namespace
