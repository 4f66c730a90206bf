// Pictures in another size, and turned.
#include "engine/drawing/Bitmap.h"

#include "engine/Numbers.h"
#include "engine/art/Outline.h"
#include "engine/drawing/Pixels.h"

#include <algorithm>

namespace engine {

namespace {

// Places between pixels are counted in 65536ths.
constexpr int OneBit = 16, One = 1 << OneBit;

// Mixes four channels with two multiplications, two channels each. The share runs from 0 to 255 of
// 256. A channel's sum is at most 255 * 256 = 65280, so it stays within its 16 bits and never
// spills into its neighbour. A share of 64 between 255 and 0 gives 255 * 192 >> 8 = 191.
uint32_t Mixed(uint32_t one, uint32_t other, uint32_t share) {
    constexpr uint32_t Parts = 0xFF00FF;
    const uint32_t rest = 256 - share;
    const uint32_t low = ((one & Parts) * rest + (other & Parts) * share) >> 8;
    // Not shifted back: the products already lie in the second and fourth byte, where these
    // channels belong.
    const uint32_t high = (one >> 8 & Parts) * rest + (other >> 8 & Parts) * share;
    return (low & Parts) | (high & ~Parts);
}

// What is seen at a place; its edge is as sharp as the picture's.
uint32_t PixelAt(const Bitmap& picture, int64_t column, int64_t row) {
    if (column < 0 || row < 0 || column >> OneBit >= picture.width || row >> OneBit >= picture.height)
        return 0;
    // Pixels have their colour at their centre, hence the half. Column 1.25 is 81920; less 32768
    // that is 49152, so left is 0 and across is 192: a quarter of pixel 0 and three quarters of
    // pixel 1. In the outer half of an edge pixel both neighbours become that pixel.
    const int x = static_cast<int>(column) - One / 2, y = static_cast<int>(row) - One / 2;
    const int left = std::max(x >> OneBit, 0), right = std::min((x >> OneBit) + 1, picture.width - 1);
    const uint32_t* upper = picture.Row(std::max(y >> OneBit, 0));
    const uint32_t* lower = picture.Row(std::min((y >> OneBit) + 1, picture.height - 1));
    const uint32_t across = x >> (OneBit - 8) & 255, down = y >> (OneBit - 8) & 255;
    return Mixed(Mixed(upper[left], upper[right], across), Mixed(lower[left], lower[right], across), down);
}

// Colours times their opacity can be added up.
Color Light(uint32_t pixel) {
    const Color color = Unpack(pixel);
    return {color.r * color.a, color.g * color.a, color.b * color.a, color.a};
}

void AddShare(Color& sum, Color light, float share) {
    sum = {sum.r + light.r * share, sum.g + light.g * share, sum.b + light.b * share,
           sum.a + light.a * share};
}

// Which pixels of a line count, and how much, for one of another that has more or fewer of them.
class Portion {
public:
    // When shrinking, the reach grows with the step, so that no pixel is passed over; when
    // enlarging it stays 1, which blends two neighbours.
    Portion(int from, int to)
        : mLast(from - 1),
          mStep(static_cast<float>(from) / static_cast<float>(to)),
          mReach(std::max(mStep, 1.0f)) {}

