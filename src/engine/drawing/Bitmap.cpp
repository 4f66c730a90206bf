#include "engine/drawing/Bitmap.h"

#include "engine/Numbers.h"
#include "engine/drawing/LineImage.h"
#include "engine/drawing/Palette.h"
#include "engine/drawing/Pixels.h"

#include <SDL_surface.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr Color ShadowColor = Color::Hex(0x060912);
// Of a box, in units: how far its shadow reaches, and how far below the box it lies.
constexpr float ShadowBlur = 14, ShadowDrop = 6;
// What part of a box its glow lights.
constexpr float GlowHeight = 0.62f;

Color Over(Color upper, Color lower) {
    const float rest = lower.a * (1 - upper.a);
    const float a = upper.a + rest;
    if (a <= 0) return upper;
    const float t = rest / a;
    return {Lerp(upper.r, lower.r, t), Lerp(upper.g, lower.g, t), Lerp(upper.b, lower.b, t), a};
}

// Gradients change by less than one step of a colour from pixel to pixel. Rounding each pixel by another
// threshold hides the bands that this would leave.
constexpr int Thresholds[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};

uint32_t Dither(Color color, int x, int y) {
    const float threshold = (static_cast<float>(Thresholds[y & 3][x & 3]) + 0.5f) / 16;
    const auto part = [&](float value) {
        return Truncate<uint32_t>(std::clamp(value * 255 + threshold, 0.0f, 255.0f));
    };
    return Truncate<uint32_t>(color.a * 255 + 0.5f) << 24 | part(color.r) << 16 | part(color.g) << 8 |
           part(color.b);
}

// So many pixels of a row from one colour to the next, as Dither would make them. They are worked out with
// whole numbers, several at once.
constexpr int LightStep = 8;
void DitherBetween(uint32_t* row, int count, Color from, Color to, int x, int y) {
    constexpr float One = 65536;
    const auto exact = [](float value) { return Truncate<int>(std::clamp(value, 0.0f, 1.0f) * 255 * One); };
    const std::array begin{exact(from.r), exact(from.g), exact(from.b)};
    const std::array end{exact(to.r), exact(to.g), exact(to.b)};
    const uint32_t alpha = uint32_t{ColorByte(from.a)} << 24;
    for (int i = 0; i < count; ++i) {
        const int threshold = (2 * Thresholds[y & 3][(x + i) & 3] + 1) * 2048;
        const auto part = [&](size_t color) {
            const int value = begin[color] + (end[color] - begin[color]) / LightStep * i + threshold;
            return static_cast<uint32_t>(value) >> 16;
        };
        row[i] = alpha | part(0) << 16 | part(1) << 8 | part(2);
    }
}

// As exact as std::hypot and faster: no length in a picture is too large to be squared.
float Length(float x, float y) {
    return static_cast<float>(std::sqrt(double{x} * double{x} + double{y} * double{y}));
}

// How far a point lies outside of a rounded box around the origin; negative within.
float BoxDistance(float x, float y, float halfWidth, float halfHeight, float corner) {
    const float dx = std::abs(x) - halfWidth + corner;
    const float dy = std::abs(y) - halfHeight + corner;
    return std::min(std::max(dx, dy), 0.0f) + Length(std::max(dx, 0.0f), std::max(dy, 0.0f)) - corner;
}

float Coverage(float distance) { return std::clamp(0.5f - distance, 0.0f, 1.0f); }

// One box while it is drawn; lengths are pixels.
class BoxDrawing {
public:
    BoxDrawing(int width, int height, const BoxStyle& style, float scale)
        : mStyle(style), mWidth(static_cast<float>(width)), mHeight(static_cast<float>(height)) {
        mCorner = std::min({style.corner * scale, mWidth / 2, mHeight / 2});
        // A line of whole pixels is sharp.
        if (style.lineWidth > 0 && style.line.a > 0)
            mLine = std::max(1.0f, std::round(style.lineWidth * scale));
        if (style.shadow > 0) {
            mBlur = ShadowBlur * scale;
            mDrop = ShadowDrop * scale;
            mMargin = Ceil(mBlur);
        }
        mBitmap = Bitmap(width + 2 * mMargin, height + 2 * mMargin + Ceil(mDrop));
        mBitmap.left = mBitmap.top = mMargin;
    }

