#pragma once

#include "presentation/pools/HealthBar.h"

namespace engine {
class Slider;
}

// A health bar made of two sliders.
class CPoolerObjectUx_SliderChase : public HealthBar {
public:
    void Init() override;
    void UpdatePoolerObject() override;
    void OnCharacterHPChange() override;
    void AnimSliderChase();

    void SetTeam(VORN::ETeam team) override;
    void SetVisible(bool active);

private:
    engine::Ref<engine::Slider> Slider;     // the current value
    engine::Ref<engine::Slider> SliderPre;  // the delayed one
    engine::Ref<engine::SceneObject> Background;
};
