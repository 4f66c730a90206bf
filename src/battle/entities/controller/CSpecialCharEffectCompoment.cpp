/*
 * Runs a cinematic as a small state machine: SetupScene starts it, and UpdateData takes it from
 * FADE_IN through FADING_IN, which is the hold, to FADE_OUT and back to IDLE. The grey comes from
 * colour grading on the main camera, while casters and their particles move to a layer of their
 * own, drawn by a second camera that follows the main one. ResetOccupiedParticle and ResetAll put
 * back the layers, the texture, the focus of the bars and the speed of time. SetupScene may be
 * called again meanwhile, and what it does then depends on the phase.
 */
#include "battle/entities/controller/CSpecialCharEffectCompoment.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/BattleLayers.h"
#include "core/CGameUtility.Scene.h"
#include "data/CDlcUtility.h"
#include "engine/Frame.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/world/Camera.h"
#include "engine/world/ColorGrading.h"
#include "match/CGameplayConfig.h"
#include "match/hud/CPlayPanel.h"
#include "presentation/BuildPrefab.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "tables/CDataManager.h"

using CGameUtility::FindObject;
using engine::SceneObject;
using VORN::EElemental;

namespace {

constexpr uint16_t ShineParticle = 447;
constexpr std::pair<EElemental, uint16_t> ElementParticles[] = {
    {EElemental::Arcane, 410},    {EElemental::Fire, 411},   {EElemental::Ice, 412},
    {EElemental::Lightning, 413}, {EElemental::Poison, 414},
};
constexpr int DetailModels = 5, DetailLevels = 4;

// The model, and its children that show it in more or less detail.
void SetLayerOf(const CCharacter& character, int layer) {
    SceneObject* model = character.SceneObject();
    if (!model) return;
    model->SetLayer(layer);
    // Tries twenty names, from LOD_1_1 to LOD_5_4, and skips those that the model lacks. Below a
    // detail level only the direct children follow; deeper objects keep their layer.
    for (int variant = 1; variant <= DetailModels; ++variant) {
        for (int level = 1; level <= DetailLevels; ++level) {
            const std::string name = engine::Format("LOD_{0}_{1}", variant, level);
            SceneObject* child = CGameUtility::FindObjectChild(model, name, engine::Case::Ignore);
            if (!child) continue;
            child->SetLayer(layer);
            for (SceneObject* part : child->Children()) part->SetLayer(layer);
        }
    }
}

}  // namespace

CSpecialCharEffectCompoment* CSpecialCharEffectCompoment::Of(CCharacter& caster) {
    const CInputController* hand = caster.InputController();
    const CInput* player = CDataManager::Instance()->Input.Get();
    if (!hand && player) hand = player->GetInputController();
    // Null when neither the caster nor the player has a controller, so the result has to be
    // checked.
    return hand ? hand->SpecialCharEffectComponent() : nullptr;
}

CSpecialCharEffectCompoment::CSpecialCharEffectCompoment() {
    mEffectStateTimer.SetCountDown(-1);
    if (const auto config = CDataManager::Instance()->GameplayConfig()) {
        FadeInDuration = config->SpecialEffectFadeInDuration;
        // The configured length is kept apart because FadingDuration is public and may be
        // shortened for one cinematic. StepFadeOut and ResetAll restore it from this copy.
        FadingDuration = mConfiguredFadingDuration = config->SpecialEffectFadingDuration;
        FadeOutDuration = config->SpecialEffectFadeOutDuration;
        // Time that stands still would never let it end.
        if (config->SpecialEffectSlowMotionValue > 0) mSlowMotionValue = config->SpecialEffectSlowMotionValue;
    }
    mGrayTexture = CDlcUtility::GetPrefab<engine::Sprite>("Textures/Camera_LUT/LUT_gray");

    const SceneObject* gameManager = engine::Scene::Find("GameManager");
    mParentCamera = FindObject(gameManager, "Camera");
    if (!mParentCamera) {
        // If this camera is missing as well, mParentCamera stays empty and SetupScene does
        // nothing.
        mParentCamera = FindObject(gameManager, "Camera_Boss01");
        mSpecialCameraName = "Prefabs/PlayScene/SpecialBossCamera";
    }
    if (const SceneObject* bars = FindObject(engine::Scene::Find("UI"), "Pooler")) {
        for (const SceneObject* child : bars->Children()) {
            if (auto* bar = child->Get<CPoolerObjectUx_FilledChase>()) mUIBarList.emplace_back(bar);
        }
    }
}

