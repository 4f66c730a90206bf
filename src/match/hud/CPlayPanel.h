#pragma once

#include "match/HudParts.h"
#include "ui/framework/CUxBase.h"

// The overlay of a battle.
class CPlayPanel final : public CUxBase {
public:
    void SetActiveUI(const HudParts& parts);
    // None hides the timer.
    void SetTime(const std::optional<std::string>& text);
    void SetSpeed(int rate);
    int SpeedRate() const { return mSpeedRate; }

private:
    int mSpeedRate = 1;
};