    // Answers the sum of all weights.
    float ForEach(int pixel, const auto& take) const {
        // From 4 pixels to 2, step and reach are 2. Pixel 0 has its middle at 0.5 and takes the
        // places -1 to 2 with the weights 0.25, 0.75, 0.75 and 0.25, together 2.
        const float middle = (static_cast<float>(pixel) + 0.5f) * mStep - 0.5f;
        float all = 0;
        for (int place = Ceil(middle - mReach); static_cast<float>(place) <= middle + mReach; ++place) {
            const float weight = 1 - std::abs(static_cast<float>(place) - middle) / mReach;
            // Places beyond the edge count for the edge pixel, so the weights still add up there.
            take(std::clamp(place, 0, mLast), weight);
            all += weight;
        }
        return all;
    }

private:
    int mLast;
    float mStep, mReach;
};

// Without what is clear all around: a third of most pictures that are turned.
Bitmap Trimmed(const Bitmap& picture) {
    const auto isSeen = [](uint32_t pixel) { return pixel >> 24 != 0; };
    int left = picture.width, right = 0, top = picture.height, bottom = 0;
    for (int y = 0; y < picture.height; ++y) {
        const std::span row(picture.Row(y), static_cast<size_t>(picture.width));
        const auto first = std::ranges::find_if(row, isSeen);
        if (first == row.end()) continue;
        const auto last = std::find_if(row.rbegin(), row.rend(), isSeen);
        left = std::min(left, static_cast<int>(first - row.begin()));
        // One past the last seen pixel: in a row of 5 whose last seen pixel is number 3, this
        // gives 4.
        right = std::max(right, static_cast<int>(row.rend() - last));
        top = std::min(top, y);
        bottom = y + 1;
    }
    // When nothing is seen, left is still the width and right 0, so the result is 0 by 0.
    Bitmap trimmed(std::max(right - left, 0), std::max(bottom - top, 0));
    // The origin must stay on the same spot of the picture, so it moves by what was cut off.
    trimmed.left = picture.left - left;
    trimmed.top = picture.top - top;
    for (int y = 0; y < trimmed.height; ++y)
        std::copy_n(picture.Row(top + y) + left, trimmed.width, trimmed.Row(y));
    return trimmed;
}

}  // namespace

bool Bitmap::IsPlain() const {
    return std::ranges::all_of(pixels, [&](uint32_t pixel) { return pixel == pixels[0]; });
}

Bitmap Resize(const Bitmap& bitmap, int width, int height) {
    if (width == bitmap.width && height == bitmap.height) return bitmap;
    Bitmap resized(width, height);
    if (bitmap.IsPlain()) {
        std::ranges::fill(resized.pixels, bitmap.pixels[0]);
        return resized;
    }
    // The average over the part that a new pixel takes, weighted by opacity; between pixels when it grows.
    std::vector<Color> sums(static_cast<size_t>(bitmap.width));  // over the rows
    const Portion across(bitmap.width, width), down(bitmap.height, height);
    for (int y = 0; y < height; ++y) {
        std::ranges::fill(sums, Color{0, 0, 0, 0});
        // First the rows are added up for each column, then the columns for each new pixel, so the
        // rows are not gone through again for each x.
        const float rows = down.ForEach(y, [&](int v, float weight) {
            const uint32_t* row = bitmap.Row(v);
            for (Color& sum : sums) AddShare(sum, Light(*row++), weight);
        });
        for (int x = 0; x < width; ++x) {
            Color sum{0, 0, 0, 0};
            const float columns = across.ForEach(
                x, [&](int u, float weight) { AddShare(sum, sums[static_cast<size_t>(u)], weight); });
            // Nothing is seen here, and the division below would be by zero.
            if (sum.a <= 0) continue;
            // Dividing by the opacity undoes Light, so clear pixels do not tint their neighbours:
            // opaque red and a clear pixel in equal shares give full red at half opacity. The
            // weights cancel out in the colours, but the opacity needs them divided away.
            resized.Row(y)[x] = Pack({sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a / (rows * columns)});
        }
    }
    return resized;
}

// Goes through the pixels of the result and looks up where each lies in the picture, so turning
// leaves no holes. The part is measured from the origin, like the corners; one without width means
// the whole.
Bitmap Warped(const Bitmap& picture, Vector2 stretch, float degrees, const Rect& part) {
    const auto left = static_cast<float>(picture.left), top = static_cast<float>(picture.top);
    const float right = static_cast<float>(picture.width) - left,
                bottom = static_cast<float>(picture.height) - top;
    Vector2 least{1e9f, 1e9f}, most{-1e9f, -1e9f};
    for (const Vector2 corner : {Vector2{-left, -top}, {right, -top}, {-left, bottom}, {right, bottom}}) {
        const Vector2 at = Turned({corner.x * stretch.x, corner.y * stretch.y}, degrees);
        least = {std::min(least.x, at.x), std::min(least.y, at.y)};
        most = {std::max(most.x, at.x), std::max(most.y, at.y)};
    }
    if (degrees != 0) {
        // Slanted edges seldom end on whole pixels, so the frame grows outwards: from -3.2 to 3.2
        // becomes -4 to 4, eight columns.
        least = {std::floor(least.x), std::floor(least.y)};
        most = {std::ceil(most.x), std::ceil(most.y)};
    }
    Rect seen{least.x, least.y, most.x - least.x, most.y - least.y};
    if (part.width > 0) seen = Intersection(seen, part);
    const int firstColumn = NearestPixel(seen.x - least.x), firstRow = NearestPixel(seen.y - least.y);
    Bitmap warped(std::max(NearestPixel(seen.width), 1), std::max(NearestPixel(seen.height), 1));
    warped.left = NearestPixel(-seen.x);
    warped.top = NearestPixel(-seen.y);

    // Far beside a picture that is squeezed to nearly nothing, an int would overflow.
    const auto exact = [](float value) { return Truncate<int64_t>(value * One); };
    const auto inPicture = [&](Vector2 way) {
        const Vector2 back = Turned(way, -degrees);
        return Vector2{back.x / stretch.x, back.y / stretch.y};
    };
    // The way back is linear, so one pixel to the right is the same step throughout, and a row
    // needs only additions. At a stretch of 2 without turning, the step is 0.5, or 32768.
    const Vector2 step = inPicture({1, 0});
    const int64_t stepX = exact(step.x), stepY = exact(step.y);
    for (int row = 0; row < warped.height; ++row) {
        const Vector2 start = inPicture(least + Vector2{0.5f, static_cast<float>(firstRow + row) + 0.5f});
        // Counted from the first column of the whole, not of the part, so that a part gets exactly
        // the pixels that the whole would show there. Starting anew in each row keeps the rounding
        // of the step from adding up over the rows.
        int64_t x = exact(start.x + left) + firstColumn * stepX;
        int64_t y = exact(start.y + top) + firstColumn * stepY;
        for (uint32_t* pixel = warped.Row(row); pixel != warped.Row(row + 1); ++pixel) {
            *pixel = PixelAt(picture, x, y);
            x += stepX;
            y += stepY;
        }
    }
    return Trimmed(warped);
}

}  // namespace engine