    // Pixel by pixel, but for the middle of most rows, where neither corners nor lines count.
    Bitmap Draw() {
        const int edge = Ceil(std::max(mCorner, mLine)) + 1;
        const int from = mMargin + edge;
        const int to = mMargin + Truncate(mWidth) - edge;
        for (int y = 0; y < mBitmap.height; ++y) {
            const int inBox = y - mMargin;
            const bool flat = inBox >= Truncate(mLine) && inBox < Truncate(mHeight - mLine);
            const bool filled = flat && from < to;
            const int end = filled ? from : mBitmap.width;
            for (int x = 0; x < end; ++x) mBitmap.Row(y)[x] = Pixel(x, y);
            if (!filled) continue;
            FillRow(y, from, to);
            for (int x = to; x < mBitmap.width; ++x) mBitmap.Row(y)[x] = Pixel(x, y);
        }
        return std::move(mBitmap);
    }

private:
    Color Fill(float x, float y) const {
        const Color color = Lerp(mStyle.top, mStyle.bottom, std::clamp(y / mHeight, 0.0f, 1.0f));
        if (mStyle.glow.a <= 0) return color;
        const float far = Length((x / mWidth - 0.5f) / 0.6f, y / mHeight / GlowHeight);
        const float light = std::max(0.0f, 1 - far);
        return Over(mStyle.glow.WithAlpha(mStyle.glow.a * light * light * (3 - 2 * light)), color);
    }

    void FillRow(int y, int from, int to) {
        const float inBox = static_cast<float>(y - mMargin) + 0.5f;
        const auto colorAt = [&](int x) { return Fill(static_cast<float>(x - mMargin) + 0.5f, inBox); };
        uint32_t* row = mBitmap.Row(y);
        Color color = colorAt(from);
        if (mStyle.glow.a > 0 && inBox < mHeight * GlowHeight) {
            for (int x = from; x < to; x += LightStep) {
                const Color next = colorAt(x + LightStep);
                DitherBetween(row + x, std::min(LightStep, to - x), color, next, x, y);
                color = next;
            }
            return;
        }
        // Without light, every fifth pixel is like the first.
        const int end = std::min(to, from + 4);
        for (int x = from; x < end; ++x) row[x] = Dither(color, x, y);
        for (int x = end; x < to; ++x) row[x] = row[x - 4];
    }

    uint32_t Pixel(int column, int row) const {
        const float x = static_cast<float>(column - mMargin) + 0.5f;
        const float y = static_cast<float>(row - mMargin) + 0.5f;
        const float distance = BoxDistance(x - mWidth / 2, y - mHeight / 2, mWidth / 2, mHeight / 2, mCorner);
        const float cover = Coverage(distance);
        Color color = Fill(x, y);
        if (mLine > 0)
            color = Over(mStyle.line.WithAlpha(mStyle.line.a * (1 - Coverage(distance + mLine))), color);
        if (cover >= 1) return Dither(color, column, row);
        // The shadow lies only around the box, so it does not darken a clear one.
        const float shadow = mStyle.shadow > 0 ? Shadow(x, y) * (1 - cover) : 0;
        const float inside = color.a * cover;
        const float alpha = inside + shadow;
        if (alpha <= 0) return Pack(color.WithAlpha(0));
        return Pack(Lerp(color, ShadowColor, shadow / alpha).WithAlpha(alpha));
    }

    float Shadow(float x, float y) const {
        const float distance = BoxDistance(x - mWidth / 2, y - mDrop - mHeight / 2, mWidth / 2, mHeight / 2,
                                           std::min({mCorner + mBlur / 2, mWidth / 2, mHeight / 2}));
        const float t = std::clamp(0.5f - distance / (2 * mBlur), 0.0f, 1.0f);
        return mStyle.shadow * t * t * (3 - 2 * t);
    }

    BoxStyle mStyle;
    float mWidth, mHeight;
    float mCorner = 0, mLine = 0, mBlur = 0, mDrop = 0;
    int mMargin = 0;
    Bitmap mBitmap;
};

// A soft copy: the average over a square, twice.
std::vector<uint8_t> Blur(const std::vector<uint8_t>& cover, int width, int height, int radius) {
    std::vector<uint8_t> from = cover;
    std::vector<uint8_t> to(cover.size());
    const auto pass = [&](int count, int length, int step, int next) {
        for (int line = 0; line < count; ++line) {
            const int start = line * next;
            int sum = 0;
            for (int i = -radius; i < length; ++i) {
                if (i + radius < length) sum += from[static_cast<size_t>(start + (i + radius) * step)];
                if (i - radius - 1 >= 0) sum -= from[static_cast<size_t>(start + (i - radius - 1) * step)];
                if (i >= 0)
                    to[static_cast<size_t>(start + i * step)] = static_cast<uint8_t>(sum / (2 * radius + 1));
            }
        }
        std::swap(from, to);
    };
    for (int round = 0; round < 2; ++round) {
        pass(height, width, 1, width);
        pass(width, height, width, 1);
    }
    return from;
}

