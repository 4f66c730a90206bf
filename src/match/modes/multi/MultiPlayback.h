#pragma once

#include "match/replay/BattlePlayback.h"

// Shows a real-time battle as its host tells it, to the player of either side.
class MultiPlayback final : public BattlePlayback {
private:
    void PrepareOrder(EntityOrder& order) override;
    // The player's own characters also go into the lists of his side.
    void SetTeam(CCharacter& character, VORN::ETeam team) override;
    void ProcessUpdateInputController(CInput& input, const Command& command) override;
};
