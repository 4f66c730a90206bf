/*
 * OnExit starts the disappear state, and OnInvisible reports when it has ended on ParentPanel.
 */
#include "ui/framework/FadingPopup.h"

#include "engine/scene/Animator.h"

void FadingPopup::OnEnter() { Need<engine::Animator>("")->Play(mAppear); }

void FadingPopup::OnExit() { May<engine::Animator>("")->Play(mDisappear); }

bool FadingPopup::OnInvisible() { return engine::IsAnimationDone(ParentPanel, mDisappear); }