// The soft copy below a line of letters, as large as their bitmap.
std::vector<uint8_t> LetterShadow(const LineImage& line, const Bitmap& bitmap, int margin, int drop) {
    std::vector<uint8_t> shadow(bitmap.pixels.size());
    if (drop == 0) return shadow;
    for (int y = 0; y < line.height; ++y) {
        std::copy_n(&line.cover[static_cast<size_t>(y) * line.width], line.width,
                    &shadow[static_cast<size_t>(y + margin + drop) * bitmap.width + margin]);
    }
    return Blur(shadow, bitmap.width, bitmap.height, drop);
}

// Adds to one row of DrawCover what an edge that runs from column `left` to column `right` covers: `amount`
// of every pixel behind it, and a part of that of the pixels that it crosses.
void AddEdge(float* changes, int width, float left, float right, float amount) {
    const bool upright = right - left < 1e-4f;
    const auto areaUpTo = [&](float x) {
        const float crossed = std::clamp(x - left, 0.0f, right - left);
        return crossed * crossed / (2 * (right - left)) + std::max(0.0f, x - right);
    };
    float before = 0;
    for (int x = Truncate(left); x <= width; ++x) {
        const float end = static_cast<float>(x + 1);
        const float covered =
            std::clamp(upright ? end - left : areaUpTo(end) - areaUpTo(end - 1), 0.0f, 1.0f);
        changes[x] += amount * (covered - before);
        before = covered;
        if (end >= right + 1) break;
    }
}

// Lays a row of a silhouette into an outline, at a strength of up to 256.
void Darken(uint8_t* outline, const uint8_t* shape, int width, int strength) {
    for (int x = 0; x < width; ++x) {
        const auto dark = static_cast<uint8_t>(static_cast<uint16_t>(shape[x] * strength) >> 8);
        outline[x] = std::max(outline[x], dark);
    }
}

}  // namespace

void Bitmap::Add(const Bitmap& other, int x, int y) {
    x -= other.left;
    y -= other.top;
    for (int row = std::max(0, -y); row < std::min(other.height, height - y); ++row) {
        const uint32_t* from = other.Row(row);
        uint32_t* to = Row(y + row) + x;
        for (int column = std::max(0, -x); column < std::min(other.width, width - x); ++column) {
            const uint32_t alpha = from[column] >> 24;
            if (alpha == 0) continue;
            to[column] = alpha == 255 ? from[column] : Pack(Over(Unpack(from[column]), Unpack(to[column])));
        }
    }
}

void Bitmap::Cut(std::span<const uint8_t> cover) {
    for (size_t i = 0; i < pixels.size(); ++i) {
        pixels[i] = (pixels[i] & 0xFFFFFF) | ((pixels[i] >> 24) * cover[i] + 127) / 255 << 24;
    }
}

Bitmap DrawBox(int width, int height, const BoxStyle& style, float scale) {
    return BoxDrawing(width, height, style, scale).Draw();
}

int BoxEnd(int height, const BoxStyle& style, float scale) {
    const float corner = std::min(style.corner * scale, static_cast<float>(height) / 2);
    const float shadow = style.shadow > 0 ? (ShadowBlur + ShadowDrop) * scale : 0;
    return Ceil(std::max(corner, style.lineWidth * scale) + shadow) + 1;
}

Bitmap DrawLetters(const LineImage& line, const TextStyle& style, float scale) {
    // Icons are larger than letters, but lie no higher above their shadow.
    const float above = style.size * scale / (style.face == Face::Icons ? 40 : 17);
    const int drop = style.shadow ? std::max(1, NearestPixel(above)) : 0;
    const int margin = 2 * drop;
    Bitmap bitmap(line.width + 2 * margin, line.height + 2 * margin + drop);
    bitmap.left = margin - line.left;
    bitmap.top = margin + line.baseline;

    const std::vector<uint8_t> shadow = LetterShadow(line, bitmap, margin, drop);
    // Capitals take the whole gradient.
    const float capital = style.size * scale * 0.72f;
    const float top = static_cast<float>(line.baseline) - capital;
    for (int y = 0; y < bitmap.height; ++y) {
        const int inLine = y - margin;
        Color color = style.color;
        if (style.bottom.a > 0) {
            color = Lerp(color, style.bottom,
                         std::clamp((static_cast<float>(inLine) + 0.5f - top) / capital, 0.0f, 1.0f));
        }
        uint32_t* row = bitmap.Row(y);
        for (int x = 0; x < bitmap.width; ++x) {
            const int column = x - margin;
            const bool inside = inLine >= 0 && inLine < line.height && column >= 0 && column < line.width;
            const int cover = inside ? line.cover[static_cast<size_t>(inLine) * line.width + column] : 0;
            const Color letter = color.WithAlpha(color.a * static_cast<float>(cover) / 255);
            const int dark = shadow[static_cast<size_t>(y) * bitmap.width + x];
            if (dark == 0) {
                row[x] = Pack(letter);
            } else {
                const float depth = std::min(1.0f, static_cast<float>(dark) / 255 * 0.85f);
                row[x] = Pack(Over(letter, ShadowColor.WithAlpha(color.a * depth)));
            }
        }
    }
    return bitmap;
}

