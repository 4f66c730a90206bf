#pragma once

#include "engine/scene/Bound.h"

namespace engine {
class Animator;
class Camera;
class Skin;
}  // namespace engine

// What the scene of a boss has ready: a camera that moves by itself, and for the opening a boss to look at
// and whatever else stirs in his yard. Their animators lie above the objects with the tags.
class BossStage {
public:
    BossStage();

    // Plays a shot. The actors are there only for "Intro".
    void SetCamera(std::string_view anim) const;
    const engine::Camera* SceneCamera() const { return mSceneCamera.Get(); }
    // The actor looks as the boss himself does.
    void DressActor(const engine::SceneObject& boss) const;

private:
    void SendActors(bool onStage) const;

    engine::Ref<engine::Camera> mSceneCamera;
    engine::Ref<engine::SceneObject> mActor;
    engine::Bound<engine::Animator> mSceneAnimator, mIntroBossAnimator, mIntroMapAnimator;
};
