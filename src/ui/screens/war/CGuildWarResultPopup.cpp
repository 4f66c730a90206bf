#include "ui/screens/war/CGuildWarResultPopup.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "model/guild/ZGuildWar.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/campaign/BattleResult.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::Image;

void CGuildWarResultPopup::OnInit() {
    OnTap("BG//Quit", &CGuildWarResultPopup::OnClickQuit);
    Need<Image>("BG/TitleWin/DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/true));
    Need<Image>("BG/TitleLose/DecorTitle")->SetSprite(BattleResult::Title(/*isWon=*/false));
    BattleResult::HideBattleOverlay();
}

void CGuildWarResultPopup::OnExit() { Me().ListNewGemID().clear(); }

void CGuildWarResultPopup::SetInfo(const std::shared_ptr<ZUserProfile>& attacker,
                                   const std::shared_ptr<ZUserProfile>& defender, std::string_view result) {
    if (!attacker || !defender) return OnClickQuit();
    const bool isWon = result == "win";
    Need("BG/TitleWin").Show(isWon);
    Need("BG/TitleLose").Show(!isWon);
    BattleResult::ShowSide(Need("BG/Player"), attacker, isWon);
    BattleResult::ShowSide(Need("BG/Enemy"), defender, !isWon);
    const auto beaten = isWon ? Me().GuildWar().GetEnemyMember(defender->ID()) : nullptr;
    SetText("BG//GetStar", Format(LoadKey("_g_txtGWYourGuildGetXStar"), beaten ? beaten->Star : 0));
    SetText("BG//SumStar", Format(LoadKey("_g_txtGWSumStar"), Me().GuildWar().CurrentStar));
}

void CGuildWarResultPopup::OnClickQuit() {
    CUxManager* manager = CUxManager::Instance();
    manager->ShowPanelOfScene(manager->PopFlow("GuildWarPanel"));
}