std::vector<uint8_t> DrawCover(int width, int height, std::span<const Vector2> outline) {
    // Each edge adds what it covers to the right of it; the sum along a row is the covered part.
    const int stride = width + 2;
    std::vector<float> changes(static_cast<size_t>(stride) * height);
    for (size_t i = 0; i < outline.size(); ++i) {
        Vector2 a = outline[i];
        Vector2 b = outline[(i + 1) % outline.size()];
        if (a.y == b.y) continue;
        const float sign = a.y < b.y ? 1.0f : -1.0f;
        if (a.y > b.y) std::swap(a, b);
        const float slope = (b.x - a.x) / (b.y - a.y);
        const int last = std::min(height, Ceil(b.y));
        for (int y = std::max(0, Floor(a.y)); y < last; ++y) {
            const float upper = std::max(a.y, static_cast<float>(y));
            const float lower = std::min(b.y, static_cast<float>(y + 1));
            if (lower <= upper) continue;
            const float x0 = std::clamp(a.x + (upper - a.y) * slope, 0.0f, static_cast<float>(width));
            const float x1 = std::clamp(a.x + (lower - a.y) * slope, 0.0f, static_cast<float>(width));
            AddEdge(&changes[static_cast<size_t>(y) * stride], width, std::min(x0, x1), std::max(x0, x1),
                    sign * (lower - upper));
        }
    }
    std::vector<uint8_t> cover(static_cast<size_t>(width) * height);
    for (int y = 0; y < height; ++y) {
        float sum = 0;
        for (int x = 0; x < width; ++x) {
            sum += changes[static_cast<size_t>(y) * stride + x];
            cover[static_cast<size_t>(y) * width + x] = ColorByte(std::abs(sum));
        }
    }
    return cover;
}

Bitmap DrawGradient(int width, int height, std::span<const uint8_t> cover, Color top, Color bottom) {
    Bitmap bitmap(width, height);
    for (int y = 0; y < height; ++y) {
        const Color color = Lerp(top, bottom, (static_cast<float>(y) + 0.5f) / static_cast<float>(height));
        for (int x = 0; x < width; ++x) bitmap.Row(y)[x] = Dither(color, x, y);
    }
    bitmap.Cut(cover);
    return bitmap;
}

Bitmap Outlined(Bitmap bitmap, float width) {
    if (width <= 0) return bitmap;
    const int reach = Ceil(width);
    Bitmap outlined(bitmap.width + 2 * reach, bitmap.height + 2 * reach);
    outlined.left = bitmap.left + reach;
    outlined.top = bitmap.top + reach;
    std::vector<uint8_t> shape(bitmap.pixels.size()), dark(outlined.pixels.size());
    std::ranges::transform(bitmap.pixels, shape.begin(),
                           [](uint32_t pixel) { return static_cast<uint8_t>(pixel >> 24); });
    for (int down = -reach; down <= reach; ++down) {
        for (int across = -reach; across <= reach; ++across) {
            const double share = std::clamp(width + 1 - std::hypot(across, down), 0.0, 1.0);
            for (int y = 0; y < bitmap.height; ++y) {
                Darken(&dark[static_cast<size_t>(reach + down + y) * outlined.width + reach + across],
                       &shape[static_cast<size_t>(y) * bitmap.width], bitmap.width, Truncate(share * 256));
            }
        }
    }
    const uint32_t pen = Pack(Palette::Pen.WithAlpha(0));
    std::ranges::transform(dark, outlined.pixels.begin(),
                           [pen](uint32_t cover) { return cover << 24 | pen; });
    outlined.Add(bitmap, outlined.left, outlined.top);
    return outlined;
}

Bitmap TakeSurface(SDL_Surface* surface) {
    SDL_Surface* plain = surface ? SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_ARGB8888, 0) : nullptr;
    SDL_FreeSurface(surface);
    if (!plain) return {};
    Bitmap bitmap(plain->w, plain->h);
    for (int y = 0; y < plain->h; ++y) {
        const auto* row = static_cast<const char*>(plain->pixels) + static_cast<ptrdiff_t>(y) * plain->pitch;
        std::memcpy(bitmap.Row(y), row, static_cast<size_t>(plain->w) * 4);
    }
    SDL_FreeSurface(plain);
    return bitmap;
}

}  // namespace engine
