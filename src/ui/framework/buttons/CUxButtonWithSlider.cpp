/*
 * Colours the bar of a button by its value. Started finds the slider and its fill, which FrameStep
 * then reads and writes in each frame.
 */
#include "ui/framework/buttons/CUxButtonWithSlider.h"

#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"

namespace {

constexpr engine::Color Filling{0, 1, 0, 1};
constexpr engine::Color Full{0, 1, 1, 1};

}  // namespace

void CUxButtonWithSlider::Started() {
    Slider = engine::Need<engine::Slider>(Owner(), "Slider");
    fillSlider = engine::Need<engine::Image>(Owner(), "Slider//Fill");
}

// A value of 0.99 is still green; 1 or more is cyan.
void CUxButtonWithSlider::FrameStep(float) { fillSlider->color = Slider->Value() >= 1 ? Full : Filling; }
