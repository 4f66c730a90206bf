#pragma once

#include "engine/scene/Bound.h"

namespace engine {
class Animator;
class Button;
}  // namespace engine

// Lets the player play with a figure in the menus. A drag turns it; let go, it coasts, waits, and turns back
// to the front. A tap makes it show off.
class ModelTurntable : public engine::Object {
public:
    // How it returns to the front. Speeds are degrees a second.
    struct Homing {
        int restFrames = 75;
        float speedPerDegree = 5;
        float baseSpeed = 0;
        float firstPush = 500;  // halves with each frame
    };

    // The figure is whatever stands in the holder.
    ModelTurntable(engine::Button& touchArea, engine::SceneObject* holder);

    // Each frame.
    void Step(float seconds);
    // To the front, at once.
    void Reset();

    Homing homing;

private:
    void FollowPointer();
    void Coast();
    void TurnBack(float seconds);
    void TurnTo(float degrees);
    void Relax();
    void EndRelaxing();
    engine::Animator* FindAnimator() const;

    engine::Bound<> mHolder;
    bool mIsWantRotate = false;  // the touch area is held
    bool mIsRotating = false;    // and the drag is long enough
    float mBeginTouchX = 0;
    float mCurRotateX = 0;
    float mCurSpeed = 0;  // degrees a frame
    float mRotateReturnSpeed = 0;
    int mCountToReturnRotation = 0;  // frames
    int mLastAnim = -1;
    engine::Ref<engine::Animator> mRelaxing;
};
