// The guild's boss, as a member of a guild meets him.
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "devserver/DevServer.h"
#include "devserver/game/Guilds.h"
#include "devserver/game/Player.h"
#include "match/CMatchManager.h"
#include "model/guild/ZGuild.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/profile/ZUserProfile.h"
#include "support/Growing.h"
#include "support/Player.h"
#include "support/servers/PlainClient.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

using Account = devserver::Player;

constexpr double Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

class BossStories : public testing::Test {
protected:
    // It is early in the day, and he is awake.
    void Begin(const char* guild) {
        player.clock.Pass(Day - SecondOfDay() + Minute);
        OnServer(player, [guild](Account& account) {
            devserver::Guild(account.world, guild).Admit(account);
        });
        player.LogIn();
    }
    double SecondOfDay() const {
        return static_cast<double>(player.Server().GameWorld().Now() % devserver::Day) / 1000;
    }
    void OpenLair() { player.Tap("Boss").Settle(); }

    void Fight(float seconds) {
        player.Tap("Background/Fight").Settle();
        if (!player.CanTap("Selection/Go")) return;
        player.Tap("Selection/Go").Settle();
        player.WaitUntil([] { return CMatchManager::Mode() && CMatchManager::Mode()->State == VORN::EMatchState::Intro; });
        player.Tap("Skip").WaitUntil([] { return CMatchManager::IsPlaying(); }).Wait(seconds);
        for (CCharacter* member : CEntityManager::Instance()->OwnerCharacters) member->SetHealth(0);
        player.WaitFor("PopupBossResult", 10).Settle();
    }

    Player player{Profile()
                      .Level(16)
                      .Hero("h2", 16)
                      .Hero("h3", 15)
                      .Hero("h18", 14)
                      .Has("BossTicket", 2)
                      .Has("Diamond", 30)
                      .Set("Tutorial", "410000")};
};

TEST_F(BossStories, ALamplighterGoesInAndHurtsHim) {
    Begin("g1");
    OpenLair();
    player.Picture("Lair").Tap("Rule").Settle().Picture("Rules").Tap("Exit").Settle();
    EXPECT_TRUE(Me().Guild().Boss.IsEnable) << "it starts by itself";
    player.Tap("Go").Settle();
    player.Hold("Grid/1", 0.5f);
    player.Picture("Room").Tap("Background/Fight").Settle();
    for (const char* level : {"16", "15", "14"}) player.Tap(std::string("Characters/") + level);
    player.Tap("Selection/Go").WaitUntil([] { return CMatchManager::IsPlaying(); }, 60).Wait(16);
    EXPECT_EQ(player.Reads("PowerUp"), "1");
    player.WaitFor("PopupBossResult", 100).Settle().Picture("Result");
    EXPECT_NE(player.Reads("MyRank/TotalDamage"), "0");
    EXPECT_TRUE(player.Sees("NextRank"));
    EXPECT_TRUE(player.Sees("Rewards/RewardItem"));
    player.Tap("Statistics").Settle().Wait(2).Picture("Statistics").PressBack().Settle();
    const auto own = Me().Leaderboard().BossFight();
    ASSERT_TRUE(own);
    const int best = own->Score;
    player.Tap("Quit").WaitFor("UserInfo").Settle().Picture("Ranked");
    EXPECT_EQ(player.Reads("UserInfo/HighestDamage"), engine::ToText(best));

    // He pays to go back at once, and does worse.
    player.Tap("Background/Fight").Settle().Picture("Wait").Tap("Yes").Settle();
    EXPECT_EQ(Me().Diamond(), 20);
    Fight(1);
    player.Tap("Quit").WaitFor("UserInfo").Settle();
    EXPECT_EQ(player.Reads("UserInfo/HighestDamage"), engine::ToText(best));

    player.clock.Pass(11 * Minute);
    player.Wait(1.5f).Tap("Background/Fight").Settle().Picture("Tickets");
    EXPECT_EQ(player.Screen(), "BossFightPanel+ShopChangeCurrencyPopup");
}

TEST_F(BossStories, OnlyWhoHasASayRegistersTheGuild) {
    Begin("g2");
    OpenLair();
    player.Picture("Member");
    EXPECT_TRUE(player.Find("Go")->Get<CUxButton>()->IsGray());
    player.Tap("HUDBack").Settle();
    OnServer(player, [](Account& account) {
        devserver::Guild(account.world, "g2").SetRole(devserver::MemberId(account), devserver::Role::Leader);
    });
    player.LogIn();
    const int points = Me().Guild().GuildPoint;
    OpenLair();
    player.Tap("Go").Settle().Picture("Registered");
    EXPECT_EQ(Me().Guild().GuildPoint, points - 100);
    player.Tap("Go").Settle();
    EXPECT_EQ(player.Screen(), "BossFightPanel");
}

TEST_F(BossStories, HeNapsAndPaysTheNextDay) {
    Begin("g1");
    OnServer(player, [](Account& account) { account.Notes(); });
    player.clock.Pass(3 * Hour + 52 * Minute);
    OpenLair();
    player.Picture("Nap");
    EXPECT_FALSE(player.Sees("Buttons/Go"));
    EXPECT_NE(player.Reads("Info/Time").find("asleep"), std::string::npos);
}

}  // namespace
