#pragma once

#include "engine/world/Camera.h"

#include <optional>
#include <string>
#include <string_view>

// The cameras of a battle. The main one hangs below a rig, which the modes move and blows shake.
class BattleCameras {
public:
    // Builds them below the manager, the main one from that template of "Prefabs/PlayScene/".
    BattleCameras(engine::SceneObject& manager, std::string_view rig);

    engine::Ref<engine::Camera> MainCamera, UICamera, ClipshareCamera;

    engine::SceneObject* Rig() const { return mRealCamera.Get(); }
    // The rig glides to another resting place, and the replay learns of it.
    void Move(engine::Vector3 place, float seconds);
    // At once, and unrecorded.
    void Place(engine::Vector3 place);
    // Takes the field of view that the gameplay configuration has for this kind of battle ("Campaign") on
    // this screen, if any.
    void Adjust(std::string_view battle);
    // The same again, once the window has been given another shape.
    void FollowWindow();
    // The main camera sees what this one would see on a wide screen.
    void Follow(const engine::Camera& leader) const;
    // Through the middle of the screen once the rig rests. Unlike the camera's own rays it depends neither on
    // the frame rate nor on a shake, so it may decide a fight.
    std::optional<engine::Ray> RestingView() const;

    void Shake(uint16_t intensity);
    void UpdateShakeEffect();

private:
    void BuildClipshareCamera();

    engine::Ref<engine::SceneObject> mRealCamera;
    engine::Vector3 mRestingPlace;
    engine::Ray mViewFromRig;  // as the template has it
    engine::Quaternion qOriginalRotOfCamera;
    bool mHasShaken = false;
    uint16_t nShakeIntensity = 0;  // steps left, and how hard
    std::string mBattle;           // that it was adjusted to
    engine::Vector2 mScreen;
};

// A template of "Prefabs/PlayScene/", built under its own name; none when it is missing.
engine::SceneObject* BuildPlayScenePart(std::string_view name, engine::SceneObject* parent = nullptr);
