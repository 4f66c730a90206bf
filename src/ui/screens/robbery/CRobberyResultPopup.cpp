/*
 * Presents the end of a robbery and leads back to the robbery screen. SetData shows both sides,
 * the title, the animation and any goods; SetStatistics stores the fighters for the statistics
 * button, so it must be called before that button is of use.
 */
#include "ui/screens/robbery/CRobberyResultPopup.h"

#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/common/BattleResult.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/robbery/Victims.h"

void CRobberyResultPopup::OnInit() {
    BattleResult::TakeOver(*this);
    OnTap("//Quit", &CRobberyResultPopup::OnClickClose);
    OnTap("//Statistics", &CRobberyResultPopup::OnClickStatistics);
}

void CRobberyResultPopup::SetData(const Profile& player, const Profile& enemy,
                                  const std::shared_ptr<const ZReward>& reward, std::string_view result) {
    const bool isWon = result == "win";
    // One flag serves both sides: with "lose", the player is shown as the loser and the enemy as
    // the winner.
    BattleResult::ShowSide(Need("BG//Player"), player, isWon);
    BattleResult::ShowSide(Need("BG//Enemy"), enemy, !isWon);
    Need("BG//TitleWin").Show(isWon);
    Need("BG//TitleLose").Show(!isWon);
    const char* title = isWon ? "BG//TitleWin//DecorTitle" : "BG//TitleLose//DecorTitle";
    Need<engine::Image>(title)->SetSprite(BattleResult::Title(isWon));
    Need<engine::Animator>("")->Play(isWon ? "PopupRobberyResult_Win" : "PopupRobberyResult_Lose");
    // The reward may be null even after a win; the goods are then hidden and it is not
    // dereferenced.
    const bool hasGoods = isWon && reward;
    Need("BG//Rewards").Show(hasGoods);
    if (hasGoods) Victims::ShowGoods(*this, "BG//Rewards", *reward);
}

void CRobberyResultPopup::SetStatistics(std::span<CCharacter* const> teamA,
                                        std::span<CCharacter* const> teamB) {
    // Only views are kept, so the lists must outlive this popup.
    mListTeamA = teamA;
    mListTeamB = teamB;
}

void CRobberyResultPopup::OnClickClose() {
    Lobby::StopAllSound2DAnd3D();
    CUxManager* manager = CUxManager::Instance();
    manager->ShowPanelOfScene(manager->PopFlow("RobberyPanel"));
}

void CRobberyResultPopup::OnClickStatistics() { BattleResult::ShowStatistics(mListTeamA, mListTeamB); }
