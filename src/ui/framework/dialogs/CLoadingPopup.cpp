#include "ui/framework/dialogs/CLoadingPopup.h"

#include "engine/scene/Animator.h"

void CLoadingPopup::OnEnter() { Need<engine::Animator>("")->Play(nameAnimator); }
