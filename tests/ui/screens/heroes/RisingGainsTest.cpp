/*
 * Checks that gains still rising after equipping give way to a newly opened popup, while those
 * earned inside the UseExp popup play over it.
 */
#include "support/StorySteps.h"

namespace {

TEST(RisingGains, MakeRoomForAPopupButNotForItsOwn) {
    Player player(Profile().Level(9).Hero("h2", 8).Item("itm_11").Item("pot_001_01", 2));
    OpenHero(player).Tap("Item_0").Tap("EquipBtn").Tap("Item_0");
    EXPECT_FALSE(player.Sees("Damage 8")) << "It lies on the popup.";
    player.Tap("ConfirmBtn").Tap("ExpBar/Add").Tap("Scroll/h2").WaitFor("Health 90");
    EXPECT_EQ(player.Screen(), "HeroInfoPanel+UseExp");
}

}  // namespace
