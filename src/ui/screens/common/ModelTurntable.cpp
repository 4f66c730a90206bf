/*
 * Turns a menu figure by drag and plays a short animation on a tap. The button's handlers only set
 * state; Step, called each frame, then follows the pointer, coasts, waits or turns back, in that
 * order of priority. TurnTo is the one place that writes the angle to the holder.
 */
#include "ui/screens/common/ModelTurntable.h"

#include "core/CGameUtility.Random.h"
#include "engine/device/Input.h"
#include "engine/scene/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Button.h"

namespace Input = engine::Input;

namespace {

constexpr float LeastDrag = 1.0f / 50;  // of the screen's width
constexpr float SpeedPerUnitDragged = 0.1f;
constexpr float KeptWhileHeld = 0.95f, KeptWhileCoasting = 0.98f;

constexpr int IdleState = 0, RelaxState = 25, RelaxVariants = 3;

}  // namespace

ModelTurntable::ModelTurntable(engine::Button& touchArea, engine::SceneObject* holder) : mHolder(holder) {
    touchArea.onPress.Set(this, [this](const engine::PointerEvent*) {
        mIsWantRotate = true;
        mIsRotating = false;
        mCurSpeed = 0;
        mBeginTouchX = Input::PointerPosition().x;
    });
    touchArea.onRelease.Set(this, [this](const engine::PointerEvent*) {
        mIsWantRotate = false;
        // Both are loaded afresh at each release, so every return has its full wait and its full
        // first push.
        mRotateReturnSpeed = homing.firstPush;
        mCountToReturnRotation = homing.restFrames;
    });
    touchArea.onClick.Set(this, [this](const engine::PointerEvent*) { Relax(); });
}

void ModelTurntable::Step(float seconds) {
    if (mIsWantRotate) {
        FollowPointer();
    } else if (mCurSpeed != 0) {
        Coast();
    } else if (mCountToReturnRotation > 0) {
        --mCountToReturnRotation;
    } else if (mCurRotateX != 0) {
        TurnBack(seconds);
    }
    EndRelaxing();
}

void ModelTurntable::Reset() {
    // Ends a drag that is still going on, or the next Step would follow the pointer again.
    mIsWantRotate = false;
    mCurSpeed = 0;
    TurnTo(0);
}

void ModelTurntable::FollowPointer() {
    if (!mIsRotating) {
        // On a screen 1000 wide the pointer must be more than 20 from where it was pressed. Until
        // then the figure stays still.
        mIsRotating = std::abs(Input::PointerPosition().x - mBeginTouchX) > Input::ScreenSize().x * LeastDrag;
        return;
    }
    // The damping bounds the speed: a steady 10 per frame to the right settles near -19 degrees a
    // frame.
    mCurSpeed = (mCurSpeed - Input::PointerMove().x * SpeedPerUnitDragged) * KeptWhileHeld;
    TurnTo(mCurRotateX + mCurSpeed);
}

void ModelTurntable::Coast() {
    mCurSpeed *= KeptWhileCoasting;
    TurnTo(mCurRotateX + mCurSpeed);
    // Refilled on each coasting frame, so the wait starts only when the coasting is over.
    mCountToReturnRotation = homing.restFrames;
    // Damping alone would never reach 0, and Step would not get past coasting.
    if (std::abs(mCurSpeed) < 1) mCurSpeed = 0;
}

// The way that it came, the slower the nearer it is.
void ModelTurntable::TurnBack(float seconds) {
    constexpr float CloseEnough = 3, Slowest = 15, Fastest = 1000;
    // Drops whole turns but keeps the sign: 725 becomes 5, and -370 becomes -10.
    const float degrees = std::fmod(mCurRotateX, 360.0f);
    mRotateReturnSpeed /= 2;
    // With the default homing, the first frame at 90 degrees gives 90 * 5 + 0 + 250 = 700 degrees
    // a second, as the push of 500 has just been halved.
    const float wanted = std::abs(degrees) * homing.speedPerDegree + homing.baseSpeed + mRotateReturnSpeed;
    const float speed = std::trunc(std::clamp(wanted, Slowest, Fastest));
    // Within 3 degrees it snaps to exactly 0, the value at which Step stops turning it.
    TurnTo(std::abs(degrees) > CloseEnough ? degrees - std::copysign(speed * seconds, degrees) : 0);
}

void ModelTurntable::TurnTo(float degrees) {
    mCurRotateX = degrees;
    mHolder->SetLocalRotation(engine::Quaternion::FromEuler({0, degrees, 0}));
}

void ModelTurntable::Relax() {
    engine::Animator* animator = FindAnimator();
    // A tap counts only while the figure idles, so it cannot restart a running animation.
    if (!animator || animator->State() != "Idle") return;
    const int variant = CGameUtility::RandomInRange(0, RelaxVariants);
    // Avoids the same variant twice running: drawing 2 after 2 plays 0.
    mLastAnim = variant == mLastAnim ? (variant + 1) % RelaxVariants : variant;
    animator->SetInteger("State", RelaxState);
    animator->SetInteger("Relax", mLastAnim);
    mRelaxing = animator;
}

void ModelTurntable::EndRelaxing() {
    if (!mRelaxing || mRelaxing->NormalizedTime() < 1) return;
    // Clearing the reference makes the return to idle happen once per tap.
    std::exchange(mRelaxing, nullptr)->SetInteger("State", IdleState);
}

engine::Animator* ModelTurntable::FindAnimator() const { return mHolder->GetBelow<engine::Animator>(); }
