// Evenings at the artisan's bench, as they are played.
#include "data/CUserCache.h"
#include "devserver/DevServer.h"
#include "devserver/game/Player.h"
#include "engine/scene/SceneObject.h"
#include "model/gems/ZGem.h"
#include "model/heroes/HeroBonuses.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "support/Player.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

// Three fires, a lightning and an arcane: what the Smith's Tablet wants.
Profile Collector() {
    return Profile().Level(20).Has("Gold", 90000).Has("Diamond", 500).With([](devserver::Player& own) {
        for (const char* gem : {"gem_fire", "gem_fire", "gem_fire", "gem_fire", "gem_lightning", "gem_arcane"})
            own.AddGem(gem, 1);
        own.AddItem("rcp_1");
        own.AddItem("rcp_3");
    });
}

class GemStories : public testing::Test {
protected:
    GemStories() {
        CUserCache::SetSelectedHero("h2");
        ShowPanel("ArtisanPanel");
        player.Settle();
    }

    const CGemTabletData& Worn() const { return Me().GetHero("h2")->GemTabletData(); }
    void SetIn(const char* element) {
        player.Tap(engine::Format("Filter/{0}", element)).Settle();
        player.Tap("Scroll/GemSmall").Settle().Tap("btnEquip").Settle();
    }

    Player player{Collector()};
};

TEST_F(GemStories, ATabletWakesWhenTheRightGemsStandAroundIt) {
    player.Picture("Bench").Tap("Scroll/RecipeSmall").Settle().Picture("Tablet").Tap("btnEquip").Settle();
    player.Picture("Warning").Tap("Yes").Settle();
    EXPECT_FALSE(Worn().RecipeID().empty());
    const size_t before = Worn().ListAbilityID().size();
    for (const char* element : {"Fire", "Fire", "Fire", "Lightning", "Arcane"}) SetIn(element);
    player.Picture("Awake");
    EXPECT_EQ(Worn().GemCount(), 5);
    EXPECT_GT(Worn().ListAbilityID().size(), before + 3) << "three elements, and the tablet's own";
    player.Tap("Filter/Fire").Settle().Tap("Scroll/GemSmall").Settle().Tap("btnEquip").Settle();
    EXPECT_EQ(player.Reads("Content"), "All five sockets are taken.");
}

TEST_F(GemStories, AGemIsTakenOutOrBrokenOut) {
    SetIn("Fire");
    SetIn("Fire");
    player.Tap("Tablet/S1").Settle().Picture("Gem").Tap("btnRemove").Settle();
    EXPECT_EQ(Me().Diamond(), 495);
    player.Tap("Tablet/S2").Settle().Tap("btnRemoveFree").Settle().Tap("Yes").Settle();
    EXPECT_EQ(Worn().GemCount(), 0);
}

TEST_F(GemStories, AGemGrowsInTheFire) {
    player.Tap("Filter/Fire").Settle().Tap("Scroll/GemSmall").Settle().Tap("btnUpgrade").Settle();
    player.Picture("Fire").Tap("Scroll/GemSmall").Settle().Picture("Fed");
    EXPECT_EQ(player.Reads("SuccessRate"), "Chance: 100%");
    player.Tap("btnUpGrade").Settle().Picture("Grown");
    EXPECT_EQ(player.Reads("Pick/Level"), "Lv.2");
    EXPECT_EQ(Me().Gold(), 89500);
}

}  // namespace
