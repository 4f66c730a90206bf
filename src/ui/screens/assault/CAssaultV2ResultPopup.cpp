#include "ui/screens/assault/CAssaultV2ResultPopup.h"

#include "core/CGameUtility.Text.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/campaign/BattleResult.h"
#include "ui/screens/lobby/Lobby.h"

using engine::Image;
using engine::Label;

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
    ShowPlayer("BG/Player", attacker, isWon);
    ShowPlayer("BG/Enemy", defender, !isWon);
    // The two swap their ranks.
    const int rank = attacker->AssaultV2().LeagueRank;
    const int newRank = isWon ? defender->AssaultV2().LeagueRank : rank;
    ShowLeague(*attacker, newRank, rank - newRank);
}

void CAssaultV2ResultPopup::ShowPlayer(std::string_view side, const std::shared_ptr<ZUserProfile>& player,
                                       bool isWinner) {
    const auto place = Need(side);
    engine::Need<Label>(place, "//Name")->SetText(engine::Plain(CGameUtility::ConvertName(player->Name())));
    engine::Need(place, "Winner").Show(isWinner);
    engine::Need(place, "Loser").Show(!isWinner);
    const auto portrait = CUxButtonUser::FindOrTake(engine::Need(place, "Avatar"));
    portrait->Init();
    portrait->SetData(player);
    portrait->SetEnable(false);
    portrait->Refresh();
}

void CAssaultV2ResultPopup::ShowLeague(const ZUserProfile& attacker, int newRank, int rise) {
    const auto league = attacker.AssaultV2().LeagueInfo();
    Need<Image>("BG/IconLeague")->SetSprite(league ? league->Image() : nullptr);
    Need<Label>("BG/IconLeague/League")->SetText(league ? league->Name() : "");
    Need<Label>("BG/Parenthesis_End//NewRank")->SetText(engine::ToText(newRank));
    Need<Label>("BG/Parenthesis_End/RankUp")->SetText(engine::ToText(rise));
}

void CAssaultV2ResultPopup::OnClickQuit() {
    CUxManager* manager = CUxManager::Instance();
    manager->ShowPanelOfScene(manager->PopFlow("AssaultV2Panel"));
}
