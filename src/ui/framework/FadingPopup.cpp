#include "ui/framework/FadingPopup.h"

#include "engine/scene/Animator.h"

void FadingPopup::OnEnter() { Need<engine::Animator>("")->Play(mAppear); }

void FadingPopup::OnExit() { May<engine::Animator>("")->Play(mDisappear); }

// One that was never shown plays nothing.
bool FadingPopup::OnInvisible() {
    return !ParentPanel->IsActiveInHierarchy() || engine::IsAnimationDone(ParentPanel, mDisappear);
}
