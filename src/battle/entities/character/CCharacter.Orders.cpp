/*
 * Carries out the orders that reach a character as actions, and keeps its target and skill choice.
 * OnNewAction goes through a batch twice: particle and battle orders first, the player's own
 * orders second, so that the player has the last word. Each handler reads its fields in sequence
 * from the action. Targets are kept as UDIDs and looked up on every request, so no pointer to an
 * entity is stored in the two target properties.
 */
#include "battle/entities/character/CCharacter.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CSpecialCharEffectCompoment.h"
#include "battle/skills/CSkillComponentData.h"
#include "tutorial/CTutorialManager.h"

using namespace VORN;

namespace {

// Where the controller remembers the target.
constexpr char LastTarget[] = "LastTarget";
// The slow motion of a combination, which has a cut scene of its own, against that of an ultimate.
constexpr float CombinationHold = 0.4f;

}  // namespace

void CCharacter::OnNewAction(const std::vector<CAction*>& actions) {
    for (CAction* action : actions) {
        // Reading moves the offset, so both passes start again from the front of the data.
        action->Offset = 0;
        if (CTutorialManager* lessons = CTutorialManager::Existing())
            lessons->CheckAction(action->OpCode, UDID());
        CarryOutParticleOrder(*action);
        CarryOutBattleOrder(*action);
    }
    // If one batch holds a player's choice of target 7 and a battle order for target 9, the
    // character ends with 7, whichever came first in the list.
    for (CAction* action : actions) {
        action->Offset = 0;
        CarryOutPlayerOrder(*action);
    }
}

void CCharacter::CarryOutBattleOrder(CAction& action) {
    switch (action.OpCode) {
        case EAction::CHARACTER_MOVE: MoveAsOrdered(action); break;
        case EAction::CHARACTER_SELECT_TARGET:
            // The UDID must be read before the type byte, because that is how they lie in the
            // data.
            SetTargetUDID(action.ReadUInt16());
            SetTargetType(ETargetType{action.ReadByte()});
            break;
        case EAction::CHARACTER_PLAY_SKILL:
            SetSkillType(ESkillSlotType{action.ReadByte()});
            SetFury(0);
            break;
        default: break;
    }
}

void CCharacter::CarryOutPlayerOrder(CAction& action) {
    switch (action.OpCode) {
        case EAction::CHARACTER_INPUT_MOVE:
            MoveAsOrdered(action);
            SetDoReceivedMoveInput(true);
            SetBoostingMovement(true);
            break;
        case EAction::CHARACTER_INPUT_SELECT_TARGET:
            SelectTargetOfPlayer(action.ReadUInt16());
            SetTargetType(ETargetType{action.ReadByte()});
            break;
        case EAction::CHARACTER_INPUT_SELECT_NEXT_TARGET: SelectTargetOfPlayer(action.ReadUInt16()); break;
        case EAction::CHARACTER_INPUT_PLAY_SKILL: PlaySkillOfPlayer(ESkillSlotType{action.ReadByte()}); break;
        default: break;
    }
}

void CCharacter::MoveAsOrdered(CAction& action) {
    SetTargetPoint(action.ReadVector3());
    SetTargetType(ETargetType{action.ReadByte()});
    // Cancels only if the skill lists Move among the things that break it off.
    CancelSkill(SkillData(), "Move");
}

void CCharacter::SelectTargetOfPlayer(uint16_t udid) {
    SetTargetUDID(udid);
    // Kept apart from the current target, which battle orders may change without touching the
    // player's choice.
    SetTargetUDIDFromUser(udid);
}

void CCharacter::PlaySkillOfPlayer(ESkillSlotType type) {
    // None stands for the ultimate. A character without one returns here, before any fury is
    // spent.
    if (type == ESkillSlotType::None) {
        const CSkillComponentData* ultimate = GetSkillSlot(UltimateSlot);
        if (!ultimate) return;
        type = ultimate->SkillType;
    }
    SetSkillType(type);
    SetFury(0);

    CSpecialCharEffectCompoment* cinematic = CSpecialCharEffectCompoment::Of(*this);
    if (!cinematic) return;
    cinematic->SetupScene(this);
    // The flag lets the duration shrink only once. Without it a second combination would scale it
    // again, from 1 to 0.4 and then to 0.16.
    if (type == ESkillSlotType::COMBINATION && !cinematic->ModifiedFadingDuration) {
        cinematic->FadingDuration *= CombinationHold;
        cinematic->ModifiedFadingDuration = true;
    }
}

void CCharacter::SetTargetUDID(uint16_t udid) {
    CEntity* target = CEntityManager::Instance()->FindEntityByUDID(udid);
    if (mController) mController->Memories()[LastTarget] = target;
    // Stored even if no entity has this UDID; the event below needs a found entity.
    mTargetUDID.SetValue(udid);
    if (target) OnSwitchTarget.Raise(*target);
}

CEntity* CCharacter::GetTargetEntity() const {
    return CEntityManager::Instance()->FindEntityByUDID(mTargetUDID);
}

// Changes just the property: unlike SetTargetUDID it neither raises OnSwitchTarget nor tells the
// controller.
void CCharacter::SetTargetEntity(CEntity* entity) {
    if (UDIDOf(entity) != GetTargetUDID()) mTargetUDID.SetValue(UDIDOf(entity));
}

CEntity* CCharacter::GetTargetEntityFromUser() const {
    return CEntityManager::Instance()->FindEntityByUDID(mTargetUDIDFromUser);
}

void CCharacter::SetTargetEntityFromUser(CEntity* entity) { SetTargetUDIDFromUser(UDIDOf(entity)); }

void CCharacter::SetTargetType(ETargetType type) {
    if (type == GetTargetType()) return;
    if (mController) mController->Memories()[LastTarget] = static_cast<uint8_t>(type);
    mTargetType.SetValue(static_cast<uint8_t>(type));
}
