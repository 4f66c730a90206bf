#pragma once

#include "engine/scene/Bound.h"
#include "ui/framework/buttons/CUxButton.h"

namespace engine {
class Image;
class Slider;
}  // namespace engine

// A button with a bar, which is green until it is full, and then cyan.
class CUxButtonWithSlider : public CUxButtonBasic {
public:
    engine::Bound<engine::Slider> Slider;

protected:
    void Started() override;
    void FrameStep(float seconds) override;

private:
    engine::Bound<engine::Image> fillSlider;
};
