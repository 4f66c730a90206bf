#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "engine/Scene.h"
#include "match/CMatchManager.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "model/campaign/ZCampaign.h"
#include "model/profile/ZUserProfile.h"
#include "support/Campaigner.h"
#include "support/TestLog.h"

TEST(Campaign, Look) {
    AllowErrors("Audios/");
    Campaigner player({.members={"h2","h3","h18","p1","p2"},.level = 10, .node = 20008});
    player.Enter();
    player.Picture("begin").Tap("Auto").Tap("XSpeed").Tap("XSpeed").Picture("refused").Tap("XSpeed").Tap("Pause").Tap("Go on");
    for (int i = 0; i < 60 && !CMatchManager::IsEnding(); ++i) player.Wait(2).Picture("f");
    player.FightToTheEnd().Wait(4).Settle();
}
