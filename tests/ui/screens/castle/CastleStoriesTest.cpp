// The castles, as they are won, held and lost.
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "data/CUserCache.Account.h"
#include "devserver/DevServer.h"
#include "devserver/game/modes/Bouts.h"
#include "devserver/game/modes/Campaign.h"
#include "devserver/game/modes/Castles.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/Rivals.h"
#include "engine/scene/SceneObject.h"
#include "features/ZCastleManager.h"
#include "match/CMatchManager.h"
#include "match/IMatchMode.h"
#include "match/MatchRecords.h"
#include "model/castle/ZCastle.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "support/LogIn.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "support/servers/RefusingLine.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/UxView.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

using Account = devserver::Player;

// Seconds that WinUntil allows, which looks once a second and so makes at most 200 rounds.
constexpr float LongestBattle = 200;
// The castle's own battles. The normal battle at the same place ends in the same digits, so Weir
// Fort's is 20016.
constexpr int StiltKeep = 22008, WeirFort = 22016;
constexpr double Minute = 60, Hour = 60 * Minute;

// Everybody has a level of his own, by which he is tapped. One a team, they man a castle.
const Profile Knight =
    Profile().Level(20).Hero("h2", 20).Hero("h3", 19).Hero("h18", 18).Won(20016).Set("Tutorial", "410000");

// The name is captured by value, because the change is carried out later, when the argument is
// long gone. One star is enough to be let into the castle.
Profile::Change WonAt(std::string castle) {
    return [=](Account& account) { devserver::NoteWin(account, account.world.Row("NodeInfo", castle), 1); };
}

// The knight has three heroes, one for each team, and has won the battle of Weir Fort. The helpers
// cover the ways to a castle and the shortcuts through its battles.
class CastleStories : public testing::Test {
protected:
    // Whoever stands against the player falls, until that is on the screen.
    void WinUntil(std::string_view result) {
        // The blow is repeated each second, so foes that enter in a later piece or round fall as
        // well. Nothing happens between rounds, when no match is playing.
        for (float seconds = 0; seconds < LongestBattle && !player.Sees(result); ++seconds) {
            if (CMatchManager::IsPlaying()) FellEnemies();
            player.Wait(1);
        }
        player.WaitFor(result).Settle();
    }
    static void FellEnemies() {
        CEntityManager* field = CEntityManager::Instance();
        // GetEnemies may give no list for the current piece; then the general list of enemies
        // stands in for it. That list is gone through afterwards in either case, and setting a
        // health of zero twice does no harm.
        const CEntityManager::CharacterList* piece =
            field->GetEnemies(CMatchManager::Mode()->CurrentPieceIndex, true);
        for (CCharacter* enemy : piece ? *piece : field->EnemyCharacters) enemy->SetHealth(0);
        for (CCharacter* enemy : field->EnemyCharacters) enemy->SetHealth(0);
    }
    // Loses the round that is being played, for tests that need a siege of three rounds.
    static void FellOwn() {
        for (CCharacter* own : CEntityManager::Instance()->OwnerCharacters) own->SetHealth(0);
    }
    // One hero a team: Go leads to the next empty one.
    Player& PickThreeTeams() {
        // Teams are filled in this order, so h2 stands in the first, h3 in the second and h18 in
        // the third. The Go after the last hero confirms all three.
        for (const char* level : {"20", "19", "18"})
            player.Tap(std::string("Characters/") + level).Tap("Selection/Go");
        return player;
    }
    // The argument is the label of a tab, so besides a chapter it can also be Yours, the player's
    // own castles.
    Player& OpenCastles(std::string_view chapter) {
        return player.Tap("Campaign").Tap("Castle").Settle().Tap(chapter).Settle().Wait(1);
    }
    Player& GoTo(std::string_view chapter) {
        return OpenCastles(chapter).Tap("Go there").WaitFor("Lord/LordName").Settle().Wait(1);
    }
    std::string LordOfWeirFort() {
        std::string name;
        // The lambda writes into a local string by reference, so it has to be finished before the
        // name is cut below.
        OnServer(player, [&](Account& account) {
            name = (*devserver::Castle(account.world, "22016").Lord())["Name"].Text();
        });
        // Drops everything up to the first colon. Without a colon find gives npos, and npos + 1
        // wraps around to 0, so the whole name is kept.
        return name.substr(name.find(':') + 1);
    }
    // What rivals do while the player is away, up to the siege of his castle.
    void LetRivalsCome() {
        // Time passes first, so that a siege has come due when the rivals are told to fight. The
        // list names sieges alone, which keeps other attacks out of the test.
        player.clock.Pass(3 * Hour);
        OnServer(player, [](Account& account) {
            constexpr devserver::Attack Siege[] = {{devserver::NextSiege, devserver::SettleSiege}};
            devserver::FightRivals(account, Siege);
        });
    }

