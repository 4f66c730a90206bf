#include "engine/world/Figure.h"

#include "engine/ComponentClass.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Palette.h"
#include "engine/drawing/Quality.h"
#include "engine/world/Camera.h"

#include <algorithm>

namespace engine {

namespace {

struct SideColors {
    Color top, bottom, line, bar;
};
constexpr SideColors ColorsOfSides[] = {
    {Color::Hex(0x6898D8), Color::Hex(0x2C5590), Color::Hex(0xA7C2E8), Palette::Green},
    {Color::Hex(0xD0716C), Color::Hex(0x7B3030), Color::Hex(0xE3ACA9), Palette::Red},
    {Color::Hex(0x8796A8), Color::Hex(0x3F4C5E), Color::Hex(0xC3CCD8), Palette::Gold}};

// All measures below are those of a token of this width.
constexpr float TokenWidth = 130;

// How large the token is drawn. In steps, so that the images of somebody who walks are drawn only once.
float TokenScale(const Figure& figure, const Camera& camera, float distance) {
    const float width = camera.PixelsPerUnit(distance) * figure.width * figure.Owner()->WorldScale().x;
    return distance > 0 ? std::round(width / 2) * 2 / TokenWidth : 0;
}

void PaintHealth(Painter& painter, const Rect& place, float share, Color color) {
    const Color dark = Color::Hex(0x0A0F1B);
    painter.Box(place, {.top = dark, .bottom = dark, .corner = place.height / 2});
    const Rect full{place.x + 2, place.y + 2, (place.width - 4) * std::clamp(share, 0.0f, 1.0f),
                    place.height - 4};
    painter.Box(full, {.top = Lerp(color, Color::Hex(0xFFFFFF), 0.25f),
                       .bottom = Lerp(color, Color::Hex(0), 0.08f),
                       .corner = full.height / 2});
}

}  // namespace

void Figure::PaintShadow(Painter& painter, const Camera& camera) const {
    if (!castsShadow || !Quality::Instance()->castsShadows) return;
    Vector3 ground = Owner()->Position();
    ground.y = std::min(ground.y, 0.0f);
    const Vector3 foot = camera.ToScreen(ground);
    const float scale = TokenScale(*this, camera, foot.z);
    if (scale <= 0) return;
    const Color shade = Color::Hex(0x10180F, 0.5f);
    painter.PushTurn({foot.x, foot.y}, 0, {scale, scale});
    painter.Shape(EllipseIn({foot.x - 85, foot.y - 21, 170, 33}), shade, shade);
    painter.PopTurn();
}

void Figure::Paint(Painter& painter, const Camera& camera) const {
    const Vector3 foot = camera.ToScreen(Owner()->Position());
    const float scale = TokenScale(*this, camera, foot.z);
    if (scale <= 0) return;
    const SideColors& colors = ColorsOfSides[static_cast<int>(side)];
    const Rect token{foot.x - TokenWidth / 2, foot.y, TokenWidth, TokenWidth};
    painter.PushTurn({foot.x, foot.y}, 0, {scale, scale});
    if (chosen) {
        const Color gold = Color::Hex(0xF7CE5E);
        painter.Box({token.x - 10, token.y - 10, TokenWidth + 20, TokenWidth + 20},
                    {.top = gold.WithAlpha(0),
                     .bottom = gold.WithAlpha(0),
                     .corner = 42,
                     .line = gold,
                     .lineWidth = 7});
    }
    painter.Box(token, {.top = colors.top,
                        .bottom = colors.bottom,
                        .corner = 34,
                        .line = colors.line,
                        .lineWidth = 5.3f,
                        .shadow = 0.35f});
    painter.Icon(token.Center(), icon, 87, Color::Hex(0xFFF8E8), true);
    if (bar >= 0) PaintHealth(painter, {token.x, token.Top() + 18, TokenWidth, 20}, bar, colors.bar);
    if (!caption.empty()) {
        // A name is read at any distance.
        const TextStyle style{Face::Bold, std::max(28.0f, 18 / scale), Palette::Text, true};
        const float below = 25 + (TextAscent(style) - TextDescent(style)) / 2;
        painter.Text({foot.x - TextWidth(caption, style) / 2, foot.y - below}, caption, style);
    }
    painter.PopTurn();
}

void Figure::Describe(ClassTable<Figure>& table) {
    table.Include<Skin>()
        .Field("Icon", &Figure::icon)
        .Field("Caption", &Figure::caption)
        .Field("Side", &Figure::side)
        .Field("Width", &Figure::width)
        .Field("Bar", &Figure::bar)
        .Field("Chosen", &Figure::chosen);
}

}  // namespace engine
