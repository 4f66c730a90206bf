// The images that the painter keeps, and how they are copied onto the screen.
#include "engine/drawing/ScreenPainter.h"

#include "engine/drawing/Pixels.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/Strokes.h"

#include <SDL.h>

#include <algorithm>
#include <numbers>

namespace engine {

namespace {

// There is room for as many pixels as so many full screens have, but for no more than these.
constexpr size_t KeptScreens = 48, MostPixels = 100'000'000;
// Images that have not been used for so long go first.
constexpr int StaleFrames = 300;
// Whatever turns leaves no more behind, however large it is.
constexpr size_t WarpedScreens = 2;

// What is seen between two pixels of a row.
uint32_t PixelBetween(const uint32_t* row, int width, float place) {
    // Mixes the two neighbouring pixels by their distance to the place. What lies outside the row
    // takes its last pixel: with a width of 10, place 9.7 becomes 9, and both neighbours are then
    // pixel 9.
    constexpr uint32_t RedAndBlue = 0xFF00FF, Green = 0xFF00;
    place = std::clamp(place, 0.0f, static_cast<float>(width - 1));
    const int left = Floor(place);
    const uint32_t first = row[left], second = row[std::min(left + 1, width - 1)];
    // From 0 to 255, since the fraction stays below 1. A place of 7.25 gives 64, so the right
    // neighbour counts 64 parts of 256 and the left one 192.
    const auto share = Truncate<uint32_t>((place - static_cast<float>(left)) * 256);
    // Red and blue go through one multiplication, as the eight empty bits between them take up
    // what the product grows by. Green would fill that gap, so it is mixed by itself. Both shares
    // add up to 256, so nothing runs over 32 bits.
    const auto mix = [&](uint32_t parts) {
        return ((first & parts) * (256 - share) + (second & parts) * share) >> 8 & parts;
    };
    return 0xFF000000 | mix(RedAndBlue) | mix(Green);
}

SDL_FRect OnPixels(int x, int y, int width, int height) {
    return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
            static_cast<float>(height)};
}

}  // namespace

// Only these two maps own textures; mLatest merely points into mImages. The renderer belongs to
// someone else and must still exist here. Pictures that another thread is still drawing are waited
// for afterwards, since a future from std::async blocks when it is destroyed.
ScreenPainter::~ScreenPainter() {
    for (const auto& [key, image] : mImages) SDL_DestroyTexture(image.texture);
    for (const auto& [key, image] : mWarped) SDL_DestroyTexture(image.texture);
}

void ScreenPainter::End() {
    // The strokes were given textures that the clearing below may destroy, so the frame is
    // finished first.
    mStrokes->End();
    // The screen may have been left before its pictures were ready.
    std::erase_if(mDrawnAside, [&](const auto& entry) {
        // A job that is still running stays, however old it is: destroying its future would hold
        // up this frame until the thread is done.
        return mFrame - entry.second.lastFrame > StaleFrames && !entry.second.IsUnderWay();
    });
    // Going through all images is put off until about one more screen of pixels has been added
    // since the last clearing, which sets this mark at the end.
    if (mKeptPixels < mNextClearing) return;
    const size_t screen = static_cast<size_t>(mWidth) * mHeight;
    // At the next angle it is another image. So the larger one is, the sooner it goes.
    Forget(mWarped, [&](const Image& image) {
        // Age times size decides. An image as large as the screen goes when it has not been used
        // for three frames, one of a tenth of the screen after 21. What this frame used has age 0
        // and stays.
        return (mFrame - image.lastFrame) * image.Pixels() > WarpedScreens * screen;
    });
    // Half of the room is for what was used lately. Whatever this frame has drawn stays, however much it is.
    const size_t room = std::min(KeptScreens * screen, MostPixels);
    // At 1920 × 1080, 48 screens are 99,532,800 pixels, just below the upper bound, so half the
    // room is 49,766,400.
    size_t allowed = room / 2;
    // The ages are 300, 75, 18, 4 and 1. The first round runs as soon as half of the room is
    // taken, the stricter ones only while more than all of it is. Age 0 is not reached, which is
    // what keeps the images of this frame.
    for (int age = StaleFrames; mKeptPixels > allowed && age > 0; age /= 4, allowed = room) {
        const auto isStale = [&](const Image& image) { return mFrame - image.lastFrame >= age; };
        // This has to come before mImages is cleared, because the test reads each image through a
        // pointer into that map. Both use the same test, so no pointer to a destroyed image is
        // left.
        std::erase_if(mLatest, [&](const auto& entry) { return isStale(*entry.second); });
        Forget(mImages, isStale);
        Forget(mWarped, isStale);
    }
    mNextClearing = mKeptPixels + screen;
}

