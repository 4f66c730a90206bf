/*
 * Brings a drawn hero to the front of the reveal and takes it away again. ShowHero fills the panel
 * and asks for the figure, CheckOwnedHero then picks the mark for a new or an owned hero, and the
 * tap that ends it runs through OnButtonDoneClick to HideHero and on to Punch. While isHeroAppear
 * is set, the frame update holds the other prizes back. A figure may arrive after its hero has
 * gone, so mModelRequest ties each load to the showing that asked for it.
 */
#include "ui/screens/lottery/CLotteryRewardPopup.h"

#include "battle/rules/CGameUtility.Attributes.h"
#include "data/CLanguageManager.h"
#include "engine/drawing/Window.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/models/CSkinnedMeshUtility.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/HeroMarks.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/MenuModels.h"
#include "ui/screens/common/ModelTurntable.h"

using engine::Image;
using engine::Label;
using engine::SceneObject;

namespace {

constexpr std::string_view SecondHeroStep = "02003_GetSecondHero";

// The children of the row are the slots. With lit 3, possible 5 and six children, slots 0 to 2 are
// lit, 3 and 4 are shown unlit, and 5 is hidden.
void ShowStars(const SceneObject& row, int lit, int possible) {
    for (int index = 0; index < row.ChildCount(); ++index) {
        const auto star = engine::Need<Image>(row.Child(index), "");
        star.Show(index < possible);
        star->SetSprite(CUxAssetManager::LoadStarStatus(index < lit));
    }
}

}  // namespace

void CLotteryRewardPopup::ShowHero(const ZCharacterInfo& hero, int star) {
    const auto quality = hero.DefaultQualityInfo();
    Need<Image>("Character/CharacterBar")->SetSprite(HeroMarks::QualityBar(hero.DefaultQuality()));
    Need<Label>("Character/Character's Name")->SetText(hero.Name());
    Need<Label>("Character/Title")->SetText(hero.Title());
    Need<Image>("Character/Element")->SetSprite(CUxAssetManager::LoadAvatarElement(hero.Element()));
    // Without a quality row the default star is also the limit, so no unlit star is shown.
    ShowStars(*Need("Character/Stars"), hero.DefaultStar(), quality ? quality->MaxStar : hero.DefaultStar());
    // Both marks start hidden, so CheckOwnedHero has to come after this method. A demonstration
    // never calls it and shows neither.
    Need("Character/BarHero").Hide();
    Need("Character/NewHero").Hide();
    Need("Character/Game_FxLottery").Show(!mDoOnlyShowHeroDemo);
    mPanelCharacter.Show();
    isHeroAppear = true;
    engine::Window::BeginScreen();
    LoadModelCharacter(hero, star);
}

void CLotteryRewardPopup::LoadModelCharacter(const ZCharacterInfo& hero, int star) {
    // A pet is built at once and ignores the star. If none can be built, the panel stands without
    // a figure.
    if (!hero.IsHero()) {
        if (SceneObject* model = MenuModels::BuildPet(hero.LogicData())) PlaceModel(*model);
        return;
    }
    // The number, the id and the star are copied, because the reference to the hero need not last
    // until the model arrives.
    const auto arrived = [this, request = mModelRequest, id = hero._ID(),
                          defaultStar = hero.DefaultStar()](SceneObject* model) {
        // HideHero has raised the number since: a model asked for as request 3 finds 4 here and is
        // destroyed instead of standing in an empty or later panel.
        if (request != mModelRequest) return model->Destroy();
        CGameUtility::AdjustHeroStarShader(id, defaultStar, model);
        PlaceModel(*model);
        if (Me().Tutorial() == CTutorialManager::GetTutorialCode(SecondHeroStep))
            CAnalyticTrackingMethod::SendProgressionTutorialAnalyticReport(SecondHeroStep, id);
        Lobby::TellTutorial(*this, "loadCharacterComplete");
    };
    CSkinnedMeshUtility::Instance()->LoadAcsync(hero._ID(), star, false, false, {this, arrived});
}

void CLotteryRewardPopup::PlaceModel(SceneObject& model) {
    model.SetParent(mModelDummy);
    model.SetLocalRotation({});
    model.SetActive(true);
}

// The count decides: 1 is a hero just won, while 30 is an owned one who became 30 soul stones.
// AddRewardHero draws the same line at 2, so that panel and cell agree.
void CLotteryRewardPopup::CheckOwnedHero(const ZCharacterInfo& hero, int soul) {
    const bool isNew = soul < 2;
    Need("Character/NewHero").Show(isNew);
    Need("Character/BarHero").Show(!isNew);
    if (isNew) return CAnalyticTrackingMethod::SendProgressionCharLvUpAnalyticReport(hero);
    Need<Label>("Character/BarHero/OwnedHero")
        ->SetText(CLanguageManager::LoadKey("_main_txtHeroAlreadyExists", hero.Name(), soul));
}

// Two buttons lead here, and the check drops a tap that comes when no hero stands. mIndex still
// points at this hero's prize, so Punch turns over the right cell.
void CLotteryRewardPopup::OnButtonDoneClick() {
    if (!isHeroAppear) return;
    HideHero();
    if (mDoOnlyShowHeroDemo) return HidePopup();
    Punch();
    Lobby::TellTutorial(*this, "confirmCharacter");
}

// The number goes up first, so that a model still loading is refused. Each figure must leave the
// dummy at once, since the loop asks for child 0 until there is none.
void CLotteryRewardPopup::HideHero() {
    ++mModelRequest;
    while (SceneObject* model = mModelDummy->Child(0)) model->DestroyNow();
    mTurntable->Reset();
    mPanelCharacter.Hide();
    isHeroAppear = false;
}
