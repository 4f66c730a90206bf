#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Animator;
struct PointerEvent;
}  // namespace engine

// On an overlay of the menus: a touch beside the control that it shows makes its ring call for attention.
class CTutorialComponent final : public engine::Component {
private:
    void Started() override;
    // Nothing for an area that the overlay lacks.
    void AddComponentButton(std::string_view nameGO);
    void OnClickButtonLock(const engine::PointerEvent* eventData);

    engine::Ref<engine::Animator> mAnimator;
};
