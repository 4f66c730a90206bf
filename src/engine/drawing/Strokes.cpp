/*
 * Collects the images and triangles of a frame as layers and paints them in order. A frame runs
 * from Begin through Add and pairs of BeginFading and EndFading to End. For a software renderer
 * each layer is also mixed into a number for every tile it touches, and End repaints just the
 * places whose numbers differ from the last frame's. Flush paints early what has been collected,
 * after which the rest of that frame is painted over the whole screen. Groups that fade are
 * painted through BeginPicture and EndPicture, which nest by the depth of mBelow.
 */
#include "engine/drawing/Strokes.h"

#include "engine/Numbers.h"
#include "engine/drawing/Pixels.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace engine {

namespace {

constexpr int TileSize = 32;

// Rectangles that don't meet give a width or height of zero or less, which Add tests for.
SDL_Rect Common(const SDL_Rect& one, const SDL_Rect& other) {
    SDL_Rect common{};
    SDL_IntersectRect(&one, &other, &common);
    return common;
}

bool Contains(const SDL_Rect& outer, const SDL_Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.w <= outer.x + outer.w &&
           inner.y + inner.h <= outer.y + outer.h;
}

// The same for the same bytes.
template <class Value>
uint64_t NumberOf(const Value* first, size_t count = 1) {
    // Equal values with different bytes, such as 0 and -0, get different numbers. That costs a
    // needless repaint but no wrong picture.
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(first), count * sizeof(Value)});
}

// All pixels that an image may touch, however it is turned.
SDL_Rect Around(const Stroke& stroke) {
    SDL_FRect place = stroke.to;
    if (stroke.degrees != 0) {
        const SDL_FPoint center = stroke.center;
        // The distance from the centre of turning to the farthest corner. A circle that wide holds
        // the image at any angle: 30 by 40 turned about 15, 20 gives 25, so a square of 50.
        const float reach =
            std::hypot(std::max(center.x, place.w - center.x), std::max(center.y, place.h - center.y));
        place = {place.x + center.x - reach, place.y + center.y - reach, 2 * reach, 2 * reach};
    }
    // Rounds outwards: from 10.4 with a width of 5 it takes pixels 10 to 15, six of them.
    const int x = Floor(place.x), y = Floor(place.y);
    return {x, y, Ceil(place.x + place.w) - x, Ceil(place.y + place.h) - y};
}

// All pixels that a triangle touches.
SDL_Rect Around(std::span<const SDL_Vertex> corners) {
    // Needs at least one corner, which Add makes sure of.
    SDL_FPoint least = corners[0].position, most = least;
    for (const SDL_Vertex& corner : corners) {
        least = {std::min(least.x, corner.position.x), std::min(least.y, corner.position.y)};
        most = {std::max(most.x, corner.position.x), std::max(most.y, corner.position.y)};
    }
    // One pixel more on each side leaves room for a renderer that rounds an edge outwards.
    const int x = Floor(least.x) - 1, y = Floor(least.y) - 1;
    return {x, y, Ceil(most.x) + 1 - x, Ceil(most.y) + 1 - y};
}

}  // namespace

Strokes::Strokes(SDL_Renderer* renderer) : mRenderer(renderer) {
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    // Decides between the two ways of painting: tile by tile over the kept last frame, or
    // everything on a cleared screen.
    mPaintsTiles = info.flags & SDL_RENDERER_SOFTWARE;
    SetUsualPen();
}

// Paint relies on this pen for its black ground, so whoever changes it has to set it back.
void Strokes::SetUsualPen() {
    SDL_SetRenderDrawBlendMode(mRenderer, SDL_BLENDMODE_BLEND);
    SDL_SetRenderDrawColor(mRenderer, 0, 0, 0, 255);
}

Strokes::~Strokes() { ForgetAside(); }

void Strokes::ForgetAside() {
    // The textures belong to the renderer, which therefore has to outlive this object.
    for (SDL_Texture* screen : std::exchange(mAside, {})) SDL_DestroyTexture(screen);
}

