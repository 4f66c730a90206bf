/*
 * Paints a figure as a flat token at the screen position of its owner, with shadow, selection
 * ring, icon, bar and caption. The measures derive from one pixel size, which comes from the
 * camera's scale at the owner's depth. Later parts cover earlier ones, so the order of painting
 * matters.
 */
#include "engine/Figure.h"

#include "engine/Camera.h"
#include "engine/ComponentClass.h"
#include "engine/Painter.h"

#include <algorithm>

namespace engine {

namespace {

struct SideColors {
    unsigned top, bottom, line, bar;
};
// Indexed by the number of the side, so the rows must stay in the order of that enumeration.
constexpr SideColors ColorsOfSides[] = {{0x6B9BDC, 0x2C5793, 0xA9C8F2, 0x6CCB84},
                                        {0xCF6F6C, 0x7C3032, 0xEDB0AC, 0xE96A62},
                                        {0x8796A8, 0x3F4C5E, 0xC3CCD8, 0xF2B84B}};

}  // namespace

void Figure::Paint(Painter& painter, const Camera& camera) const {
    const Vector3 foot = camera.ToScreen(Owner()->Position());
    const float size = camera.PixelsPerUnit(foot.z) * width * Owner()->WorldScale().x;
    // A depth of zero or less, or a token under 4 pixels, paints nothing at all, not even the
    // caption.
    if (foot.z <= 0 || size < 4) return;
    const SideColors& colors = ColorsOfSides[static_cast<int>(side)];
    const Rect token{foot.x - size / 2, foot.y, size, size};

    const Color shade{0, 0, 0, 0.33f};
    painter.Box({foot.x - size * 0.66f, foot.y - size * 0.12f, size * 1.32f, size * 0.27f},
                {.top = shade, .bottom = shade, .corner = size * 0.135f});
    // Painted before the token, which then covers the middle and leaves a gold rim of 6% of the
    // size.
    if (chosen) {
        const float ring = size * 0.06f;
        const Color gold = Color::Hex(0xF2B84B);
        painter.Box({token.x - ring, token.y - ring, size + 2 * ring, size + 2 * ring},
                    {.top = gold, .bottom = gold, .corner = size * 0.3f});
    }
    painter.Box(token, {.top = Color::Hex(colors.top),
                        .bottom = Color::Hex(colors.bottom),
                        .corner = size * 0.25f,
                        .line = Color::Hex(colors.line),
                        .lineWidth = std::max(size * 0.035f, 1.5f)});
    painter.Icon(token.Center(), icon, size * 0.72f, Color::Hex(0xFFF8E8));

    // A negative value means no bar, while 0 still paints the empty dark frame.
    if (bar >= 0) {
        const float height = std::max(size * 0.14f, 8.0f), edge = height * 0.16f;
        const Rect frame{token.x - size * 0.01f, token.Top() + size * 0.1f, size * 1.02f, height};
        const Color dark = Color::Hex(0x0A0F1C), full = Color::Hex(colors.bar);
        painter.Box(frame, {.top = dark, .bottom = dark, .corner = height / 2});
        // At size 100 the frame is 102 wide and the edge 2.24, so a bar of 0.5 is 48.76 long.
        // Clamping keeps values above 1 inside the frame.
        const float length = (frame.width - 2 * edge) * std::clamp(bar, 0.0f, 1.0f);
        painter.Box(
            {frame.x + edge, frame.y + edge, length, height - 2 * edge},
            {.top = full, .bottom = full * Color{0.82f, 0.82f, 0.82f, 1}, .corner = height / 2 - edge});
    }
    if (caption.empty()) return;
    // A name is read at any distance.
    const TextStyle style{Face::Bold, std::max(size * 0.22f, 24.0f), Color::Hex(0xF6F1E4), true};
    painter.Text({foot.x - TextWidth(caption, style) / 2, foot.y - size * 0.1f - TextAscent(style)}, caption,
                 style);
}

void Figure::Describe(ClassTable<Figure>& table) {
    table.Field("Icon", &Figure::icon)
        .Field("Caption", &Figure::caption)
        .Field("Side", &Figure::side)
        .Field("Width", &Figure::width)
        .Field("Bar", &Figure::bar)
        .Field("Chosen", &Figure::chosen);
}

}  // namespace engine
