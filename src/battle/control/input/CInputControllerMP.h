#pragma once

#include "battle/control/input/CInputController.h"

// The player's hand in a real-time battle. At the device it only sends his commands; the host of the battle
// carries them out, through a controller of this class for each team.
class CInputControllerMP final : public CInputController {
private:
    void OnInputCommandChange() override;
    // A side that nobody commands here moves as often as it is told to.
    bool HasMove() const override;
    void PayForMove() override;
    // Only a living, able caster may, with his fury full, and only his ultimate.
    Failure PlaySkill(CInputCommand& cmd) override;
};
