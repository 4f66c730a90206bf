/*
 * Fills part of the store in one straight run, so that look-ups find those tables already read.
 * Tables not called here, such as ListVIPInfo, wait for their first use. The model headers are
 * needed because CDataManager.h only declares the row classes by name.
 */
#include "tables/CDataManager.h"

#include "model/account/AccountRows.h"
#include "model/assault/ZAssaultInfo.h"
#include "model/crusade/CrusadeRows.h"
#include "model/guild/ZGuildInfo.h"
#include "model/heroes/CheerRows.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItemInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/skills/SkillRows.h"
#include "model/tasks/ZTaskInfo.h"
#include "presentation/pools/ZTextAP.h"

CDataManager::CDataManager() = default;
CDataManager::~CDataManager() = default;

void CDataManager::PreloadTables() {
    ListUserProfileLevelInfo.Load(false);
    ListItemInfo.Load(true);
    ListRewardInfo.Load(true);
    ListNodeInfo.Load(true);
    ListShopPack.Load(true);
    ListCharacterInfo.Load(true);
    ListCharacterLevelInfo.Load(true);
    AssaultInfo.Load(true);
    LoadAssaultV2Info();
    GuildInfo.Load(true);
    ListCrusadePackageInfo.Load(true);
    // GetSkillData and GetSkillComponentData do not load by themselves, so this must run before
    // either is asked.
    LoadSkillConfig(true);
    ListTaskInfo.Load(true);
    ListGuildTaskInfo.Load(true);
    ListTextAP.Load(true);
    // The gem and recipe loaders fill objects outside this class, which do not load on first use.
    LoadGemRare();
    LoadGemOffsetRate();
    LoadGemLevelUp();
    LoadRecipeInfo();
    LoadListCharacterGradeAttributeInfo();
    ListCheerSlotInfo.Load(true);
    ListCharacterCheerInfo.Load(true);
    // The hero training tables, too, stay empty until their loaders run.
    LoadHeroTraining_Level();
    LoadHeroTraining_General();
    LoadHeroTraining_Attributes();
    ListCheerAttributeMapping.Load(true);
    ListSkillLevelInfo.Load(true);
    ListSkillInfo.Load(true);
    LoadGameplayConfig(true);
    LoadForbidenName();
}
