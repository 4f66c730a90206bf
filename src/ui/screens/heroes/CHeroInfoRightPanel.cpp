/*
 * Shows the chosen character and follows its power. _Refresh is the centre: it lets go of the
 * previous character and figure, subscribes to the new one's power, fills the texts and pictures,
 * and asks for a figure. A pet's figure is built on the spot, a hero's arrives later through a
 * callback. StopWatchingPower and DropModel clear the state kept in mWatched, goModel and
 * mModelRequest, and have to run before another character is taken up. The arrows go through
 * ShowNeighbour, which changes the choice and has the whole screen refreshed.
 */
#include "ui/screens/heroes/CHeroInfoRightPanel.h"

#include "battle/rules/CGameUtility.Attributes.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/models/CSkinnedMeshUtility.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/cells/HeroMarks.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/common/MenuModels.h"
#include "ui/screens/heroes/CHeroInfoPanel.h"

using engine::SceneObject;

namespace {

constexpr engine::Vector3 ModelAngles{0, 348, 2.5f};
// The figure stays while the screen gives way to the next.
constexpr float LeavingSeconds = 0.5f;

}  // namespace

CHeroInfoRightPanel::CHeroInfoRightPanel(CHeroInfoPanel& screen)
    : UxPart(engine::Need(screen.ParentPanel, "//Character")),
      pInfoPanel(screen),
      goModelDummy(Need("//Model")) {
    OnTap("//Right", [this] { ShowNeighbour(1); });
    OnTap("//Left", [this] { ShowNeighbour(-1); });
    OnTap("//UnSummon", &CHeroInfoRightPanel::OnClickUnSummon);
}

void CHeroInfoRightPanel::OnEnter() {
    SetActive(true);
    _Refresh(false);
}

void CHeroInfoRightPanel::OnInvisible() {
    StopWatchingPower();
    // The figure lingers for half a second if the whole screen is leaving; otherwise it goes at
    // once.
    DropModel(pInfoPanel.State == UxState::OnInvisible ? LeavingSeconds : 0);
}

void CHeroInfoRightPanel::_Refresh(bool anim) {
    // Both come before the checks, so that neither the old subscription nor the old figure remains
    // when nobody can be shown.
    StopWatchingPower();
    DropModel(0);
    const auto character = GetChosenChar();
    if (!character || !character->Info()) return;

    // Power is brought up to date before the subscription, so a change found here does not come
    // back through ShowPower(true) and flash. mWatched has to be set before ShowPower below, which
    // does nothing without it.
    character->UpdatePower(true);
    character->OnPowerChange.Add(this, &CHeroInfoRightPanel::OnPowerOfCharacterChange);
    mWatched = character;

    ShowTabs(*character);
    ShowTitle(*character);
    RefreshGrade();
    RefreshQualityBorder();
    ShowPower(anim);
    SetText("//LEVEL/Text", engine::ToText(character->Level()));
    Need<engine::Image>("//imgElement")
        ->SetSprite(CUxAssetManager::LoadAvatarElement(character->Info()->Element()));
    Need("//UnSummon").Show(character->IsPet());
    LoadModel(*character);
}

void CHeroInfoRightPanel::ShowTabs(const ZCharacter& character) {
    CHeroInfoLeftPanel& tabs = pInfoPanel.LeftPanel();
    tabs.SetActiveArtisan(character.IsHero());
    tabs.SetActiveTraining(character.IsHero());
    tabs.SetActiveCheer(character.IsHero());
    tabs.SetNotiCheer(character.IsNotiCheer());
}

void CHeroInfoRightPanel::ShowTitle(const ZCharacter& character) {
    const std::string title = character.Info()->Title();
    SetText("//TitleName", title);
    // A title that is empty or begins with a space gets no ornament, though its text is still set.
    Need("//Decortitle").Show(!title.empty() && !title.starts_with(' '));
}

void CHeroInfoRightPanel::RefreshGrade() {
    const auto character = GetChosenChar();
    if (!character || !character->Info()) return;
    const std::string grade = character->IsHero() ? " +" + engine::ToText(character->Grade()) : "";
    SetText("//Character's Name", character->Info()->Name() + grade);
}

void CHeroInfoRightPanel::RefreshQualityBorder() {
    const auto character = GetChosenChar();
    if (!character) return;
    Need<engine::Image>("//CharacterBar")->SetSprite(HeroMarks::QualityBar(character->Quality()));
}

void CHeroInfoRightPanel::ShowPower(bool anim) {
    if (!mWatched) return;
    SetText("//POWER/Text", engine::ToText(mWatched->Power()));
    if (anim) Need<engine::Animator>("//POWER")->Play("HeroInfo_POWER");
}

void CHeroInfoRightPanel::StopWatchingPower() {
    if (mWatched) std::exchange(mWatched, nullptr)->OnPowerChange.Remove(this);
}

void CHeroInfoRightPanel::LoadModel(const ZCharacter& character) {
    // For a hero the arrows stay hidden until the figure has arrived; a pet's is built at once, so
    // they need not wait.
    SetNavigation(character.IsPet());
    if (character.IsPet()) {
        if (SceneObject* model = MenuModels::BuildPet(character.LevelData())) PlaceModel(*model);
        return;
    }
    // The callback keeps the number of its request. If it was 4 and the player steps on, DropModel
    // makes it 5, and the late figure is destroyed instead of being placed over the next
    // character's.
    const auto arrived = [this, request = mModelRequest, id = character._ID()](SceneObject* model) {
        if (request != mModelRequest) return model->Destroy();
        model->SetName(id);
        PlaceModel(*model);
        UpdateModelStarShader();
        SetNavigation(true);
    };
    CSkinnedMeshUtility::Instance()->LoadAcsync(character._ID(), character.Star(), false, false,
                                                {this, arrived});
}

// DestroyNow matters here: the loop asks for child 0 until there is none, so each leftover must be
// gone before the next turn.
void CHeroInfoRightPanel::PlaceModel(SceneObject& model) {
    // That of the last visit may still be waiting for its end.
    while (SceneObject* leftOver = goModelDummy->Child(0)) leftOver->DestroyNow();
    model.SetParent(goModelDummy);
    model.SetLocalRotation(engine::Quaternion::FromEuler(ModelAngles));
    model.SetActive(true);
    goModel = &model;
}

void CHeroInfoRightPanel::DropModel(float delay) {
    // Raised even when no figure stands here, since one may still be loading.
    ++mModelRequest;
    SceneObject* model = std::exchange(goModel, nullptr).Get();
    if (model) delay > 0 ? model->Destroy(delay) : model->Destroy();
}

void CHeroInfoRightPanel::UpdateModelStarShader() {
    const auto character = GetChosenChar();
    if (character) CGameUtility::AdjustHeroStarShader(character->_ID(), character->Star(), GetModel());
}

void CHeroInfoRightPanel::SetNavigation(bool shown) {
    Need("//Left").Show(shown);
    Need("//Right").Show(shown);
}

void CHeroInfoRightPanel::ShowNeighbour(int step) {
    pInfoPanel.LeftPanel().ResetNoti();
    CAudioManager::Instance()->StopAllSFX2D();
    CAudioManager::Instance()->StopAllSFX3D();
    // The choice changes between the two calls, so RefreshAllBegin still finds the old character
    // chosen and RefreshAllEnd the new one.
    pInfoPanel.RefreshAllBegin();
    StepChosenChar(step);
    pInfoPanel.RefreshAllEnd();
}
