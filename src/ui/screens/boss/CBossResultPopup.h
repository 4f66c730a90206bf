#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/screens/campaign/Loot.h"

#include <span>

class CCharacter;

// After the fight with the guild's boss: how much he was hurt, where that puts the player, whom he has to
// overtake next, and what he takes home.
class CBossResultPopup final : public CUxBase {
public:
    void SetData(int totalDamage);
    // Who fought, for the statistics.
    void SetStatistics(std::span<CCharacter* const> teamA, std::span<CCharacter* const> teamB);

private:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override { mLoot.Clear(); }
    void OnClickQuit();
    void OnClickStatistics();

    std::span<CCharacter*const> mListTeamA, mListTeamB;  // lists of the battle, which lasts longer
    Loot mLoot;
};
