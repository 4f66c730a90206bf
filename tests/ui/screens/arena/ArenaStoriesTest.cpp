// The bouts on the green, as they are played.
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "devserver/DevServer.h"
#include "devserver/game/modes/Bouts.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/World.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

// This is the limit handed to WaitFor for the result popup, since a bout that is left to itself
// runs its whole length before the popup comes.
constexpr float LongestBout = 110;
constexpr char WeakRival[] = "Bryn Reed", StrongRival[] = "Alder Ferry";

// Everybody has a level of his own, by which he is tapped.
Profile Duellist() { return Profile().Level(20).Hero("h2", 20).Hero("h18", 19).Hero("h3", 18); }

// The stories share one player and are built from the same steps: EnterRing opens the bouts,
// CallOut asks for a rival, Fight picks the team and starts. After that the result is either
// awaited with SeeTheEnd or forced with WinNow or LoseNow.
class ArenaStories : public testing::Test {
protected:
    // The cup comes first while it is announced.
    Player& EnterRing() { return player.Tap("PK").Tap("Tabs/Single").Settle(); }
    // Nothing is checked here, so the same step serves for rivals who can be fought and for names
    // that are turned down.
    void CallOut(std::string_view name) { player.Type("SearchBox", name).Tap("Search/PK").Settle(); }

    // The first time he has to choose his team.
    void Fight() {
        // The portraits are tapped by level, and 20, 19 and 18 are the levels that Duellist gives
        // his three heroes, so the whole team goes in. Two heroes of one level could not be told
        // apart here.
        for (const char* hero : {"20", "19", "18"}) player.Tap(engine::Format("Characters/{0}", hero));
        // It returns once the match is really being played. WinNow and LoseNow depend on that, as
        // they take the fighters from the entity manager.
        player.Tap("Go").WaitUntil(CMatchManager::IsPlaying);
    }
    void SeeTheEnd() { player.WaitFor("PopupArenaResult", LongestBout).Settle(); }
    // The fighters' health is set to nothing and the match is left to find out by itself, so the
    // result popup comes by the game's own path and not from the test.
    void EndNow(std::span<CCharacter* const> losers) {
        for (CCharacter* loser : losers) loser->SetHealth(0);
        SeeTheEnd();
    }
    void LoseNow() { EndNow(CEntityManager::Instance()->OwnerCharacters); }
    void WinNow() { EndNow(CEntityManager::Instance()->EnemyCharacters); }

    // A button that cannot be used is still on the screen, but grey. It has to be there, because
    // what Find returns is used at once.
    bool IsUsable(std::string_view button) const { return !player.Find(button)->Get<CUxButton>()->IsGray(); }

    Player player{Duellist()};
};

TEST_F(ArenaStories, ADefenceIsChosenAndStaysAfterANewLogIn) {
    EnterRing();
    EXPECT_TRUE(player.Sees("Party/Empty"));
    // Two of the three heroes are chosen, so a defence need not be a full team. The choice has to
    // be confirmed with Yes before the panel comes back.
    player.Tap("Setup")
        .Tap("Characters/20")
        .Tap("Characters/18")
        .Tap("Go")
        .Tap("Yes")
        .Tap("Tabs/Single")
        .Settle();
    EXPECT_EQ(player.Screen(), "ArenaV1Panel");
    const auto isThere = [&] { return player.Sees("Party/20") && player.Sees("Party/18"); };
    EXPECT_TRUE(isThere() && !player.Sees("Party/Empty"));
    // A walk to another panel and back shows where the back button leads: the finished choice of a
    // team must not lie on the way any more.
    player.Tap("HUDMenu").Tap("Menu/Heroes").Settle().Tap("HUDBack").Settle();
    EXPECT_EQ(player.Screen(), "ArenaV1Panel") << "and not the choice once more";
    // The session is dropped and begun anew, so the same two portraits can be there afterwards
    // only if the defence outlasted it.
    ZServerManager::ReturnToStart();
    player.Settle().LogIn();
    EnterRing();
    EXPECT_TRUE(isThere());
}

