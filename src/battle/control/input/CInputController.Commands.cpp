/*
 * Turns what the player asks for into commands, and commands into orders for characters. The Add
 * functions pack arguments into a pooled record and append it to Input, withdrawing an earlier
 * command that it replaces. OnInputCommandChange then reads the records back one by one, checks
 * them, gives the orders and resets the list. Nothing in a record names its arguments, so each
 * handler must read them in the order and types in which its Add function wrote them.
 */
#include "battle/control/input/CInputController.h"

#include "battle/control/input/CInputCommand.h"
#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/skills/CSkillComponentData.h"
#include "engine/Log.h"

using engine::Vector3;
using namespace VORN;

namespace {

// Only builds the text; OnInputCommandChange writes it to the log.
std::string Fault(const CInputCommand& cmd, std::string_view what) {
    return engine::Format("[CGameController]. UpdateInputCommand/{0} {1}", engine::EnumName(cmd.OpCode),
                          what);
}

// Reading moves the record's offset on, so the order of such calls has to be the order of the
// arguments.
CCharacter* ReadCharacter(CInputCommand& cmd) { return FindCharacter(cmd.ReadUInt16()); }

// NaN and infinity have to be caught before the point goes into the search for a place to walk to.
bool IsFinite(Vector3 point) {
    return std::isfinite(point.x) && std::isfinite(point.y) && std::isfinite(point.z);
}

}  // namespace

// The characterUDID only decides which older command gives way, 0 meaning the last one if it has
// the same opcode. The character that has to act is the first of the arguments.
template <class... Arguments>
void CInputController::AddCommand(uint16_t characterUDID, EInputCommand opCode, Arguments... arguments) {
    if (!Input) return;
    // Withdrawn before the new record is created, so that a replacement finds a free one even when
    // the pool was full.
    if (characterUDID == 0) {
        RemoveDuplicateCommand(opCode);
    } else {
        RemoveDuplicateCommand(characterUDID, opCode);
    }
    CInputCommand* command = CInputCommand::Create(characterUDID, opCode);
    // The pool is exhausted and Create has logged it; the request is dropped.
    if (!command) return;
    (command->Write(arguments), ...);
    Input->AddInputCommand(*command);
}

void CInputController::AddSelectPointCommand(uint16_t ownerUDID, Vector3 point, uint16_t targetUDID) {
    AddCommand(0, EInputCommand::SELECT_POINT, ownerUDID, targetUDID, ETargetType::None, point);
}

void CInputController::AddSelectTargetCommand(uint16_t ownerUDID, uint16_t targetUDID,
                                              ETargetType eTargetType) {
    AddCommand(0, EInputCommand::SELECT_TARGET, ownerUDID, targetUDID, eTargetType);
}

void CInputController::AddSelectOwnerCommand(uint16_t ownerUDID) {
    AddCommand(0, EInputCommand::SELECT_OWNER, ownerUDID);
}

void CInputController::AddPlaySkillCommand(uint16_t casterUDID, ESkillSlotType skillType) {
    AddCommand(0, EInputCommand::PLAY_SKILL, casterUDID, skillType);
}

// An empty slot adds no command.
void CInputController::AddPlaySkillCommand(const CCharacter& caster, int skillIndex) {
    if (const CSkillComponentData* skill = caster.GetSkillSlot(skillIndex))
        AddPlaySkillCommand(caster.UDID(), skill->SkillType);
}

// Keyed by the caster, so the combinations of heroes 5 and 7 wait side by side, while a second one
// of hero 5 replaces its first.
void CInputController::AddPlayCombinationSkillCommand(const CCharacter& caster) {
    AddCommand(caster.UDID(), EInputCommand::PLAY_SKILL, caster.UDID(), ESkillSlotType::COMBINATION);
}

void CInputController::SetMainCharacterEntity(const CEntity& entity) {
    if (&entity != SelectedOwner()) AddSelectOwnerCommand(entity.UDID());
}

void CInputController::RemoveDuplicateCommand(EInputCommand eCommand) {
    CInputCommand* last = Input->GetLastInputCommand();
    // Only the last command is looked at, so the sequence of different commands is kept: target,
    // skill, target stays three commands, while two points in a row leave just the later one.
    if (last && last->OpCode == eCommand) Withdraw(*last);
}

void CInputController::RemoveDuplicateCommand(uint16_t characterUDID, EInputCommand eCommand) {
    for (CInputCommand* command : Input->GetListInputCommand()) {
        // Has to leave at once, because Withdraw takes the command out of the list that this loop
        // walks.
        if (command->OpCode == eCommand && command->CharacterUDID == characterUDID) return Withdraw(*command);
    }
}

