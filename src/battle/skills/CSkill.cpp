/*
 * Translates spawn and unspawn actions into states of the skill's controller, which does the work
 * in its own updates. A spawn fills the properties and the target position first, then sets Begin
 * and activates the controller, whose next update reads them. Without a controller the actions are
 * ignored.
 */
#include "battle/skills/CSkill.h"

#include "battle/entities/CAction.h"
#include "battle/skills/CSkillController.h"
#include "engine/scene/SceneObject.h"

using VORN::EAction;

void CSkill::SetupConnection() {
    mController = SceneObject() ? SceneObject()->Get<CSkillController>() : nullptr;
    if (!mController) return;
    mController->SetEntity(this);
    mController->Init();
}

void CSkill::RegisterObjectProperties() {
    CEntity::RegisterObjectProperties();
    RegisterObjectState(mSkillID, false);
    RegisterObjectState(mSkillLevel, false);
    RegisterObjectState(mOwnerUDID, false);
    RegisterObjectState(mTargetUDID, false);
}

void CSkill::SetStartParameter(const StartParameter* parameters) {
    if (parameters) mStartParameter = *parameters;
}

void CSkill::OnNewAction(const std::vector<CAction*>& actions) {
    if (!mController) return;
    for (CAction* action : actions) {
        action->Offset = 0;
        switch (action->OpCode) {
            case EAction::SKILL_SPAWN_INSTANCE:
            case EAction::SKILL_SPAWN_TARGETPOSITION:
            case EAction::SKILL_SPAWN_TARGETENTITY: Spawn(*action); break;
            // This only asks for the end: the controller still queues OnExit and waits for its
            // graph before the entity goes back to its pool.
            case EAction::SKILL_UNSPAWN: mController->SetState(VORN::ESkillControllerState::Exit); break;
            default: break;
        }
    }
}

// In its pool it does not move.
void CSkill::AutoUpdate(float dt) {
    const engine::SceneObject* object = SceneObject();
    if (object && object->IsActiveInHierarchy()) CEntity::AutoUpdate(dt);
}

void CSkill::Spawn(CAction& action) {
    // The reads must keep the order in which the action was written; the vector follows only in a
    // position spawn.
    mSkillID.SetValue(action.ReadUInt32());
    mSkillLevel.SetValue(action.ReadUInt16());
    mOwnerUDID.SetValue(action.ReadUInt16());
    mTargetUDID.SetValue(action.ReadUInt16());
    const bool isAtPoint = action.OpCode == EAction::SKILL_SPAWN_TARGETPOSITION;
    mController->SetTargetPosition(isAtPoint ? action.ReadVector3() : engine::Vector3());
    mController->SetState(VORN::ESkillControllerState::Begin);
    mController->SetActive(true);
}
