#include "engine/widgets/Slider.h"

#include "engine/drawing/Palette.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Rectangle.h"

#include <algorithm>

namespace engine {

void Slider::Started() {
    const SceneObject* layer = fill ? nullptr : Owner()->FindDescendant("Fill");
    if (layer) fill = layer->Get<Image>();
    ShowValue();
}

void Slider::SetValue(float value) {
    value = std::clamp(value, minimum, std::max(minimum, maximum));
    if (wholeNumbers) value = std::nearbyint(value);
    if (value == mValue || std::isnan(value)) return;
    mValue = value;
    ShowValue();
    onChange.Raise(mValue);
}

float Slider::Share() const {
    return maximum > minimum ? std::clamp((mValue - minimum) / (maximum - minimum), 0.0f, 1.0f) : 0;
}

void Slider::ShowValue() {
    if (fill) fill->SetFillAmount(Share());
}

void Slider::Follow(Vector2 pointer) {
    const Rect place = Owner()->Rect()->OnCanvas();
    if (interactable && place.width > 0)
        SetValue(Lerp(minimum, maximum, (pointer.x - place.x) / place.width));
}

void Slider::Paint(Painter& painter, const Rect& place) {
    constexpr float Rim = 3;
    const float height = std::max(0.0f, place.height - 2 * Rim);
    const float width = (place.width - 2 * Rim) * Share();
    if (!fill && width > 0)
        PaintBox(painter, {place.x + Rim, place.y + Rim, width, height}, Look::Fill(), color);
    if (!interactable) return;
    const float knob = place.height * 1.8f;
    const Vector2 center{place.x + Rim + width, place.Center().y};
    PaintBox(painter, {center.x - knob / 2, center.y - knob / 2, knob, knob}, Look::Badge(Palette::Gold));
}

void Slider::Describe(ClassTable<Slider>& table) {
    table.Field("Minimum", &Slider::minimum)
        .Field("Maximum", &Slider::maximum)
        .Field("WholeNumbers", &Slider::wholeNumbers)
        .Field("Interactable", &Slider::interactable)
        .Field("Fill", &Slider::fill)
        .Field("Color", &Slider::color)
        .Field("Value", &Slider::mValue);
}

}  // namespace engine
