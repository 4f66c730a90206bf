#include "engine/widgets/ScrollBar.h"

#include "engine/drawing/Palette.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Rectangle.h"

#include <algorithm>

namespace engine {

void ScrollBar::Show(float value, float size) {
    mSize = std::clamp(size, 0.05f, 1.0f);
    value = std::clamp(value, 0.0f, 1.0f);
    if (std::exchange(mValue, value) != value) onChange.Raise(value);
}

void ScrollBar::Follow(Vector2 pointer) {
    const Rect place = Owner()->Rect()->OnCanvas();
    const float length = vertical ? place.height : place.width;
    const float at = vertical ? pointer.y - place.y : pointer.x - place.x;
    const float way = length * (1 - mSize);
    if (way > 0) SetValue((at - length * mSize / 2) / way);
}

void ScrollBar::Paint(Painter& painter, const Rect& place) {
    PaintBox(painter, place, Look::Bar());
    Rect handle = place;
    (vertical ? handle.height : handle.width) *= mSize;
    if (vertical) {
        handle.y += (place.height - handle.height) * mValue;
    } else {
        handle.x += (place.width - handle.width) * mValue;
    }
    PaintBox(painter, handle, Look::Fill(), Palette::Muted);
}

void ScrollBar::Describe(ClassTable<ScrollBar>& table) {
    table.Field("Vertical", &ScrollBar::vertical)
        .Field("Value", &ScrollBar::mValue)
        .Field("Size", &ScrollBar::mSize);
}

}  // namespace engine
