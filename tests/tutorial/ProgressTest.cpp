/*
 * Checks how the tutorial's progress number moves on and how its overlays are shown. The progress
 * tests log in with a small profile, set a step, hand CTutorialManager a note and read the step
 * back from ZUserProfile. The overlay test works in the main menu's scene and calls the manager
 * directly.
 */
#include "data/CUserCache.Account.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "model/campaign/ZCampaign.h"
#include "model/profile/ZUserProfile.h"
#include "support/Documents.h"
#include "support/Player.h"
#include "support/TestLog.h"
#include "tutorial/CTutorialManager.h"

namespace {

// Gives the progress after one note. The step is overwritten first, so calls do not depend on
// those before.
int After(std::string_view note, int progress) {
    ZUserProfile::Instance()->SetTutorial(progress);
    CTutorialManager::Instance()->SaveTutorialCheckPoint(note, false, true);
    return ZUserProfile::Instance()->Tutorial();
}

TEST(TutorialProgress, ANoteCountsOnlyAtItsStep) {
    const struct {
        const char* note;
        int before, after;
    } cases[] = {
        {"changeNameFirstTime", 1, 10000},
        {"changeNameFirstTime", 20000, 20000},
        {"changeNameFirstTime", 0, 0},
        {"useLotteryTicket", 10000, 20000},
        {"useLotteryTicket", 130000, 140000},
        {"useLotteryTicket", 30000, 30000},
        {"receiveFirstAchivement_m1001", 60000, 70000},
        {"receivePetSouls", 60000, 60000},
        {"joinGuild", 90001, 100000},
        {"mine", 180000, 190000},
        {"mine", 180001, 180001},
        {"assaultV2", 220002, 230000},
        {"shop", 199999, 199999},
        {"robbery", 280001, 290000},
        {"guildWar", 400000, 410000},
        {"GuildWar", 400000, 400000},
    };
    LogInWith("{}");
    for (const auto& [note, before, after] : cases) EXPECT_EQ(After(note, before), after) << note << before;
}

TEST(TutorialProgress, AVictoryOpensWhatNodeAndLevelAllow) {
    const struct {
        int highestNode, level, before, after;
    } cases[] = {
        {20002, 1, 20000, 30000},    {20003, 2, 30000, 30000},    {20003, 2, 40000, 50000},
        {20005, 4, 80004, 80004},    {20005, 5, 80004, 90000},    {20006, 6, 120000, 130000},
        {20004, 7, 20000, 160000},   {20010, 30, 170000, 180000}, {20010, 30, 230000, 240000},
        {20010, 30, 240000, 240000}, {20010, 17, 390000, 390000}, {20010, 18, 390000, 400000},
    };
    for (const auto& [highestNode, level, before, after] : cases) {
        // Doubled braces stand for single ones in the format, so level 4 gives {"Level": 4}.
        LogInWith(engine::Format(R"({{"Level": {0}}})", level));
        // The node is set after the login, which brings a new profile.
        ZUserProfile::Instance()->Campaign().HighestNodeID = highestNode;
        EXPECT_EQ(After("campaignVictory", before), after) << before;
    }
}

TEST(TutorialProgress, TheFirstPartyHasAllHeroesFromTheFrontToTheRear) {
    LogInWith(R"({"Level": 2, "ListHero": [{"_ID": "h2", "Level": 2}, {"_ID": "h3", "Level": 2}]})");
    CTutorialManager::_SetCampaignDefaultTeamAttack();
    EXPECT_EQ(CUserCache::GetCampaignTeamParty(0), (std::vector<std::string>{"h2", "h3"}));
    // Both heroes have level 2, so 2 is reached and 3 is not.
    EXPECT_TRUE(CTutorialManager::_CheckHeroMaxLevel(2));
    EXPECT_FALSE(CTutorialManager::_CheckHeroMaxLevel(3));
}

TEST(TutorialOverlay, IsBuiltOnceAndItsLocksCallForAttention) {
    Player player("MainMenuScene");
    CTutorialManager& tutorial = *CTutorialManager::Instance();
    engine::SceneObject* canvas = engine::Scene::Find("CanvasOnTop");
    tutorial.ShowTutorialScene(canvas, "Tut_LockUlti");
    engine::SceneObject* overlay = canvas->FindChild("Tut_LockUlti");
    // The ring is put into the overlay by hand. If the second call built a new Tut_LockUlti, the
    // tap on the lock would not reach this ring.
    auto* ring = engine::SceneObject::Create("FXTouch", overlay)->Add<engine::Animator>();
    tutorial.ShowTutorialScene(canvas, "Tut_Move");
    EXPECT_FALSE(overlay->IsActive());
    tutorial.ShowTutorialScene(canvas, "Tut_LockUlti");
    player.Settle().Tap("Lock");
    EXPECT_EQ(ring->State(), "FXTouch_CircleWarning");

    ExpectError("Tut_Nothing is not found");
    tutorial.ShowTutorialScene(canvas, "Tut_Nothing");
    // An unknown name must not leave the manager believing that an overlay is shown.
    EXPECT_FALSE(tutorial.IsShowTutorial());
}

}  // namespace
