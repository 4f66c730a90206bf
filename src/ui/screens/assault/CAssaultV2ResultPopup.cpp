#include "ui/screens/assault/CAssaultV2ResultPopup.h"

#include "engine/widgets/Image.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/assault/Leagues.h"
#include "ui/screens/campaign/BattleResult.h"
#include "ui/screens/lobby/Lobby.h"

using engine::Image;

void CAssaultV2ResultPopup::OnInit() {
    OnTap("BG//Quit", &CAssaultV2ResultPopup::OnClickQuit);
    Need<Image>("BG/TitleWin/DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/true));
    Need<Image>("BG/TitleLose/DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/false));
    BattleResult::HideBattleOverlay();
}

void CAssaultV2ResultPopup::OnExit() { Lobby::Me().ListNewGemID().clear(); }

void CAssaultV2ResultPopup::SetInfo(const std::shared_ptr<ZUserProfile>& attacker,
                                    const std::shared_ptr<ZUserProfile>& defender, std::string_view result) {
    if (!attacker || !defender) return OnClickQuit();
    const bool isWon = result == "win";
    Need("BG/TitleWin").Show(isWon);
    Need("BG/TitleLose").Show(!isWon);
    BattleResult::ShowSide(Need("BG/Player"), attacker, isWon);
    BattleResult::ShowSide(Need("BG/Enemy"), defender, !isWon);
    // The two swap their ranks.
    const int rank = attacker->AssaultV2().LeagueRank;
    const int newRank = isWon ? defender->AssaultV2().LeagueRank : rank;
    Leagues::Show(Need("BG/IconLeague"), attacker->AssaultV2().LeagueID);
    SetText("BG/Parenthesis_End//NewRank", engine::ToText(newRank));
    SetText("BG/Parenthesis_End//RankUp", engine::ToText(rank - newRank));
}

void CAssaultV2ResultPopup::OnClickQuit() {
    CUxManager* manager = CUxManager::Instance();
    manager->ShowPanelOfScene(manager->PopFlow("AssaultV2Panel"));
}
