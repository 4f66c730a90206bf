/*
 * Plays one campaign battle from the main menu to its end and takes pictures on the way, with no
 * expectations of its own about what they show.
 */
#include "match/CMatchManager.h"
#include "support/Player.h"
#include "support/Documents.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "data/CUserCache.h"
#include "ui/framework/CUxManager.h"

TEST(Campaign, Look) {
    AllowErrors("Audios/");
    Player player("MainMenuScene", []{ LogInWith(R"({"Level":10,"ListHero":[{"_ID":"h2","Level":20,"Skills":[1,1,0,0,1]},{"_ID":"h3","Level":20,"Star":3},{"_ID":"h18","Level":20}],"ListPet":[{"_ID":"p1","Level":10},{"_ID":"p2","Level":10}]})");});
    CUserCache::SetGameMode(VORN::EGameMode::Campaign);
    // Match and reward are set before the scene is switched.
    CDataManager::Instance()->LoadCampaignMatchInfo("x", 1, 20008, {"h2","h3","h18","p1","p2"}, nullptr);
    CDataManager::Instance()->CampaignPreReward=JsonOf(R"({"Gold":1300,"ListItemID":"itm_11|itm_12|itm_13|pot_001_01|itm_11|itm_12"})");
    CUxManager::Instance()->SwitchPlayScene("PlayScene01");
    player.Wait(1.5).Picture("loading").WaitUntil(CMatchManager::IsPlaying);
    player.Picture("begin").Tap("Auto").Tap("XSpeed").Tap("XSpeed").Picture("refused").Tap("XSpeed").Tap("Pause").Tap("Go on");
    // Gives up after 40 rounds of 2.5 seconds, so a battle that does not end cannot hold the test
    // for ever.
    for (int i = 0; i < 40 && !CMatchManager::IsEnding(); ++i) player.Wait(2.5).Picture("f");
    player.Wait(4).Settle();
}