    Player player{Profile(Knight).With(WonAt("22016"))};
};

TEST_F(CastleStories, WhoeverIsFirstToWinAtStiltKeepMansItAndIsItsLord) {
    CUserCache::SetCampaignTeamParty({"h2", "h3", "h18"}, 0);
    player.Tap("Campaign").Tap("Chap_1/Node_7").Tap("Elite II").Settle().Picture("Elite");
    EXPECT_EQ(player.Reads("Campaign/Name"), "Stilt Keep");
    // Stilt Keep has no lord yet, so an ordinary victory is enough to take it; the teams are
    // chosen afterwards, to guard it.
    player.Tap("Fight").WaitUntil(CMatchManager::IsPlaying, 60).Wait(2).Picture("Gate");
    WinUntil("PopupCampaignVictory");
    player.Tap("Leave").WaitFor("IT IS YOURS", 60).Settle().Picture("FirstLord").Tap("Close");
    PickThreeTeams().WaitFor("Lord/LordName").Settle().Wait(1).Picture("Lord");
    EXPECT_EQ(player.Reads("Lord/CastleName"), "Stilt Keep");
    EXPECT_EQ(player.Reads("Lord/LordName"), Me().Name());
    EXPECT_TRUE(player.Sees("Choose guards") && !player.Sees("Besiege"));
    // The third team was filled last, with the hero of level 18.
    EXPECT_THAT(Me().Castle().GetNode(StiltKeep)->Team3, testing::ElementsAre("h18"));
    EXPECT_EQ(Me().Castle().Fame, 10);
}

TEST_F(CastleStories, WeirFortFallsInTwoRounds) {
    OpenCastles("Frozen Weirs").Picture("Castles");
    EXPECT_EQ(player.Reads("Consumables/CastleTicket"), "3");
    const std::string lord = player.Reads("CastleItem/LordName");
    player.Tap("Go there").WaitFor("Lord/LordName").Settle().Wait(1).Picture("Rival");
    EXPECT_EQ(player.Reads("Lord/LordName"), lord);
    player.Tap("Besiege").Settle().Picture("Teams");
    PickThreeTeams().WaitUntil(CMatchManager::IsPlaying, 60).Wait(3).Picture("Siege");
    EXPECT_EQ(CMatchManager::GameMode(), "Castle_22016");
    // Ends the first round with a single blow, so that the score between the rounds can be seen.
    // WinUntil then takes the second, and at 2 to 0 no third is needed.
    FellEnemies();
    player.Wait(1.5f).Picture("Score");
    WinUntil("PopupCastleResult");
    player.Picture("Won");
    EXPECT_EQ(player.Reads("PopupCastleResult/Player/Score"), "2");
    EXPECT_EQ(player.Reads("PopupCastleResult/Enemy/Score"), "0");
    player.Tap("Quit").WaitFor("Lord/LordName", 60).Settle().Wait(1).Picture("Taken");
    EXPECT_EQ(player.Reads("Lord/LordName"), Me().Name());
    // The siege has cost one of the three tickets read at the start.
    EXPECT_EQ(Me().CastleTicket(), 2);

    CUserCache::SetCampaignTeamParty({"h2", "h3", "h18"}, 0);
    // The speed is saved for the campaign. Seeing it in the next battle shows that the match no
    // longer takes itself for a siege.
    CUserCache::SetCampaignXSpeed(2);
    player.Tap("Normal").Settle().Tap("Fight").WaitUntil(CMatchManager::IsPlaying, 60);
    EXPECT_EQ(player.Reads("XSpeed"), "X2") << "this is the campaign again";
}

