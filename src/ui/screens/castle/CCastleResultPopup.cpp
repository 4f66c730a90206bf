#include "ui/screens/castle/CCastleResultPopup.h"

#include "engine/widgets/Image.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/BattleResult.h"

void CCastleResultPopup::OnInit() {
    OnTap("//Quit", &CCastleResultPopup::OnClickQuit);
    for (const auto& [title, isWon] :
         {std::pair("BG//TitleWin/DecorTitle", true), {"BG//TitleLose/DecorTitle", false}})
        Need<engine::Image>(title)->SetSprite(BattleResult::Title(isWon));
    BattleResult::HideBattleOverlay();
}

void CCastleResultPopup::OnExit() { Me().ListNewGemID().clear(); }

void CCastleResultPopup::SetInfo(const Profile& attacker, const Profile& defender, int attackerScore,
                                 int defenderScore, engine::Callback<> quit) {
    mActionQuit = std::move(quit);
    if (!attacker || !defender) return OnClickQuit();
    const bool isWon = attackerScore > defenderScore;
    Need("BG//TitleWin").Show(isWon);
    Need("BG//TitleLose").Show(!isWon);
    BattleResult::ShowSide(Need("BG//Player"), attacker, isWon);
    BattleResult::ShowSide(Need("BG//Enemy"), defender, !isWon);
    SetText("BG//Player/Score", engine::ToText(attackerScore));
    SetText("BG//Enemy/Score", engine::ToText(defenderScore));
}

void CCastleResultPopup::OnClickQuit() {
    if (mActionQuit) return mActionQuit();
    CUxManager* screens = CUxManager::Instance();
    screens->ShowPanelOfScene(screens->PopFlow("CampaignMapPanel"));
}
