/*
 * Makes the areas around a control answer a touch: Started looks up the animator and puts a button
 * on each named area it finds, and a click on one plays the warning.
 */
#include "tutorial/CTutorialComponent.h"

#include "engine/scene/Animator.h"
#include "engine/templates/Template.h"
#include "ui/framework/buttons/CUxButton.h"

void CTutorialComponent::Started() {
    mAnimator = engine::May<engine::Animator>(Owner(), "//FXTouch");
    for (const char* area :
         {"Dim", "Dim (1)", "Dim (2)", "Dim (3)", "Lock", "Lock (1)", "Lock (2)", "Lock (3)"})
        AddComponentButton(area);
}

void CTutorialComponent::AddComponentButton(std::string_view nameGO) {
    if (engine::SceneObject* area = Owner()->FindDescendant(nameGO))
        area->GetOrAdd<CUxButton>()->OnButtonClick().Set(this, &CTutorialComponent::OnClickButtonLock);
}

void CTutorialComponent::OnClickButtonLock(const engine::PointerEvent* /*eventData*/) {
    // Without an animator the touch has no effect.
    if (mAnimator) mAnimator->Play("FXTouch_CircleWarning");
}
