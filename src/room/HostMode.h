#pragma once

#include "battle/entities/BattleTypes.h"
#include "match/modes/common/BattleMode.h"

class CEntity;
class ZCharacter;

// The mode of a real-time battle on its host, which alone decides what happens in it. Three against three;
// whoever has nobody left loses.
class HostMode final : public BattleMode {
public:
    static constexpr float LimitSeconds = 90;

    // That side has left.
    void GiveUp(VORN::ETeam team);
    // Neutral after a draw, which both sides lose. None while they fight.
    std::optional<VORN::ETeam> Winner() const { return mWinner; }

private:
    std::vector<LoadingStep> LoadingPlan() override;
    void _UpdatePlaying(float dt) override;
    void _ClickButtonQuit() override {}

    static void BeginRecording();
    bool LoadTeam(VORN::ETeam team);
    static void LoadInputs();
    void Finish();
    void End(VORN::ETeam winner);

    float mSeconds = 0;
    std::optional<VORN::ETeam> mWinner;
};

// Hosts take their place in the table of modes before the players' side of the same battle.
void RegisterHostMode();
