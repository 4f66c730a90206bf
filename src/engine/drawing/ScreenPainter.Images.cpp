// The images that the painter keeps, and how they are copied onto the screen.
#include "engine/drawing/ScreenPainter.h"

#include "engine/drawing/Pixels.h"
#include "engine/drawing/Sprite.h"

#include <SDL.h>

#include <algorithm>
#include <numbers>

namespace engine {

namespace {

// There is room for as many pixels as so many full screens have.
constexpr size_t KeptScreens = 24;
// When room runs out, images that have not been used for so long go first.
constexpr int StaleFrames = 300;

// What is seen between two pixels of a row.
uint32_t PixelBetween(const uint32_t* row, int width, float place) {
    constexpr uint32_t RedAndBlue = 0xFF00FF, Green = 0xFF00;
    place = std::clamp(place, 0.0f, static_cast<float>(width - 1));
    const int left = Floor(place);
    const uint32_t first = row[left], second = row[std::min(left + 1, width - 1)];
    const auto share = Truncate<uint32_t>((place - static_cast<float>(left)) * 256);
    const auto mix = [&](uint32_t parts) {
        return ((first & parts) * (256 - share) + (second & parts) * share) >> 8 & parts;
    };
    return 0xFF000000 | mix(RedAndBlue) | mix(Green);
}

}  // namespace

ScreenPainter::~ScreenPainter() {
    for (const auto& [key, image] : mImages) SDL_DestroyTexture(image.texture);
    SDL_DestroyTexture(mRemembered.texture);
}

void ScreenPainter::End() {
    // The screen may have been left before its pictures were ready.
    std::erase_if(mDrawnAside, [&](const auto& entry) {
        return mFrame - entry.second.lastFrame > StaleFrames && entry.second.IsReady();
    });
    // Whatever this frame has drawn stays, however much it is.
    const size_t room = static_cast<size_t>(mWidth) * mHeight * KeptScreens;
    if (mKeptPixels > room) mLatest.clear();
    for (int age = StaleFrames; mKeptPixels > room && age > 0; age /= 4) {
        std::erase_if(mImages, [&](const auto& entry) {
            const Image& image = entry.second;
            if (mFrame - image.lastFrame < age) return false;
            mKeptPixels -= static_cast<size_t>(image.width) * image.height;
            SDL_DestroyTexture(image.texture);
            return true;
        });
    }
}

const ScreenPainter::Image& ScreenPainter::KeepByKey(const std::function<Bitmap()>& draw, DrawnFor size) {
    const size_t length = mKey.size();
    mKey.append(reinterpret_cast<const char*>(&size), sizeof size);
    const auto known = mImages.find(mKey);
    if (known != mImages.end()) {
        known->second.lastFrame = mFrame;
        return known->second;
    }
    const std::string_view withoutSize = std::string_view(mKey).substr(0, length);
    static const Image NotYet{.scale = 1};
    if (mSpent > mPatience / 4) {
        if (const Image* other = StandIn(withoutSize, size.scale)) return *other;
    }
    if (mSpent > mPatience && size.canWait) return NotYet;
    const Uint64 start = SDL_GetPerformanceCounter();
    const Bitmap bitmap = draw();
    if (std::exchange(mIsComing, false)) return NotYet;
    Image& image = mImages[mKey] = Upload(bitmap);
    image.scale = size.scale;
    image.firstFrame = image.lastFrame = mFrame;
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

Bitmap ScreenPainter::DrawPicture(const Sprite& sprite, int width, int height) {
    if (mPatience == std::numeric_limits<double>::infinity()) return sprite.Draw(width, height);
    const std::array<int64_t, 3> key{sprite.Number(), width, height};
    auto job = mDrawnAside.find(key);
    if (job == mDrawnAside.end()) {
        const std::function<Bitmap()> drawing = sprite.DrawAside(width, height);
        if (!drawing) return sprite.Draw(width, height);
        job = mDrawnAside.emplace(key, DrawnAside{std::async(std::launch::async, drawing)}).first;
    }
    job->second.lastFrame = mFrame;
    mIsComing = !job->second.IsReady();
    return mIsComing ? Bitmap() : mDrawnAside.extract(job).mapped().bitmap.get();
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

void ScreenPainter::Tremble(const Rect& place, float strength, float phase) {
    if (strength <= 0 || !IsVisible(place, 0)) return;
    Note(place, strength, phase);
    const PixelRect whole = Pixels(place);
    const int left = std::max(whole.x, 0), top = std::max(whole.y, 0);
    const SDL_Rect area{left, top, std::min(whole.x + whole.width, mWidth) - left,
                        std::min(whole.y + whole.height, mHeight) - top};
    if (area.w <= 0 || area.h <= 0) return;
    Bitmap still(area.w, area.h);
    if (SDL_RenderReadPixels(mRenderer, &area, SDL_PIXELFORMAT_ARGB8888, still.pixels.data(), area.w * 4) !=
        0)
        return;

    constexpr float Waves = 5, FullTurn = 2 * std::numbers::pi_v<float>;
    Bitmap moved(area.w, area.h);
    for (int y = 0; y < area.h; ++y) {
        const float down = static_cast<float>(top + y - whole.y) / static_cast<float>(whole.height) * 2 - 1;
        const float wave = strength * Scale() * std::sin((down * Waves / 2 + phase) * FullTurn);
        for (int x = 0; x < area.w; ++x) {
            const float across =
                static_cast<float>(left + x - whole.x) / static_cast<float>(whole.width) * 2 - 1;
            const float inside = 1 - across * across - down * down;
            if (inside <= 0) continue;
            moved.Row(y)[x] = PixelBetween(still.Row(y), area.w, static_cast<float>(x) + wave * inside);
        }
    }
    const Image image = Upload(moved);
    SDL_SetTextureBlendMode(image.texture, SDL_BLENDMODE_BLEND);
    SDL_RenderCopy(mRenderer, image.texture, nullptr, &area);
    SDL_DestroyTexture(image.texture);
}

bool ScreenPainter::Prepare(const Image& image, Color tint) {
    const Uint8 opacity = ColorByte(tint.a * mOpacities.back());
    if (!image.texture || opacity == 0) return false;
    Note(&image, tint, opacity, mPlacings.back(), mClips.back());
    const bool covers = image.opaque && opacity == 255 && mPlacings.back().degrees == 0;
    SDL_SetTextureBlendMode(image.texture, covers ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_SetTextureAlphaMod(image.texture, opacity);
    SDL_SetTextureColorMod(image.texture, ColorByte(tint.r), ColorByte(tint.g), ColorByte(tint.b));
    return true;
}

void ScreenPainter::CopyLengthened(const Image& image, Vector2 place, int columns) {
    if (!Prepare(image, {})) return;
    const Vector2 at = mPlacings.back()(place);
    const SDL_Rect whole{NearestPixel(at.x) - image.left, mHeight - NearestPixel(at.y) - image.top,
                         image.width + columns, image.height};
    Note(whole);
    const PixelRect& clip = mClips.back();
    const SDL_Rect screen{clip.x, clip.y, clip.width, clip.height};
    SDL_Rect seen{};
    SDL_IntersectRect(&whole, &screen, &seen);
    const bool isVeil = mRemembers && !image.opaque && seen.w * seen.h > mWidth * mHeight / 4;
    if (isVeil && CopyRemembered(seen)) return;
    CopyPieces(image, whole);
    if (isVeil) Remember(seen, image.firstFrame == mFrame);
}

void ScreenPainter::CopyPieces(const Image& image, const SDL_Rect& place) {
    SDL_Rect from{0, 0, 0, image.height}, to = place;
    const auto copy = [&](int begin, int end) {
        from.x = begin;
        from.w = to.w = end - begin;
        SDL_RenderCopy(mRenderer, image.texture, &from, &to);
        to.x += to.w;
    };
    const int begin = (image.width - Repeated) / 2, end = begin + Repeated;
    copy(0, end);
    for (int left = place.w - image.width; left > 0; left -= Repeated)
        copy(begin, begin + std::min(left, Repeated));
    copy(end, image.width);
}

bool ScreenPainter::CopyRemembered(const SDL_Rect& area) {
    if (mPaintedThen != mPainted || mRemembered.lastFrame != mFrame - 1) return false;
    mRemembered.lastFrame = mFrame;
    SDL_RenderCopy(mRenderer, mRemembered.texture, nullptr, &area);
    return true;
}

void ScreenPainter::Remember(const SDL_Rect& area, bool isNew) {
    const bool isStill = std::exchange(mLastVeil, mPainted) == mPainted;
    if (!isStill && !isNew) return;
    Bitmap seen(area.w, area.h);
    SDL_RenderReadPixels(mRenderer, &area, SDL_PIXELFORMAT_ARGB8888, seen.pixels.data(), area.w * 4);
    SDL_DestroyTexture(mRemembered.texture);
    mRemembered = Upload(seen);
    SDL_SetTextureBlendMode(mRemembered.texture, SDL_BLENDMODE_NONE);
    mRemembered.lastFrame = mFrame;
    mPaintedThen = mPainted;
}

void ScreenPainter::Copy(const Image& image, Vector2 place, float scale, Color tint, Vector2 squeezed) {
    if (!Prepare(image, tint)) return;
    Note(place, scale, squeezed);
    // Stretching takes time: what stands in for an image a pixel larger or smaller does without.
    if (std::abs(scale / image.scale - 1) * static_cast<float>(image.width) < 1.5f) scale = image.scale;
    const Placing& placing = mPlacings.back();
    const Vector2 at = placing(place);
    const Vector2 stretch = squeezed * (scale / image.scale);
    const float width = static_cast<float>(image.width) * stretch.x;
    const float height = static_cast<float>(image.height) * stretch.y;
    const bool mirrored = placing.scale.x < 0;
    const SDL_FPoint center{static_cast<float>(mirrored ? image.width - image.left : image.left) * stretch.x,
                            static_cast<float>(image.top) * stretch.y};
    const SDL_RendererFlip flip = mirrored ? SDL_FLIP_HORIZONTAL : SDL_FLIP_NONE;
    if (placing.degrees != 0) {
        const SDL_FRect to{at.x - center.x, static_cast<float>(mHeight) - at.y - center.y, width, height};
        SDL_RenderCopyExF(mRenderer, image.texture, nullptr, &to, -placing.degrees, &center, flip);
        return;
    }
    const SDL_Rect to{NearestPixel(at.x) - NearestPixel(center.x),
                      mHeight - NearestPixel(at.y) - NearestPixel(center.y), NearestPixel(width),
                      NearestPixel(height)};
    if (mirrored) {
        SDL_RenderCopyEx(mRenderer, image.texture, nullptr, &to, 0, nullptr, flip);
    } else {
        SDL_RenderCopy(mRenderer, image.texture, nullptr, &to);
    }
}

}  // namespace engine