void CSpecialCharEffectCompoment::Enter(EffectState state, float seconds) {
    mEffectState = state;
    mEffectStateTimer.SetCountDown(seconds);
}

void CSpecialCharEffectCompoment::SetupScene(CCharacter* character) {
    if (!mParentCamera || !character) return;
    if (mEffectCharCamara) {
        // Its effects begin anew.
        mEffectCharCamara->Owner()->SetActive(false);
        mEffectCharCamara->Owner()->SetActive(true);
    }
    if (!TakesPart(character)) mCharacterList.emplace_back(character);
    if (CPlayPanel* overlay = CPlayPanel::Current()) overlay->ShowCharacterFace(character->Name());

    switch (mEffectState) {
        case EffectState::IDLE:
            Enter(EffectState::FADE_IN, FadeInDuration);
            SetupCamera();
            break;
        // The fade to grey is still running. The character is only added to the list below, and
        // StepFadeIn highlights it with the others once the fade ends.
        case EffectState::FADE_IN: break;
        case EffectState::FADING_IN:
            // The field is grey already, so the newcomer is highlighted at once, and the hold
            // starts over at its full length.
            Enter(EffectState::FADING_IN, FadingDuration);
            Highlight(*character);
            FocusBars(false);
            break;
        case EffectState::FADE_OUT:
            if (!mColorGradingEffect) return;
            // Turns back from where the fade has got to. With FadeInDuration 0.5 and blendAmount
            // 0.4 the new fade gets 0.2 seconds, in which steps of dt / 0.5 take off just those
            // 0.4. Earlier casters leave the list of the running fade but stay in mCharacterList,
            // so ResetAll still finds them.
            Enter(EffectState::FADE_IN, FadeInDuration * mColorGradingEffect->blendAmount);
            mEnableEffectCharList.clear();
            break;
    }
    mEnableEffectCharList.emplace_back(character);
}

bool CSpecialCharEffectCompoment::TakesPart(const CCharacter* character) const {
    return std::find(mCharacterList.begin(), mCharacterList.end(), character) != mCharacterList.end();
}

void CSpecialCharEffectCompoment::SetupCamera() {
    if (!mMainCamera) {
        mMainCamera = engine::Camera::Main();
        mColorGradingEffect = mMainCamera ? mMainCamera->Owner()->Get<engine::ColorGrading>() : nullptr;
        // Has to be read before the grey goes in below, since this is the texture that ResetAll
        // puts back.
        if (mColorGradingEffect) mChapterTexture = mColorGradingEffect->lookUpTexture;
    }
    if (!mEffectCharCamara) BuildSpecialCamera();
    if (mColorGradingEffect && mGrayTexture) {
        // A blendAmount of 1 shows textureBelow, the chapter's look, and 0 shows lookUpTexture,
        // the grey. Starting at 1 therefore changes nothing yet, and the fade to grey counts down.
        mColorGradingEffect->lookUpTexture = mGrayTexture;
        mColorGradingEffect->textureBelow = mChapterTexture;
        mColorGradingEffect->blendAmount = 1;
    }
}

void CSpecialCharEffectCompoment::BuildSpecialCamera() {
    const SceneObject* built = BuildPrefab(mSpecialCameraName, mParentCamera.Get());
    mEffectCharCamara = built ? built->Get<engine::Camera>() : nullptr;
    // A mask with a single bit set, so this camera draws the casters' layer alone.
    if (mEffectCharCamara) mEffectCharCamara->layers = 1u << BattleLayers::SpecialCharacter;
    FollowMainCamera();
}

