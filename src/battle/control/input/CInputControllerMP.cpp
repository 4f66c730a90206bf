/*
 * Replaces the way commands are carried out for real-time battles. On the commanding device the
 * waiting commands are handed to the match mode, the markers of its moves are hidden and the list
 * is emptied. PlaySkill checks the caster anew before it gives the order, and moves are counted
 * and paid for only where control is active.
 */
#include "battle/control/input/CInputControllerMP.h"

#include "battle/control/input/CInputCommand.h"
#include "battle/control/input/CTouchInput.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "battle/skills/CSkillComponentData.h"
#include "match/CMatchManager.h"
#include "match/IMatchMode.h"

using VORN::EInputCommand;
using VORN::ESkillSlotType;

namespace {

bool IsOrderToMove(const CInputCommand& command) {
    return command.OpCode == EInputCommand::SELECT_POINT || command.OpCode == EInputCommand::SELECT_TARGET;
}

// None stands for "the ultimate, whichever it is": a client that does not know the hero's slot
// sends it, and it passes here if a slot exists.
bool CanCast(const CCharacter& caster, ESkillSlotType type) {
    const CSkillComponentData* ultimate = caster.GetSkillSlot(VORN::UltimateSlot);
    const bool isAble = caster.IsAlive() && !caster.IsSilent() && !caster.IsStun() && !caster.IsSleep();
    return isAble && caster.IsFuryFull() && ultimate &&
           (type == ESkillSlotType::None || type == ultimate->SkillType);
}

}  // namespace

void CInputControllerMP::OnInputCommandChange() {
    IMatchMode* battle = CMatchManager::GetMultiMode();
    // Returning here leaves the commands in the list.
    if (!battle || !IsControlActive()) return;
    battle->OnClientInput(*Input);
    for (CInputCommand* command : Input->GetListInputCommand()) {
        if (!IsOrderToMove(*command)) continue;
        // Reading starts from the front again, where the UDID of the moving hero stands.
        command->Offset = 0;
        const CEntity* owner = CEntityManager::Instance()->FindEntityByUDID(command->ReadUInt16());
        if (owner) GetTouchInput()->ProcessHideMarkerMP(*owner);
    }
    // Comes after the loop, which still reads the commands; without it the same ones would be
    // handed over again in the next step.
    Input->ResetInputCommand();
}

bool CInputControllerMP::HasMove() const { return !IsControlActive() || CInputController::HasMove(); }

void CInputControllerMP::PayForMove() {
    if (!IsControlActive()) return;
    // The payment is announced first, so that the gauge is redrawn from the new value.
    OnCalculateCommandSkillValue.Raise();
    UpdateStackCountUI();
}

CInputController::Failure CInputControllerMP::PlaySkill(CInputCommand& cmd) {
    CCharacter* caster = FindCharacter(cmd.ReadUInt16());
    // The fields must be read in the order they were written: the caster's UDID, then one byte for
    // the type. A refused cast reports no failure.
    const ESkillSlotType type{cmd.ReadByte()};
    if (caster && CanCast(*caster, type)) caster->Order(VORN::EAction::CHARACTER_INPUT_PLAY_SKILL, type);
    return std::nullopt;
}
