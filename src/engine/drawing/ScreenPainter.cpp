// Where things come to lie on the screen: turns, clips and opacities.
#include "engine/drawing/ScreenPainter.h"

#include "engine/art/Outline.h"
#include "engine/device/Input.h"
#include "engine/drawing/Pixels.h"
#include "engine/drawing/Strokes.h"

#include <SDL.h>

#include <algorithm>

namespace engine {

// The smaller scale is taken, so the usual screen fits into the canvas and only one side grows.
// With 2048 × 1152 as usual, a window of 1920 × 1200 has scale 0.9375 and a canvas of 2048 × 1280.
// A size of 0 counts as 1, which avoids dividing by zero.
Vector2 CanvasSize(int pixelWidth, int pixelHeight) {
    const auto width = static_cast<float>(std::max(pixelWidth, 1));
    const auto height = static_cast<float>(std::max(pixelHeight, 1));
    const float scale = std::min(width / Input::UsualScreen.x, height / Input::UsualScreen.y);
    return {width / scale, height / scale};
}

Vector2 ScreenPainter::Placing::Turned(Vector2 units) const {
    const Vector2 stretched{units.x * scale.x, units.y * scale.y};
    return degrees == 0 ? stretched : engine::Turned(stretched, degrees);
}

// Undoes the steps in reverse order: moves back, turns back, then divides by the scale. Neither
// scale may be 0; Box and Shape ask IsVisible, which refuses that, before they come here through
// Bounded.
Vector2 ScreenPainter::Placing::Inverse(Vector2 pixel) const {
    const Vector2 moved = pixel - origin;
    const Vector2 back = Placing{{1, 1}, -degrees, {}}.Turned(moved);
    return {back.x / scale.x, back.y / scale.y};
}

ScreenPainter::ScreenPainter(SDL_Renderer* renderer)
    : mRenderer(renderer), mStrokes(std::make_unique<Strokes>(renderer)) {}

// Must come before anything is painted: the others read the last entry of each stack, and some
// stacks are empty until now. Starting them anew also drops what an earlier frame did not pop. The
// known gradings stay, as their numbers are part of the keys of kept images.
void ScreenPainter::Begin() {
    SDL_GetRendererOutputSize(mRenderer, &mWidth, &mHeight);
    const float scale = static_cast<float>(mHeight) / CanvasSize(mWidth, mHeight).y;
    mPlacings = {{.scale = {scale, scale}}};
    mClips = {{0, 0, mWidth, mHeight}};
    mOpacities = {1};
    mGradings = {0};
    ++mFrame;
    mSpent = 0;
    mIsWhole = true;
    mStrokes->Begin(mWidth, mHeight);
}

void ScreenPainter::ForgetFrame() { mStrokes->Forget(); }

Rect ScreenPainter::Bounded(const Rect& place) const {
    const Placing& placing = mPlacings.back();
    const Vector2 scale{std::abs(placing.scale.x), std::abs(placing.scale.y)};
    const auto screen = static_cast<float>(std::max(mWidth, mHeight));
    // At 1920 × 1080, places of up to 5760 pixels stay whole; beyond that at most 3840 are left in
    // each direction. This limits how large an image can get.
    if (std::max(place.width * scale.x, place.height * scale.y) <= 3 * screen) return place;
    const Vector2 middle = placing.Inverse({static_cast<float>(mWidth) / 2, static_cast<float>(mHeight) / 2});
    // One longer side of the screen in each direction from its middle. No corner of the screen is
    // that far away, so the cut edges stay out of sight at any angle.
    const Vector2 reach{screen / scale.x, screen / scale.y};
    return Intersection(place, {middle.x - reach.x, middle.y - reach.y, 2 * reach.x, 2 * reach.y});
}

float ScreenPainter::Scale() const {
    const Vector2 scale = mPlacings.back().scale;
    return std::max(std::abs(scale.x), std::abs(scale.y));
}

ScreenPainter::PixelRect ScreenPainter::Pixels(const Rect& place) const {
    const Placing& placing = mPlacings.back();
    // Only the size counts for turned places; where they lie is worked out by Copy.
    if (placing.degrees != 0) {
        return {0, 0, NearestPixel(place.width * std::abs(placing.scale.x)),
                NearestPixel(place.height * std::abs(placing.scale.y))};
    }
    // Edges that two places share come to lie on the same pixel.
    const Vector2 a = placing({place.x, place.y});
    const Vector2 b = placing({place.Right(), place.Top()});
    // The edges are rounded, not the width. From 10.4 to 20.6 gives 10 to 21, and a neighbour that
    // begins at 20.6 begins at 21 too. Least and most are looked for because a mirrored place has
    // its sides exchanged.
    const int left = NearestPixel(std::min(a.x, b.x));
    const int top = mHeight - NearestPixel(std::max(a.y, b.y));
    return {left, top, NearestPixel(std::max(a.x, b.x)) - left,
            mHeight - NearestPixel(std::min(a.y, b.y)) - top};
}

bool ScreenPainter::IsVisible(const Rect& place, float around) const {
    const PixelRect& clip = mClips.back();
    const Placing& placing = mPlacings.back();
    if (clip.width <= 0 || clip.height <= 0 || mOpacities.back() <= 0) return false;
    if (placing.scale.x == 0 || placing.scale.y == 0) return false;
    const Vector2 center = placing(place.Center());
    Vector2 reach{(place.width / 2 + around) * std::abs(placing.scale.x),
                  (place.height / 2 + around) * std::abs(placing.scale.y)};
    // No corner is farther from the centre than both halves together: with 30 and 40 it is 50
    // away, and 70 is allowed. Something just outside may pass, but nothing visible is left out.
    if (placing.degrees != 0) reach.x = reach.y = reach.x + reach.y;
    const float top = static_cast<float>(mHeight) - center.y;
    return center.x + reach.x > static_cast<float>(clip.x) && top + reach.y > static_cast<float>(clip.y) &&
           center.x - reach.x < static_cast<float>(clip.x + clip.width) &&
           top - reach.y < static_cast<float>(clip.y + clip.height);
}

SDL_Rect ScreenPainter::Clip() const {
    const PixelRect& clip = mClips.back();
    return {clip.x, clip.y, clip.width, clip.height};
}

Color ScreenPainter::Shown(Color color) const {
    return mGradings.back() == 0 ? color : mKnownGradings[mGradings.back()](color);
}

void ScreenPainter::Grade(Bitmap& bitmap) const {
    if (mGradings.back() != 0) mKnownGradings[mGradings.back()].Apply(bitmap);
}

void ScreenPainter::PushGrading(const Grading& grading) {
    // The new grading is joined with the one around it, so that a single number stands for all of
    // them in the keys.
    const Grading whole = mKnownGradings[mGradings.back()].After(grading);
    const auto known = std::ranges::find(mKnownGradings, whole);
    // The number is taken before the list grows, which could make the iterator invalid. If the
    // grading is new, this is the place it gets in the next line.
    mGradings.push_back(static_cast<size_t>(known - mKnownGradings.begin()));
    if (known == mKnownGradings.end()) mKnownGradings.push_back(whole);
}

// Each clip lies within the one around it. Under a turn the outer one is pushed again, so that
// PopClip still has its counterpart.
void ScreenPainter::PushClip(const Rect& place) {
    const PixelRect outer = mClips.back();
    PixelRect inner = outer;
    if (mPlacings.back().degrees == 0) {  // what is turned is not cut
        inner = Pixels(place);
        const int right = std::min(inner.x + inner.width, outer.x + outer.width);
        const int bottom = std::min(inner.y + inner.height, outer.y + outer.height);
        inner.x = std::max(inner.x, outer.x);
        inner.y = std::max(inner.y, outer.y);
        // Places that do not meet would give a negative width: an outer clip up to 100 and an
        // inner one from 120 give -20. It becomes 0, by which IsVisible knows that nothing shows.
        inner.width = std::max(0, right - inner.x);
        inner.height = std::max(0, bottom - inner.y);
    }
    mClips.push_back(inner);
}

void ScreenPainter::PopClip() { mClips.pop_back(); }

// The product only serves to skip what cannot be seen. The fading itself is done by the strokes,
// which get the new factor alone.
void ScreenPainter::PushOpacity(float opacity) {
    mOpacities.push_back(mOpacities.back() * opacity);
    mStrokes->BeginFading(opacity);
}

void ScreenPainter::PopOpacity() {
    mOpacities.pop_back();
    mStrokes->EndFading();
}

void ScreenPainter::PushTurn(Vector2 center, float degrees, Vector2 scale) {
    const Placing& outer = mPlacings.back();
    const Vector2 at = outer(center);
    Placing inner{{outer.scale.x * scale.x, outer.scale.y * scale.y}, outer.degrees + degrees, {}};
    // Chosen so that the centre comes to lie where it was, rounded to a whole pixel, while
    // everything else turns and grows around it. The origin is still zero while Turned is used,
    // which does not read it.
    inner.origin = Vector2{std::round(at.x), std::round(at.y)} - inner.Turned(center);
    mPlacings.push_back(inner);
}

void ScreenPainter::PopTurn() { mPlacings.pop_back(); }

}  // namespace engine
