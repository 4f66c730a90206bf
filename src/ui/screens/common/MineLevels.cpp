/*
 * Looks up the mine's next level and checks whether the player can pay for it.
 */
#include "ui/screens/common/MineLevels.h"

#include "model/mine/CMineConfig.h"
#include "model/mine/ZMine.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"

const CMineLevelData* MineLevels::Next() {
    const std::shared_ptr<CMineConfig> config = CDataManager::Instance()->MineConfig();
    // At mine level 4 this asks for level 5.
    return config ? CMineConfig::AtLevel(config->MineLevelDataList, Me().Mine().MineLevel + 1) : nullptr;
}

bool MineLevels::IsAbleToUpgrade() {
    const CMineLevelData* next = Next();
    // Tested first, since there may be no next level or no config.
    return next && CDataManager::Instance()->EarnedCampaignStars >= next->RequiredStars &&
           Me().Gold() >= next->RequiredGold;
}
