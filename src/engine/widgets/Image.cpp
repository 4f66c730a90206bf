#include "engine/widgets/Image.h"

#include "engine/drawing/Material.h"
#include "engine/drawing/Shade.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Rectangle.h"

#include <algorithm>

namespace engine {

namespace {

constexpr Color Highlight{1.12f, 1.12f, 1.12f, 1};
// Of the depth of a button, while it is pressed.
constexpr float PressedShare = 0.3f;
// On the upper half of a button.
constexpr Color Sheen{1, 1, 1, 0.24f};
constexpr float SheenMargin = 6;

BoxStyle Tinted(BoxStyle style, Color tint) {
    style.top = style.top * tint;
    style.bottom = style.bottom * tint;
    style.line = style.line * tint;
    style.shadow *= tint.a;
    return style;
}

// What a partly filled box leaves of its place.
Rect Filled(Rect place, float amount, PictureFill::From from) {
    const float width = place.width * amount, height = place.height * amount;
    switch (from) {
        case PictureFill::From::Left: return {place.x, place.y, width, place.height};
        case PictureFill::From::Right: return {place.Right() - width, place.y, width, place.height};
        case PictureFill::From::Bottom: return {place.x, place.y, place.width, height};
        case PictureFill::From::Top: return {place.x, place.Top() - height, place.width, height};
        case PictureFill::From::Clock: return place;
    }
    return place;
}

}  // namespace

void PaintBox(Painter& painter, const Rect& place, const BoxLook& look, Color tint, bool pressed) {
    painter.Box(place, Tinted(look.box, tint));
    if (look.face == BoxStyle()) return;
    // The face lies within the line of the box.
    const float line = look.box.lineWidth;
    const float free = pressed ? look.depth * PressedShare : look.depth;
    const Rect face{place.x + line, place.y + line + free, place.width - 2 * line,
                    place.height - 2 * line - look.depth};
    painter.Box(face, Tinted(look.face, tint));
    if (look.depth <= 0 || look.face.corner > face.height / 2) return;
    const Rect sheen{face.x + SheenMargin, face.Center().y, face.width - 2 * SheenMargin,
                     face.height / 2 - SheenMargin};
    painter.Box(sheen, Tinted({Sheen, Sheen.WithAlpha(Sheen.a / 4), look.face.corner - SheenMargin}, tint));
}

void Image::SetSprite(Sprite* sprite) {
    if (mSprite == sprite) return;
    mSprite = sprite;
    Relayout();
}

void Image::SetFillAmount(float amount) { mFill = std::clamp(amount, 0.0f, 1.0f); }

void Image::Paint(Painter& painter, const Rect& place) {
    if (mFill <= 0 || (!mSprite && !mLook)) return;
    const Shade shade(painter, material.Get());
    if (mSprite) {
        painter.Picture(place, *mSprite, color * shade.tint, {mFill, fillFrom});
        return;
    }
    const Button* button = Owner() && Owner()->Rect() ? Owner()->Rect()->GetParts().button : nullptr;
    const bool isLighter = button && button->interactable && button->IsHighlighted();
    const Color light = isLighter ? Highlight : Color();
    PaintBox(painter, Filled(place, mFill, fillFrom), *mLook, color * shade.tint * light,
             button && button->IsPressed());
}

float Image::WantedWidth() const { return mSprite ? mSprite->Size().x : 0; }

float Image::HeightAt(float width) const {
    if (!mSprite || mSprite->Size().x <= 0) return 0;
    return mSprite->Size().y * std::min(1.0f, width / mSprite->Size().x);
}

void Image::Describe(ClassTable<Image>& table) {
    table.Field("HitTest", &Image::hitTest)
        .Field("Color", &Image::color)
        .Field("Material", &Image::material)
        .Field("Sprite", &Image::mSprite);
}

}  // namespace engine
