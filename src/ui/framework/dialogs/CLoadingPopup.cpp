#include "ui/framework/dialogs/CLoadingPopup.h"

#include "engine/Animator.h"

void CLoadingPopup::OnEnter() { Need<engine::Animator>("")->Play(nameAnimator); }