void CSpecialCharEffectCompoment::FollowMainCamera() {
    if (!mMainCamera || !mEffectCharCamara) return;
    mEffectCharCamara->Owner()->SetPosition(mMainCamera->Owner()->Position());
    mEffectCharCamara->Owner()->SetRotation(mMainCamera->Owner()->Rotation());
    mEffectCharCamara->fieldOfView = mMainCamera->fieldOfView;
}

void CSpecialCharEffectCompoment::UpdateData(float dt) {
    // The slow motion would set a paused battle's time going again.
    if (engine::Frame::TimeScale() == 0) return;
    // These seconds are scaled, so slow motion stretches the phases themselves: at a constant time
    // scale of 0.5, a hold of 2 seconds takes 4 on the clock.
    mEffectStateTimer.Update(dt);
    switch (mEffectState) {
        case EffectState::IDLE: return;
        case EffectState::FADE_IN: StepFadeIn(dt); break;
        case EffectState::FADING_IN: StepHold(); break;
        case EffectState::FADE_OUT: StepFadeOut(dt); break;
    }
    FollowMainCamera();
}

void CSpecialCharEffectCompoment::Blend(float change) {
    if (!mColorGradingEffect) return;
    mColorGradingEffect->blendAmount = std::clamp(mColorGradingEffect->blendAmount + change, 0.0f, 1.0f);
}

void CSpecialCharEffectCompoment::StepFadeIn(float dt) {
    if (!mEffectStateTimer.IsJustDone()) return Blend(-dt / FadeInDuration);
    Enter(EffectState::FADING_IN, FadingDuration);
    for (const engine::Ref<CCharacter>& character : mEnableEffectCharList) {
        if (character) Highlight(*character);
    }
    FocusBars(false);
    // Blend clamps, so a step of -1 lands on exactly 0 whatever the frames before have left over,
    // and the hold begins in full grey.
    Blend(-1);
}

// Time speeds up towards the end of the hold, and is slow again for the fade that follows.
void CSpecialCharEffectCompoment::StepHold() {
    if (mEffectStateTimer.IsJustDone()) Enter(EffectState::FADE_OUT, FadeOutDuration);
    // Deliberately no else: in the frame that ends the hold, Enter has just set the timer for the
    // fade out, and this sets the slow speed for it. StepFadeOut leaves the time scale alone, so
    // that speed lasts until ResetAll. During the hold, an mSlowMotionValue of 0.2 gives 0.6 at
    // half time.
    if (!mEffectStateTimer.IsDone()) {
        engine::Frame::SetTimeScale(engine::Lerp(mSlowMotionValue, 1, mEffectStateTimer.GetPercent()));
    }
    HighlightParticles();
}

void CSpecialCharEffectCompoment::StepFadeOut(float dt) {
    // A shortened hold counts only once: if a character joins during the fade out, the next hold
    // has its configured length again.
    FadingDuration = mConfiguredFadingDuration;
    if (mEffectStateTimer.IsJustDone()) {
        // ResetAll does not touch mMovedParticles, so the layers are put back here, before it
        // hands the added particles back to the pool.
        ResetOccupiedParticle();
        return ResetAll();
    }
    Blend(dt / FadeOutDuration);
    HighlightParticles();
}

void CSpecialCharEffectCompoment::Highlight(CCharacter& character) {
    SetLayerOf(character, BattleLayers::SpecialCharacter);
    AddParticle(character, ShineParticle);
    // An element without an entry in the table gets the shine alone.
    for (const auto& [element, particle] : ElementParticles) {
        if (element == character.GetElement()) AddParticle(character, particle);
    }
}

void CSpecialCharEffectCompoment::AddParticle(CCharacter& character, uint16_t particleID) {
    if (!character.SceneObject()) return;
    SceneObject* particle = CPoolerManager::Instance()->UseParticle(character.SceneObject()->Position(),
                                                                    particleID, 0, &character);
    if (!particle) return;
    MoveToSpecialLayer(*particle);
    mAddedParticles.emplace_back(particle);
}

