/*
 * Ties the intro's camera animation to the show. Describe offers one callable for each row of
 * CameraEvents under the name of its event; when the animation raises it, Raise sets the speed of
 * time and may call Begin, _End or _SetCamera on the show. CHookSkybox turns the sky frame by
 * frame towards a target, and TestCutScene plays an animation at the press of a button.
 */
#include "match/modes/intro/HookCamera.h"

#include "core/ZLog.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/templates/Template.h"
#include "engine/world/ColorGrading.h"
#include "match/modes/intro/CHookMode.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

struct CameraEvent {
    std::string_view name;
    // Empty leaves the speed of time as it is, which is not the same as 1.
    std::optional<float> speed;
    void (*then)(CHookMode& show) = nullptr;
};

// A shot that slows time also has to restore it: HookEvent01b sets 0.1 and HookEvent01c goes back
// to 1. The names must match those in the animation, while the order of the rows is free.
constexpr CameraEvent CameraEvents[] = {
    {"HookEvent01a", 1},
    {"HookEvent01b", 0.1f},
    {"HookEvent01c", 1},
    {"HookEvent01d", 1, [](CHookMode& show) { show._SetCamera(CHookMode::Prologue); }},
    {"HookEvent02a", 1},
    {"HookEvent02b"},
    {"HookEvent02c", {}, [](CHookMode& show) { show._SetCamera(CHookMode::Resting); }},
    {"HookEvent05a", 1},
    {"HookEvent05b", 0.5f},
    {"HookEvent05c", 1},
    {"HookEvent05d", 1, [](CHookMode& show) { show._SetCamera(CHookMode::Resting); }},
    {"HookEvent10a", 0.8f},
    {"HookEvent10b", 0.3f},
    {"HookEvent10c", 1},
    {"HookEvent10d", 1, [](CHookMode& show) { show._End(); }},
    {"HookEvent11a", 1},
    {"HookEvent11b"},
    {"HookEvent11c", {}, [](CHookMode& show) { show.Begin(); }},
};

}  // namespace

// The row is a template argument so that each event has a member function of its own and needs no
// parameter to tell which one it is.
template <size_t Row>
void CHookCameraEvent::Raise() {
    const CameraEvent& event = CameraEvents[Row];
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, event.name);
    // The speed needs no show, so it is set even where mHookMode is not.
    if (event.speed) CHookMode::_SetSpeed(*event.speed);
    if (event.then && mHookMode) event.then(*mHookMode);
}

void CHookCameraEvent::Describe(engine::ClassTable<CHookCameraEvent>& table) {
    // Unfolds into one Call per row, 0 to 17 for the present 18. A new row in the table is offered
    // without a change here.
    const auto offer = [&]<size_t... Rows>(std::index_sequence<Rows...>) {
        (table.Call(CameraEvents[Rows].name, &CHookCameraEvent::Raise<Rows>), ...);
    };
    offer(std::make_index_sequence<std::size(CameraEvents)>());
}

void CHookSkybox::Rotate(float from, float to, float speed) {
    mCurRotation = from;
    mTarget = to;
    mSpeed = speed;
    // The direction is fixed here, as FrameStep needs it to know on which side of the target it
    // has arrived.
    mIsTargetRight = from < to;
}

// The field is seen while the teams are still being loaded.
void CHookSkybox::Created() { engine::Need<engine::ColorGrading>(Owner(), "")->lookUpTexture = mLut; }

void CHookSkybox::FrameStep(float /*seconds*/) {
    // From 10 to 14 at speed 3 the sky goes to 13, then 16, and rests there. Stop makes target and
    // current equal, which counts as arrived in either direction.
    const bool hasArrived = mIsTargetRight ? mCurRotation >= mTarget : mCurRotation <= mTarget;
    if (!mSkyboxMaterial || hasArrived) return;
    mCurRotation += mIsTargetRight ? mSpeed : -mSpeed;
    // The material gets whole degrees. At a speed of 0.25 from 10 it sees 10 three times before
    // 11.
    mSkyboxMaterial->SetFloat("_Rotation", std::trunc(mCurRotation));
}

void CHookSkybox::Describe(engine::ClassTable<CHookSkybox>& table) {
    table.Field("SkyboxMaterial", &CHookSkybox::mSkyboxMaterial).Field("Lut", &CHookSkybox::mLut);
}

void TestCutScene::Started() {
    // The button is optional; without it nothing is listened to.
    if (playCutScene) playCutScene->OnButtonClick().Add(this, &TestCutScene::OnPlayCutScene);
}

void TestCutScene::OnPlayCutScene(const engine::PointerEvent* /*eventData*/) {
    engine::May<engine::Animator>(cutScene.Get(), "")->Play("On");
}

void TestCutScene::Describe(engine::ClassTable<TestCutScene>& table) {
    table.Field("playCutScene", &TestCutScene::playCutScene).Field("cutScene", &TestCutScene::cutScene);
}