void CInputController::Withdraw(CInputCommand& cmd) {
    // Out of the list first: once returned, the record can be given out again, and the list must
    // not still point to it.
    Input->RemoveInputCommand(cmd);
    CInputCommand::Return(cmd);
}

void CInputController::OnInputCommandChange() {
    if (!Input) return;
    for (CInputCommand* command : Input->GetListInputCommand()) {
        // A command that fails is logged and does not stop those after it.
        if (const Failure failure = UpdateInputCommand(*command)) engine::LogError(*failure);
    }
    Input->ResetInputCommand();
}

CInputController::Failure CInputController::UpdateInputCommand(CInputCommand& cmd) {
    // Reading has to start at the first argument, wherever the offset was left before.
    cmd.Offset = 0;
    switch (cmd.OpCode) {
        case EInputCommand::SELECT_POINT: return SelectPoint(cmd);
        case EInputCommand::SELECT_TARGET: return SelectTarget(cmd);
        case EInputCommand::PLAY_SKILL: return PlaySkill(cmd);
        case EInputCommand::SELECT_OWNER: mSelectedOwner = ReadCharacter(cmd); return std::nullopt;
        case EInputCommand::None: break;
    }
    return "[CGameController]. Case " + engine::EnumName(cmd.OpCode) + " not set.";
}

CInputController::Failure CInputController::SelectPoint(CInputCommand& cmd) {
    CCharacter* owner = ReadCharacter(cmd);
    // All arguments are read before the first check, since a skipped read would shift those that
    // follow.
    const uint16_t nextTarget = cmd.ReadUInt16();
    const ETargetType targetType{cmd.ReadByte()};
    const Vector3 wanted = cmd.ReadVector3();
    if (!owner) return Fault(cmd, "character entity is null.");
    if (!IsFinite(wanted)) return Fault(cmd, "point is no number.");
    // Having no move left, or straying from the tutorial, is no fault: the command lapses without
    // a log entry.
    if (!HasMove()) return std::nullopt;
    // Done before the tutorial's check, which therefore judges the place that the character would
    // really go to.
    const Vector3 point = PathFindSystem::ClosestPlace(wanted);
    if (IsTutorialOnProgress() && !IsTutorialMoveCorrect(owner->UDID(), point)) return std::nullopt;

    // Reached only when nothing has refused the command, so a refused one costs no move.
    PayForMove();
    owner->Order(EAction::CHARACTER_INPUT_MOVE, point, targetType);
    // Handed on as a bare UDID and not looked up, unlike the target in SelectTarget.
    owner->Order(EAction::CHARACTER_INPUT_SELECT_NEXT_TARGET, nextTarget);
    return std::nullopt;
}

CInputController::Failure CInputController::SelectTarget(CInputCommand& cmd) {
    CCharacter* owner = ReadCharacter(cmd);
    const CCharacter* target = ReadCharacter(cmd);
    const ETargetType targetType{cmd.ReadByte()};
    if (!owner) return Fault(cmd, "character entity is null.");
    if (!target) return Fault(cmd, "target entity is null.");
    if (!HasMove()) return std::nullopt;
    if (IsTutorialOnProgress() && !IsTutorialAttackCorrect(owner->UDID(), target->UDID()))
        return std::nullopt;

    PayForMove();
    owner->Order(EAction::CHARACTER_INPUT_SELECT_TARGET, target->UDID(), targetType);
    // Selecting a target also starts the walk, to the place closest to where the target stands
    // now.
    owner->Order(EAction::CHARACTER_INPUT_MOVE, PathFindSystem::ClosestPlace(target->GetPosition()),
                 targetType);
    return std::nullopt;
}

// Needs no move and pays for none; only the tutorial can hold back a known caster, and then the
// cast is not counted.
CInputController::Failure CInputController::PlaySkill(CInputCommand& cmd) {
    CCharacter* caster = ReadCharacter(cmd);
    const ESkillSlotType skillType{cmd.ReadByte()};
    if (!caster) return Fault(cmd, "character entity is null.");
    if (IsTutorialOnProgress() && !IsTutorialCastSkillCorrect(caster->UDID())) return std::nullopt;

    caster->Order(EAction::CHARACTER_INPUT_PLAY_SKILL, skillType);
    ++mNumOfCastFuryAction;
    return std::nullopt;
}

// Input must be set: OnInputCommandChange has checked it before any handler gets here.
bool CInputController::HasMove() const { return Input->GetTurnToMove() > 0; }

void CInputController::PayForMove() {
    OnCalculateCommandSkillValue.Raise();
    UpdateStackCountUI();
    ++mNumOfMoveAction;
}
