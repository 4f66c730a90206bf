#pragma once

#include "engine/Object.h"
#include "match/MatchTypes.h"

#include <string>

class CInput;
class CPlayPanel;

// What the match manager and the battle ask of the mode that is being fought. The answers here are those that
// most modes give. What modes do alike is in match/modes/common/BattleMode.h.
class IMatchMode : public engine::Object {
public:
    virtual ~IMatchMode() = default;

    virtual void StartMatch() = 0;
    virtual void FixedUpdate(float dt) = 0;
    // Once a frame, when everything else has moved.
    virtual void Update(float /*dt*/) {}

    // Outside play, orders are ignored and no damage lands.
    virtual bool IsPlaying() const { return State == VORN::EMatchState::Playing; }
    // Whether the registered controllers take their turn behind the mode's.
    virtual bool StepsControllers() const {
        return State != VORN::EMatchState::Loading && State != VORN::EMatchState::Ending;
    }
    // The overlay; none until the battle is loaded.
    virtual CPlayPanel* PlayPanel() const { return nullptr; }

    // What the animations of a guild's boss do to his battle. The team, its enemies and the boss may strike,
    // or have to wait.
    virtual void SetCamera(std::string_view /*anim*/) {}
    virtual void CountPowerUp() {}
    virtual void SetAttackable(bool /*isOwnerEnable*/, bool /*isEnemyEnable*/, bool /*isBossEnable*/) {}

    // A real-time battle sends the orders that wait there to its host.
    virtual void OnClientInput(CInput& /*input*/) {}
    // How well it keeps up with its host.
    virtual std::string GetDebugInfo() const { return {}; }

    VORN::EMatchState State = VORN::EMatchState::Loading;
    VORN::EMatchPlaying PlayingState = VORN::EMatchPlaying::Beginning;
    VORN::EMatchPause MatchPause = VORN::EMatchPause::Beginning;

    // Pieces count from 1; 0 on a single field. Times are milliseconds of the simulation.
    int CurrentPieceIndex = 0;
    float CurrentPieceTime = 0;
    float TotalNodeTime = 0;
};
