#include "engine/drawing/ScreenPainter.h"

#include "engine/Numbers.h"
#include "engine/device/Input.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Glyphs.h"
#include "engine/drawing/Letters.h"
#include "engine/drawing/Sprite.h"

#include <SDL.h>

#include <algorithm>
#include <numbers>

namespace engine {

namespace {

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;

int Rounded(float value) { return Floor(value + 0.5f); }

Uint8 Byte(float part) { return Truncate<Uint8>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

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

// The part of a clock's face that is filled, beginning at the top.
std::vector<Vector2> ClockOutline(int width, int height, float amount) {
    const Vector2 middle{static_cast<float>(width) / 2, static_cast<float>(height) / 2};
    const float radius = static_cast<float>(width + height);
    std::vector<Vector2> outline{middle};
    const int steps = std::max(1, Ceil(amount * 16));
    for (int i = 0; i <= steps; ++i) {
        const float angle = amount * FullTurn * static_cast<float>(i) / static_cast<float>(steps);
        outline.push_back(middle + Vector2{std::sin(angle), -std::cos(angle)} * radius);
    }
    return outline;
}

void CutToFill(Bitmap& bitmap, PictureFill fill) {
    const auto width = static_cast<float>(bitmap.width);
    const auto height = static_cast<float>(bitmap.height);
    const auto keep = [&](float left, float top, float right, float bottom) {
        const Vector2 outline[] = {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
        bitmap.Cut(DrawCover(bitmap.width, bitmap.height, outline));
    };
    switch (fill.from) {
        case PictureFill::From::Left: keep(0, 0, width * fill.amount, height); break;
        case PictureFill::From::Right: keep(width * (1 - fill.amount), 0, width, height); break;
        case PictureFill::From::Top: keep(0, 0, width, height * fill.amount); break;
        case PictureFill::From::Bottom: keep(0, height * (1 - fill.amount), width, height); break;
        case PictureFill::From::Clock:
            bitmap.Cut(DrawCover(bitmap.width, bitmap.height,
                                 ClockOutline(bitmap.width, bitmap.height, fill.amount)));
    }
}

}  // namespace

Vector2 CanvasSize(int pixelWidth, int pixelHeight) {
    const auto width = static_cast<float>(std::max(pixelWidth, 1));
    const auto height = static_cast<float>(std::max(pixelHeight, 1));
    const float scale = std::min(width / Input::UsualScreen.x, height / Input::UsualScreen.y);
    return {width / scale, height / scale};
}

std::vector<Vector2> EllipseIn(const Rect& place) {
    std::vector<Vector2> outline(64);
    for (size_t i = 0; i < outline.size(); ++i) {
        const float angle = FullTurn * static_cast<float>(i) / static_cast<float>(outline.size());
        outline[i] =
            place.Center() + Vector2{std::cos(angle) * place.width / 2, std::sin(angle) * place.height / 2};
    }
    return outline;
}

Vector2 ScreenPainter::Placing::Turned(Vector2 units) const {
    const Vector2 stretched{units.x * scale.x, units.y * scale.y};
    if (degrees == 0) return stretched;
    const float angle = degrees * (FullTurn / 360);
    const float s = std::sin(angle);
    const float c = std::cos(angle);
    return {stretched.x * c - stretched.y * s, stretched.x * s + stretched.y * c};
}

Vector2 ScreenPainter::Placing::Inverse(Vector2 pixel) const {
    const Vector2 moved = pixel - origin;
    const Vector2 back = Placing{{1, 1}, -degrees, {}}.Turned(moved);
    return {back.x / scale.x, back.y / scale.y};
}

ScreenPainter::ScreenPainter(SDL_Renderer* renderer) : mRenderer(renderer) {
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
}

ScreenPainter::~ScreenPainter() {
    for (const auto& [key, image] : mImages) SDL_DestroyTexture(image.texture);
}

void ScreenPainter::Begin() {
    SDL_GetRendererOutputSize(mRenderer, &mWidth, &mHeight);
    const float scale = static_cast<float>(mHeight) / CanvasSize(mWidth, mHeight).y;
    mPlacings = {{.scale = {scale, scale}}};
    mClips = {{0, 0, mWidth, mHeight}};
    mOpacities = {1};
    mGray = 0;
    ++mFrame;
    mSpent = 0;
    SDL_RenderSetClipRect(mRenderer, nullptr);
    SDL_SetRenderDrawColor(mRenderer, 0, 0, 0, 255);
    SDL_RenderClear(mRenderer);
}

void ScreenPainter::End() {
    // Room for what two dozen full screens take. Whatever this frame has drawn stays, however much it is.
    const size_t room = static_cast<size_t>(mWidth) * mHeight * 24;
    if (mKeptPixels > room) mLatest.clear();
    for (int age = 300; mKeptPixels > room && age > 0; age /= 4) {
        std::erase_if(mImages, [&](const auto& entry) {
            const Image& image = entry.second;
            if (mFrame - image.lastFrame < age) return false;
            mKeptPixels -= static_cast<size_t>(image.width) * image.height;
            SDL_DestroyTexture(image.texture);
            return true;
        });
    }
}

template <class... Values>
const ScreenPainter::Image& ScreenPainter::Keep(const std::function<Bitmap()>& draw, DrawnFor size,
                                                const Values&... values) {
    mKey.clear();
    (AddToKey(mKey, values), ...);
    const size_t length = mKey.size();
    AddToKey(mKey, size);
    const auto known = mImages.find(mKey);
    if (known != mImages.end()) {
        known->second.lastFrame = mFrame;
        return known->second;
    }
    const std::string_view withoutSize = std::string_view(mKey).substr(0, length);
    if (const Image* other = mSpent > mPatience ? StandIn(withoutSize, size.scale) : nullptr) return *other;
    const Uint64 start = SDL_GetPerformanceCounter();
    Image& image = mImages[mKey] = Upload(draw());
    image.scale = size.scale;
    image.lastFrame = mFrame;
    mKeptPixels += static_cast<size_t>(image.width) * image.height;
    mLatest[std::string(withoutSize)] = &image;
    mSpent += static_cast<double>(SDL_GetPerformanceCounter() - start) /
              static_cast<double>(SDL_GetPerformanceFrequency());
    return image;
}

const ScreenPainter::Image* ScreenPainter::StandIn(std::string_view values, float scale) {
    const auto found = mLatest.find(std::string(values));
    if (found == mLatest.end() || found->second->scale < scale / 2 || found->second->scale > scale * 3) {
        return nullptr;
    }
    found->second->lastFrame = mFrame;
    return found->second;
}

ScreenPainter::Image ScreenPainter::Upload(const Bitmap& bitmap) const {
    Image image{nullptr, bitmap.width, bitmap.height, bitmap.left, bitmap.top};
    if (bitmap.pixels.empty()) return image;
    image.texture = SDL_CreateTexture(mRenderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                      bitmap.width, bitmap.height);
    SDL_UpdateTexture(image.texture, nullptr, bitmap.pixels.data(), bitmap.width * 4);
    SDL_SetTextureScaleMode(image.texture, SDL_ScaleModeLinear);
    image.opaque = std::ranges::all_of(bitmap.pixels, [](uint32_t pixel) { return pixel >> 24 == 255; });
    return image;
}

Rect ScreenPainter::Bounded(const Rect& place) const {
    const Placing& placing = mPlacings.back();
    const Vector2 scale{std::abs(placing.scale.x), std::abs(placing.scale.y)};
    const auto screen = static_cast<float>(std::max(mWidth, mHeight));
    if (std::max(place.width * scale.x, place.height * scale.y) <= 3 * screen) return place;
    const Vector2 middle = placing.Inverse({static_cast<float>(mWidth) / 2, static_cast<float>(mHeight) / 2});
    const Vector2 reach{screen / scale.x, screen / scale.y};
    return Intersection(place, {middle.x - reach.x, middle.y - reach.y, 2 * reach.x, 2 * reach.y});
}

float ScreenPainter::Scale() const {
    const Vector2 scale = mPlacings.back().scale;
    return std::sqrt(std::abs(scale.x * scale.y));
}

ScreenPainter::PixelRect ScreenPainter::Pixels(const Rect& place) const {
    const Placing& placing = mPlacings.back();
    if (placing.degrees != 0) {
        return {0, 0, Rounded(place.width * std::abs(placing.scale.x)),
                Rounded(place.height * std::abs(placing.scale.y))};
    }
    // Edges that two places share come to lie on the same pixel.
    const Vector2 a = placing({place.x, place.y});
    const Vector2 b = placing({place.Right(), place.Top()});
    const int left = Rounded(std::min(a.x, b.x));
    const int top = mHeight - Rounded(std::max(a.y, b.y));
    return {left, top, Rounded(std::max(a.x, b.x)) - left, mHeight - Rounded(std::min(a.y, b.y)) - top};
}

bool ScreenPainter::IsVisible(const Rect& place, float around) const {
    const PixelRect& clip = mClips.back();
    const Placing& placing = mPlacings.back();
    if (clip.width <= 0 || clip.height <= 0 || mOpacities.back() <= 0) return false;
    if (placing.scale.x == 0 || placing.scale.y == 0) return false;
    const Vector2 center = placing(place.Center());
    Vector2 reach{(place.width / 2 + around) * std::abs(placing.scale.x),
                  (place.height / 2 + around) * std::abs(placing.scale.y)};
    if (placing.degrees != 0) reach.x = reach.y = reach.x + reach.y;
    const float top = static_cast<float>(mHeight) - center.y;
    return center.x + reach.x > static_cast<float>(clip.x) && top + reach.y > static_cast<float>(clip.y) &&
           center.x - reach.x < static_cast<float>(clip.x + clip.width) &&
           top - reach.y < static_cast<float>(clip.y + clip.height);
}

Color ScreenPainter::Shown(Color color) const {
    if (mGray == 0) return color;
    const float gray = color.r * 0.3f + color.g * 0.59f + color.b * 0.11f;
    return {gray, gray, gray, color.a};
}

void ScreenPainter::Copy(const Image& image, Vector2 place, float scale, Color tint) {
    const Uint8 opacity = Byte(tint.a * mOpacities.back());
    if (!image.texture || opacity == 0) return;
    const bool covers = image.opaque && opacity == 255 && mPlacings.back().degrees == 0;
    SDL_SetTextureBlendMode(image.texture, covers ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_SetTextureAlphaMod(image.texture, opacity);
    SDL_SetTextureColorMod(image.texture, Byte(tint.r), Byte(tint.g), Byte(tint.b));
    const Placing& placing = mPlacings.back();
    const Vector2 at = placing(place);
    const float stretch = scale / image.scale;
    const float width = static_cast<float>(image.width) * stretch;
    const float height = static_cast<float>(image.height) * stretch;
    const bool mirrored = placing.scale.x < 0;
    const SDL_FPoint center{static_cast<float>(mirrored ? image.width - image.left : image.left) * stretch,
                            static_cast<float>(image.top) * stretch};
    const SDL_RendererFlip flip = mirrored ? SDL_FLIP_HORIZONTAL : SDL_FLIP_NONE;
    if (placing.degrees != 0) {
        const SDL_FRect to{at.x - center.x, static_cast<float>(mHeight) - at.y - center.y, width, height};
        SDL_RenderCopyExF(mRenderer, image.texture, nullptr, &to, -placing.degrees, &center, flip);
        return;
    }
    const SDL_Rect to{Rounded(at.x) - Rounded(center.x), mHeight - Rounded(at.y) - Rounded(center.y),
                      Rounded(width), Rounded(height)};
    if (mirrored) {
        SDL_RenderCopyEx(mRenderer, image.texture, nullptr, &to, 0, nullptr, flip);
    } else {
        SDL_RenderCopy(mRenderer, image.texture, nullptr, &to);
    }
}

void ScreenPainter::Box(const Rect& whole, const BoxStyle& style) {
    if (!IsVisible(whole, style.shadow > 0 ? 24.0f : 1.0f)) return;
    const Rect place = Bounded(whole);
    const PixelRect pixels = Pixels(place);
    if (pixels.width <= 0 || pixels.height <= 0) return;
    const auto colorAt = [&](float y) {
        return Shown(Lerp(style.top, style.bottom, (whole.Top() - y) / whole.height));
    };
    BoxStyle shown = style;
    shown.top = colorAt(place.Top());
    shown.bottom = colorAt(place.y);
    shown.line = Shown(style.line);
    shown.glow = Shown(style.glow);
    const float scale = Scale();
    Copy(Keep([&] { return DrawBox(pixels.width, pixels.height, shown, scale); }, {scale}, 'B', pixels.width,
              pixels.height, shown),
         {place.x, place.Top()}, scale);
}

void ScreenPainter::Text(Vector2 place, std::string_view text, const TextStyle& style) {
    const Rect around{place.x, place.y, TextWidth(text, style), TextAscent(style)};
    if (text.empty() || !IsVisible(around, style.size)) return;
    TextStyle shown = style;
    shown.color = Shown(style.color);
    shown.bottom = Shown(style.bottom);
    // Letters higher than the screen are drawn smaller, and stretched.
    const float scale = std::min(Scale(), static_cast<float>(mHeight) / std::max(style.size, 1.0f));
    const auto draw = [&] {
        const LineImage line = DrawLine(text, style.face, style.size * scale, style.spacing * scale);
        return Outlined(DrawLetters(line, shown, scale), style.outline * scale);
    };
    Copy(Keep(draw, {scale}, 'T', text, style.face, style.size, style.spacing, shown.color, shown.bottom,
              style.shadow, style.outline),
         place, Scale());
}

void ScreenPainter::Icon(Vector2 center, std::string_view name, float size, Color color, bool shadow) {
    if (IsGlyph(name))
        return Stamp(center, size, name, [&](float pixels) { return DrawGlyph(name, pixels); });
    const TextStyle style{.face = Face::Icons, .size = size, .color = color, .shadow = shadow};
    const std::string_view letter = IconLetter(name);
    if (!letter.empty()) Text(center + IconStart(letter) * size, letter, style);
}

void ScreenPainter::Picture(const Rect& place, const Sprite& sprite, Color tint, PictureFill fill) {
    if (!IsVisible(place, 1) || fill.amount <= 0) return;
    const PixelRect pixels = Pixels(place);
    if (pixels.width <= 0 || pixels.height <= 0) return;
    // Steps of a pixel, so that a slowly filling picture is not drawn anew in every frame.
    const int steps = fill.from == PictureFill::From::Clock ? 256 : std::max(pixels.width, pixels.height);
    const int filled = Rounded(fill.amount * static_cast<float>(steps));
    const bool whole = filled >= steps;
    const auto draw = [&] {
        Bitmap bitmap = sprite.Draw(pixels.width, pixels.height);
        if (mGray > 0) bitmap.MakeGray();
        if (!whole) CutToFill(bitmap, {static_cast<float>(filled) / static_cast<float>(steps), fill.from});
        return bitmap;
    };
    const DrawnFor size{static_cast<float>(pixels.width), pixels.width, pixels.height};
    Copy(Keep(draw, size, 'P', sprite.Number(), whole ? 0 : filled, fill.from, mGray > 0),
         {place.x, place.Top()}, size.scale, Shown(tint));
}

void ScreenPainter::Stamp(Vector2 place, float size, std::string_view key,
                          const std::function<Bitmap(float scale)>& draw) {
    const float scale = Scale() * size;
    if (scale <= 0 || mOpacities.back() <= 0 || mClips.back().width <= 0 || mClips.back().height <= 0) return;
    const auto drawShown = [&] {
        Bitmap bitmap = draw(scale);
        if (mGray > 0) bitmap.MakeGray();
        return bitmap;
    };
    Copy(Keep(drawShown, {scale}, 'D', key, mGray > 0), place, scale);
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
    if (whole.height <= 0 || !IsVisible(whole, 1)) return;
    const Rect place = Bounded(whole);
    const Vector2 scale{std::abs(mPlacings.back().scale.x), std::abs(mPlacings.back().scale.y)};
    // Rounded a little, so that a shape that moves keeps its image.
    const auto rounded = [](float value) { return std::round(value * 16) / 16; };
    std::vector<Vector2> pixels;
    for (const Vector2 point : outline) {
        pixels.push_back(
            {rounded((point.x - place.x) * scale.x), rounded((place.Top() - point.y) * scale.y)});
    }
    const int width = Ceil(place.width * scale.x) + 1;
    const int height = Ceil(place.height * scale.y) + 1;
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

void ScreenPainter::Triangles(std::span<const PaintVertex> vertices) {
    std::vector<SDL_Vertex> corners;
    corners.reserve(vertices.size());
    for (const PaintVertex& vertex : vertices) {
        const Vector2 at = mPlacings.back()(vertex.position);
        const Color color = Shown(vertex.color);
        corners.push_back({{at.x, static_cast<float>(mHeight) - at.y},
                           {Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a * mOpacities.back())},
                           {0, 0}});
    }
    SDL_RenderGeometry(mRenderer, nullptr, corners.data(), static_cast<int>(corners.size()), nullptr, 0);
}

void ScreenPainter::PushClip(const Rect& place) {
    const PixelRect outer = mClips.back();
    PixelRect inner = outer;
    if (mPlacings.back().degrees == 0) {  // what is turned is not cut
        inner = Pixels(place);
        const int right = std::min(inner.x + inner.width, outer.x + outer.width);
        const int bottom = std::min(inner.y + inner.height, outer.y + outer.height);
        inner.x = std::max(inner.x, outer.x);
        inner.y = std::max(inner.y, outer.y);
        inner.width = std::max(0, right - inner.x);
        inner.height = std::max(0, bottom - inner.y);
    }
    mClips.push_back(inner);
    UseClip();
}

void ScreenPainter::PopClip() {
    mClips.pop_back();
    UseClip();
}

void ScreenPainter::UseClip() {
    const PixelRect& inner = mClips.back();
    const SDL_Rect clip{inner.x, inner.y, inner.width, inner.height};
    SDL_RenderSetClipRect(mRenderer, &clip);
}

void ScreenPainter::PushOpacity(float opacity) { mOpacities.push_back(mOpacities.back() * opacity); }
void ScreenPainter::PopOpacity() { mOpacities.pop_back(); }

void ScreenPainter::PushTurn(Vector2 center, float degrees, Vector2 scale) {
    const Placing& outer = mPlacings.back();
    const Vector2 at = outer(center);
    Placing inner{{outer.scale.x * scale.x, outer.scale.y * scale.y}, outer.degrees + degrees, {}};
    inner.origin = Vector2{std::round(at.x), std::round(at.y)} - inner.Turned(center);
    mPlacings.push_back(inner);
}

void ScreenPainter::PopTurn() { mPlacings.pop_back(); }

}  // namespace engine
