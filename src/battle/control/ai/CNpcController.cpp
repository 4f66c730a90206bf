/*
 * Holds a character's behaviours in a queue and steps only the front one, by the fixed time step
 * and only in the action phase; a complete one makes way for the next, which starts with the
 * following step.
 */
#include "battle/control/ai/CNpcController.h"

#include "battle/control/ai/CNPCHero.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Battle.h"
#include "engine/Frame.h"
#include "engine/scene/SceneObject.h"

void CNpcController::Init(CCharacter& characterEntity) {
    mCharacter = &characterEntity;
    AddBehavior(std::make_unique<VORN::NPC::CNPCHero>(characterEntity));
}

void CNpcController::ChangeBehavior() {
    // All are unloaded before the first is destroyed.
    for (const Behavior& behavior : mBehaviorQueue) behavior->OnUnLoad();
    mBehaviorQueue.clear();
}

void CNpcController::ManualFixupdate() {
    if (!CGameUtility::isUpdateActionPhase || mBehaviorQueue.empty()) return;
    mBehaviorQueue.front()->Update(engine::Frame::FixedSeconds());
    if (mBehaviorQueue.front()->IsComplete()) mBehaviorQueue.pop_front();
}

IBehaviorTreeEditor* CEntityBehaviorTree::GetBehaviorTreeObject() const {
    return Owner()->Get<IBehaviorTreeEditor>();
}