// Takes off mKeptPixels what KeepByKey and Warp added for the image. The texture has to be
// destroyed by hand, as an Image does not do so when it is erased.
void ScreenPainter::Forget(auto& images, const auto& isStale) {
    std::erase_if(images, [&](const auto& entry) {
        const Image& image = entry.second;
        if (!isStale(image)) return false;
        mKeptPixels -= image.Pixels();
        SDL_DestroyTexture(image.texture);
        return true;
    });
}

// Looks first for the image of exactly this size, then decides by the time already spent whether
// another size stands in or a new one is drawn. The reference stays good until End forgets the
// image, as a growing unordered_map does not move its elements.
const ScreenPainter::Image& ScreenPainter::KeepByKey(const std::function<Bitmap()>& draw, DrawnFor size) {
    const size_t length = mKey.size();
    mKey.append(reinterpret_cast<const char*>(&size), sizeof size);
    const auto known = mImages.find(mKey);
    if (known != mImages.end()) {
        known->second.lastFrame = mFrame;
        return known->second;
    }
    std::string withoutSize = mKey.substr(0, length);
    // Stands for having no image: without a texture Copy and Lay pass over it, and its number 0
    // tells Keep that something was left out.
    static const Image Nothing{.scale = 1};
    const auto latest = mLatest.find(withoutSize);
    const bool hasOther = latest != mLatest.end();
    // Counts as used even if it does not stand in this time, so that it is still there for the
    // next frames.
    if (hasOther) latest->second->lastFrame = mFrame;
    const Image& other = hasOther ? *latest->second : Nothing;
    // For a wanted scale of 100, images drawn for 50 to 300 will do: they are enlarged at most
    // twice or shrunk at most to a third.
    const bool isLikeIt = other.texture && other.scale >= size.scale / 2 && other.scale <= size.scale * 3;
    // With a patience of 1 ms, a similar image stands in once 0.25 ms are spent. After the full 1
    // ms, what can wait takes whatever there is, even nothing. What cannot wait and has nothing
    // similar is drawn regardless. With unlimited patience neither line applies.
    if (mSpent > mPatience / 4 && isLikeIt) return other;
    if (mSpent > mPatience && size.canWait) return other;
    const Uint64 start = SDL_GetPerformanceCounter();
    const Bitmap bitmap = draw();
    // DrawPicture sets this from inside draw when its bitmap is not ready. The empty bitmap must
    // not be kept under the key, or the picture would stay empty; without an entry, the next frame
    // asks again. Reading it also resets it for the next image.
    if (std::exchange(mIsComing, false)) return other;
    Image& image = mImages[mKey] = Upload(bitmap);
    image.scale = size.scale;
    mKeptPixels += image.Pixels();
    mLatest[std::move(withoutSize)] = &image;
    mSpent += static_cast<double>(SDL_GetPerformanceCounter() - start) /
              static_cast<double>(SDL_GetPerformanceFrequency());
    return image;
}

// Takes several frames for pictures that can be drawn aside: the first request only notes the job,
// one in a later frame starts the thread, and the first one after it is done takes the bitmap out.
// Until then it returns an empty bitmap and sets mIsComing.
Bitmap ScreenPainter::DrawPicture(const Sprite& sprite, int width, int height) {
    if (mPatience == std::numeric_limits<double>::infinity()) return sprite.Draw(width, height);
    const std::array<int64_t, 3> key{sprite.Number(), width, height};
    const auto known = mDrawnAside.find(key);
    if (known == mDrawnAside.end()) {
        std::function<Bitmap()> draw = sprite.DrawAside(width, height);
        // A sprite that offers nothing to draw aside is drawn here and now.
        if (!draw) return sprite.Draw(width, height);
        mDrawnAside[key] = {std::move(draw), {}, mFrame};
        mIsComing = true;
        return {};
    }
    // What grows will have another size in the next frame, so only what a second frame asks for is drawn.
    DrawnAside& job = known->second;
    // A second request in the same frame does not start the thread. Once started, the future is
    // valid, which keeps the moved function from being used again.
    if (!job.bitmap.valid() && job.lastFrame != mFrame)
        job.bitmap = std::async(std::launch::async, std::move(job.draw));
    job.lastFrame = mFrame;
    mIsComing = !job.bitmap.valid() || job.IsUnderWay();
    // A future gives its result only once, so the job is taken out of the map together with it.
    // From then on KeepByKey holds the image.
    return mIsComing ? Bitmap() : mDrawnAside.extract(known).mapped().bitmap.get();
}

