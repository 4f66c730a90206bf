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
    const Rect filled{place.x, place.y, place.width * mFill, place.height};
    if (mSprite) {
        if (mFill < 1) painter.PushClip(filled);
        painter.Picture(place, *mSprite, color * shade.tint);
        if (mFill < 1) painter.PopClip();
        return;
    }
    const Button* button = Owner() ? Rectangle::PartsOf(*Owner()).button : nullptr;
    const bool isLighter = button && button->interactable && button->IsHighlighted();
    const Color light = isLighter ? Highlight : Color();
    PaintBox(painter, filled, *mLook, color * shade.tint * light, button && button->IsPressed());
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
