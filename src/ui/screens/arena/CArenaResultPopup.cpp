/*
 * Fills the popup that ends a bout and passes its taps on to the mode that opened it. SetData
 * settles whether the player has won, and OnEnter picks title and animation by that, so the data
 * has to be there before the popup enters. The actions from SetAction are needed before a button
 * is tapped.
 */
#include "ui/screens/arena/CArenaResultPopup.h"

#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/BattleResult.h"

void CArenaResultPopup::SetData(const Profile& player, const Profile& enemy, const std::string& result) {
    mIsWon = result == "win";
    BattleResult::ShowSide(Need("BG//Player"), player, mIsWon);
    BattleResult::ShowSide(Need("BG//Enemy"), enemy, !mIsWon);
    Need("BG//TitleWin").Show(mIsWon);
    Need("BG//TitleLose").Show(!mIsWon);
    // The message button stays dead after a loss.
    Need<CUxButton>("//Message")->SetUsable(mIsWon);
}

void CArenaResultPopup::SetStatistics(std::span<CCharacter* const> teamA,
                                      std::span<CCharacter* const> teamB) {
    mListTeamA = teamA;
    mListTeamB = teamB;
}

void CArenaResultPopup::SetAction(engine::Callback<> close, engine::Callback<> message) {
    mActionClose = std::move(close);
    mActionMessage = std::move(message);
}

void CArenaResultPopup::OnEnter() {
    BattleResult::TakeOver(*this);
    OnTap("//Quit", &CArenaResultPopup::OnClickClose);
    OnTap("//Message", &CArenaResultPopup::OnClickMessage);
    OnTap("//Statistics", &CArenaResultPopup::OnClickStatistics);
    const char* title = mIsWon ? "BG//TitleWin//DecorTitle" : "BG//TitleLose//DecorTitle";
    Need<engine::Image>(title)->SetSprite(BattleResult::Title(mIsWon));
    Need<engine::Animator>("")->Play(mIsWon ? "PopupArenaResult_Win" : "PopupArenaResult_Lose");
}

void CArenaResultPopup::OnClickStatistics() {
    // The particles go off just when the statistics have really been shown.
    if (BattleResult::ShowStatistics(mListTeamA, mListTeamB))
        Need<engine::Animator>("")->Play("PopupArenaResult_OffParticles");
}
