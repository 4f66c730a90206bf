#pragma once

#include "engine/Math.h"

#include <cstdint>
#include <span>
#include <vector>

struct SDL_Surface;

// Shapes as pixels, drawn once and then copied by the painter.
namespace engine {

struct BoxStyle;
struct LineImage;
struct TextStyle;

// Rows from the top; each pixel is 0xAARRGGBB, its colour not multiplied by its opacity.
struct Bitmap {
    int width = 0;
    int height = 0;
    // Where the place that was asked for begins in it; shadows reach out.
    int left = 0;
    int top = 0;
    std::vector<uint32_t> pixels;

    Bitmap() = default;
    Bitmap(int w, int h) : width(w), height(h), pixels(static_cast<size_t>(w) * h) {}

    uint32_t* Row(int y) { return pixels.data() + static_cast<size_t>(y) * width; }
    const uint32_t* Row(int y) const { return pixels.data() + static_cast<size_t>(y) * width; }
    // Whether all its pixels are the same.
    bool IsPlain() const;
    // Lays another one over it, its place beginning at (x, y).
    void Add(const Bitmap& other, int x, int y);
    // Keeps only as much of each pixel; `cover` has its size.
    void Cut(std::span<const uint8_t> cover);
};

// `scale` is the number of pixels in a unit of the style.
Bitmap DrawBox(int width, int height, const BoxStyle& style, float scale);
// How many columns at either end of a box are shaped by its corners. Between them every fifth is like the
// first, unless the box glows.
int BoxEnd(int height, const BoxStyle& style, float scale);
// Letters in their colour; (left, top) is the start of the baseline.
Bitmap DrawLetters(const LineImage& line, const TextStyle& style, float scale);
// How much of each pixel lies within an outline, given in pixels from the upper left corner.
std::vector<uint8_t> DrawCover(int width, int height, std::span<const Vector2> outline);
// A gradient over the whole height, seen through `cover`.
Bitmap DrawGradient(int width, int height, std::span<const uint8_t> cover, Color top, Color bottom);
// With a dark line of so many pixels around it.
Bitmap Outlined(Bitmap bitmap, float width);
// The pixels of a surface, which is freed; empty for none.
Bitmap TakeSurface(SDL_Surface* surface);
// The same picture in another size.
Bitmap Resize(const Bitmap& bitmap, int width, int height);
// The same picture stretched, or mirrored where that is negative, then turned clockwise about its place.
// Quicker, and not as smooth when it gets much smaller. Unless `part` is empty, only what then lies in it,
// counted from that place.
Bitmap Warped(const Bitmap& picture, Vector2 stretch, float degrees, const Rect& part);

}  // namespace engine
