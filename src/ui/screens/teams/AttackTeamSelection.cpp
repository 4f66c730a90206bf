/*
 * Sets up the team screen for a single attacking team, then carries the confirmed attack from the
 * request through Prepare into the scene of its node.
 */
#include "ui/screens/teams/AttackTeamSelection.h"

#include "match/MatchRecords.h"
#include "model/nodes/ZNodeInfo.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/Dialogs.h"

bool AttackTeamSelection::OnLoadBegin() {
    SetTeamStructure(ETeam::Team_1, Size(), Opponents());
    return true;
}

bool AttackTeamSelection::OnLoadSelection() {
    Team() = LastTeam();
    return true;
}

void AttackTeamSelection::Start(EOnlineAction action, const engine::JsonObject& arguments,
                                std::string record) {
    // The record's name moves into the callback, which needs it when the answer comes. Without
    // that part, a match or a node, the scene stays as it is.
    const auto begin = [this, record = std::move(record)](const Answer& answer) {
        const engine::Json* told = answer.ProfilePart(record);
        const MatchRecord* match = told ? Prepare(*told, answer) : nullptr;
        if (match && match->NodeInfo) CUxManager::Instance()->SwitchPlayScene(match->NodeInfo->SceneID);
    };
    Send(action, arguments, begin, &AttackTeamSelection::Refuse);
}

void AttackTeamSelection::Refuse(const Answer& answer) { Dialogs::ShowRefusal(answer); }
