/*
 * Runs a toast through three stages: the appearing animation, a countdown, and the disappearing
 * animation. OnEnter and OnExit start the animations, OnVisible and OnInvisible report whether
 * they have played, and OnUpdateUx closes the toast when the timer runs out.
 */
#include "ui/framework/dialogs/CNotificationPopup.h"

#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "ui/framework/CUxAssetManager.h"

namespace {

constexpr std::string_view defaultSprite = "task";
constexpr std::string_view Appear = "NotificationAppear";
constexpr std::string_view Disappear = "NotificationDisappear";

}  // namespace

void CNotificationPopup::OnInit() {
    mIcon = Need<engine::Image>("//Icon");
    mContent = Need<engine::Label>("//Content");
    mAnimator = May<engine::Animator>("");
    // Gives the toast the default picture, so callers that set just a text still show an icon.
    SetNotificationIcon("");
}

void CNotificationPopup::SetNotificationIcon(std::string_view name) {
    mIcon->SetSprite(CUxAssetManager::LoadAtlas_General(name.empty() ? defaultSprite : name));
}

void CNotificationPopup::SetNotificationContent(std::string text) { mContent->SetText(std::move(text)); }

void CNotificationPopup::SetActiveNotification(bool show) { mAnimator->Continue(show ? Appear : Disappear); }

void CNotificationPopup::OnEnter() {
    ParentPanel->MoveToLast();
    SetActiveNotification(true);
}

bool CNotificationPopup::OnVisible() {
    // Each call sets the full time again, so calls made while the animation still plays take
    // nothing off the countdown.
    mTimer.SetCountDown(mCountdown);
    return HasPlayed(Appear);
}

void CNotificationPopup::OnUpdateUx(float seconds) {
    mTimer.Update(seconds);
    if (mTimer.IsJustDone()) Close();
}

bool CNotificationPopup::OnInvisible() { return HasPlayed(Disappear); }

// Without an animator, or when it was never entered, there is nothing to wait for.
bool CNotificationPopup::HasPlayed(std::string_view state) const {
    return !mAnimator->IsActiveNow() || mAnimator->IsDone(state);
}
