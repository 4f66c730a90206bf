/*
 * Ties control code to the engine: four component classes are registered under the names by which
 * templates ask for them, and the path, target and selector state that outlives single objects is
 * cleared through static calls, so no instance is needed.
 */
#include "battle/control/BattleControl.h"

#include "battle/control/ai/CNpcController.h"
#include "battle/control/ai/TargetPicks.h"
#include "battle/control/paths/PathFindBoard.h"
#include "battle/control/paths/PathFindSystem.h"
#include "battle/control/paths/TestPrediction.h"
#include "battle/control/selectors/CSelectCharacterFactory.h"
#include "battle/entities/controller/CAnimationEvent.h"
#include "engine/scene/ComponentClass.h"

void RegisterControlClasses() {
    engine::RegisterComponent<CAnimationEvent>("CAnimationEvent");
    engine::RegisterComponent<WeaponTrail>("WeaponTrail");
    engine::RegisterComponent<CEntityBehaviorTree>("CEntityBehaviorTree");
    engine::RegisterComponent<TestPrediction>("TestPrediction");
}

void ResetBattleControl() {
    PathFindSystem::DestroyInstance();
    PathFindBoard::Reset();
    VORN::NPC::ResetTargetLog();
    VORN::CSelectCharacterFactory::Reset();
}
