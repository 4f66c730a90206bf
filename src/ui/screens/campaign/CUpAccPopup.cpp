/*
 * Fills the popup for a new account level from the player's profile and the unlock table whenever
 * it is entered. Taps on "Dim" or "Exit" and the back action all end in HidePopup, which closes it
 * and resets the stored level-up. The lines go through ShowLine, so a text that is empty hides its
 * label.
 */
#include "ui/screens/campaign/CUpAccPopup.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/account/AccountRows.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"

using CLanguageManager::LoadKey;
using engine::ToText;

void CUpAccPopup::OnInit() {
    OnTap("Dim", &CUpAccPopup::HidePopup);
    OnTap("//Exit", &CUpAccPopup::HidePopup);
    Rest(SecondsToRead);
}

void CUpAccPopup::OnEnter() {
    ShowFigures();
    ShowUnlocks();
    const bool isInBattle = CUxManager::Instance()->GetCurrentUxScene()->kind == CUxScene::Kind::Battle;
    Need<engine::Image>("Dim")->SetSprite(
        CUxAssetManager::LoadAtlas_General(isInBattle ? "Bottom_bar_ap" : "Bottom_bar"));
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->_RefreshLock();
}

bool CUpAccPopup::OnInvisible() {
    Lobby::TellTutorial(*this, "exit");
    return true;
}

void CUpAccPopup::HidePopup() {
    Close();
    CUserCache::SetUserLevelUp(0);
}

void CUpAccPopup::ShowFigures() {
    const ZUserProfile& player = Me();
    const auto level = player.LevelInfo();
    // Without a row for the level none of the four labels is touched, and they keep what they had.
    if (!level) return;
    ShowLine("TeamLvUpNext", ToText(level->_Level));
    ShowLine("CurrentEnergyNext", ToText(player.Energy().Quantity()));
    ShowLine("MaxEnergyNext", ToText(level->MaxEnergy));
    ShowLine("HeroesMaxLvNext", ToText(level->LimitHeroLevel));
}

void CUpAccPopup::ShowUnlocks() {
    const int level = Me().Level();
    const auto step = CDataManager::Instance()->GetUnlockProgression(level);
    // The row found may belong to another level, so CurrentInfo counts only on an exact match: at
    // level 10, a row for level 12 hides "Unlock" but still fills "Node" with its NextInfo.
    const bool hasOpened = step && step->Level == level;
    ShowLine("Unlock", hasOpened ? LoadKey(step->CurrentInfo) : "");
    ShowLine("Node", step ? LoadKey(step->NextInfo) : "");
}

void CUpAccPopup::ShowLine(std::string_view name, std::string text) {
    const auto label = Need<engine::Label>("//" + std::string(name));
    label.Show(!text.empty());
    label->SetText(std::move(text));
}