TEST_F(ArenaStories, ADefenceThatTheServerRefusesLeadsBackAllTheSame) {
    EnterRing();
    player.Tap("Setup").Tap("Characters/20");
    // This begins as an empty list and is swapped with the account's heroes. The first call leaves
    // the server without heroes while the client still shows them; the second call gives them
    // back.
    engine::Json heroes = engine::JsonArray();
    const auto exchangeHeroes = [&](devserver::Player& account) {
        std::swap(account.profile["ListHero"], heroes);
    };
    player.Server().GameWorld().Change(Me().ID(), exchangeHeroes);
    // The refusal is announced before the tap that provokes it, so that the error is already
    // expected when it comes.
    ExpectError("That team is not yours.");
    player.Tap("Go").Tap("Yes").Settle().Picture("Refused");
    // An open popup is joined to the panel's name with a plus, so this says that the arena is back
    // and the message stands above it.
    EXPECT_EQ(player.Screen(), "ArenaV1Panel+Dialog1ButtonPopup");
    player.Server().GameWorld().Change(Me().ID(), exchangeHeroes);
}

TEST_F(ArenaStories, AWeakRivalIsBeatenAndReadsAWord) {
    // The number is read before the bout, as it is compared afterwards with one ticket less.
    const int tickets = Me().PkTicket();
    EnterRing();
    CallOut(WeakRival);
    EXPECT_EQ(player.Reads("Enemy/Power"), "1320");
    Fight();
    // Nobody's health is touched here: the bout is fought out, and the team of levels 20, 19 and
    // 18 has to win it by itself.
    SeeTheEnd();
    player.Tap("Statistics").Settle().Picture("Damage").PressBack();
    player.Tap("Message").Tap("I only came to borrow a candle.").Tap("ConfirmBtn").Settle();
    ASSERT_EQ(player.Screen(), "ArenaV1Panel");
    EXPECT_EQ(Me().PkTicket(), tickets - 1);
    player.Tap("Tabs/Single").Tap("History").Settle().Tap("Detail").Settle().Picture("Detail");
    EXPECT_EQ(player.Reads("PopupHistoryPKDetail/Content"), "I only came to borrow a candle.");
    // He won this one, so the history offers no revenge. The story of the lost bout shows the
    // other case.
    EXPECT_FALSE(player.Sees("Revenge"));
}

TEST_F(ArenaStories, TheBoardNamesRivalsWhomNobodyHasToType) {
    EnterRing();
    EXPECT_TRUE(IsUsable("Search/PK")) << "The first name stands there already.";
    // A tap on a name puts it into the search box, and the search then opens the choice of a team.
    // Going back each time brings the list up again for the next name.
    for (const char* rival : {"Alder Eel", "Corra Reed", "Elva Ferry"}) {
        EXPECT_EQ(player.Tap(rival).Reads("SearchBox"), rival);
        player.Tap("Search/PK").Settle();
        EXPECT_EQ(player.Screen(), "PKAttackTeamSelection2DPanel") << rival;
        player.Tap("HUDBack").Settle();  // to the bouts again, not to the cup
    }
}

TEST_F(ArenaStories, WhoIsNotThereIsNotFoundAndATicketCanBeBought) {
    // An empty box greys the button, whereas a name that nobody bears can be sent and is answered
    // with a popup.
    EnterRing().Type("SearchBox", "");
    EXPECT_FALSE(IsUsable("Search/PK"));
    CallOut("Nobody Atall");
    EXPECT_EQ(player.Reads("Title"), "NOBODY THERE");
    player.Tap("Close");
    ExpectError("That is your own name.");
    CallOut(Me().Name());
    player.WaitFor("That is you. Fighting yourself has never settled anything.").Tap("Close");
    // With no ticket left the same call offers one for sale, and once it is bought the choice of a
    // team opens without a second call.
    Me().SetField(ZUserProfile::EProperties::PkTicket, 0);
    CallOut(WeakRival);
    player.Tap("Buy").Settle();
    EXPECT_EQ(player.Screen(), "PKAttackTeamSelection2DPanel");
}