void Strokes::Begin(int width, int height) {
    // The pictures kept aside are as large as the screen, so a new size makes them useless.
    if (width != mScreen.w || height != mScreen.h) ForgetAside();
    // Rounds up, so that a strip at the edge gets tiles too: a width of 100 makes 4 columns.
    mColumns = (width + TileSize - 1) / TileSize;
    mTiles.assign(static_cast<size_t>(mColumns) * ((height + TileSize - 1) / TileSize), 0);
    mIsWhole =
        !mPaintsTiles || width != mScreen.w || height != mScreen.h || mTiles.size() != mLastTiles.size();
    mIsBegun = false;
    // Set after the tests above, which still need the last frame's size.
    mScreen = {0, 0, width, height};
    mLayers.clear();
    mCorners.clear();
    mFading.clear();
    // A graphics card is quickest when it need not keep the last frame.
    if (!mPaintsTiles) SDL_RenderClear(mRenderer);
}

void Strokes::Add(SDL_Texture* texture, const Stroke& stroke) {
    // The texture itself isn't part of the number, so a stroke has to differ when its texture
    // shows something else.
    Add({Kind::Image, texture, stroke, Common(Around(stroke), stroke.clip)}, NumberOf(&stroke));
}

void Strokes::Add(std::span<const SDL_Vertex> corners, const SDL_Rect& clip) {
    if (corners.empty()) return;
    // The first corner is kept as an index, taken before the insertion, because mCorners may move
    // when it grows.
    const Layer layer{.kind = Kind::Triangles,
                      .stroke = {.clip = clip},
                      .seen = Common(Around(corners), clip),
                      .firstCorner = mCorners.size(),
                      .corners = corners.size()};
    mCorners.insert(mCorners.end(), corners.begin(), corners.end());
    // The clip counts as well, since the same corners look different under another one.
    Add(layer, NumberOf(corners.data(), corners.size()) * 31 + NumberOf(&clip));
}

void Strokes::Add(Layer layer, uint64_t number) {
    layer.seen = Common(layer.seen, mScreen);
    // What can't be seen leaves the tiles' numbers alone and so causes no repaint.
    if (layer.seen.w <= 0 || layer.seen.h <= 0) return;
    mLayers.push_back(layer);
    Note(layer.seen, number);
}

// The place must lie on the screen, as the tiles are indexed unchecked. Multiplying by 31 makes
// the order count: 7 then 9 gives 226, but 9 then 7 gives 286. Overflow just wraps.
void Strokes::Note(const SDL_Rect& place, uint64_t number) {
    if (!mPaintsTiles) return;
    for (int row = place.y / TileSize; row <= (place.y + place.h - 1) / TileSize; ++row) {
        uint64_t* tiles = &mTiles[static_cast<size_t>(row) * mColumns];
        for (int column = place.x / TileSize; column <= (place.x + place.w - 1) / TileSize; ++column)
            tiles[column] = tiles[column] * 31 + number;
    }
}

void Strokes::BeginFading(float opacity) {
    // The size before the push is the index of the layer that marks the beginning.
    mFading.push_back({mLayers.size(), opacity});
    mLayers.push_back({.kind = Kind::FadingBegins});
}

// Needs an open BeginFading and ends the latest one.
void Strokes::EndFading() {
    const Fading fading = mFading.back();
    mFading.pop_back();
    // Once Flush has painted the beginning, it covered the whole screen, and the end has to match
    // it.
    SDL_Rect seen = mScreen;
    if (!fading.isBegun) {
        const auto begin = mLayers.begin() + static_cast<ptrdiff_t>(fading.begin);
        const std::span<Layer> parts(begin + 1, mLayers.end());
        // A lone part can fade by its own opacity, which saves a picture aside. It is never the
        // mark of an inner group, as one of those that remains has at least four layers.
        if (parts.size() == 1) Fade(parts[0], fading.opacity);
        if (parts.size() <= 1 || fading.opacity >= 1) {
            // Groups still open began earlier, so their indices stay right.
            mLayers.erase(begin);
            return;
        }
        seen = {};
        for (const Layer& part : parts) SDL_UnionRect(&seen, &part.seen, &seen);
        // Beginning and end get the same rectangle, so Paint either meets both in a place or skips
        // both. Otherwise mBelow would lose its balance.
        begin->seen = begin->stroke.clip = seen;
    }
    mLayers.push_back(
        {.kind = Kind::FadingEnds, .stroke = {.clip = seen}, .seen = seen, .opacity = fading.opacity});
    // Makes the tiles differ even when nothing but the opacity has changed.
    Note(seen, NumberOf(&fading.opacity));
}

