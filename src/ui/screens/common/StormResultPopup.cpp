/*
 * Decides once whether the storm was won and drives the titles, both sides and the derived
 * screen's gains from that one flag. OnInit sets both title pictures, so SetInfo has just to show
 * one of the two. Quitting goes back through the flow to the panel named by Home.
 */
#include "ui/screens/common/StormResultPopup.h"

#include "engine/widgets/Image.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/BattleResult.h"

using engine::Image;

void StormResultPopup::OnInit() {
    OnTap("BG//Quit", &StormResultPopup::OnClickQuit);
    Need<Image>("BG/TitleWin/DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/true));
    Need<Image>("BG/TitleLose/DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/false));
    BattleResult::TakeOver(*this);
}

void StormResultPopup::OnExit() { Me().ListNewGemID().clear(); }

void StormResultPopup::SetInfo(const Profile& attacker, const Profile& defender, std::string_view result) {
    // Both profiles are dereferenced for ShowGains below, so a missing one leads out before
    // anything is drawn.
    if (!attacker || !defender) return OnClickQuit();
    const bool isWon = result == "win";
    Need("BG/TitleWin").Show(isWon);
    Need("BG/TitleLose").Show(!isWon);
    BattleResult::ShowSide(Need("BG/Player"), attacker, isWon);
    BattleResult::ShowSide(Need("BG/Enemy"), defender, !isWon);
    ShowGains(*attacker, *defender, isWon);
}

void StormResultPopup::OnClickQuit() {
    CUxManager* manager = CUxManager::Instance();
    manager->ShowPanelOfScene(manager->PopFlow(Home()));
}
