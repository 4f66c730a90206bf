/*
 * Lets pictures be painted with measures read off a 1280 by 720 image. At and Area turn these into
 * painter units with y upwards, and the other methods build texts, buttons, bars and tiles from
 * the converted places. Sizes of text, icons, corners and lines are not converted.
 */
#pragma once

#include "engine/Painter.h"
#include "engine/Palette.h"
#include "engine/Sprite.h"

#include <map>
#include <memory>
#include <string>

namespace testcard {

using namespace engine;

constexpr BoxStyle CounterBox{.top = Color::Hex(0x0D1424, 0.8f),
                              .bottom = Color::Hex(0x0D1424, 0.8f),
                              .corner = 35,
                              .line = Color::Hex(0x4A5F87, 0.9f),
                              .lineWidth = 1.6f};
constexpr TextStyle Caption{.face = Face::Bold, .size = 34, .color = Palette::Text, .shadow = true};

// Lengths here are pixels of a picture that is 1280 wide, y down, as one reads them off.
class Sheet {
public:
    explicit Sheet(Painter& painter) : painter(painter) {}

    // The picture becomes 2048 by 1152 painter units.
    static constexpr float Unit = 1.6f;

    // Turns y over: At(640, 418) is (1024, 483.2).
    static Vector2 At(float x, float y) { return {x * Unit, (720 - y) * Unit}; }
    // The lower edge becomes the y of the rectangle: Area(0, 250, 1280, 720) starts at (0, 0) and
    // is 2048 by 752.
    static Rect Area(float left, float top, float right, float bottom) {
        return {left * Unit, (720 - bottom) * Unit, (right - left) * Unit, (bottom - top) * Unit};
    }

    // Around a point, or from it to the right.
    void Words(float x, float y, std::string_view text, TextStyle style, bool centred = true) {
        // Text is placed by its baseline. With an ascent of 30 and a descent of 10 the baseline
        // goes 10 below the point, which centres the line on it.
        const float width = centred ? TextWidth(text, style) : 0;
        painter.Text(At(x, y) - Vector2{width / 2, (TextAscent(style) - TextDescent(style)) / 2}, text,
                     style);
    }

    // The face starts 7 units higher than the dark box behind it, so a dark lip shows below.
    void Button(const Rect& place, Color color, float corner = 20) {
        const Color dark = Lerp(color, Color::Hex(0x060A14), 0.55f);
        painter.Box(place, {.top = dark, .bottom = dark, .corner = corner, .shadow = 0.4f});
        const Color white = Color::Hex(0xFFFFFF);
        painter.Box({place.x, place.y + 7, place.width, place.height - 7},
                    {.top = Lerp(color, white, 0.16f),
                     .bottom = Lerp(color, Color::Hex(0x000000), 0.07f),
                     .corner = corner,
                     .line = Lerp(color, white, 0.32f).WithAlpha(0.85f),
                     .lineWidth = 1.6f});
    }

    void Bar(const Rect& place, float amount, Color color) {
        painter.Box(place, {.top = Color::Hex(0x0A0F1B),
                            .bottom = Color::Hex(0x0A0F1B),
                            .corner = 20,
                            .line = Color::Hex(0x33436A),
                            .lineWidth = 1.6f});
        Fill(place, amount, color);
    }

    // Leaves a margin of 2 units on each side. The amount is not limited here, so callers keep it
    // between 0 and 1. Called alone, it lays a second colour over a bar.
    void Fill(const Rect& place, float amount, Color color) {
        const float width = (place.width - 4) * amount;
        painter.Box({place.x + 2, place.y + 2, width, place.height - 4},
                    {.top = Lerp(color, Color::Hex(0xFFFFFF), 0.25f),
                     .bottom = Lerp(color, Color::Hex(0), 0.08f),
                     .corner = 20});
    }

    // Sprites are kept by their words for the whole process and shared by all sheets. If none
    // could be made, nothing is painted and the next call tries again.
    void Tile(const Rect& place, const std::string& words) {
        static std::map<std::string, std::unique_ptr<Sprite>> tiles;
        std::unique_ptr<Sprite>& tile = tiles[words];
        if (!tile) tile = MakeSprite(words, words);
        if (tile) painter.Picture(place, *tile);
    }

    void Counter(float left, float right, std::string_view icon, Color color, std::string_view text) {
        painter.Box(Area(left, 21, right, 64), CounterBox);
        painter.Icon(At(left + 25, 42.5f), icon, 40, color);
        Words(left + 46, 42.5f, text, Caption, false);
    }

    // Only a reference, so the painter must outlive the sheet.
    Painter& painter;
};

}  // namespace testcard