TEST_F(CastleStories, TheRanksLeaveTheTabBehindThemAsItWas) {
    OpenCastles("Reedmarsh").Picture("Empty");
    EXPECT_EQ(player.Reads("CastleItem/CastleFameDisable"), "10");
    EXPECT_FALSE(player.Sees("CastleItem/CastleFame") || player.Sees("CastleItem/txtLord"));
    player.Tap("Frozen Weirs").Settle().Wait(1);
    EXPECT_EQ(player.Reads("CastleItem/CastleFame"), "20");
    // A mark set by hand on the visible cell. If closing the ranks filled the list again, the real
    // name would replace it, so finding it below proves that the tab was left alone.
    SetText(*player.Find("CastleItem"), "//LordName", "Seen before");
    player.Tap("Tabs/BG/Leaderboard").Settle().Tap("PopupLeaderboard/Exit").Settle().Wait(1);
    EXPECT_TRUE(player.Sees("CastleItem/Seen before"));
}

TEST_F(CastleStories, LordsOfWhomNothingCouldBeHeardAreThereTheNextTime) {
    ExpectError("These are no actions.");
    {
        // The line refuses for as long as this object lives, so the braces decide when the server
        // can be heard again.
        const RefusingLine line;
        EXPECT_FALSE(OpenCastles("Frozen Weirs").Sees("CastleItem/LordName"));
    }
    // Leaving the tab and coming back must ask again; an empty answer may not be kept as if it
    // were the truth.
    EXPECT_TRUE(
        player.Tap("Yours").Settle().Tap("Frozen Weirs").Settle().Wait(1).Sees("CastleItem/LordName"));
}

TEST_F(CastleStories, ARivalTakesTheCastleAndTheHistoryTellsOfIt) {
    OnServer(player, [](Account& account) {
        devserver::Castle(account.world, "22016")
            .Crown(account, {{"h2"}, {"h3"}, {"h18"}}, account.world.Now());
    });
    // The outcome is laid down instead of fought: whatever the teams, the rival's siege succeeds
    // and the castle changes hands. It must be set before the rivals come.
    player.Server().GameWorld().referee = [](const devserver::Bout&) {
        return devserver::BoutResult{true, "siege1"};
    };
    LetRivalsCome();
    // The news arrives by itself while the player stands in the lobby, hence the wait of up to a
    // minute.
    player.WaitFor(LordOfWeirFort() + " has taken Weir Fort from " + Me().Name() + "!", Minute);
    player.Tap("Campaign").Settle();
    EXPECT_TRUE(player.Sees("Castle/Noti"));
    player.Tap("HUDBack").Settle();
    OpenCastles("Yours").Picture("Nothing");
    EXPECT_TRUE(player.Sees("You have no castle. Yet."));
    player.Tap("Tabs/BG/History").Settle().Wait(1).Picture("Defences");
    EXPECT_EQ(player.Reads("Scroll/Info/Name"), "Weir Fort");
    EXPECT_TRUE(player.Sees("Scroll/Lose"));
    player.Tap("Tabs/BG/Rule")
        .Settle()
        .Picture("Rules")
        .Tap("Tabs/BG/Reward")
        .Settle()
        .Wait(1)
        .Picture("Prizes");
    player.Tap("Tabs/BG/Main").Settle().Tap("Frozen Weirs").Settle().Wait(1).Tap("CastleItem/History");
    player.Settle().Wait(1).Picture("Lords");
    // The list of lords names the player together with how long he held the castle.
    EXPECT_THAT(player.Reads("PopupCastleNodeHistory"),
                testing::AllOf(testing::HasSubstr(Me().Name()), testing::HasSubstr(" seconds")));
}

