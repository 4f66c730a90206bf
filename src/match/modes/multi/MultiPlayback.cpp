/*
 * Adapts the shared playback of battle commands to the side this player is on. Teams that arrive
 * with the commands are compared with the team the realtime client reports. A match puts a
 * character into the owner's list, and a mismatch switches an input hand off. The later turn and
 * skill updates rely on that switch to decide whether the UI is refreshed.
 */
#include "match/modes/multi/MultiPlayback.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Log.h"
#include "realtime/CClientController.h"

using VORN::ETeam;

namespace {

// Whoever belongs to no team yet plays none.
ETeam PlayersTeam() {
    // A missing client, a missing team or text that is no number ends as ETeam::None, while the
    // text "1" gives ETeam{1}.
    const CClientController* client = CClientController::Existing();
    const std::optional<std::string> team = client ? client->GetCurrentTeam() : std::nullopt;
    return ETeam{engine::ParseNumber<uint8_t>(team.value_or("")).value_or(static_cast<uint8_t>(ETeam::None))};
}

}  // namespace

void MultiPlayback::PrepareOrder(EntityOrder& order) {
    engine::LogInfo("Create " + engine::EnumName(order.type) + " - " + order.id);
    order.isMultiplayer = order.type == VORN::EEntityType::UserInput;
}

void MultiPlayback::SetTeam(CCharacter& character, ETeam team) {
    // The base sets the team first, so the character already carries it when it enters the owner's
    // list.
    BattlePlayback::SetTeam(character, team);
    if (team == PlayersTeam()) CEntityManager::Instance()->AddOwnerCharacter(&character);
}

void MultiPlayback::ProcessUpdateInputController(CInput& input, const Command& command) {
    Groups groups(command);
    while (groups.Next()) {
        switch (groups.Key()) {
            case EReplayPropertiesKey::ETeam:
                input.SetTeam(ETeam{groups.Byte()});
                // This break leaves the switch and not the loop, so the remaining groups of the
                // command are still read.
                if (input.GetTeam() == PlayersTeam()) break;
                // The opponent's hand takes no touches and no taps of this player.
                input.SetControlActive(false);
                input.GetInputController()->SetEnableControl(false);
                break;
            case EReplayPropertiesKey::EInputTurnToMove:
                input.SetTurnToMove(groups.Int());
                // The value is stored for both hands, but a hand switched off by the ETeam case
                // does not redraw the UI.
                if (input.IsControlActive()) input.RefreshUI();
                break;
            case EReplayPropertiesKey::EInputSkillCommandValue:
                input.SetCommandSkillUIValue(groups.Float());
                if (input.IsControlActive()) input.RefreshUI();
                break;
            default: break;
        }
    }
}
