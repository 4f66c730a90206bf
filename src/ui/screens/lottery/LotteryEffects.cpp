/*
 * Moves the gem and the prize cells by the states of their animators. Charge, Explode and Punch
 * only start a state; FrameStep then reads how far it has run and works out place, size and tilt
 * from that. The queries about charged, burst and punched let a screen wait for the right moment
 * without a timer of its own.
 */
#include "ui/screens/lottery/LotteryEffects.h"

#include "engine/scene/Animator.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "ui/framework/CUxAssetManager.h"

#include <numbers>

namespace {

constexpr std::string_view Idle = "FXLottery_Gem_Idle", Charging = "FXLottery_Gem_Charge",
                           Explosion = "FXLottery_Gem_Explosion", Punching = "FXVornRewardItemPunch";

// Canvas units from the middle of the screen, degrees, and radians a second.
constexpr float RestingHeight = 290, FloatWay = 12, FloatPace = 2;
// 45 radians a second are about seven swings a second.
constexpr float TrembleTilt = 9, TremblePace = 45;
// The charge ends at the first size and the explosion starts from it, so the gem does not jump
// between the two states.
constexpr float ChargedSize = 1.7f, BurstSize = 6;
constexpr float BurstsAt = 0.6f;  // of the explosion
constexpr float JumpOfPrize = 0.35f;

// How far the animator is through its state, 0 to 1.
float Progress(const engine::Animator& animator) { return std::min(animator.NormalizedTime(), 1.0f); }

// Quick at first, and gently into its end.
float EaseOut(float progress) { return 1 - std::pow(1 - progress, 3.0f); }

}  // namespace

void LotteryGem::Created() {
    mAnimator = engine::Need<engine::Animator>(Owner(), "");
    mBody = engine::Need(Owner(), "Body");
    mSparks = engine::Need(Owner(), "Sparks");
}

void LotteryGem::Rest() { mAnimator->Play(Idle); }

void LotteryGem::Charge(std::string_view picture) {
    engine::Need<engine::Image>(mBody, "Stone")->SetSprite(CUxAssetManager::LoadAtlas_General(picture));
    mAnimator->Play(Charging);
}

bool LotteryGem::IsCharged() const { return mAnimator->IsDone(Charging); }

void LotteryGem::Explode(bool hasPrizes) {
    mAnimator->Play(Explosion);
    // Set either way, so sparks from an earlier explosion do not stay on.
    mSparks.Show(hasPrizes);
}

bool LotteryGem::HasBurst() const {
    // The state is checked too, because the time belongs to whichever state is playing: a charge
    // at 0.8 would otherwise pass as a burst.
    return mAnimator->State() == Explosion && mAnimator->NormalizedTime() >= BurstsAt;
}

void LotteryGem::FrameStep(float seconds) {
    mSeconds += seconds;
    const float progress = Progress(*mAnimator);
    if (mAnimator->State() == Charging) {
        const float sunk = EaseOut(progress);
        // Halfway, EaseOut gives 0.875, so the gem hangs at about 36 units and 1.61 times its
        // size. The tilt grows with the plain progress, up to 9 degrees either way.
        Pose({0, RestingHeight * (1 - sunk)}, engine::Lerp(1, ChargedSize, sunk),
             TrembleTilt * progress * std::sin(mSeconds * TremblePace));
    } else if (mAnimator->State() == Explosion) {
        Pose({}, engine::Lerp(ChargedSize, BurstSize, EaseOut(progress)), 0);
    } else {
        // Any other state floats between 278 and 302 units, one round taking a little over three
        // seconds.
        Pose({0, RestingHeight + FloatWay * std::sin(mSeconds * FloatPace)}, 1, 0);
    }
}

void LotteryGem::Pose(engine::Vector2 place, float size, float tilt) {
    mBody->SetLocalPosition({place.x, place.y, 0});
    mBody->SetLocalScale(engine::Vector3::One() * size);
    mBody->SetLocalRotation(engine::Quaternion::FromEuler({0, 0, tilt}));
}

void LotteryPrize::Created() {
    mAnimator = engine::Need<engine::Animator>(Owner(), "");
    mFace = engine::Need(Owner(), "Picture/Face");
}

void LotteryPrize::Punch(float speed) {
    mAnimator->speed = speed;
    mAnimator->Play(Punching);
}

bool LotteryPrize::IsPunched() const { return mAnimator->IsDone(Punching); }

void LotteryPrize::FrameStep(float) {
    const float progress = Progress(*mAnimator);
    // The sine is 0 at both ends, so the jump starts and ends at size 1. Halfway the face is 1.35
    // high and about 1.18 wide; its width opens from 0, which makes it seem to turn.
    const float size = 1 + JumpOfPrize * std::sin(progress * std::numbers::pi_v<float>);
    mFace->SetLocalScale({size * EaseOut(progress), size, 1});
}