void CSpecialCharEffectCompoment::MoveToSpecialLayer(SceneObject& particle) {
    // HighlightParticles comes by in every step of the hold and the fade out. Without this check a
    // particle already moved would be recorded again, with the special layer as the one it had,
    // and would end up there after the reset.
    if (particle.Layer() == BattleLayers::SpecialCharacter) return;
    if (auto* pooled = particle.Get<CPoolerObjectParticle>())
        mMovedParticles.push_back({pooled, particle.Layer()});
    // Moves the whole tree, though only the layer of its root was recorded. ResetOccupiedParticle
    // later gives that one layer to the whole tree.
    SetLayerRecursively(particle, BattleLayers::SpecialCharacter);
}

// What those who cast bring forth meanwhile is shown in colour, too.
void CSpecialCharEffectCompoment::HighlightParticles() {
    if (!mPoolerParticle) mPoolerParticle = engine::Scene::Find("PoolerParticle");
    if (!mPoolerParticle) return;
    for (const SceneObject* container : mPoolerParticle->Children()) {
        if (container->Name().find("Occupied") == std::string::npos) continue;
        for (SceneObject* particle : container->Children()) {
            const auto* pooled = particle->Get<CPoolerObjectParticle>();
            const CEntity* owner = pooled ? pooled->GetOwner() : nullptr;
            const auto isOwner = [&](const engine::Ref<CCharacter>& caster) { return caster.Get() == owner; };
            // The owner is tested for null first, as an empty reference among the casters would
            // otherwise match a particle that has no owner.
            if (owner && std::ranges::any_of(mEnableEffectCharList, isOwner)) MoveToSpecialLayer(*particle);
        }
    }
}

void CSpecialCharEffectCompoment::FocusBars(bool everybody) {
    for (const engine::Ref<CPoolerObjectUx_FilledChase>& bar : mUIBarList) {
        // TakesPart goes by mCharacterList, so casters from before a turned-back fade keep their
        // focus.
        if (bar && bar->Character) bar->SetFocus(everybody || TakesPart(bar->Character.Get()));
    }
}

void CSpecialCharEffectCompoment::SetLayerRecursively(SceneObject& object, int layer) {
    if (object.Name() != "Distortion") object.SetLayer(layer);
    for (SceneObject* child : object.Children()) SetLayerRecursively(*child, layer);
}

void CSpecialCharEffectCompoment::ResetOccupiedParticle() {
    // The exchange empties the member before the loop, so a second call finds nothing left to do.
    // References that have become empty are skipped.
    for (const auto& [particle, layer] : std::exchange(mMovedParticles, {})) {
        if (particle) SetLayerRecursively(*particle->Owner(), layer);
    }
}

void CSpecialCharEffectCompoment::ResetAll() {
    for (const engine::Ref<CCharacter>& character : std::exchange(mCharacterList, {})) {
        if (character) SetLayerOf(*character, BattleLayers::Character);
    }
    if (mColorGradingEffect) {
        mColorGradingEffect->lookUpTexture = mChapterTexture;
        // By the end of the fade out the blend is close to 1 and shows the chapter's texture from
        // below. With that texture back in lookUpTexture, 0 shows the same look, so the change is
        // not seen.
        mColorGradingEffect->blendAmount = 0;
    }
    FocusBars(true);
    if (CPlayPanel* overlay = CPlayPanel::Current()) overlay->HideCharacterFace();
    for (const engine::Ref<SceneObject>& particle : std::exchange(mAddedParticles, {})) {
        CPoolerManager::Instance()->ReturnParticleInstance(particle);
    }
    mEnableEffectCharList.clear();
    mEffectState = EffectState::IDLE;
    FadingDuration = mConfiguredFadingDuration;
    ModifiedFadingDuration = false;
    CPlayPanel::RestoreSpeed();
}
