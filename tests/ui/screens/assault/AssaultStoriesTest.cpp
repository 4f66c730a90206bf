/*
 * Plays the assault mode from the screens of the game, against a development server in the same
 * process, and checks what the player reads, which screen he is on and what his model holds. Each
 * story builds a Player from a Profile, reaches the panel by taps, and moves the game's clock
 * instead of waiting for minutes to go by. Where taps can't bring about a state, a story changes
 * the account at the server and then has the panel ask again. The helpers at the top handle
 * picking teams, leaving and returning, and clearing gates. Fights are shortened by setting the
 * defenders' health to zero, but only once the wanted piece has begun.
 */
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "data/CUserCache.Account.h"
#include "devserver/DevServer.h"
#include "devserver/game/modes/Assault.h"
#include "devserver/game/modes/Bouts.h"
#include "devserver/game/player/Player.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"
#include "match/CMatchManager.h"
#include "match/modes/assault/CAssaultV2Mode.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "support/Sight.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "support/servers/RefusingLine.h"
#include "ui/framework/Screens.h"

namespace {

using Account = devserver::Player;

// The four levels differ because PickTeam finds each fighter by his level. Stories that need more
// copy this profile and extend the copy.
const Profile Villager =
    Profile().Level(9).Hero("h2", 9).Hero("h3", 8).Hero("h18", 7).Hero("p1", 6).Set("Tutorial", "410000");

// On the board of the team selection, where everybody is known by a level of his own.
void PickTeam(Player& player) {
    // These are the levels of Villager's three heroes, and the 6 below is that of p1, which stands
    // under a tab of its own. Changing a level in the profile breaks these paths.
    for (const char* level : {"9", "8", "7"}) player.Tap(std::string("Characters/") + level);
    player.Tap("TabPet").Tap("Characters/6");
}

Player& OpenAssault(Player& player) { return player.Tap("Assault").WaitFor("LeagueBox").Settle(); }

// Away for so many minutes, and back.
Player& ComeBackAfter(Player& player, double minutes) {
    player.Tap("HUDBack").Settle();
    // The clock takes seconds, so 61 minutes are passed as 3660. The panel is left before and
    // opened again after, so that it meets the new time on entry.
    player.clock.Pass(minutes * 60);
    return OpenAssault(player);
}

void WaitForPiece(Player& player, int piece) {
    // IsPlaying comes first, so that Mode() is not used before a match is running. The limit of
    // 120 is generous because the party may have to fight its way to the piece.
    player.WaitUntil(
        [=] { return CMatchManager::IsPlaying() && CMatchManager::Mode()->CurrentPieceIndex == piece; }, 120);
}

void Clear() {
    // A failed ASSERT returns from this helper only, not from the story that called it. Here it
    // keeps the next line from using a missing instance.
    ASSERT_TRUE(CAssaultV2Mode::Instance());
    for (CCharacter* defender : CAssaultV2Mode::Instance()->Defenders()) defender->SetHealth(0);
}

// A smaller rank is a better one: he starts at 12 and must end below it. The rank promised in the
// result is compared with the one on the home panel, and the 20 coins shown with the AGold in his
// model.
TEST(AssaultStories, AFirstNightBringsABetterRankAndCostsAPotion) {
    Player player(Villager);
    player.Tap("Assault").Settle().Picture("Home");
    EXPECT_EQ(player.Reads("LeagueBox/Rank/Value"), "12");
    player.Tap("Bot/Rank/Button").Settle();
    player.Tap("Panel/Base/Base_1").Settle().Tap("Exit").Settle().Tap("Change").Settle();
    EXPECT_EQ(player.Reads("MatchingCost"), "400");
    player.Tap("Fight").Settle().Picture("Team");
    PickTeam(player);
    player.Tap("Selection/Go").WaitFor("PopupAssaultV2UsingItem", 60).Settle();
    player.Tap("Items/Fury/Button").Tap("Grid/Hero_0").Picture("Potion").Tap("Exit");
    WaitForPiece(player, 3);
    // Only the third piece is cleared by hand, and the result popup is awaited after it.
    Clear();
    player.WaitFor("PopupAssaultV2Result", 60).Settle().Picture("Result");
    // The new rank is kept now, because the popup that shows it is left by the next tap.
    const std::string rank = player.Reads("NewRank");
    EXPECT_EQ(player.Reads("Coins"), "Assault coins 20");
    player.Tap("Quit").WaitFor("LeagueBox").Settle().Picture("Back");
    EXPECT_EQ(player.Reads("LeagueBox/Rank/Value"), rank);
    EXPECT_LT(Me().AssaultV2().LeagueRank, 12);
    EXPECT_EQ(player.Reads("Items/Fury/Amount"), "1/2");
    const std::string screen = player.Screen();
    // A plain tap on a potion leads to buying, as the story of the second palisade shows. A long
    // press must therefore leave the screen's name as it was, even after the finger is lifted.
    EXPECT_EQ(player.Hold("Items/Fury", 1).Settle().Screen(), screen) << "He has only read what it does.";
    // Returns the words shown while a finger rests on a potion, or an empty text if there are
    // none.
    const auto tip = [&](const std::string& potion) {
        const engine::Vector2 finger = player.Find("Items/" + potion)->Rect()->OnCanvas().Center();
        engine::Input::FeedPointer(finger, true);
        // The text has to be read before the finger is lifted, as it belongs to the press. The
        // wait gives the press time to count as a long one.
        const std::string words = player.Wait(1).Picture(potion).Reads("Items/" + potion);
        engine::Input::FeedPointer(finger, false);
        // The release has to be worked off before the next potion is pressed, since the calls
        // follow each other directly.
        player.Settle();
        return words;
    };
    EXPECT_THAT(tip("Fury"), testing::HasSubstr("Next one in"));
    EXPECT_THAT(tip("Health"), testing::Not(testing::HasSubstr("Next one in"))) << "There is room for none.";
    EXPECT_EQ(tip("Revival"), "") << "It is locked.";
    EXPECT_EQ(Me().AGold(), 20);
    for (const char* tab : {"Upgrade", "Ladder", "Reward", "Rule", "History"})
        player.Tap(std::string("Tabs/BG/") + tab).Settle().Wait(1).Picture(tab);
    player.Tap("Attacks").Settle().Picture("Attacks");
    // Leaving the mode and coming back shows that the ladder is filled on a second visit too, not
    // just on the first.
    player.Tap("HUDBack").Settle().Tap("Assault").Settle().Tap("Tabs/BG/Ladder").Settle().Wait(1);
    EXPECT_TRUE(player.Sees("Leaderboard/Scroll/Name")) << "also on the next visit";
}

// Whatever the server thinks of the next attack on him.
void AttackersWin(Player& player, bool win) {
    // The server keeps this function and calls it after AttackersWin has returned, so win is
    // captured by value. A reference would dangle.
    player.Server().GameWorld().referee = [win](const devserver::Bout&) {
        return devserver::BoutResult{win, "r1"};
    };
}

// What goes on at the server comes with its next answer.
Player& AskServer(Player& player) {
    // Changing tabs makes the panel ask, so that edits made through OnServer reach the screen
    // without leaving the mode.
    return player.Tap("Tabs/BG/History").Settle().Tap("Tabs/BG/Base").Settle();
}

// The replay must show the first of these effects near the revived hero, and must not show the
// second.
constexpr int ArrivalOfTheRevived = 312, RevivalUnderTheFinger = 459;

// Where such effects are seen.
std::vector<engine::Vector3> EffectsOf(int particleID) {
    std::vector<engine::Vector3> places;
    for (const CPoolerObjectParticle* effect : Sight::AllShown<CPoolerObjectParticle>()) {
        // The place is that of the object carrying the effect. If no such effect is shown, the
        // list is empty, and the replay below relies on that in both directions.
        if (effect->ParticleInfo.ID == particleID) places.push_back(effect->Owner()->Position());
    }
    return places;
}

// One hero is healed after the first gate and another revived after the second, and then the
// replay of the same fight must show the death and the revival without stopping for potions.
TEST(AssaultStories, HealingAndRevivalCarryAPartyThroughThreeGates) {
    Player player(
        Profile(Villager).Level(30).Hero("h2", 30).Hero("h3", 29).Hero("h18", 28).Has("AGold", 1000));
    // The revival potion is locked for a plain Villager, so it is upgraded first, with the AGold
    // added to the profile.
    OpenAssault(player).Tap("Tabs/BG/Upgrade").Tap("Grid/Revival/Upgrade").Settle();
    OnServer(player, [](Account& account) { account.profile["Assault"].as_object()["League"] = 5; });
    // An absence of 61 minutes outlasts the season, so its closing popup lies over the panel and
    // has to be closed before going on.
    ComeBackAfter(player, 61).Tap("Close").Settle().Tap("Bot/Rank/Button").Settle().Picture("Gates");
    player.Tap("Fight").Settle();
    for (const char* level : {"30", "29", "28"}) player.Tap(std::string("Characters/") + level);
    player.Tap("Selection/Go").Tap("Yes");
    WaitForPiece(player, 1);
    Clear();
    // The hero is looked up by name at each call and no pointer is kept, so the same lambda serves
    // the fight and later the replay, where the characters are new.
    const auto fighter = [](const char* id) {
        return CCharacter::From(CEntityManager::Instance()->FindEntityByName(id));
    };
    player.WaitFor("PopupAssaultV2UsingItem").Settle();
    // Halving his present health leaves room for the potion to show. Grid/Hero_0 is h2, as the
    // check after it proves.
    const int hurt = fighter("h2")->GetHealth() / 2;
    fighter("h2")->SetHealth(static_cast<float>(hurt));
    player.Tap("Items/HP/Button").Tap("Grid/Hero_0").Tap("Exit");
    EXPECT_GT(fighter("h2")->GetHealth(), hurt);

    WaitForPiece(player, 2);
    // He has to fall before the gate is cleared, so that he is dead when the potions are offered.
    fighter("h3")->SetHealth(0);
    Clear();
    // Waiting until his object is inactive makes the potion bring back somebody who has already
    // vanished, not one who is still falling.
    player.WaitFor("PopupAssaultV2UsingItem").WaitUntil([&] {
        return !fighter("h3")->SceneObject()->IsActive();
    });
    // Grid/Hero_2 is h3 although he was picked second, so the numbers in this grid don't follow
    // the order of picking.
    player.Tap("Items/Revival/Button").Tap("Grid/Hero_2").Tap("Exit");
    EXPECT_TRUE(fighter("h3")->IsAlive());
    EXPECT_NEAR(fighter("h3")->GetPosition().x, fighter("h2")->GetPosition().x, 100) << "he joins the others";
    WaitForPiece(player, 3);
    Clear();
    player.WaitFor("PopupAssaultV2Result", 60).Settle().Tap("Quit").WaitFor("LeagueBox").Settle();
    // One potion of each kind was used: health went from 3 to 2, and the single revival from 1 to
    // 0.
    EXPECT_EQ(player.Reads("Items/Health/Amount"), "2/3");
    EXPECT_EQ(player.Reads("Items/Revival/Amount"), "0/1");

    player.Tap("Tabs/BG/History").Settle().Tap("Attacks").Settle().Wait(1).Tap("Scroll/Replay");
    WaitForReplay(player);
    // The two waits are chained because he is alive at the start of the replay as well. Only after
    // he has been seen dead does being alive mean that he was revived.
    player.WaitUntil([&] { return fighter("h3")->IsDead(); }, 60).WaitUntil([&] {
        return fighter("h3")->IsAlive();
    });
    EXPECT_TRUE(fighter("h3")->FilledChase) << "he has his health bar back";
    // The loop below would check nothing on an empty list, so an effect is awaited first.
    player.WaitUntil([] { return !EffectsOf(ArrivalOfTheRevived).empty(); });
    player.Picture("Revived");
    for (const engine::Vector3 place : EffectsOf(ArrivalOfTheRevived))
        EXPECT_NEAR(place.x, fighter("h3")->GetPosition().x, 100);
    EXPECT_TRUE(EffectsOf(RevivalUnderTheFinger).empty());
    // Any change from PlayPanel ends this wait, including a potion popup. The next check then
    // tells such a stop from the proper end.
    player.WaitUntil([&] { return player.Screen() != "PlayPanel"; }, 60).Settle();
    EXPECT_EQ(player.Screen(), "PlayPanel+StatisticalDamagePopup") << "nobody stops for potions again";
    player.Tap("PopupStatisticalDamage_V2/Quit").WaitFor("TabHistory/TabAttack");
    EXPECT_EQ(player.Settle().Wait(1).Screen(), "AssaultV2Panel");
    EXPECT_TRUE(player.Sees("Scroll/RankUp")) << "among the attacks, as before";
}

TEST(AssaultStories, ATicketRestsUntilDiamondsWakeItAndALateSeasonTakesNoMoreAttacks) {
    Player player(Profile(Villager).Has("Diamond", 30));
    OpenAssault(player);
    OnServer(player, [](Account& account) { account.UseTicket("ArenaTicket", 4090); });
    AskServer(player);
    const std::string time = player.Wait(1).Reads("Rank/Button/BlockTime");
    EXPECT_TRUE(time.starts_with("02:5")) << time;
    player.Wait(1.1f);
    // The times are compared as text, which works because their digits are padded to the same
    // width: "02:57" sorts before "02:58". The wait of 1.1 makes sure that a second has gone by.
    EXPECT_LT(player.Reads("Rank/Button/BlockTime"), time);
    // While the ticket rests, this button offers to wake it. Accepting costs 10 of the 30
    // diamonds, as the check below shows.
    player.Tap("Bot/Rank/Button").Picture("Wait").Tap("Yes").Settle();
    EXPECT_FALSE(player.Sees("BlockTime"));
    EXPECT_EQ(player.Reads("Diamond"), "20");

    // After 56 minutes the season still runs but admits no attack, whereas the 61 minutes used
    // elsewhere go past its end.
    ComeBackAfter(player, 56).Tap("Bot/Rank/Button").Settle();
    EXPECT_EQ(player.Reads("Title"), "THE SEASON IS NEARLY OVER");
}

TEST(AssaultStories, WhoeverSetsOutTooLateIsBackForTheNewSeason) {
    ExpectError("The season is over.");
    Player player(Villager);
    OpenAssault(player).Tap("Bot/Rank/Button").Settle().Tap("Fight").Settle();
    PickTeam(player);
    // The season ends while the team is already chosen, so it is the server that turns the start
    // down, with the error announced above.
    player.clock.Pass(61 * 60);
    player.Tap("Selection/Go").Settle().Wait(1).Settle().Picture("TooLate");
    EXPECT_EQ(player.Screen(), "AssaultV2Panel+AssaultV2EndLeaguePopup");
}

TEST(AssaultStories, TheLadderIsThereAsSoonAsHeHasALeague) {
    ExpectError("These are no actions.");
    Player player(Villager);
    {
        // The server's refusals last as long as this object, hence the block around it. The player
        // is created before it, so that his login still succeeds.
        const RefusingLine line;
        player.Tap("Assault").WaitFor("Close").Tap("Close").Settle().Tap("Tabs/BG/Ladder").Settle();
    }
    EXPECT_FALSE(player.Sees("Leaderboard/Scroll/Name"));
    // The same path is taken again once the line is restored, and the names must now be there
    // despite the earlier failure.
    player.Tap("HUDBack").Settle().Tap("Assault").Settle().Tap("Tabs/BG/Ladder").Settle();
    EXPECT_TRUE(player.Sees("Leaderboard/Scroll/Name"));
}

TEST(AssaultStories, WhoeverHasNoTicketBuysOneAtTheGate) {
    Player player(Villager);
    OpenAssault(player);
    // The tickets are taken from him at the server, so his game learns of it only through
    // AskServer.
    OnServer(player, [](Account& account) { account.Pay("ArenaTicket", 5, 4090); });
    AskServer(player).Tap("Bot/Rank/Button").Settle().Tap("Fight").Settle().Picture("NoTicket");
    player.Tap("Buy").Settle();
    // Buying leads straight on to the choice of a team, without a second tap on Fight.
    EXPECT_EQ(player.Screen(), "AssaultV2AttackTeamSelection2DPanel");
}

// Also while his ticket rests.
TEST(AssaultStories, WhoeverLeadsHasNobodyToAttack) {
    Player player(Villager);
    OpenAssault(player);
    OnServer(player, [](Account& account) {
        // Trading places with the account at rank 1 makes him the leader without a fight. The
        // ticket is then used, because a resting ticket would otherwise keep the button alive for
        // its offer of diamonds.
        devserver::SwapPlaces(account, devserver::AccountId(account.id), devserver::NeighbourAt(account, 1));
        account.UseTicket("ArenaTicket", 4090);
    });
    AskServer(player);
    EXPECT_EQ(player.Reads("LeagueBox/Rank/Value"), "1");
    EXPECT_FALSE(player.CanTap("Bot/Rank/Button"));
}

TEST(AssaultStories, ASecondPalisadeIsBuiltAndMannedByOthers) {
    Player player(
        Profile(Villager).Level(15).Hero("h5", 2).Hero("h7", 1).Has("AGold", 1000).Has("Gold", 30'000));
    OpenAssault(player).Tap("Tabs/BG/Upgrade").Tap("Grid/Base/Upgrade").Settle();
    EXPECT_EQ(player.Reads("Grid/Base/Level"), "Level 2");
    EXPECT_TRUE(IsUiSoundPlaying("sfx_level_up"));
    player.Tap("Grid/Revival/Upgrade").Settle().Tap("Tabs/BG/Base").Tap("The mill yard").Settle();
    // The hero of level 9 already stands at the first base, and nobody can defend two, so he isn't
    // offered here. The team is made of the level 2 hero added for this story.
    EXPECT_FALSE(player.Sees("Characters/9")) << "he defends the green";
    EXPECT_EQ(player.Reads("Selection/Go"), "Go") << "the team is only kept";
    player.Tap("Characters/2")
        .Tap("Selection/Go")
        .Tap("Yes")
        .WaitFor("LeagueBox")
        .Settle()
        .Picture("TwoBases");
    EXPECT_NE(player.Reads("Base_2/Power/Power"), "0");
    EXPECT_EQ(player.Reads("Revival/Amount"), "1/1");
    player.Tap("The mill yard").Settle().Picture("OwnBase").Tap("Exit").Tap("Items/Health").Settle();
    player.Tap("Buy").Settle().Tap("Exit").Settle();
    // A bought potion may go beyond the limit that stops the free ones: three of three become four
    // of three.
    EXPECT_EQ(player.Reads("Items/Health/Amount"), "4/3");
    EXPECT_EQ(player.Reads("Diamond"), "90");
}

// The referee has fought it as players fight.
TEST(AssaultStories, AnAssaultThatNobodySawCanBeWatched) {
    Player player(Villager);
    OpenAssault(player);
    EmployReferee(player);
    // Six minutes away are enough for an attack on him to take place at the server.
    ComeBackAfter(player, 6).Tap("Tabs/BG/History").Settle().Wait(1).Tap("Scroll/Replay");
    WaitForReplay(player);
    player.Wait(6).Picture("Watched").Tap("Pause").Tap("Quit").WaitFor("TabHistory").Settle();
}

// The defeat costs three ranks, from 12 to 15. The row's mark and the popup must both be gone when
// he looks a second time.
TEST(AssaultStories, WhoeverIsBeatenFindsTheRowMarkedAndIsToldOnce) {
    Player player(Villager);
    OpenAssault(player);
    AttackersWin(player, true);
    ComeBackAfter(player, 6).Tap("Tabs/BG/History").Settle().Wait(1).Picture("Defences");
    EXPECT_TRUE(player.Sees("Scroll/Noti"));
    EXPECT_EQ(player.Reads("Scroll/RankOffset"), "3");
    // The popup comes on the return to the Base tab, so the history is looked at first, while its
    // row is still marked.
    player.Tap("Tabs/BG/Base").Settle().Picture("Beaten");
    EXPECT_EQ(player.Screen(), "AssaultV2Panel+AssaultV2BeatenPopup");
    EXPECT_EQ(player.Reads("Parenthesis_End/RankDown"), "3");
    player.Tap("Close").Settle();
    EXPECT_EQ(player.Reads("LeagueBox/Rank/Value"), "15");
    player.Tap("Tabs/BG/History").Settle().Wait(1);
    EXPECT_FALSE(player.Sees("Scroll/Noti"));
    player.Tap("Tabs/BG/Base").Settle();
    EXPECT_EQ(player.Screen(), "AssaultV2Panel");
}

TEST(AssaultStories, ASeasonEndsWithAPrizeAndAnotherLeague) {
    // Each case holds the league, the rank in it, the league expected next and the mark to be
    // seen. In league 2, for example, rank 10 stays and rank 19 goes down to league 1.
    const std::tuple<int, int, int, const char*> cases[] = {
        {1, 3, 2, "LeagueUp"}, {2, 10, 2, "LeagueRemain"}, {2, 19, 1, "LeagueDown"}};
    Player player(Villager);
    OpenAssault(player);
    for (const auto& [league, rank, next, mark] : cases) {
        OnServer(player, [&](Account& account) {
            engine::JsonObject& assault = account.profile["Assault"].as_object();
            assault["League"] = league;
            assault["Rank"] = rank;
            // No attack is fought in this story, so the account is marked as having attacked in
            // each round, along with its league and rank.
            account.profile["_server"].as_object()["assault"].as_object()["hasAttacked"] = 1;
        });
        // The game's own model and cache get the same league and rank as the server, so that both
        // sides agree before the season ends.
        Me().AssaultV2().LeagueID = league;
        CUserCache::SetAssaultV2Rank(league, rank, Me().AssaultV2().LeagueEndTime);
        ComeBackAfter(player, 61).Picture(mark);
        EXPECT_TRUE(player.Sees(mark));
        EXPECT_EQ(Me().AssaultV2().LeagueID, next);
        player.Tap("Close").Settle();
    }
    player.Tap("HUDBack").Settle().Tap("Mail").Settle().Picture("Letters").Tap("ClaimAll").Settle();
    // The letters of all three seasons are claimed at once, so the sum is 340.
    EXPECT_EQ(Me().AGold(), 160 + 120 + 60) << "as the ranks' prizes say";
}

}  // namespace
