/*
 * Sets up the cameras of a battle, fits their view to the window, and moves and shakes the rig
 * that carries the main one. The constructor measures how the main camera sits on the rig, and
 * RestingView adds that to mRestingPlace to tell the view without running moves or shakes. Adjust
 * takes the field of view from the configuration, Follow from another camera, and FollowWindow
 * repeats Adjust when the window's size changes. Shake sets a strength that UpdateShakeEffect uses
 * up call by call.
 */
#include "match/BattleCameras.h"

#include "data/CUserCache.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Tween.h"
#include "match/CGameplayConfig.h"
#include "match/replay/CReplayManager.h"
#include "presentation/BuildPrefab.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "tables/CDataManager.h"

using engine::Camera;
using engine::SceneObject;
using engine::Vector3;

namespace {

// How far a shake of 1 turns each component of the rig's rotation.
constexpr float ShakeUnit = 0.0005f;

Camera* CameraOf(const SceneObject* object) { return object ? object->Get<Camera>() : nullptr; }

// These degrees are right for a screen of that shape. In a narrower window the field looks smaller, but
// whole.
float KeepWidth(float degrees, engine::Vector2 screen, float shape) {
    // This is pi / 360: it turns degrees into radians and halves them, since the tangent belongs
    // to half the angle of view.
    constexpr float HalfRadians = 0.00872664626f;
    // For a shape of 4:3, a window of 1000 by 1000 gives 1.33, and 60 degrees become about 75.2.
    // One of 1920 by 1080 gives 0.75, and the degrees stay.
    const float missing = shape * screen.y / screen.x;
    return missing <= 1 ? degrees : std::atan(std::tan(degrees * HalfRadians) * missing) / HalfRadians;
}

}  // namespace

SceneObject* BuildPlayScenePart(std::string_view name, SceneObject* parent) {
    return BuildNamedPrefab("Prefabs/PlayScene/", name, parent);
}

BattleCameras::BattleCameras(SceneObject& manager, std::string_view rig)
    : mRealCamera(BuildPlayScenePart(rig, &manager)) {
    SceneObject* hudCamera = manager.FindDescendant("UI Camera");
    if (hudCamera) {
        // The rig is already built below the manager, so the camera found may be part of it. Hung
        // directly below the manager, it is not carried along by the rig's moves and shakes.
        hudCamera->SetParent(&manager);
    } else {
        hudCamera = BuildPlayScenePart("UI Camera", &manager);
    }
    UICamera = CameraOf(hudCamera);
    BuildClipshareCamera();

    MainCamera = CameraOf(manager.FindDescendant("Main Camera"));
    if (!MainCamera || !mRealCamera) return;
    mRestingPlace = mRealCamera->LocalPosition();
    // Measured before any shake has turned the rig. The offset is in world space: a rig at (0, 5,
    // 0) and a camera at (0, 5, -2) give (0, 0, -2).
    mViewFromRig = {MainCamera->Owner()->Position() - mRealCamera->Position(),
                    MainCamera->Owner()->Forward()};
}

void BattleCameras::BuildClipshareCamera() {
    constexpr std::string_view Name = "ClipshareHudCamera";
    SceneObject* object = engine::Scene::Find(Name);
    if (!object) object = BuildPlayScenePart(Name);
    ClipshareCamera = CameraOf(object);
    if (!ClipshareCamera) return;
    ClipshareCamera->SetEnabled(false);
    object->SetPosition({});
    object->SetRotation({});
}

void BattleCameras::Move(Vector3 place, float seconds) {
    CReplayManager::Instance()->OnCameraChange(place, seconds);
    if (seconds <= 0) return Place(place);
    // The target counts as the resting place at once, so RestingView tells the end of the move
    // while it is still running.
    mRestingPlace = place;
    if (mRealCamera) engine::Tween::Move(*mRealCamera, place, {.seconds = seconds});
}

void BattleCameras::Place(Vector3 place) {
    mRestingPlace = place;
    if (!mRealCamera) return;
    // A move still running would carry the rig away from the new place.
    engine::Tween::StopAll(*mRealCamera);
    mRealCamera->SetLocalPosition(place);
}

void BattleCameras::Adjust(std::string_view battle) {
    mBattle = battle;
    // Noted before the early return, so that FollowWindow does not call again every frame while
    // the configuration is missing.
    mScreen = engine::Input::ScreenSize();
    const auto config = CDataManager::Instance()->GameplayConfig();
    if (!config || !MainCamera) return;
    const std::string field =
        engine::Format("CameraFOW_{0}_{1}", battle, ZAutoQualitySetting::GetInstance()->Ratio);
    // A missing field becomes an empty text, which gives no number, and the camera keeps its field
    // of view.
    const std::optional<float> degrees = engine::ParseNumber<float>(config->GetField(field).value_or(""));
    // The configuration ends with such screens.
    constexpr float Narrowest = 4.0f / 3;
    if (degrees) MainCamera->fieldOfView = KeepWidth(*degrees, mScreen, Narrowest);
}

void BattleCameras::Follow(const Camera& leader) const {
    if (!MainCamera) return;
    constexpr float Wide = 16.0f / 9;
    MainCamera->Owner()->SetPosition(leader.Owner()->Position());
    MainCamera->Owner()->SetRotation(leader.Owner()->Rotation());
    // The leader's degrees are taken as right for 16:9, so a 4:3 window widens them.
    MainCamera->fieldOfView = KeepWidth(leader.fieldOfView, engine::Input::ScreenSize(), Wide);
}

void BattleCameras::FollowWindow() {
    // Adjust gets a copy, because it writes mBattle while its argument is still in use.
    if (!mBattle.empty() && mScreen != engine::Input::ScreenSize()) Adjust(std::string(mBattle));
}

std::optional<engine::Ray> BattleCameras::RestingView() const {
    if (!MainCamera || !mRealCamera) return std::nullopt;
    return engine::Ray{mRealCamera->Parent()->ToWorld(mRestingPlace) + mViewFromRig.origin,
                       mViewFromRig.direction};
}

void BattleCameras::Shake(uint16_t intensity) {
    // The stronger shake wins and they do not add up: 10 during a remaining 30 leaves 30.
    nShakeIntensity = std::max(nShakeIntensity, intensity);
    if (nShakeIntensity > 0 && CUserCache::GetVibrate()) engine::GameDevice().Vibrate();
}

void BattleCameras::UpdateShakeEffect() {
    // With effects turned off the intensity is not counted down, so what is left of a shake waits
    // until they are on again.
    if (nShakeIntensity == 0 || !MainCamera || !mRealCamera || !CUserCache::GetEffect()) return;
    // The intensity is strength and duration in one: after Shake(3) the calls get 2, 1 and 0, so
    // two of them turn the rig.
    const int intensity = --nShakeIntensity;
    if (!std::exchange(mHasShaken, true) || intensity == 0)
        qOriginalRotOfCamera = mRealCamera->LocalRotation();
    if (intensity == 0) return;

    // Each turn starts from the stored rotation, not from the last turn, so turns do not pile up
    // during a shake. At an intensity of 19 a component changes by at most 0.0095.
    engine::Quaternion turned = qOriginalRotOfCamera;
    for (float* component : {&turned.x, &turned.y, &turned.z, &turned.w}) {
        *component += static_cast<float>(engine::Random(-intensity, intensity)) * ShakeUnit;
    }
    mRealCamera->SetLocalRotation(turned);
}
