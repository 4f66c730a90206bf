/*
 * Fills a row of buttons from the table of starter heroes, shows the tapped hero with its text and
 * model, and sends the choice to the server. Entering picks one at random; from then on a change
 * goes through _LoadCharacter, which notes the theme, and _ShowModel, which shows its model or
 * loads it. Loads finish in their own time, so a finished one asks _ShowModel again who is chosen
 * now. OnInit must come first, since it makes the list and the turntable that the other steps use.
 */
#include "ui/screens/lobby/CStartingHeroPanel.h"

#include "data/CLanguageManager.h"
#include "engine/Random.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/account/AccountRows.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/ScreenSounds.h"
#include "presentation/models/CSkinnedMeshUtility.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Label;
using engine::SceneObject;

void CStartingHeroPanel::OnInit() {
    mHeroZone = Need("//Model/Hero");
    mListTheme.clear();
    mLoading.clear();
    const auto& starters = CDataManager::Instance()->GeneralInfo().Account.StaterHeroes;
    for (SceneObject* button : Need("//Themes")->Children()) {
        // The list's size is the next free index, as AddTheme adds one entry each time. With three
        // starters and five buttons, the last two are hidden; starters beyond the last button are
        // left out.
        const size_t index = mListTheme.size();
        button->SetActive(index < starters.size());
        if (index < starters.size()) AddTheme(button, starters[index].ID, starters[index].Theme);
    }
    mTurntable.emplace(*Need<CUxButton>("//RotationZone"), mHeroZone);
    mTurntable->homing = {.restFrames = 60, .speedPerDegree = 10, .baseSpeed = 100, .firstPush = 0};
    OnTap("//Start", &CStartingHeroPanel::OnClickStart);
}

void CStartingHeroPanel::AddTheme(SceneObject* button, std::string_view heroID, int themeID) {
    const std::shared_ptr<ZCharacterInfo> hero = CDataManager::Instance()->GetCharacterInfo(heroID);
    const std::shared_ptr<ZThemeInfo> theme = CDataManager::Instance()->GetThemeInfo(themeID);
    OnTap(button->Get<CUxButton>(), [this, index = mListTheme.size()] { OnClickHero(index); });
    // The entry goes in even when a table row is missing, so that the index each button has
    // captured still fits the list.
    mListTheme.push_back({button, hero});
    if (!hero || !theme) return;
    engine::Need<engine::Image>(button, "Avatar")->SetSprite(hero->Avatar());
    engine::Need<Label>(button, "ThemeName")->SetText(LoadKey(theme->Name));
    engine::Need<Label>(button, "HeroName")->SetText(hero->Name());
}

void CStartingHeroPanel::OnEnter() {
    CHUDPanel::Arrange({});
    // _LoadCharacter does not check its index, so the draw must stay below the list's size: 0 to 2
    // for three themes.
    if (!mListTheme.empty())
        _LoadCharacter(static_cast<size_t>(engine::Random(0, static_cast<int>(mListTheme.size()))));
}

void CStartingHeroPanel::OnUpdateUx(float seconds) { mTurntable->Step(seconds); }

void CStartingHeroPanel::OnClickHero(size_t index) {
    _LoadCharacter(index);
    Lobby::StopAllSound2DAnd3D();
    Need<engine::Animator>("")->Play("StartingHeroPanel_HeroAppear_On");
}

void CStartingHeroPanel::_LoadCharacter(size_t index) {
    const std::shared_ptr<const ZCharacterInfo>& hero = mListTheme[index].HeroInfo;
    // A theme without a hero leaves the one on display as it is.
    if (!hero) return;
    mCurTheme = index;
    Need<Label>("//Info/Name")->SetText(hero->Title());
    Need<Label>("//Info/Description")->SetText(LoadKey(hero->Description()));
    for (const Theme& theme : mListTheme) engine::Need(theme.Button, "Select").Show(theme.HeroInfo == hero);
    _ShowModel();
}

std::string CStartingHeroPanel::ChosenID() const {
    const ZCharacterInfo* hero =
        mCurTheme < mListTheme.size() ? mListTheme[mCurTheme].HeroInfo.get() : nullptr;
    return hero ? hero->_ID() : "";
}

// Models stay on the stage, each under the ID of its hero.
void CStartingHeroPanel::_ShowModel() {
    const std::string heroID = ChosenID();
    const SceneObject* chosen = mHeroZone->FindChild(heroID);
    for (SceneObject* model : mHeroZone->Children()) model->SetActive(model == chosen);
    // One load per hero at a time: insert fails while the ID is still in the set, so tapping a
    // hero twice does not bring two models.
    if (chosen || !mLoading.insert(heroID).second) return;
    CSkinnedMeshUtility::Instance()->LoadAcsync(
        heroID, 1, false, false,
        {this, [this, heroID](SceneObject* model) { _LoadModelComplete(model, heroID); }});
}

void CStartingHeroPanel::_LoadModelComplete(SceneObject* model, const std::string& heroID) {
    // Erased before the early return, so that a model thrown away here can be loaded on a later
    // visit.
    mLoading.erase(heroID);
    if (!mHeroZone->IsActiveInHierarchy()) return model->Destroy();
    model->SetParent(mHeroZone);
    // The name must be set before _ShowModel, which finds models by it. If A arrives after the
    // player has tapped B, A stays on the stage but hidden.
    model->SetName(heroID);
    _ShowModel();
}

void CStartingHeroPanel::OnClickStart() {
    Send(EOnlineAction::ChooseStartedHero, {{"choice", ChosenID()}},
         &CStartingHeroPanel::_OnChooseStarterHeroComplete, &CStartingHeroPanel::ReportChoice);
}

void CStartingHeroPanel::_OnChooseStarterHeroComplete() {
    PlayUiSound("sfx_summon");
    ReportChoice();
    // The hero has become the player's picture.
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->LoadAvatar();
    CUxManager::Instance()->ShowPanelOfScene("MainMenuPanel");
}

void CStartingHeroPanel::ReportChoice() {
    if (!Me().IsTutorial()) return;
    const std::string heroID = ChosenID();
    CAnalyticTrackingMethod::SendProgressionTutorialAnalyticReport("02002_SelectFirstHero",
                                                                   heroID.empty() ? "h18" : heroID);
}
