/*
 * Represents a team's input as an entity and connects it to the CInputController on its scene
 * object. Local commands are gathered by AddInputCommand, while received ones are read from a
 * message, checked against the team and played through the controller. SetupConnection has to run
 * first, since the team, the UI and received commands all go through mController; without a
 * controller those steps are skipped.
 */
#include "battle/entities/CInput.h"

#include "battle/control/input/CInputCommand.h"
#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "core/ZMathHelper.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "match/CGameplayConfig.h"
#include "tables/CDataManager.h"

namespace {

// The controller has its own words for a character that does not exist.
bool IsForAnotherTeam(CInputCommand& command, VORN::ETeam team) {
    // The command starts with the number of the entity it is for, so reading begins at 0.
    command.Offset = 0;
    const CEntity* commanded = CEntityManager::Instance()->FindEntityByUDID(command.ReadUInt16());
    return commanded && commanded->GetTeam() != team;
}

}  // namespace

void CInput::SetupConnection() {
    mController = SceneObject()->Get<CInputController>();
    if (!mController) return;
    mController->SetEntity(this);
    mController->Init();
}

void CInput::SetupKind() {
    if (const auto config = CDataManager::Instance()->GameplayConfig())
        mCommandSkillValue = config->F_INITIALIZATION;
    // The starting team, set through SetTeam so that the radar receives it too.
    SetTeam(VORN::ETeam::TeamA);
}

void CInput::RegisterObjectProperties() {
    CEntity::RegisterObjectProperties();
    RegisterObjectState(mInputCommandList, false);
    RegisterObjectState(mTurnToMove, false);
    RegisterObjectState(mCommandSkillUIValue, false);
    mInputCommandList.SetReadOnly(ServerObject);
}

void CInput::SetTeam(VORN::ETeam team) {
    CEntity::SetTeam(team);
    if (mController) mController->RadarComponent()->CurrentTeam = team;
}

void CInput::SetTurnToMove(int value) {
    // An equal value is not written again.
    if (value != GetTurnToMove()) mTurnToMove.SetValue(value);
}

void CInput::SetCommandSkillUIValue(float value) {
    if (!ZCore::ZMathHelper::IsEqualFloat(value, GetCommandSkillUIValue()))
        mCommandSkillUIValue.SetValue(value);
}

void CInput::RefreshUI() {
    if (mController) mController->RefreshUI();
}

void CInput::AddInputCommand(CInputCommand& cmd) {
    mCommands.AddCommand(cmd);
    // The command went into mCommands without a SetValue on the property, so the change is flagged
    // by hand.
    mInputCommandList.SetChangeFlag(true);
}

void CInput::OnMPInputCommand(ZNetworkLayer::ZMessageBuffer& message) {
    if (!mController) return;
    engine::LogInfo("Recieve Cmd " + engine::EnumName(GetTeam()));
    if (const std::optional<std::string> failure = PlayReceived(message))
        engine::LogError("Exception " + *failure);
    // Runs after a failure too, so no command of this message is left for the next.
    mCommands.Clear();
}

std::optional<std::string> CInput::PlayReceived(ZNetworkLayer::ZMessageBuffer& message) {
    if (!mCommands.Deserialize(message)) return "The commands cannot be read.";
    for (CInputCommand* command : mCommands.Commands) {
        // Checked one by one, just before playing. If the second of three commands is for another
        // team, the first has already been played and the third is dropped.
        if (IsForAnotherTeam(*command, GetTeam())) return "The command is for another team.";
        if (std::optional<std::string> failure = mController->UpdateInputCommand(*command)) return failure;
    }
    return std::nullopt;
}
