/*
 * Finds the camera and the actors of a boss scene by tag and switches them on and off. The
 * constructor leaves the actors hidden; SetCamera then starts a shot and sends them on stage if it
 * is the opening. The scene must be loaded first, because the tags are looked up once, at
 * construction, and the results are kept.
 */
#include "match/modes/boss/BossStage.h"

#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/world/Camera.h"
#include "engine/world/Skin.h"

using engine::Animator;

namespace {

engine::SceneObject* Above(const engine::SceneObject* object) { return object ? object->Parent() : nullptr; }

void Run(const engine::Bound<Animator>& animator, bool runs) {
    animator.Show(runs);
    animator->SetEnabled(runs);
}

}  // namespace

BossStage::BossStage() : mActor(engine::Scene::FindTagged("BossIntro")) {
    engine::SceneObject* camera = engine::Scene::FindTagged("BossCamera");
    mSceneCamera = engine::Need<engine::Camera>(camera, "").Get();
    // It only leads the way of the main one.
    if (mSceneCamera) mSceneCamera->SetEnabled(false);
    mSceneAnimator = engine::Need<Animator>(Above(camera), "");
    mIntroBossAnimator = engine::Need<Animator>(Above(mActor.Get()), "");
    mIntroMapAnimator = engine::Need<Animator>(engine::Scene::FindTagged("BossMapIntro"), "");
    // Else they would play while the game still loads.
    SendActors(false);
}

void BossStage::SetCamera(std::string_view anim) const {
    Run(mSceneAnimator, true);
    mSceneAnimator->Play(anim);
    SendActors(anim == "Intro");
}

void BossStage::SendActors(bool onStage) const {
    // Both are told again at each shot, so "Gameplay" after "Intro" clears the stage.
    for (const auto& animator : {mIntroBossAnimator, mIntroMapAnimator}) Run(animator, onStage);
}

void BossStage::DressActor(const engine::SceneObject& boss) const {
    engine::Skin* actor = mActor ? engine::Skin::Of(*mActor) : nullptr;
    const engine::Skin* original = engine::Skin::Of(boss);
    // If either lacks a skin, the actor keeps the look he had.
    if (actor && original) actor->material = original->material;
}
