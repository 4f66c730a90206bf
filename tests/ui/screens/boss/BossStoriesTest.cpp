// The guild's boss, as a member of a guild meets him.
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "devserver/DevServer.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/player/Player.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "model/guild/ZGuild.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "support/Player.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "support/servers/PlainClient.h"
#include "support/servers/RefusingLine.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/chat/CDebugConsole.h"

namespace {

using Account = devserver::Player;
using devserver::Guild;

// All in seconds, the unit that the clock takes; a turn is 14400 of them.
constexpr double Minute = 60, Hour = 60 * Minute, Turn = 4 * Hour;

// Somebody of that guild.
Profile Member(const std::string& guild) {
    // The guild's name is captured by value, because the profile is used after this function has
    // returned. The two tickets matter: the first story uses up both.
    return Profile()
        .Level(16)
        .Hero("h2", 16)
        .Hero("h3", 15)
        .Hero("h18", 14)
        .Has("BossTicket", 2)
        .Has("Diamond", 30)
        .Set("Tutorial", "410000")
        .With([guild](Account& account) { Guild(account.world, guild).Admit(account); });
}

// In every turn of four hours he is awake, and at its end he naps.
void PassUntil(Player& player, double secondOfTurn) {
    const double now =
        std::fmod(static_cast<double>(player.Server().GameWorld().Now()) / devserver::Second, Turn);
    // The clock only goes forward. At second 1000 of a turn, a target of 3600 passes 2600; at
    // second 5000 the target is already behind, so a turn is added and 13000 are passed.
    player.clock.Pass(secondOfTurn - now + (now > secondOfTurn ? Turn : 0));
}

// The mill while he is awake.
void OpenMill(Player& player) {
    // One hour into the turn leaves ample time before his nap, even for stories that pass several
    // minutes more.
    PassUntil(player, Hour);
    player.Tap("Boss").Settle();
}

void WaitForFight(Player& player) {
    player.WaitUntil([] { return CMatchManager::IsPlaying(); }, 60);
}

void LoseFight(Player& player) {
    // Killing his own party ends the fight early, with whatever damage was done until then.
    for (CCharacter* member : CEntityManager::Instance()->OwnerCharacters) member->SetHealth(0);
    player.WaitFor("PopupBossResult", 10).Settle();
}

TEST(BossStories, ALamplighterGoesInAndHurtsHim) {
    Player player(Member("g1"));
    OpenMill(player);
    EXPECT_TRUE(Me().Guild().Boss.IsEnable) << "it starts by itself";
    player.Picture("Mill").Tap("Rule").Settle().Picture("Rules").Tap("Exit").Settle().Tap("Go").Settle();
    // Press leaves the finger down, so that the skill's text stays up for the check. The
    // FeedPointer call after it lifts the finger again.
    Press(player, "Grid/1").Picture("Skill");
    EXPECT_TRUE(player.Sees("Runaway Millstone"));
    engine::Input::FeedPointer({}, false);
    player.Settle().Picture("Inside").Tap("Background/Fight").Settle();
    for (const char* level : {"16", "15", "14"}) player.Tap(std::string("Characters/") + level);
    player.Tap("Selection/Go");
    WaitForFight(player);
    player.WaitUntil([&] { return player.Reads("PowerUp/Text") == "1"; }, 20);
    player.WaitFor("PopupBossResult", 100).Settle().Picture("Result");
    EXPECT_NE(player.Reads("MyRank/TotalDamage/Text"), "0");
    EXPECT_TRUE(player.Sees("NextRank") && player.Sees("Rewards/RewardItem"));
    player.Tap("Statistics").Settle().Wait(2).Picture("Statistics").PressBack().Settle();
    // The best score is kept before the second fight, which must not lower it.
    const int best = Me().Leaderboard().BossFight()->Score;
    player.Tap("Quit").WaitFor("UserInfo").Settle().Picture("Ranked");
    EXPECT_EQ(player.Reads("HighestDamage/Text"), engine::ToText(best));

    // He pays to go back at once, skips the opening, and does worse.
    player.Tap("Background/Fight").Settle().Picture("Wait").Tap("Yes").Settle();
    EXPECT_EQ(Me().Diamond(), 20);
    // The team isn't picked again: Go works at once with the one from the first fight.
    player.Tap("Background/Fight").Settle().Tap("Selection/Go").Tap("Skip");
    WaitForFight(player);
    LoseFight(player);
    player.Tap("Quit").WaitFor("UserInfo").Settle();
    EXPECT_EQ(player.Reads("HighestDamage/Text"), engine::ToText(best));
    // Eleven minutes are enough for the rest between fights to end. What stops him now is that
    // both tickets are spent, so the shop opens instead of the offer to pay for the wait.
    player.clock.Pass(11 * Minute);
    player.Wait(1.5f).Tap("Background/Fight").Settle().Picture("Tickets");
    EXPECT_EQ(player.Screen(), "BossFightPanel+ShopChangeCurrencyPopup");

    // The next day brings a prize for his own rank, and one for that of his guild.
    player.clock.Pass(24 * Hour);
    // Going back to the start and logging in again fetches the letters that the new day has
    // brought.
    ZServerManager::ReturnToStart();
    player.Settle().LogIn().Tap("Mail").Settle().Picture("Prizes");
    const std::string letters = player.Reads("PanelMail");
    const size_t first = letters.find("From the mill");
    // A second letter is searched for behind the first. If there is none at all, first is npos,
    // adding one wraps it to zero, and the search fails again, so the check holds for that case
    // too.
    EXPECT_NE(letters.find("From the mill", first + 1), letters.npos) << letters;
}

// The button is gray for a plain member and usable for an elder. The block ends the first player's
// session, so that the second one starts with the new role.
TEST(BossStories, OnlyWhoHasASayRegistersTheGuild) {
    const auto isGray = [](Player& player) { return player.Find("Buttons/Go")->Get<CUxButton>()->IsGray(); };
    {
        Player player(Member("g2"));
        OpenMill(player);
        player.Picture("Member");
        EXPECT_TRUE(isGray(player));
        OnServer(player, [](Account& account) {
            Guild(account.world, "g2").SetRole(devserver::MemberId(account), devserver::Role::Elder);
        });
    }
    // The braces are needed: with round brackets this line would declare a function instead of a
    // player.
    Player player{Profile()};  // the same, when he comes back
    OpenMill(player);
    EXPECT_FALSE(isGray(player));
    int points = 0;  // the others may have earned some since the game last heard
    OnServer(player, [&](Account& account) { points = Guild(account.world, "g2")["GuildPoint"].Number(); });
    player.Tap("Buttons/Go").Settle().Picture("Registered");
    // Registering costs the guild 100 points, counted from the server's figure taken just before.
    EXPECT_EQ(Me().Guild().GuildPoint, points - 100);
    // The same button that registered the guild now lets him in.
    EXPECT_EQ(player.Tap("Buttons/Go").Settle().Screen(), "BossFightPanel");
}

TEST(BossStories, WhoWaitsAtTheMillIsLetInWhenAnElderHasRegistered) {
    Player player(Member("g2"));
    OpenMill(player);
    Guest elder(player.Server().Address(), "Mai");
    player.Server().GameWorld().Change(elder.id, [](Account& account) {
        Guild(account.world, "g2").SetRole(devserver::MemberId(account), devserver::Role::Elder);
    });
    // Zero means that the server accepted the registration. It comes from another client, so the
    // waiting player has to find out by himself.
    EXPECT_EQ(elder.Act("GuildBossStart"), 0);
    {
        ExpectError("These are no actions.");
        const RefusingLine line;
        // His game is refused for a while as he waits, and must still notice the registration once
        // the line is back.
        player.Wait(5);
    }
    player.clock.Pass(5 * Minute);
    player.WaitFor("Info/Registered").Settle().Tap("Buttons/Go").Settle();
    EXPECT_EQ(player.Screen(), "BossFightPanel");
}

TEST(BossStories, HeCannotBeFoughtDuringHisNap) {
    Player player(Member("g1"));
    // This is eight minutes before the end of the turn, within his nap. The nine minutes passed
    // below lead one minute into the next turn, when he is awake again.
    PassUntil(player, 3 * Hour + 52 * Minute);
    player.Tap("Boss").Settle().Picture("Nap");
    // "4:00", by whichever clock.
    EXPECT_THAT(player.Reads("Info/Time"), testing::AllOf(testing::HasSubstr("asleep"),
                                                          testing::Not(testing::ContainsRegex(" 0[0-9]:"))));
    EXPECT_FALSE(player.Sees("Buttons/Go"));
    player.clock.Pass(9 * Minute);
    EXPECT_EQ(player.WaitFor("Buttons/Go").Settle().Tap("Buttons/Go").Settle().Screen(), "BossFightPanel");
}

TEST(BossStories, AFightThatTheServerDidNotBeginGivesNothing) {
    ExpectError("This battle is over.");
    Player player(Member("g1"));
    // With no known hero in the command no fight starts, and he stays in the main menu. In the
    // next command the unknown one is left out and the other two fight.
    CDebugConsole::HanldeDebugCmd("!boss|h999");
    EXPECT_EQ(player.Settle().Screen(), "MainMenuPanel");
    CDebugConsole::HanldeDebugCmd("!boss|h2_h3_h999");
    player.Tap("Skip");
    WaitForFight(player);
    EXPECT_EQ(CEntityManager::Instance()->OwnerCharacters.size(), 2u);
    // LoseFight can't be used here, as it waits for the usual result popup, while this fight ends
    // with a notice that it does not count.
    for (CCharacter* member : CEntityManager::Instance()->OwnerCharacters) member->SetHealth(0);
    player.WaitFor("Close", 10);
    EXPECT_EQ(player.Reads("Title"), "THIS FIGHT DOES NOT COUNT");
    player.Tap("Close").WaitFor("MainMenuPanel");
    EXPECT_FALSE(Me().GetItem("pot_001_02"));
}

}  // namespace
