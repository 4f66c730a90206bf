#include "engine/drawing/Strokes.h"

#include "engine/Numbers.h"

#include <algorithm>
#include <string_view>

namespace engine {

namespace {

constexpr int TileSize = 32;

SDL_Rect Common(const SDL_Rect& one, const SDL_Rect& other) {
    SDL_Rect common{};
    SDL_IntersectRect(&one, &other, &common);
    return common;
}

bool Contains(const SDL_Rect& outer, const SDL_Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.w <= outer.x + outer.w &&
           inner.y + inner.h <= outer.y + outer.h;
}

template <class Value>
std::string_view BytesOf(const Value* first, size_t count) {
    return {reinterpret_cast<const char*>(first), count * sizeof(Value)};
}

// All pixels that a triangle touches.
SDL_Rect Around(std::span<const SDL_Vertex> corners) {
    SDL_FPoint least = corners[0].position, most = least;
    for (const SDL_Vertex& corner : corners) {
        least = {std::min(least.x, corner.position.x), std::min(least.y, corner.position.y)};
        most = {std::max(most.x, corner.position.x), std::max(most.y, corner.position.y)};
    }
    const int x = Floor(least.x) - 1, y = Floor(least.y) - 1;
    return {x, y, Ceil(most.x) + 1 - x, Ceil(most.y) + 1 - y};
}

}  // namespace

Strokes::Strokes(SDL_Renderer* renderer) : mRenderer(renderer) {
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    mPaintsTiles = info.flags & SDL_RENDERER_SOFTWARE;
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
}

void Strokes::Begin(int width, int height) {
    mColumns = (width + TileSize - 1) / TileSize;
    mTiles.assign(static_cast<size_t>(mColumns) * ((height + TileSize - 1) / TileSize), 0);
    mIsWhole =
        !mPaintsTiles || width != mScreen.w || height != mScreen.h || mTiles.size() != mLastTiles.size();
    mIsBegun = false;
    mScreen = {0, 0, width, height};
    mLayers.clear();
    mCorners.clear();
    // A graphics card is quickest when it need not keep the last frame.
    if (!mPaintsTiles) SDL_RenderClear(mRenderer);
}

void Strokes::Add(SDL_Texture* texture, const Stroke& stroke) {
    const SDL_FRect& to = stroke.to;
    const SDL_Rect place{Floor(to.x), Floor(to.y), Ceil(to.w), Ceil(to.h)};
    const bool isUpright = stroke.degrees == 0;
    Note({texture, stroke, isUpright ? Common(place, stroke.clip) : stroke.clip}, BytesOf(&stroke, 1));
}

void Strokes::Add(std::span<const SDL_Vertex> corners, const SDL_Rect& clip) {
    if (corners.empty()) return;
    const Layer layer{.stroke = {.clip = clip},
                      .seen = Common(Around(corners), clip),
                      .firstCorner = mCorners.size(),
                      .corners = corners.size()};
    mCorners.insert(mCorners.end(), corners.begin(), corners.end());
    Note(layer, BytesOf(corners.data(), corners.size()));
}

void Strokes::Note(const Layer& layer, std::string_view bytes) {
    const SDL_Rect seen = Common(layer.seen, mScreen);
    if (seen.w <= 0 || seen.h <= 0) return;
    mLayers.push_back(layer);
    if (!mPaintsTiles) return;
    const std::hash<std::string_view> numberOf;
    const uint64_t number = numberOf(bytes) * 31 + numberOf(BytesOf(&layer.stroke.clip, 1));
    for (int row = seen.y / TileSize; row <= (seen.y + seen.h - 1) / TileSize; ++row) {
        uint64_t* tiles = &mTiles[static_cast<size_t>(row) * mColumns];
        for (int column = seen.x / TileSize; column <= (seen.x + seen.w - 1) / TileSize; ++column)
            tiles[column] = tiles[column] * 31 + number;
    }
}

// Runs of changed tiles, and equal ones below each other as one.
std::vector<SDL_Rect> Strokes::ChangedPlaces() const {
    std::vector<SDL_Rect> places;
    const int rows = static_cast<int>(mTiles.size()) / std::max(mColumns, 1);
    for (int row = 0; row < rows; ++row) {
        const size_t first = static_cast<size_t>(row) * mColumns;
        const auto isChanged = [&](int column) {
            return mTiles[first + column] != mLastTiles[first + column];
        };
        for (int column = 0; column < mColumns; ++column) {
            if (!isChanged(column)) continue;
            const int begin = column;
            while (column < mColumns && isChanged(column)) ++column;
            const SDL_Rect run{begin * TileSize, row * TileSize, (column - begin) * TileSize, TileSize};
            const auto above = std::ranges::find_if(places, [&](const SDL_Rect& place) {
                return place.x == run.x && place.w == run.w && place.y + place.h == run.y;
            });
            above == places.end() ? places.push_back(run) : void(above->h += TileSize);
        }
    }
    return places;
}

void Strokes::Flush() {
    Paint(mScreen);
    mIsBegun = true;
    mLayers.clear();
    mCorners.clear();
}

void Strokes::End() {
    if (mIsWhole || mIsBegun) {
        Paint(mScreen);
    } else {
        for (const SDL_Rect& place : ChangedPlaces()) Paint(Common(place, mScreen));
    }
    std::swap(mTiles, mLastTiles);
    if (mIsBegun) Forget();
}

void Strokes::Paint(const SDL_Rect& place) {
    // Nothing shows through an image that covers all of it.
    const auto covering = std::find_if(mLayers.rbegin(), mLayers.rend(), [&](const Layer& layer) {
        return layer.stroke.blend == SDL_BLENDMODE_NONE && Contains(layer.seen, place);
    });
    auto layer = mLayers.begin();
    if (covering != mLayers.rend()) {
        layer = covering.base() - 1;
    } else if (mPaintsTiles && !mIsBegun) {
        SDL_RenderSetClipRect(mRenderer, nullptr);
        SDL_RenderFillRect(mRenderer, &place);
    }
    for (; layer != mLayers.end(); ++layer) {
        if (!SDL_HasIntersection(&layer->seen, &place)) continue;
        const SDL_Rect clip = Common(layer->stroke.clip, place);
        SDL_RenderSetClipRect(mRenderer, &clip);
        Lay(*layer);
    }
}

void Strokes::Lay(const Layer& layer) const {
    if (!layer.texture) {
        SDL_RenderGeometry(mRenderer, nullptr, &mCorners[layer.firstCorner], static_cast<int>(layer.corners),
                           nullptr, 0);
        return;
    }
    const Stroke& stroke = layer.stroke;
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

}  // namespace engine