TEST_F(CastleStories, ANewLordHidesTwoTeamsAndTheThirdRoundDecides) {
    OnServer(player, [](Account& account) {
        account.AddItem("pot_001_01", 1);
        devserver::Castle(account.world, "22008").Crown(account, {{"h1"}, {}, {}}, account.world.Now());
        devserver::Castle(account.world, "22016")
            .Crown(devserver::RivalOfLevel(account.world, 17), {}, account.world.Now());
    });
    // Asked from the server before the siege, since afterwards the lord is the player himself.
    const std::string rival = LordOfWeirFort();
    GoTo("Frozen Weirs").Picture("Hidden");
    EXPECT_NE(player.Reads("Info_0/Text"), "???");
    // Two hidden teams read as two times three question marks. After an hour the second has come
    // to light and the third has not.
    EXPECT_EQ(player.Reads("Info_1/Text") + player.Reads("Info_2/Text"), "??????");
    player.clock.Pass(Hour);
    player.Wait(2);
    EXPECT_NE(player.Reads("Info_1/Text"), "???");
    EXPECT_EQ(player.Reads("Info_2/Text"), "???");

    player.Tap("Besiege").Settle().Picture("Teams");
    EXPECT_FALSE(player.Sees("Characters/7"));  // who guards Stilt Keep
    PickThreeTeams().WaitUntil(CMatchManager::IsPlaying, 60).Wait(1);
    // Gives away the first round. WinUntil takes the other two, and the scores of 2 and 1 read one
    // after the other make "21".
    FellOwn();
    WinUntil("PopupCastleResult");
    EXPECT_EQ(player.Reads("PopupCastleResult/Player/Score") + player.Reads("PopupCastleResult/Enemy/Score"),
              "21");
    player.Tap("Quit").WaitFor("Lord/LordName", 60).Settle();
    EXPECT_EQ(player.Reads("Lord/LordName"), Me().Name());
    player.Tap("HUDBack").Settle();
    // The way back may end one screen before the castles; then the extra tap leads there.
    if (player.Screen() != "CastlePanel") player.Tap("Castle").Settle();
    player.Tap("Frozen Weirs").Settle().Wait(1).Tap("CastleItem/History").Settle().Wait(1);
    EXPECT_THAT(player.Reads("PopupCastleNodeHistory"),
                testing::AllOf(testing::HasSubstr(rival), testing::HasSubstr(Me().Name())));
}

TEST_F(CastleStories, WhileARivalStormsTheCastleThereIsAQueue) {
    OnServer(player, [](Account& account) { devserver::AdvanceCastles(account); });
    // Chapter after chapter, forty minutes apart.
    player.clock.Pass(2 * Hour + 41 * Minute);
    GoTo("Frozen Weirs").Tap("Besiege").WaitFor("THERE IS A QUEUE").Picture("Queue").Tap("Close");
    player.clock.Pass(5 * Minute);
    player.Tap("Besiege").Settle();
    EXPECT_EQ(player.Screen(), "CastleAttackTeamSelection2DPanel");
}

TEST_F(CastleStories, ASiegeThatTheRefereeFoughtIsWatched) {
    OnServer(player, [](Account& account) {
        devserver::Castle(account.world, "22016")
            .Crown(account, {{"h2"}, {"h3"}, {"h18"}}, account.world.Now());
    });
    // Here the siege is really fought, so that there is something to replay; the test of the lost
    // castle gets by with an outcome that was laid down. The referee must be at work before the
    // rivals come.
    EmployReferee(player);
    LetRivalsCome();
    OpenCastles("Yours").Tap("Tabs/BG/History").Settle().Wait(1).Tap("Replay");
    WaitForReplay(player);
    player.Wait(8).Picture("Gate").WaitFor("Round 2", LongestBattle).Wait(8).Picture("Bailey");
    player.WaitFor("Damage dealt", LongestBattle).Picture("Watched").Tap("Close").Settle().Wait(1);
    EXPECT_EQ(player.Screen(), "CastlePanel");
    EXPECT_TRUE(player.Sees("TabHistory/Replay"));
}

TEST_F(CastleStories, FromABoutOnTheGreenABannerLeadsToTheNodeAndItsLord) {
    player.Server().GameWorld().ReplaceSetting("EVENT_CONFIG", R"({"MainMenuSwitch": [
        {"Type": "MainMenu", "MainMenuURL": "", "Direct": "NodeInfoPanel"}]})");
    // The client reads the setting when it logs in, so it has to return to the start first. The
    // party is saved afterwards, for the campaign battle at the end.
    ZServerManager::ReturnToStart();
    player.Settle().LogIn();
    CUserCache::SetCampaignTeamParty({"h2", "h3", "h18"}, 0);
    player.Tap("PK").Tap("Tabs/Single").Settle().Type("SearchBox", "Bryn Reed").Tap("Search/PK").Settle();
    for (const char* level : {"20", "19", "18"}) player.Tap(std::string("Characters/") + level);
    player.Tap("Go").WaitUntil(CMatchManager::IsPlaying);
    // A bout in the arena comes first, so that the board is reached with the traces of another
    // mode behind it.
    WinUntil("PopupArenaResult");
    player.Tap("PopupArenaResult/Quit").Settle().Tap("HUDBack").Settle();

    player.Tap("The Notice Board").Settle().Tap("NodeInfoPanel/Left").Tap("Castle Lord").Settle().Wait(1);
    player.Picture("Board");
    EXPECT_TRUE(player.Sees("CastleLordGroup/Besiege"));
    player.Tap("Normal").Tap("Go").WaitUntil(CMatchManager::IsPlaying, 60).Picture("Road");
    // The normal battle at the castle's place. The siege would be 22016, and the bout before it
    // must not have left its own match here.
    EXPECT_EQ(CDataManager::Instance()->CampaignMatchInfo->NodeInfo->_ID, 20016);
    WinUntil("PopupCampaignVictory");
}