TEST_F(ArenaStories, WhoHasLostMayTakeRevenge) {
    EnterRing();
    CallOut(StrongRival);
    Fight();
    LoseNow();
    // The winner may leave a word, the loser may not.
    EXPECT_FALSE(IsUsable("Message"));
    player.Tap("Quit")
        .Settle()
        .Tap("Tabs/Single")
        .Tap("History")
        .Settle()
        .Tap("Detail")
        .Tap("Revenge")
        .Settle();
    EXPECT_EQ(player.Screen(), "PKAttackTeamSelection2DPanel");
    // No hero has been tapped since the revenge was asked for, so the team of the lost bout must
    // have been put in place already.
    EXPECT_TRUE(player.Sees("Selection/20"));
    player.Tap("HUDBack").Settle();
    EXPECT_EQ(player.Screen(), "ArenaV1Panel");
}

// As a banner in the lobby would.
TEST_F(ArenaStories, ABannerLeadsToABoutByName) {
    CUxManager::Instance()->ShowPopup("ArenaV1MatchPopup");
    player.Settle().Type("Input", WeakRival).Picture("Match").Tap("Confirm").Settle().Picture("Fight");
    EXPECT_EQ(player.Reads("Right/PowerBG/Power"), "1320");
    // Fight taps the portraits of three heroes, so the choice of a team has to be opened first.
    player.Tap("Change").Settle();
    Fight();
    EXPECT_EQ(CDataManager::Instance()->FakeProfileB->Name(), WeakRival);
}

TEST_F(ArenaStories, ABoutAmongGuildmatesIsNewsInTheirHall) {
    // He joins a guild before the bout, since its news is looked for in that guild's hall.
    player.Tap("Guild").Settle().Tap("Scroll/Apply").Settle().Tap("HUDBack").Settle();
    EnterRing();
    CallOut("Elva Wick");
    Fight();
    // The bout has to be won, because the button for the message is grey after a defeat.
    WinNow();
    player.Tap("Message").Tap("I only came to borrow a candle.").Tap("ConfirmBtn").Settle();
    player.Tap("HUDBack").Settle().Tap("Guild").Settle().Picture("News");
    EXPECT_EQ(player.Reads("GuildActivityPKReport/Message"), "I only came to borrow a candle.");
    // A replay leads back to where it was started, here to the guild and not to the arena.
    player.Tap("GuildActivityPKReport/Replay");
    WaitForReplay(player);
    player.Tap("Pause").Tap("PopupPause/Quit").Settle();
    EXPECT_EQ(player.Screen(), "GuildPanel");
}

// In seconds, as the clock is told them.
constexpr double SixMinutes = 6 * 60;

class ArenaAtHome : public ArenaStories {
protected:
    // Somebody calls the player out, before the cup, whose battles come first.
    void OpenLastChallenge() {
        // The time passes before the new log in, so that the challenge has been made by the time
        // the history is opened.
        player.clock.Pass(SixMinutes);
        ZServerManager::ReturnToStart();
        player.Settle().LogIn().Picture("Lobby");
        EnterRing().Tap("History").Settle().Picture("History").Tap("Detail").Settle().Picture("Detail");
    }
};

TEST_F(ArenaAtHome, WithoutARefereeNothingIsRecorded) {
    OpenLastChallenge();
    EXPECT_EQ(player.Tap("Replay").Reads("Title"), "NOBODY REMEMBERS");
}

// At this level nobody comes for anything else.
TEST(ArenaNews, ReachesWhoeverIsThereAtOnce) {
    // A player of his own is needed here instead of the fixture's, because the level has to be 10.
    Player player(Profile().Level(10));
    // Nobody logs in again after these minutes: the notice must reach a client that is already
    // running.
    player.clock.Pass(SixMinutes);
    player.Tap("PK").WaitFor("NotificationPopup").Picture("Notice");
    EXPECT_THAT(player.Reads("NotificationPopup"), testing::HasSubstr("challenged you in the arena"));
}

// The referee has fought it as players fight.
TEST_F(ArenaAtHome, AChallengeThatNobodySawCanBeWatched) {
    // The referee is employed before the six minutes pass, since the bout falls into them and can
    // be recorded only while it is fought.
    EmployReferee(player);
    OpenLastChallenge();
    player.Tap("Replay");
    WaitForReplay(player);
    player.WaitFor("Fight!").Wait(6).Picture("Watched").Tap("Pause").Tap("Quit").Settle();
    EXPECT_EQ(player.Screen(), "ArenaV1Panel");
}

}  // namespace