void Strokes::Fade(Layer& layer, float opacity) {
    if (opacity >= 1) return;
    const auto faded = [&](Uint8 part) { return ColorByte(static_cast<float>(part) / 255 * opacity); };
    layer.stroke.color.a = faded(layer.stroke.color.a);
    // Without blending the new opacity would have no effect, and Paint would take the layer for
    // one that hides all below it.
    layer.stroke.blend = SDL_BLENDMODE_BLEND;
    // Triangles carry their opacity in their corners. An image has none, so the loop does nothing
    // for it.
    for (size_t i = 0; i < layer.corners; ++i) {
        Uint8& part = mCorners[layer.firstCorner + i].color.a;
        part = faded(part);
    }
    Note(layer.seen, NumberOf(&opacity));
}

// Runs of changed tiles, and equal ones below each other as one.
std::vector<SDL_Rect> Strokes::ChangedPlaces() const {
    std::vector<SDL_Rect> places;
    // A screen without width has no columns, and this avoids dividing by zero.
    const int rows = static_cast<int>(mTiles.size()) / std::max(mColumns, 1);
    for (int row = 0; row < rows; ++row) {
        const size_t first = static_cast<size_t>(row) * mColumns;
        const auto isChanged = [&](int column) {
            // Both lists must be of one size, which holds because End doesn't ask for places when
            // mIsWhole is set.
            return mTiles[first + column] != mLastTiles[first + column];
        };
        for (int column = 0; column < mColumns; ++column) {
            if (!isChanged(column)) continue;
            // The run ends at an unchanged column or the edge, so the outer loop may step past it.
            const int begin = column;
            while (column < mColumns && isChanged(column)) ++column;
            const SDL_Rect run{begin * TileSize, row * TileSize, (column - begin) * TileSize, TileSize};
            // Columns 2 and 3 changed in rows 0 and 1 become one place of 64 by 64 at 64, 0.
            const auto above = std::ranges::find_if(places, [&](const SDL_Rect& place) {
                return place.x == run.x && place.w == run.w && place.y + place.h == run.y;
            });
            above == places.end() ? places.push_back(run) : void(above->h += TileSize);
        }
    }
    return places;
}

void Strokes::Flush() {
    for (Fading& fading : mFading) {
        // A group begun by an earlier Flush is skipped: its first layer is gone and its index
        // means nothing now.
        if (std::exchange(fading.isBegun, true)) continue;
        Layer& begin = mLayers[fading.begin];
        // More parts may follow anywhere, so the group has to take the whole screen.
        begin.seen = begin.stroke.clip = mScreen;
    }
    Paint(mScreen);
    // Set after painting, because the first Paint of a frame still has to lay the black ground and
    // later ones must not cover what is there.
    mIsBegun = true;
    mLayers.clear();
    mCorners.clear();
}

void Strokes::End() {
    if (mIsWhole || mIsBegun) {
        Paint(mScreen);
    } else {
        // Tiles at the right and bottom may reach beyond the screen, so their places are trimmed.
        for (const SDL_Rect& place : ChangedPlaces()) Paint(Common(place, mScreen));
    }
    std::swap(mTiles, mLastTiles);
    if (mIsBegun) Forget();
}

void Strokes::Paint(const SDL_Rect& place) {
    // Nothing shows through an image that covers all of it, unless that fades. But what has begun to fade has
    // to end, whatever covers it.
    size_t first = 0, fading = 0;
    // No ground is needed where Begin has cleared the screen or an earlier Flush has painted.
    bool isCovered = !mPaintsTiles || mIsBegun;
    // While a picture is open from an earlier Flush nothing is skipped, as the layers then hold an
    // end without its beginning. Otherwise the topmost covering layer outside a group wins, so no
    // group is cut in two.
    for (size_t i = 0; mBelow.empty() && i < mLayers.size(); ++i) {
        const Layer& layer = mLayers[i];
        if (layer.kind == Kind::FadingBegins) ++fading;
        if (layer.kind == Kind::FadingEnds) --fading;
        if (fading > 0 || layer.stroke.blend != SDL_BLENDMODE_NONE || !Contains(layer.seen, place)) continue;
        first = i;
        isCovered = true;
    }
    if (!isCovered) {
        // The clip of an earlier layer may still be set and would cut the ground short.
        SDL_RenderSetClipRect(mRenderer, nullptr);
        SDL_RenderFillRect(mRenderer, &place);
    }
    for (const Layer& layer : std::span(mLayers).subspan(first)) {
        if (!SDL_HasIntersection(&layer.seen, &place)) continue;
        const SDL_Rect clip = Common(layer.stroke.clip, place);
        SDL_RenderSetClipRect(mRenderer, &clip);
        switch (layer.kind) {
            case Kind::Image: LayImage(layer); break;
            case Kind::Triangles:
                SDL_RenderGeometry(mRenderer, nullptr, &mCorners[layer.firstCorner],
                                   static_cast<int>(layer.corners), nullptr, 0);
                break;
            case Kind::FadingBegins: BeginPicture(clip); break;
            case Kind::FadingEnds: EndPicture(clip, layer.opacity); break;
        }
    }
}

