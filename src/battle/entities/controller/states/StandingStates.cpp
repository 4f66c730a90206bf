/*
 * Starts and stops the animations of a character that idles, casts its ultimate or casts the skill
 * of a pair. Each state acts on the character and its controller: entering sets an animation,
 * leaving ends the same one. Both skill states first put the target point at the character's own
 * position, and clear the skill type when they end.
 */
#include "battle/entities/controller/states/StandingStates.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/rules/Ground.h"
#include "core/CGameUtility.Battle.h"
#include "engine/scene/SceneObject.h"
#include "model/skills/SkillRows.h"
#include "tables/CDataManager.h"

using VORN::EAnimState;

namespace {

void LookAtTarget(const CCharacter& character) {
    if (const CEntity* target = character.GetTargetEntity())
        character.SceneObject()->LookAt(target->GetPosition());
}

}  // namespace

void CCharacter_Idle::EnterState() {
    mCharacter.SetPosition(OnGround(mCharacter.GetPosition()));
    mController.SetAnimState(EAnimState::Idle);
}

void CCharacter_Idle::UpdateState(float dt) {
    if (const CEntity* target = mCharacter.GetTargetEntity()) RotateToTarget(target->GetPosition(), dt);
    CastUninterruptibleSkill();
}

void CCharacter_Idle::ExitState() { mController.ExitState(EAnimState::Idle); }

void CCharacter_UltimateSkill::EnterState() {
    mCharacter.SetTargetPoint(mCharacter.GetPosition());
    LookAtTarget(mCharacter);
    Play(EAnimState::Ultimate_Skill);
}

void CCharacter_UltimateSkill::ExitState() {
    mCharacter.SetSkillType(VORN::ESkillSlotType::None);
    Stop(EAnimState::Ultimate_Skill);
}

void CCharacter_CombinationSkill::EnterState() {
    mCharacter.SetTargetPoint(mCharacter.GetPosition());
    const auto pair = CDataManager::Instance()->GetCombinationSkillMapping(mCharacter.Name());
    // A character without a mapping is treated like a pair of any other type: it turns to its
    // target and plays the animation.
    if (pair && pair->CombinationType == "Fusion") {
        mController.SetAnimState(EAnimState::Combination_Skill);
        // Unless isUpdateActionPhase is set, a fused pair only changes its animation and casts
        // nothing here.
        if (CGameUtility::isUpdateActionPhase) mCharacter.ActiveSkillIndex(VORN::CombinationSlot);
    } else {
        LookAtTarget(mCharacter);
        Play(EAnimState::Combination_Skill);
    }
}

void CCharacter_CombinationSkill::ExitState() {
    mCharacter.SetSkillType(VORN::ESkillSlotType::None);
    Stop(EAnimState::Combination_Skill);
}