TEST_F(CastleStories, ADayOfFameIsPaidByMail) {
    OnServer(player, [](Account& account) {
        devserver::Castle(account.world, "22016")
            .Crown(account, {{"h2"}, {"h3"}, {"h18"}}, account.world.Now());
    });
    StayAway(player, 24 * Hour);
    player.Tap("Mail").Settle().Wait(1).Picture("Letter");
    EXPECT_TRUE(player.Sees("The day's fame"));
}

TEST_F(CastleStories, NewsOfACastleHoldsUpNobodyWhoHasLeftIt) {
    GoTo("Frozen Weirs").Tap("HUDBack").Settle();
    // The news is raised by hand, with the time of the last update set back to 0 so that the lord
    // counts as out of date. A screen that was closed but still listened would ask the server and
    // keep the player waiting.
    ZCastleManager::Instance()->SetCastleOwnerUpdateTime(WeirFort, 0);
    ZCastleManager::Instance()->OnLordChange.Raise(WeirFort);
    EXPECT_FALSE(CUxManager::Instance()->IsWaiting());
}

TEST_F(CastleStories, WhoHasNoStarThereIsNotLetIn) {
    // The knight has won the battle of Weir Fort but not the one of this castle, so the way in
    // stays closed.
    OpenCastles("Wick Heights").Tap("Go there").Picture("Closed");
    EXPECT_THAT(player.Reads("Content"), testing::HasSubstr("Win the castle's own battle first"));
}

TEST_F(CastleStories, PotionsPleaseTheLordAtHisHours) {
    OnServer(player, [](Account& account) {
        account.AddItem("pot_001_01", 6);
        account.AddItem("pot_001_02", 1);
    });
    GoTo("Frozen Weirs");
    const int gold = Me().Gold();
    player.Tap("Worship").Settle().Wait(1).Picture("Worship").Tap("Five times").Settle().Picture("Blessing");
    // Five bows at 200 gold each.
    EXPECT_EQ(Me().Gold(), gold + 1000);
    player.PressBack().Settle();
    // Of seven potions two are left, too few for another five.
    EXPECT_TRUE(player.Find("Worship5")->Get<CUxButton>()->IsGray());
    player.Tap("Bow once").Settle().PressBack().Settle();
    EXPECT_EQ(Me().Gold(), gold + 1200);
    // One potion remains, yet the button is gray: here it is the hour that has had its share, and
    // not the supply that has run out.
    EXPECT_TRUE(player.Find("PopupCastleWorship/Worship")->Get<CUxButton>()->IsGray());
    player.PressBack().Settle();

    player.clock.Pass(13 * Hour);  // past midnight, and to a quarter past eleven
    player.Tap("Worship").Settle().Wait(1).Picture("Noon").Tap("Bow once").Settle();
    // 1,800 - 1,200 = 600 gold for this single bow, three times what one brought before.
    EXPECT_EQ(Me().Gold(), gold + 1800);
}

TEST_F(CastleStories, WhoeverHasTwoPotionsChoosesWhichOneTheLordGets) {
    OnServer(player, [](Account& account) {
        for (const char* potion : {"pot_001_01", "pot_001_02"}) account.AddItem(potion, 1);
    });
    player.clock.Pass(13 * Hour);  // to a quarter past eleven
    // The tap chooses the potion before the bow. The counts below show that the chosen one,
    // pot_001_02, is used up and the other is untouched.
    GoTo("Frozen Weirs").Tap("Worship").Settle().Wait(1).Tap("Fireside Cordial").Settle().Picture("Chosen");
    player.Tap("Bow once").Settle().PressBack().Settle();
    EXPECT_EQ(Me().GetQuantityItem("pot_001_01"), 1);
    EXPECT_EQ(Me().GetQuantityItem("pot_001_02"), 0);
}

}  // namespace