void Strokes::LayImage(const Layer& layer) const {
    const Stroke& stroke = layer.stroke;
    // These settings stay with the texture, which other strokes may share, so each stroke sets
    // them all.
    SDL_SetTextureBlendMode(layer.texture, stroke.blend);
    SDL_SetTextureAlphaMod(layer.texture, stroke.color.a);
    SDL_SetTextureColorMod(layer.texture, stroke.color.r, stroke.color.g, stroke.color.b);
    if (stroke.degrees == 0 && stroke.flip == SDL_FLIP_NONE) {
        SDL_RenderCopyF(mRenderer, layer.texture, &stroke.from, &stroke.to);
    } else {
        SDL_RenderCopyExF(mRenderer, layer.texture, &stroke.from, &stroke.to, stroke.degrees, &stroke.center,
                          stroke.flip);
    }
}

// A graphics card paints what fades on a screen of its own. Without one it is quicker to paint it at once,
// and to lay what was there before over it again.
void Strokes::BeginPicture(const SDL_Rect& place) {
    // The depth of nesting picks the picture, made when that depth is first reached and then
    // reused.
    if (mBelow.size() == mAside.size()) {
        mAside.push_back(SDL_CreateTexture(
            mRenderer, mPaintsTiles ? SDL_PIXELFORMAT_RGB888 : SDL_PIXELFORMAT_ARGB8888,
            mPaintsTiles ? SDL_TEXTUREACCESS_STREAMING : SDL_TEXTUREACCESS_TARGET, mScreen.w, mScreen.h));
    }
    SDL_Texture* aside = mAside[mBelow.size()];
    // Pushed before anything can return, so EndPicture has an entry to take off even if copying
    // fails.
    mBelow.push_back(SDL_GetRenderTarget(mRenderer));
    if (!mPaintsTiles) {
        SDL_SetRenderTarget(mRenderer, aside);
        // Blending a clear colour would change nothing. It has to replace what an earlier use left
        // there.
        SDL_SetRenderDrawBlendMode(mRenderer, SDL_BLENDMODE_NONE);
        SDL_SetRenderDrawColor(mRenderer, 0, 0, 0, 0);
        SDL_RenderFillRect(mRenderer, &place);
        SetUsualPen();
        return;
    }
    void* pixels = nullptr;
    int pitch = 0;
    if (SDL_LockTexture(aside, &place, &pixels, &pitch) != 0) return;
    // Saves what lies beneath, before the group is painted over it.
    SDL_RenderReadPixels(mRenderer, &place, SDL_PIXELFORMAT_RGB888, pixels, pitch);
    SDL_UnlockTexture(aside);
}

void Strokes::EndPicture(const SDL_Rect& place, float opacity) {
    SDL_Texture* below = mBelow.back();
    mBelow.pop_back();
    SDL_Texture* aside = mAside[mBelow.size()];
    if (mPaintsTiles) {
        SDL_SetTextureBlendMode(aside, SDL_BLENDMODE_BLEND);
        // The group was painted at full strength, so the old picture goes over it with the rest:
        // at 0.3, an old 100 and a new 200 give 0.7 * 100 + 0.3 * 200 = 130.
        SDL_SetTextureAlphaMod(aside, ColorByte(1 - opacity));
    } else {
        SDL_SetRenderTarget(mRenderer, below);
        // Paint set its clip while the picture aside was the target, so it is set again for this
        // one.
        SDL_RenderSetClipRect(mRenderer, &place);
        // Its colours are multiplied by their opacity already.
        static const SDL_BlendMode Multiplied = SDL_ComposeCustomBlendMode(
            SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
            SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
        const Uint8 share = ColorByte(opacity);
        SDL_SetTextureBlendMode(aside, Multiplied);
        // The blend mode takes the colours as they are, so they must shrink along with the alpha.
        SDL_SetTextureColorMod(aside, share, share, share);
        SDL_SetTextureAlphaMod(aside, share);
    }
    SDL_RenderCopy(mRenderer, aside, &place, &place);
}

}  // namespace engine
