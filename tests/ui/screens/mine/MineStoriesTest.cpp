// The mine, as it is played.
#include "devserver/game/player/Player.h"
#include "model/gems/ZArtisan.h"
#include "model/mine/ZMine.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/ZServerManager.h"
#include "support/StorySteps.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/mine/CMinePanel.h"

namespace {

using VORN::EMineType;

constexpr float Hour = 3600;

void ExpectStock(EMineType mine, int64_t amount) { EXPECT_EQ(Me().Mine().StockOf(mine).Amount, amount); }

class MineStories : public testing::Test {
protected:
    static void Open(Player& player) { player.Tap("Mine").WaitFor("GoldPanel").Settle(); }
    // And reads what came out.
    static std::string Collect(Player& player, const std::string& shaft) {
        player.Tap(shaft + "/BG2").Settle();
        return player.Reads(shaft + "/value");
    }
    // What now lies in the shaft that was emptied last. The mine itself lists only gems.
    static std::string ReadCartOf(Player& player, const std::string& block) {
        player.Wait(1);
        // The popup is called by hand on the open panel, and closed again with its button so that
        // the caller can go on tapping the mine.
        CUxManager::Instance()->GetPanel<CMinePanel>("MinePanel")->ShowCollectPopup();
        player.Settle().Picture(block);
        const std::string words = player.Reads(block);
        player.Tap("Into the bag").Settle();
        return words;
    }
};

TEST_F(MineStories, GoldGrowsWhileThePlayerIsAway) {
    Player player(Profile().Level(8));
    Open(player);
    player.Picture("First");
    EXPECT_EQ(player.Reads("GoldPanel/Time"), "Full to the brim");
    // A shaft holds eight hours of work: at 240 an hour, as seen further down, that makes 1920.
    EXPECT_EQ(ReadCartOf(player, "CollectGold"), "1920");
    EXPECT_EQ(Collect(player, "GoldPanel"), "1920x");
    EXPECT_TRUE(IsUiSoundPlaying("sfx_coins"));
    player.Picture("Collected");
    EXPECT_EQ(Me().Gold(), 10'000 + 1920);
    ExpectAgreement(player);
    EXPECT_EQ(player.Tap("GoldPanel/BG2").Reads("Title"), "NOTHING YET");
    player.Tap("Confirm");
    // Shafts not yet opened have a grey face to tap instead of BG2, and answer with a notice.
    for (const char* locked : {"ItemPanel", "GemPanel"}) {
        EXPECT_EQ(player.Tap(std::string(locked) + "/BG_Gray").Reads("Title"), "BOARDED UP");
        player.Tap("Confirm");
    }

    ZServerManager::ReturnToStart();
    // The hour passes while nobody is logged in, so the 240 must come from the time away and not
    // from a running screen.
    player.clock.Pass(Hour);
    player.Settle().LogIn();
    Open(player);
    ExpectStock(EMineType::Gold, 240);
    EXPECT_EQ(Collect(player, "GoldPanel"), "240x");
    EXPECT_EQ(Me().Gold(), 10'000 + 1920 + 240);
    ExpectAgreement(player);
}

TEST_F(MineStories, ADeeperMineHasMoreShafts) {
    Player player(Profile().Level(17).Has("Gold", 20'000));
    Open(player);
    player.Tap("Upgrade").Settle().Picture("TooFewStars");
    EXPECT_EQ(player.Reads("ValueStar"), "0/27");
    EXPECT_EQ(player.Tap("ImgUpgrade").Reads("Title"), "NOT YET");
    player.Tap("Very well").Tap("PopupUpMine/Exit").Settle().Tap("HUDBack").Settle();

    // The victories that bring the stars are entered on the server, so he has to log in again
    // before the mine can see them.
    OnServer(player, [](devserver::Player& account) { Profile().Won(20015).ApplyTo(account); });
    ZServerManager::ReturnToStart();
    player.Settle().LogIn();
    Open(player);
    // The two upgrades cost 3000 and 6000, and the uncollected gold, 1920, is paid out on the way:
    // the purse ends 7080 below this.
    const int gold = Me().Gold();
    // Holding a requirement explains it; letting go must not buy the upgrade, so the level is
    // still 1.
    player.Tap("Upgrade").Settle().Hold("GoldRequirement", 1).Settle();
    EXPECT_EQ(Me().Mine().MineLevel, 1) << "He has only read what the price is for.";
    player.Tap("PopupUpMine/Exit").Settle();
    for (const int level : {2, 3}) {
        player.Tap("Upgrade").Settle().Picture("Deeper").Tap("ImgUpgrade").Settle().Picture("Done");
        EXPECT_EQ(player.Reads("Title"), "A LEVEL DEEPER");
        player.Tap("Down we go").Settle();
        EXPECT_EQ(Me().Mine().MineLevel, level);
    }
    // Both shafts are full when they open.
    EXPECT_EQ(Me().Gold(), gold + 1920 - 3000 - 6000);
    player.Wait(1).Picture("Open");
    ExpectStock(EMineType::Exp, 8);
    ExpectStock(EMineType::Gem, 2);

    const int potions = Me().GetQuantityItem("pot_001_01");
    EXPECT_EQ(Collect(player, "ItemPanel"), "8x");
    EXPECT_EQ(Me().GetQuantityItem("pot_001_01"), potions + 8);
    ExpectAgreement(player);
    // Potions come one an hour, so three hours give three. The gem shaft was already full with 2
    // and stays at that.
    player.clock.Pass(3 * Hour);
    EXPECT_EQ(ReadCartOf(player, "CollectExp"), "x3");
    player.Tap("GemPanel/BG2").Settle().Picture("Gems");
    EXPECT_EQ(player.Find("CollectGem/Items")->ChildCount(), 2);
    player.Tap("Into the bag").Settle();
    EXPECT_EQ(ZArtisan::Instance()->GemCount(), 2);
    ExpectStock(EMineType::Gem, 0);

    OnServer(player, [](devserver::Player& account) {
        const int most = account.VipRow()["MaxGem"].Number();
        // Two gems are in the box already, so the count begins at 2 and stops when MaxGem is
        // reached.
        for (int count = 2; count < most; ++count) account.AddGem("gem_fire", 1);
    });
    ZServerManager::ReturnToStart();
    // Ten hours are enough to fill the gem shaft with 2 again, which the full box then cannot
    // take.
    player.clock.Pass(10 * Hour);
    player.Settle().LogIn();
    Open(player);
    ExpectStock(EMineType::Gem, 2);
    EXPECT_EQ(player.Tap("GemPanel/BG2").Reads("Title"), "YOUR GEM BOX IS FULL");
}

}  // namespace