ScreenPainter::Image ScreenPainter::Upload(const Bitmap& bitmap) {
    // Numbers start at 1, so 0 is left to mean that there is no image. An empty bitmap gets a
    // number too: it counts as drawn and is kept like others, only without a texture.
    Image image{nullptr, bitmap.width, bitmap.height, bitmap.left, bitmap.top, ++mImagesMade, mFrame};
    if (bitmap.pixels.empty()) return image;
    image.opaque = std::ranges::all_of(bitmap.pixels, [](uint32_t pixel) { return pixel >> 24 == 255; });
    // Without a graphics card, Warp reads its pixels again, and what has no opacity of its own fades faster.
    const bool isSlow = mStrokes->PaintsTiles();
    // SDL locks only streaming textures, which Warp depends on. Both formats take four bytes a
    // pixel, so the same row length fits either.
    image.texture = SDL_CreateTexture(
        mRenderer, isSlow && image.opaque ? SDL_PIXELFORMAT_RGB888 : SDL_PIXELFORMAT_ARGB8888,
        isSlow ? SDL_TEXTUREACCESS_STREAMING : SDL_TEXTUREACCESS_STATIC, bitmap.width, bitmap.height);
    SDL_UpdateTexture(image.texture, nullptr, bitmap.pixels.data(), bitmap.width * 4);
    SDL_SetTextureScaleMode(image.texture, SDL_ScaleModeLinear);
    return image;
}

// Reads back what is already on the screen, shifts its rows sideways in waves inside the ellipse
// that fills the place, and lays the result over it. If the pixels cannot be read, the screen
// stays as it is.
void ScreenPainter::Tremble(const Rect& place, float strength, float phase) {
    if (strength <= 0 || !IsVisible(place, 0)) return;
    // Strokes that are still waiting have to be painted before the pixels are read, or they would
    // be missing from the copy.
    mStrokes->Flush();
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
        // Runs from -1 at the top of the place to 1 at its bottom. It is measured on the whole
        // place and not on the visible area, so the waves stay where they are when the screen cuts
        // it off.
        const float down = static_cast<float>(top + y - whole.y) / static_cast<float>(whole.height) * 2 - 1;
        // Over the height, down × 5 / 2 goes from -2.5 to 2.5, which makes five waves. A phase
        // that grows by 1 arrives at the same picture again.
        const float wave = strength * Scale() * std::sin((down * Waves / 2 + phase) * FullTurn);
        for (int x = 0; x < area.w; ++x) {
            const float across =
                static_cast<float>(left + x - whole.x) / static_cast<float>(whole.width) * 2 - 1;
            // 1 in the middle and 0 on the edge of the ellipse; halfway to the side it is 0.75.
            // The shift fades with it, so no seam shows at the edge.
            const float inside = 1 - across * across - down * down;
            if (inside <= 0) continue;
            moved.Row(y)[x] = PixelBetween(still.Row(y), area.w, static_cast<float>(x) + wave * inside);
        }
    }
    const Image image = Upload(moved);
    Lay(image, {.from = {0, 0, area.w, area.h}, .to = OnPixels(area.x, area.y, area.w, area.h)});
    // The stroke must be painted before its texture is destroyed. This image stands in no map, so
    // nobody else would destroy it, and it is not counted in mKeptPixels.
    mStrokes->Flush();
    SDL_DestroyTexture(image.texture);
}

void ScreenPainter::Lay(const Image& image, Stroke stroke, Color tint) {
    const Uint8 opacity = ColorByte(tint.a);
    if (!image.texture || opacity == 0) return;
    // Callers tell where the image goes and how it is turned; number, clip, colour and blending
    // are filled in here, replacing whatever they held.
    stroke.image = image.number;
    stroke.clip = Clip();
    stroke.color = {ColorByte(tint.r), ColorByte(tint.g), ColorByte(tint.b), opacity};
    const bool covers = image.opaque && opacity == 255 && stroke.degrees == 0;
    stroke.blend = covers ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND;
    mStrokes->Add(image.texture, stroke);
}

void ScreenPainter::CopyLengthened(const Image& image, Vector2 place, int columns) {
    const Vector2 at = mPlacings.back()(place);
    int x = NearestPixel(at.x) - image.left;
    const int y = mHeight - NearestPixel(at.y) - image.top;
    // Lays one piece and moves x on by its width, so the pieces must be laid from left to right.
    const auto lay = [&](int begin, int end) {
        const int width = end - begin;
        Lay(image, {.from = {begin, 0, width, image.height}, .to = OnPixels(x, y, width, image.height)});
        x += width;
    };
    // An image 300 wide has its middle from 86 to 214. With 200 columns more, the pieces are 214,
    // 128, 72 and 86 wide, together 500. Box adds columns in fours, so a shortened piece still
    // ends where the pattern does.
    const int begin = (image.width - Repeated) / 2, end = begin + Repeated;
    lay(0, end);
    for (int left = columns; left > 0; left -= Repeated) lay(begin, begin + std::min(left, Repeated));
    lay(end, image.width);
}

