#include "data/CUserCache.h"
#include "devserver/DevServer.h"
#include "devserver/game/Player.h"
#include "engine/Frame.h"
#include "engine/device/Device.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "support/Player.h"
#include "support/TestLog.h"

namespace {

using testing::HasSubstr;

ZUserProfile& Me() { return *ZUserProfile::Instance(); }

TEST(MainRoad, ANewPlayerSeesTheIntroPicksAHeroAndStandsInTheLobby) {
    Player player;
    player.Tap("Play").Tap("Skip").WaitFor("StartingHeroPanel");
    player.Tap("Pellowin").Picture("Chosen").Tap("Set out together");
    ASSERT_EQ(player.Screen(), "MainMenuPanel");
    ASSERT_EQ(Me().ListHero().size(), 1u);
    EXPECT_EQ(Me().ListHero().front()->_ID(), "h3");
    EXPECT_EQ(player.Reads("Coin"), "10,000");
    EXPECT_EQ(player.Reads("Energy"), "60/60");
}

TEST(MainRoad, AChangeOfLanguageIsSeenAtOnceAndKept) {
    Player player{Profile()};
    player.Wait(3).Picture("Lobby").Tap("Option").Tap("R");
    EXPECT_EQ(player.Reads("Language"), "Tiếng Việt");
    player.Picture("Vietnamese").Tap("Exit").Wait(1);
    EXPECT_TRUE(player.Sees("Chiến dịch") && player.Sees("Rút thăm"));
    EXPECT_EQ(CUserCache::GetDefaultLanguage(), VORN::ELanguage::VI);
}

}  // namespace
