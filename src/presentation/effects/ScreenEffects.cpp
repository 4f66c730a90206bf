/*
 * Drives a second, off-screen camera for effects that distort the battlefield, and gives the
 * battle camera its colour look-up texture. Effects count themselves in and out of the shared
 * DistortionMobile as they are enabled and disabled. Each FrameStep makes the camera if there is
 * none yet, lets WatchCamera judge whether the view stands still, and enables the camera for that
 * frame only if a Repeat routine has asked for a copy and the count is above zero.
 */
#include "presentation/effects/ScreenEffects.h"

#include "data/CDlcUtility.h"
#include "engine/device/Input.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Routine.h"
#include "engine/world/Camera.h"
#include "engine/world/ColorGrading.h"
#include "match/CMatchManager.h"
#include "presentation/quality/ZAutoQualitySetting.h"

namespace {

// Still frames in a row before the slower rate takes over.
constexpr int FramesUntilStatic = 50;
constexpr float LargestStillMove = 0.00001f;  // squared

engine::Ref<DistortionMobile> distortion;

}  // namespace

DistortionMobile* DistortionMobile::SInstance() { return distortion.Get(); }

void DistortionMobile::Created() {
    distortion = this;
    const auto quality = ZAutoQualitySetting::GetInstance()->QualityParticleSystemLevel;
    if (quality != ZAutoQualitySetting::EParticleSystem::High) Owner()->SetActive(false);
}

bool DistortionMobile::Initialize() {
    const engine::Camera* battle = CMatchManager::MainCamera();
    if (!battle) return false;
    auto* copy = engine::SceneObject::Create("RenderTextureCamera", battle->Owner())->Add<engine::Camera>();
    copy->clear = battle->clear;
    copy->color = battle->color;
    copy->fieldOfView = battle->fieldOfView;
    copy->order = battle->order + 1;
    // The bits are kept as they are: -17 becomes 0xFFFFFFEF, in which only bit 4 is clear.
    copy->layers = static_cast<uint32_t>(CullingMask);
    // At 0.75 a screen of 1920 by 1080 gives 1440 by 810; rounding keeps the size in whole pixels.
    const engine::Vector2 size = engine::Input::ScreenSize() * TextureScale;
    copy->offScreenSize = {std::round(size.x), std::round(size.y)};
    cameraInstance = copy;
    oldPosition = copy->Owner()->Position();
    // Both routines run all the time, and isStaticUpdate decides whose requests count. Changing
    // the rate thus needs no restart.
    StartRoutine(Repeat(false, FPSWhenMoveCamera));
    StartRoutine(Repeat(true, FPSWhenStaticCamera));
    return true;
}

engine::Routine DistortionMobile::Repeat(bool whenStatic, int perSecond) {
    while (true) {
        if (isStaticUpdate == whenStatic) canUpdateCamera = true;
        // A rate of 40 waits 0.025 seconds and one of 20 waits 0.05, so neither rate may be 0.
        co_await engine::Seconds(1 / static_cast<float>(perSecond));
    }
}

void DistortionMobile::FrameStep(float) {
    if (!cameraInstance && !Initialize()) return;
    WatchCamera();
    // Taking the request clears it, so one request enables the camera for one frame. It is used up
    // even while no effect needs the copy.
    cameraInstance->SetEnabled(std::exchange(canUpdateCamera, false) && m_NumberActiveObject > 0);
}

void DistortionMobile::WatchCamera() {
    const engine::SceneObject& eye = *cameraInstance->Owner();
    const engine::Vector3 move = eye.Position() - oldPosition;
    // The limit is a square and allows a move of about 0.003 units a frame. A single frame beyond
    // it, or a turn, sets the count back to 0 and brings the faster rate back at once.
    const bool isStill = Dot(move, move) <= LargestStillMove && Close(eye.Rotation(), oldRotation);
    frameCountWhenCameraIsStatic = isStill ? frameCountWhenCameraIsStatic + 1 : 0;
    isStaticUpdate = frameCountWhenCameraIsStatic >= FramesUntilStatic;
    oldPosition = eye.Position();
    oldRotation = eye.Rotation();
}

void DistortionMobile::Disabled() {
    // Initialize starts a new pair of routines whenever it runs, so the old pair has to end here.
    StopRoutines();
    if (cameraInstance) cameraInstance->Owner()->Destroy();
}

void DistortionMobile::Describe(engine::ClassTable<DistortionMobile>& table) {
    table.Field("TextureScale", &DistortionMobile::TextureScale)
        .Field("CullingMask", &DistortionMobile::CullingMask)
        .Field("FPSWhenMoveCamera", &DistortionMobile::FPSWhenMoveCamera)
        .Field("FPSWhenStaticCamera", &DistortionMobile::FPSWhenStaticCamera);
}

void CRequirePostEffect::Enabled() {
    // Keeps the instance it was counted by, so that Disabled takes the count back from that one
    // even if another has been created since.
    mCountedBy = DistortionMobile::SInstance();
    if (mCountedBy) mCountedBy->IncCount();
}

void CRequirePostEffect::Disabled() {
    if (mCountedBy) mCountedBy->DecCount();
}

void CChangeLUT::Started() {
    auto* texture = CDlcUtility::GetPrefab<engine::Sprite>("Textures/Camera_LUT/" + LutTextureName);
    const engine::Camera* camera = texture ? CMatchManager::MainCamera() : nullptr;
    // A missing texture, camera or grading component ends the chain, and the picture keeps its
    // colours.
    if (auto* grading = camera ? camera->Owner()->Get<engine::ColorGrading>() : nullptr) {
        grading->lookUpTexture = texture;
    }
}

void CChangeLUT::Describe(engine::ClassTable<CChangeLUT>& table) {
    table.Field("LutTextureName", &CChangeLUT::LutTextureName);
}
