/*
 * Plays the chosen spinner animation and can fade its sign in from a strength handed over by
 * GoOnFrom.
 */
#include "ui/framework/dialogs/CLoadingPopup.h"

#include "engine/scene/Animator.h"
#include "engine/scene/Tween.h"
#include "engine/widgets/CanvasGroup.h"

float CLoadingPopup::Strength() const {
    const auto sign = May<engine::CanvasGroup>("Sign");
    return sign && ParentPanel->IsActive() ? sign->opacity : 0;
}

void CLoadingPopup::OnEnter() {
    Need<engine::Animator>("")->Play(nameAnimator);
    if (mFirstStrength <= 0) return;
    constexpr float Seconds = 0.3f;
    auto* sign = Need("Sign")->GetOrAdd<engine::CanvasGroup>();
    sign->opacity = mFirstStrength;
    // From 0.4, say, the opacity climbs to 1 within 0.3 seconds of real time, and does not start
    // again from 0.
    engine::Tween::Start(*sign, "opacity", mFirstStrength, 1,
                         [sign](float opacity) { sign->opacity = opacity; },
                         {.seconds = Seconds, .realTime = true});
}
