#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Material;
class Sprite;
struct PointerEvent;
}  // namespace engine
class CHookMode;
class CUxButton;

// Beside the animator of the intro's camera: what the moments of its shots do to the show. An event is named
// by the number of its shot and a letter.
class CHookCameraEvent final : public engine::Component {
public:
    engine::Ref<CHookMode> mHookMode;

    static void Describe(engine::ClassTable<CHookCameraEvent>& table);

private:
    // By its row in the table of events.
    template <size_t Row>
    void Raise();
};

// On the intro's camera: turns the sky by so many degrees a frame, and may overshoot.
class CHookSkybox final : public engine::Component {
public:
    engine::Ref<engine::Material> mSkyboxMaterial;
    engine::Ref<engine::Sprite> mLut;  // the colours of the intro

    void Rotate(float from, float to, float speed);
    void Rotate(float to, float speed) { Rotate(mCurRotation, to, speed); }
    void Stop() { mTarget = mCurRotation; }

    static void Describe(engine::ClassTable<CHookSkybox>& table);

private:
    void Created() override;
    void FrameStep(float seconds) override;

    float mSpeed = 1;
    float mCurRotation = 1;
    float mTarget = 0;
    bool mIsTargetRight = false;
};

// For whoever makes a cut scene: a button that plays it.
class TestCutScene final : public engine::Component {
public:
    static void Describe(engine::ClassTable<TestCutScene>& table);

private:
    void Started() override;
    void OnPlayCutScene(const engine::PointerEvent* eventData);

    engine::Ref<CUxButton> playCutScene;
    engine::Ref<engine::SceneObject> cutScene;
};
