// What can be painted: boxes, texts, pictures and outlines.
#include "engine/drawing/ScreenPainter.h"

#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Glyphs.h"
#include "engine/drawing/LineImage.h"
#include "engine/drawing/Pixels.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/Strokes.h"

#include <SDL.h>

#include <algorithm>
#include <numbers>

namespace engine {

namespace {

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;

// Texts end with a zero, so that "ab" and "c" do not make the same key as "a" and "bc". Everything
// else goes in byte by byte, which sets even 0 and -0 apart: at worst an image is drawn twice.
template <class Value>
void AddToKey(std::string& key, const Value& value) {
    if constexpr (std::is_convertible_v<Value, std::string_view>) {
        key += std::string_view(value);
        key += '\0';
    } else {
        static_assert(std::is_trivially_copyable_v<Value>);
        key.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
}

}  // namespace

// Goes round from the middle of the right side by way of the top, which is corner 16 of 64. The
// first corner is not repeated at the end.
std::vector<Vector2> EllipseIn(const Rect& place) {
    std::vector<Vector2> outline(64);
    for (size_t i = 0; i < outline.size(); ++i) {
        const float angle = FullTurn * static_cast<float>(i) / static_cast<float>(outline.size());
        outline[i] =
            place.Center() + Vector2{std::cos(angle) * place.width / 2, std::sin(angle) * place.height / 2};
    }
    return outline;
}

// Puts the values one after the other into mKey and leaves the rest to KeepByKey. Callers begin
// with a letter of their own, such as 'B' for boxes, so that equal bytes of different kinds do not
// meet. Whatever changes the look must be among the values, or an old image would be shown.
template <class... Values>
const ScreenPainter::Image& ScreenPainter::Keep(const std::function<Bitmap()>& draw, DrawnFor size,
                                                const Values&... values) {
    mKey.clear();
    (AddToKey(mKey, values), ...);
    const Image& image = KeepByKey(draw, size);
    mIsWhole = mIsWhole && image.number > 0;
    return image;
}

void ScreenPainter::Box(const Rect& whole, const BoxStyle& style) {
    // The margin is in canvas units: a shadow may reach into the screen while the box itself lies
    // outside.
    if (!IsVisible(whole, style.shadow > 0 ? 24.0f : 1.0f)) return;
    const Rect place = Bounded(whole);
    const PixelRect pixels = Pixels(place);
    if (pixels.width <= 0 || pixels.height <= 0) return;
    // Bounded may have cut the box, so its colours are taken from the gradient of the whole. If a
    // box from 0 to 1000 is cut to 250 to 750, the new top lies a quarter of the way down.
    const auto colorAt = [&](float y) {
        return Shown(Lerp(style.top, style.bottom, (whole.Top() - y) / whole.height));
    };
    BoxStyle shown = style;
    shown.top = colorAt(place.Top());
    shown.bottom = colorAt(place.y);
    shown.line = Shown(style.line);
    shown.glow = Shown(style.glow);
    const float scale = Scale();
    // What a wide box has more than its ends and one piece of its middle is not kept.
    const int spared = pixels.width - 2 * BoxEnd(pixels.height, shown, scale) - Repeated;
    // Pieces are laid side by side from the left, so a turned or mirrored box is drawn in full,
    // and so is one that glows.
    const bool isLong = spared >= Repeated && shown.glow.a <= 0 && IsUpright();
    // If both ends together take 40 pixels, a width of 1003 spares 835, of which 832 are left out,
    // and 171 are drawn. Widths that differ by a multiple of four share one image in this way, so
    // a growing bar needs only a few.
    const int width = isLong ? pixels.width - spared / 4 * 4 : pixels.width;
    const auto draw = [&] { return DrawBox(width, pixels.height, shown, scale); };
    const Image& image = Keep(draw, {scale}, 'B', width, pixels.height, shown);
    if (isLong) return CopyLengthened(image, {place.x, place.Top()}, pixels.width - width);
    Copy(image, {place.x, place.Top()}, scale);
}

void ScreenPainter::Text(Vector2 place, std::string_view text, const TextStyle& style) {
    // Reaches from the place up to the ascent. The margin of one letter size takes in what lies
    // around that, also below the line.
    const Rect around{place.x, place.y, TextWidth(text, style), TextAscent(style)};
    if (text.empty() || !IsVisible(around, style.size)) return;
    TextStyle shown = style;
    shown.color = Shown(style.color);
    shown.bottom = Shown(style.bottom);
    // Letters higher than the screen are drawn smaller, and stretched.
    const float scale = std::min(Scale(), static_cast<float>(mHeight) / std::max(style.size, 1.0f));
    // Font size, spacing and outline are multiplied by the scale before drawing, so the letters
    // are made for their pixels and not stretched afterwards. The exception are those cut down
    // above: of size 600 at scale 3 on a screen 1080 high, they are drawn for 1.8, and Copy
    // stretches them to 3.
    const auto draw = [&] {
        const LineImage line = DrawLine(text, style.face, style.size * scale, style.spacing * scale);
        return Outlined(DrawLetters(line, shown, scale), style.outline * scale);
    };
    // Size and spacing go into the key in canvas units. While a text grows with its popup, only
    // the scale changes, so an earlier image can stand in.
    Copy(Keep(draw, {scale}, 'T', text, style.face, style.size, style.spacing, shown.color, shown.bottom,
              style.shadow, style.outline),
         place, Scale());
}

void ScreenPainter::Icon(Vector2 center, std::string_view name, float size, Color color, bool shadow) {
    // Glyphs are drawn as images by way of Stamp; color and shadow count only for icons that are
    // letters of the icon font.
    if (IsGlyph(name))
        return Stamp(center, size, name, [&](float pixels) { return DrawGlyph(name, pixels); });
    const TextStyle style{.face = Face::Icons, .size = size, .color = color, .shadow = shadow};
    const std::string_view letter = IconLetter(name);
    // The start is given for size 1 and grows with the icon. Without a letter nothing is painted.
    if (!letter.empty()) Text(center + IconStart(letter) * size, letter, style);
}

void ScreenPainter::Picture(const Rect& place, const Sprite& sprite, Color tint) {
    if (!IsVisible(place, 1)) return;
    const PixelRect pixels = Pixels(place);
    if (pixels.width <= 0 || pixels.height <= 0) return;
    // If the picture is still being drawn elsewhere, the bitmap is empty here, and KeepByKey
    // throws it away.
    const auto draw = [&] {
        Bitmap bitmap = DrawPicture(sprite, pixels.width, pixels.height);
        Grade(bitmap);
        return bitmap;
    };
    const auto width = static_cast<float>(pixels.width), height = static_cast<float>(pixels.height);
    // The veil around a light is one plain picture in many sizes. Each is there at once: none stands in for
    // another.
    const DrawnFor size{width, pixels.width, pixels.height, !sprite.IsPlain()};
    const Image& image =
        Keep(draw, size, 'P', sprite.Number(), mGradings.back(), size.canWait ? DrawnFor() : size);
    // What stands in for it may have other proportions. Only for them, a pixel is not worth stretching it.
    const float kept = width * static_cast<float>(image.height) / static_cast<float>(image.width);
    const bool isStretched = std::abs(width - static_cast<float>(image.width)) >= 1.5f;
    const float squeezed = !isStretched && std::abs(kept - height) < 1.5f ? 1 : height / kept;
    Copy(image, {place.x, place.Top()}, width, Shown(tint), {1, squeezed});
}

void ScreenPainter::Stamp(Vector2 place, float size, std::string_view key,
                          const std::function<Bitmap(float scale)>& draw) {
    const float scale = Scale() * size;
    // How far the drawing reaches is not known before it is made, so only what cannot show at all
    // is left out here.
    if (scale <= 0 || mOpacities.back() <= 0 || mClips.back().width <= 0 || mClips.back().height <= 0) return;
    const auto drawShown = [&] {
        Bitmap bitmap = draw(scale);
        Grade(bitmap);
        return bitmap;
    };
    // The image is drawn for the larger of both scales. With 2 across and 1 down, Scale is 2, and
    // the image is squeezed to half its height.
    const Vector2 placed = mPlacings.back().scale;
    Copy(Keep(drawShown, {scale}, 'D', key, mGradings.back()), place, scale, {},
         {std::abs(placed.x) / Scale(), std::abs(placed.y) / Scale()});
}

void ScreenPainter::Shape(std::span<const Vector2> outline, Color top, Color bottom) {
    if (outline.size() < 3) return;
    Vector2 least = outline[0];
    Vector2 most = outline[0];
    for (const Vector2 point : outline) {
        least = {std::min(least.x, point.x), std::min(least.y, point.y)};
        most = {std::max(most.x, point.x), std::max(most.y, point.y)};
    }
    const Rect whole{least.x, least.y, most.x - least.x, most.y - least.y};
    // A height of 0 would also be divided by in colorAt below.
    if (whole.height <= 0 || !IsVisible(whole, 1)) return;
    const Rect place = Bounded(whole);
    const Vector2 scale{std::abs(mPlacings.back().scale.x), std::abs(mPlacings.back().scale.y)};
    // Rounded a little, so that a shape that moves keeps its image.
    const auto rounded = [](float value) { return std::round(value * 16) / 16; };
    std::vector<Vector2> pixels;
    // From canvas units to pixels of the image: counted from its top left corner, with y down.
    // Corners that Bounded cut off lie outside of it. Mirroring and turning are left to Copy,
    // which is why the scales have no sign.
    for (const Vector2 point : outline) {
        pixels.push_back(
            {rounded((point.x - place.x) * scale.x), rounded((place.Top() - point.y) * scale.y)});
    }
    const int width = Ceil(place.width * scale.x) + 1;
    const int height = Ceil(place.height * scale.y) + 1;
    // The corners themselves are the key, byte by byte. The view points into pixels, which must
    // not change before Keep is done.
    const std::string_view points(reinterpret_cast<const char*>(pixels.data()),
                                  pixels.size() * sizeof(Vector2));
    const auto colorAt = [&](float y) { return Shown(Lerp(top, bottom, (whole.Top() - y) / whole.height)); };
    const Color upper = colorAt(place.Top());
    const Color lower = colorAt(place.y);
    const auto draw = [&] {
        return DrawGradient(width, height, DrawCover(width, height, pixels), upper, lower);
    };
    Copy(Keep(draw, {}, 'S', points, upper, lower), {place.x, place.Top()}, 1);
}

// Nothing is kept here: the corners are placed, graded and handed to the strokes anew each time.
void ScreenPainter::Triangles(std::span<const PaintVertex> vertices) {
    std::vector<SDL_Vertex> corners;
    corners.reserve(vertices.size());
    for (const PaintVertex& vertex : vertices) {
        const Vector2 at = mPlacings.back()(vertex.position);
        const Color color = Shown(vertex.color);
        corners.push_back({{at.x, static_cast<float>(mHeight) - at.y},
                           {ColorByte(color.r), ColorByte(color.g), ColorByte(color.b), ColorByte(color.a)},
                           {0, 0}});
    }
    mStrokes->Add(corners, Clip());
}

}  // namespace engine