void ScreenPainter::Copy(const Image& drawn, Vector2 place, float scale, Color tint, Vector2 squeezed) {
    if (!drawn.texture) return;
    const Image* image = &drawn;
    // Stretching takes time: what stands in for an image a pixel larger or smaller does without.
    if (std::abs(scale / image->scale - 1) * static_cast<float>(image->width) < 1.5f) scale = image->scale;
    const Placing& placing = mPlacings.back();
    const Vector2 at = placing(place);
    Vector2 stretch = squeezed * (scale / image->scale);
    // What would round to no pixels in either direction is left out, before anything is warped for
    // it.
    if (NearestPixel(static_cast<float>(image->width) * stretch.x) == 0 ||
        NearestPixel(static_cast<float>(image->height) * stretch.y) == 0)
        return;
    if (placing.scale.x < 0) stretch.x = -stretch.x;
    // The canvas has y up and SDL has y down, so the same turn has the opposite sign there.
    float degrees = -placing.degrees;
    // Without a graphics card the image comes back from Warp already stretched and turned. Both
    // values are reset while they are handed over, or they would be applied a second time below.
    if (mStrokes->PaintsTiles() && (degrees != 0 || stretch != Vector2{1, 1})) {
        image = &Warp(*image, at, std::exchange(stretch, {1, 1}), std::exchange(degrees, 0.0f));
    }

    const bool isMirrored = stretch.x < 0;
    const float width = static_cast<float>(image->width) * std::abs(stretch.x);
    const float height = static_cast<float>(image->height) * stretch.y;
    // In a mirrored image the point that lies on the place is counted from the other edge: with a
    // width of 100, 10 becomes 90.
    const int left = isMirrored ? image->width - image->left : image->left;
    const SDL_FPoint center{static_cast<float>(left) * std::abs(stretch.x),
                            static_cast<float>(image->top) * stretch.y};
    // Unturned images go to whole pixels. Place and centre are rounded apart, so an image that
    // moves keeps its size and its distance from the place. Turned ones keep their fractions.
    Lay(*image,
        {.from = {0, 0, image->width, image->height},
         .to = degrees == 0
                   ? OnPixels(NearestPixel(at.x) - NearestPixel(center.x),
                              mHeight - NearestPixel(at.y) - NearestPixel(center.y), NearestPixel(width),
                              NearestPixel(height))
                   : SDL_FRect{at.x - center.x, static_cast<float>(mHeight) - at.y - center.y, width, height},
         .center = center,
         .degrees = degrees,
         .flip = isMirrored ? SDL_FLIP_HORIZONTAL : SDL_FLIP_NONE},
        tint);
}

const ScreenPainter::Image& ScreenPainter::Warp(const Image& image, Vector2 at, Vector2 stretch,
                                                float degrees) {
    const Vector2 size{static_cast<float>(image.width) * stretch.x,
                       static_cast<float>(image.height) * stretch.y};
    // 57.3 degrees are about one radian, so this is the angle at which the far end of the longer
    // side moves by one pixel. For 573 pixels it is 0.1 degrees, and a turn of 5.04 degrees
    // becomes step 50.
    const float finest = 57.3f / std::max(std::abs(size.x), size.y);
    const int angle = Round(degrees / finest);
    // Of something large only the part on the screen is turned, which at another place is another one.
    PixelRect part;
    // From a quarter of the screen on, the part is the screen as seen from the place. On a screen
    // 1080 high, a place at 300, 700 gives x -300 and y -380. Smaller images keep a part of zeros,
    // so their key does not depend on where they are.
    if (std::abs(size.x) * size.y > static_cast<float>(mWidth * mHeight) / 4)
        part = {-NearestPixel(at.x), NearestPixel(at.y) - mHeight, mWidth, mHeight};
    // A new entry starts with number 0, and Upload gives it a higher one; that tells below whether
    // it is already drawn.
    Image& warped = mWarped[{static_cast<int>(image.number), NearestPixel(size.x), NearestPixel(size.y),
                             angle, part.x, part.y, part.width, part.height}];
    warped.lastFrame = mFrame;
    if (warped.number > 0) return warped;
    Bitmap picture(image.width, image.height);
    picture.left = image.left;
    picture.top = image.top;
    void* pixels = nullptr;
    int pitch = 0;
    SDL_LockTexture(image.texture, nullptr, &pixels, &pitch);
    std::memcpy(picture.pixels.data(), pixels, picture.pixels.size() * sizeof(uint32_t));
    SDL_UnlockTexture(image.texture);
    const SDL_FRect seen = OnPixels(part.x, part.y, part.width, part.height);
    // Drawn at the rounded angle and not at the one asked for, so that the image fits every
    // request that leads to the same key.
    warped = Upload(
        Warped(picture, stretch, static_cast<float>(angle) * finest, {seen.x, seen.y, seen.w, seen.h}));
    mKeptPixels += warped.Pixels();
    return warped;
}

}  // namespace engine
