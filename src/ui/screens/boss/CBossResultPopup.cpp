/*
 * Fills the popup after a boss fight from the damage dealt, the player's leaderboard and his
 * current reward. The caller hands over the damage and both teams, while the loot is gathered on
 * entering.
 */
#include "ui/screens/boss/CBossResultPopup.h"

#include "core/CGameUtility.Text.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/BattleResult.h"

using CGameUtility::ConvertNumber;

void CBossResultPopup::OnInit() {
    OnTap("Quit", &CBossResultPopup::OnClickQuit);
    OnTap("Statistics", &CBossResultPopup::OnClickStatistics);
}

void CBossResultPopup::SetData(int totalDamage) {
    SetText("//MyRank/TotalDamage/Text", ConvertNumber(totalDamage));
    const auto own = Me().Leaderboard().BossFight();
    if (own) {
        SetText("//MyRank/Rank/Text", engine::ToText(own->Rank));
        SetText("//MyRank/HighestDamage/Text", ConvertNumber(own->Score));
    }
    const auto next = Me().Leaderboard().NextBossFight();
    // Without a player to overtake, the whole block is hidden and its texts are left alone.
    Need("//NextRank").Show(next != nullptr);
    if (!next) return;
    SetText("//NextRank/Rank/Text", engine::ToText(next->Rank));
    SetText("//NextRank/HighestDamage/Text", ConvertNumber(next->Score));
}

void CBossResultPopup::SetStatistics(std::span<CCharacter* const> teamA, std::span<CCharacter* const> teamB) {
    mListTeamA = teamA;
    mListTeamB = teamB;
}

void CBossResultPopup::OnEnter() {
    BattleResult::TakeOver(*this);
    // OnExit clears the loot again, so entering a second time does not add the same items twice.
    for (const auto& [item, count] : Me().CurReward().GetItemStatistical()) mLoot.Add(item, count);
    mLoot.Show(Need("//Rewards"));
}

void CBossResultPopup::OnClickQuit() {
    CUxManager* screens = CUxManager::Instance();
    // The flow is taken back to the fight panel, and what PopFlow returns is then shown in its own
    // scene.
    screens->ShowPanelOfScene(screens->PopFlow("BossFightPanel"));
}

void CBossResultPopup::OnClickStatistics() { BattleResult::ShowStatistics(mListTeamA, mListTeamB); }
