/*
 * Tears down the battle's singletons and puts static state back, in an order that lets entities
 * still reach pools, scheduler and match while they are destroyed.
 */
#include "battle/rules/ResetBattle.h"

#include "battle/control/BattleControl.h"
#include "battle/entities/CEntity.h"
#include "battle/entities/CEntityManager.h"
#include "core/CGameUtility.Battle.h"
#include "core/CJobScheduler.h"
#include "engine/world/SkyBox.h"
#include "match/CVORN.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/pools/CPoolerProjectile.h"
#include "presentation/pools/CPoolerSkill.h"

void ResetBattle() {
    // The entities go first: as they take leave, they still use the rest.
    CEntityManager::DestroyInstance();
    CEntity::Reset();
    CAction::Reset();

    CPoolerSkill::DestroyInstance();
    CPoolerProjectile::DestroyInstance();
    CPoolerManager::DestroyInstance();
    ResetBattleControl();
    CJobScheduler::DestroyInstance();
    // Args is static, so it outlives the scheduler instance and has to be emptied by itself; the
    // same goes for isUpdateActionPhase below.
    CJobScheduler::Args.clear();
    CVORN::DestroyInstance();
    CGameUtility::ClearLibrary();
    CGameUtility::isUpdateActionPhase = true;
    engine::SetSkyBox(nullptr);
}
