/*
 * Paints small scenes into bitmaps and checks them by single pixels, by measured text and by
 * memory in use. PaintPicture hands a painter to a callback and returns the finished bitmap, which
 * PixelAt reads by canvas place. The canvas is 1152 units high with y going up, while bitmap rows
 * go down. Some tests cast the painter to ScreenPainter to set its patience, or to call End and
 * then Begin, which puts several frames into one picture and shows what is kept from one to the
 * next.
 */
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/LineImage.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Picture.h"
#include "engine/drawing/ScreenPainter.h"
#include "engine/drawing/Sprite.h"

#include <malloc.h>

#include <atomic>

namespace engine {

namespace {

constexpr Color Red{1, 0, 0, 1};
constexpr Color Blue{0, 0, 1, 1};

BoxStyle Flat(Color color) { return {.top = color, .bottom = color}; }

// At half the canvas' size, so one pixel is two units.
Bitmap Painted(const std::function<void(Painter&)>& paint) { return PaintPicture(1024, 576, paint); }

// By a place on the canvas.
unsigned PixelAt(const Bitmap& picture, float x, float y) {
    // Rows count from the top and y from the bottom, so y = 1 is row 575 of 576 and y = 1151 is
    // row 0. The mask drops alpha and leaves red, green and blue.
    return picture.Row(picture.height - 1 - static_cast<int>(y / 2))[static_cast<int>(x / 2)] & 0xFFFFFF;
}

TEST(Painter, PutsColoursWhereTheyBelong) {
    struct Case {
        const char* what;
        std::function<void(Painter&)> paint;
        Vector2 place;
        unsigned color;
    };
    const Rect all{0, 0, 2048, 1152};
    // A rectangle is x, y, width and height, so this one reaches from 100 to 500 across and from
    // 100 to 300 upwards.
    const Rect left{100, 100, 400, 200};
    const auto square = [](float) {
        Bitmap bitmap(1000, 1000);
        // The bitmap's origin lies in its middle, so a stamp covers the place it is put at.
        bitmap.left = bitmap.top = 500;
        std::ranges::fill(bitmap.pixels, 0xFFFF0000);
        return bitmap;
    };
    const Case cases[] = {
        {"nothing", [](Painter&) {}, {5, 5}, 0x000000},
        {"lower left corner",
         [&](Painter& p) {
             p.Box({0, 0, 2, 2}, Flat(Red));
         },
         {1, 1},
         0xFF0000},
        {"upper right corner",
         [&](Painter& p) {
             p.Box({2046, 1150, 2, 2}, Flat(Red));
         },
         {2047, 1151},
         0xFF0000},
        {"gradient, top",
         [&](Painter& p) { p.Box(all, {.top = Red, .bottom = Blue}); },
         {900, 1151},
         0xFF0000},
        {"gradient, bottom",
         [&](Painter& p) { p.Box(all, {.top = Red, .bottom = Blue}); },
         {900, 1},
         0x0000FF},
        {"cut corner",
         [&](Painter& p) { p.Box(left, {.top = Red, .bottom = Red, .corner = 40}); },
         {103, 103},
         0},
        {"line",
         [&](Painter& p) { p.Box(left, {.top = Red, .bottom = Red, .line = Blue, .lineWidth = 4}); },
         {101, 200},
         0x0000FF},
        {"within a line",
         [&](Painter& p) { p.Box(left, {.top = Red, .bottom = Red, .line = Blue, .lineWidth = 4}); },
         {107, 200},
         0xFF0000},
        {"outside of a clip",
         [&](Painter& p) {
             p.PushClip(left);
             // Clips narrow each other: 100 to 500 and 300 to 1300 leave 300 to 500. The place at
             // x = 200 lies in the first clip alone and stays black.
             p.PushClip({300, 0, 1000, 1000});
             p.Box(all, Flat(Red));
             p.PopClip();
             p.PopClip();
         },
         {200, 200},
         0},
        {"within two clips",
         [&](Painter& p) {
             p.PushClip(left);
             p.PushClip({300, 0, 1000, 1000});
             p.Box(all, Flat(Red));
             p.PopClip();
             p.PopClip();
         },
         {400, 200},
         0xFF0000},
        {"clips that share nothing",
         [&](Painter& p) {
             p.PushClip(left);
             // The tested place lies in the inner clip but not in the outer one. An empty overlap
             // must let nothing through, rather than fall back to one of the two.
             p.PushClip({700, 700, 50, 50});
             p.Box(all, Flat(Red));
             p.PopClip();
             p.PopClip();
         },
         {720, 720},
         0},
        {"half as strong",
         [&](Painter& p) {
             p.PushOpacity(0.5f);
             p.Box(all, Flat(Red));
             p.PopOpacity();
         },
         {500, 500},
         0x800000},
        {"half as strong, and nothing shows through it",
         [&](Painter& p) {
             p.PushOpacity(0.5f);
             p.Box(all, Flat(Red));
             // What lies between PushOpacity and PopOpacity fades as one picture. Blue hides red
             // first and is then halved to 0x000080; fading each box alone would leave 0x400080.
             p.Box(all, Flat(Blue));
             p.PopOpacity();
         },
         {500, 500},
         0x000080},
        {"half as strong, with a part that is half clear itself",
         [&](Painter& p) {
             p.PushOpacity(0.5f);
             p.Box(all, Flat(Red));
             p.PushOpacity(0.5f);
             // The inner group is blue at the tested place. Half of it over the outer red gives
             // 0x800080, and the outer half over black makes that 0x400040.
             p.Box(all, Flat(Red));
             p.Box(left, Flat(Blue));
             p.PopOpacity();
             p.PopOpacity();
         },
         {300, 200},
         0x400040},
        {"turned: it stands where it lay",
         [&](Painter& p) {
             p.PushTurn({300, 300}, 90, {1, 1});
             // A quarter turn about (300, 300) takes (450, 300), which is in the lying box, to the
             // tested place (300, 450).
             p.Box({300, 290, 200, 20}, Flat(Red));
             p.PopTurn();
         },
         {300, 450},
         0xFF0000},
        {"turned, and most of it outside",
         [&](Painter& p) {
             p.PushTurn({300, 300}, 90, {1, 1});
             // The turn takes (x, y) to (600 - y, x). The top edge at y = 450 so becomes the left
             // edge at x = 150, and the red end of the gradient has to show there although the box
             // runs far past the screen.
             p.Box({-1700, 150, 4000, 300}, {.top = Red, .bottom = Blue});
             p.PopTurn();
         },
         {151, 1149},
         0xFF0000},
        // Far beside it, places in it are beyond any int.
        {"squeezed to a fiftieth, and turned",
         [&](Painter& p) {
             p.PushTurn({1000, 500}, 45, {0.02f, 1});
             p.Stamp({1000, 500}, 1, "square", square);
             p.PopTurn();
         },
         {1000, 500},
         0xFF0000},
        {"squeezed to nothing",
         [&](Painter& p) {
             p.PushTurn({1000, 500}, 45, {0.0002f, 1});
             p.Stamp({1000, 500}, 1, "square", square);
             p.PopTurn();
         },
         {1000, 500},
         0},
        {"stretched",
         [&](Painter& p) {
             p.PushTurn({300, 300}, 0, {3, 1});
             // Measured from x = 300, the width of 100 becomes 300, so the box ends at 600 and
             // covers the place at 580.
             p.Box({300, 290, 100, 20}, Flat(Red));
             p.PopTurn();
         },
         {580, 300},
         0xFF0000},
        {"grey",
         [&](Painter& p) {
             p.PushGrading(Grading::Gray());
             // Pure green turns into grey by its share in brightness, 0.587 of 255, which is 150
             // or 0x96 in each channel.
             p.Box(all, Flat({0, 1, 0, 1}));
             p.PopGrading();
         },
         {500, 500},
         0x969696},
        {"half grey",
         [&](Painter& p) {
             p.Box(all, Flat({0, 1, 0, 1}));
             p.PushGrading(Grading::Gray());
             p.PushOpacity(0.5f);
             // Grey 150 at half strength over full green gives 75 in red and blue and about 202 in
             // green, hence 0x4BCA4B.
             p.Box(all, Flat({0, 1, 0, 1}));
             p.PopOpacity();
             p.PopGrading();
         },
         {500, 500},
         0x4BCA4B},
        {"trembling: it has gone a little to the side",
         [&](Painter& p) {
             p.Box({600, 0, 500, 1000}, Flat(Red));
             // The box begins at x = 600, so the place at 585 is red only if the trembling has
             // moved the picture by 15 units or more there.
             p.Tremble({400, 400, 400, 200}, 40, 0.25f);
         },
         {585, 500},
         0xFF0000},
        {"trembling in something half as strong",
         [&](Painter& p) {
             p.Box(all, Flat(Blue));
             p.PushOpacity(0.5f);
             p.Box({600, 0, 500, 1000}, Flat(Red));
             // The trembling must move the picture within the group. The moved red is then halved
             // over the blue that was painted before the group.
             p.Tremble({400, 400, 400, 200}, 40, 0.25f);
             p.PopOpacity();
         },
         {585, 500},
         0x800080},
        {"far larger than the screen",
         [](Painter& p) {
             // The edges lie a million units away, so they must be cut to the screen before they
             // are used as pixel positions.
             p.Box({-1e6f, -1e6f, 2e6f, 2e6f}, Flat(Red));
         },
         {500, 500},
         0xFF0000},
        {"in a shape", [&](Painter& p) { p.Shape(EllipseIn(left), Red, Red); }, {300, 200}, 0xFF0000},
        {"beside a shape", [&](Painter& p) { p.Shape(EllipseIn(left), Red, Red); }, {110, 110}, 0},
    };
    for (const Case& test : cases) {
        const unsigned color = PixelAt(Painted(test.paint), test.place.x, test.place.y);
        // A gradient and a half may be rounded either way.
        for (const int part : {0, 8, 16}) {
            EXPECT_NEAR(color >> part & 255, test.color >> part & 255, 1) << test.what << ", bit " << part;
        }
    }
}

TEST(Painter, ShowsMoreInOtherProportions) {
    const auto paint = [](Painter& painter) { painter.Box({2400, 0, 10, 1152}, Flat(Red)); };
    const Bitmap wide = PaintPicture(1280, 576, paint);  // 2560 units
    // The height stays 1152 units, so a wider picture shows more at the side. The box from 2400 to
    // 2410 covers columns 1200 to 1204, beyond the 1024 of the usual picture.
    EXPECT_EQ(wide.Row(0)[1202] & 0xFFFFFF, 0xFF0000u);
}

TEST(Painter, MeasuresTextAsItIsDrawn) {
    const TextStyle style{.face = Face::Bold, .size = 100};
    for (const char* text :
         {"Healing draught", "AVATAR", "1,284,500", "Đường đến Hồ Gươm", "恭喜! Well done"}) {
        const LineImage line = DrawLine(text, style.face, style.size);
        // A drawn line ends at whole pixels and a measured one need not, so a few units of
        // difference are allowed.
        EXPECT_NEAR(TextWidth(text, style), static_cast<float>(line.width + line.left), 6) << text;
    }
    // Kerning draws A and V together, so the pair is narrower than its letters measured one by
    // one.
    EXPECT_LT(TextWidth("AV", style), TextWidth("A", style) + TextWidth("V", style));
    TextStyle spaced = style;
    spaced.size = 50;
    spaced.spacing = 10;
    // Half the size gives half the width. Four letters have three gaps of 10 between them, and
    // none is added after the last.
    EXPECT_NEAR(TextWidth("Gold", spaced), TextWidth("Gold", style) / 2 + 30, 0.01f);
    EXPECT_EQ(TextWidth("", spaced), 0);
}

TEST(Painter, StretchesImagesWhenTimeIsShort) {
    // A frame without patience draws the icon in a second size from the first.
    const auto square = [](float size) {
        return PaintPicture(1024, 576, [size](Painter& painter) {
            static_cast<ScreenPainter&>(painter).SetPatience(0);
            // The first round puts the icon at its plain size into the painter's store, which
            // gives the second something to stretch.
            for (const float scale : {1.0f, size}) {
                painter.PushTurn({500, 500}, 0, {scale, scale});
                painter.Icon({500, 500}, "checkbox-blank", 100, Red);
                painter.PopTurn();
            }
        });
    };
    EXPECT_EQ(PixelAt(square(1), 550, 500), 0u);
    // At 1.6 times the size, x = 550 shows what lies at 500 + 50 / 1.6, about 531, in the plain
    // icon. That is inside its square, while 550 itself is in its margin.
    EXPECT_EQ(PixelAt(square(1.6f), 550, 500), 0xFF0000u);
}

TEST(Painter, VeilsAllAroundALightAtOnce) {
    Bitmap plain(4, 4);
    std::ranges::fill(plain.pixels, 0xFFFF0000);
    const std::unique_ptr<Sprite> shade = DecodeSprite("shade", EncodePng(plain));
    const Bitmap picture = PaintPicture(1024, 576, [&](Painter& painter) {
        // Without patience a picture may still be missing or coarse, but a veil has to cover its
        // whole place in the very first frame.
        static_cast<ScreenPainter&>(painter).SetPatience(0);
        for (const Rect& place :
             {Rect{0, 800, 2048, 352}, {0, 0, 2048, 600}, {0, 600, 900, 200}, {1200, 600, 848, 200}})
            painter.Picture(place, *shade);
    });
    // The places are close to the outer and inner corners of the four rectangles, where a
    // stretched picture of 4 by 4 pixels would fade or leave gaps first.
    for (const Vector2 place : {Vector2{5, 1147}, {2043, 5}, {5, 605}, {895, 795}, {1205, 605}, {2043, 795}})
        EXPECT_EQ(PixelAt(picture, place.x, place.y), 0xFF0000u) << place.x << ", " << place.y;
    // The rectangles leave a hole from 900 to 1200 across and from 600 to 800 upwards.
    EXPECT_EQ(PixelAt(picture, 1000, 700), 0u);
}

size_t BytesInUse() {
    const struct mallinfo2 heap = mallinfo2();
    // glibc counts large blocks that it maps on their own in hblkhd and not in uordblks. Bitmaps
    // can be of that size, so both are needed.
    return heap.uordblks + heap.hblkhd;
}

TEST(Painter, KeepsLittleOfWhatTurns) {
    const std::unique_ptr<Sprite> wheel = MakeSprite("wheel", "round @shield");
    PaintPicture(1024, 576, [&](Painter& painter) {
        const size_t before = BytesInUse();
        for (float degrees = 0; degrees < 60; ++degrees) {
            // Every frame has another angle, so an image turned for one frame is of no use to the
            // next.
            painter.PushTurn({1024, 576}, degrees, {1, 1});
            painter.Picture({424, -24, 1200, 1200}, *wheel);
            painter.PopTurn();
            static_cast<ScreenPainter&>(painter).End();
            static_cast<ScreenPainter&>(painter).Begin();
        }
        // The wheel takes 600 by 600 pixels of 4 bytes, about 1.4 MB. Keeping one for each of the
        // 60 angles would need about 86 MB, twice the limit.
        EXPECT_LT(BytesInUse() - before, 40u << 20);
    });
}

// Hot air trembles in what fades, and the next screen is already before it.
TEST(Painter, KeepsNothingOfWhatFadesBehindAPicture) {
    Bitmap plain(4, 4);
    std::ranges::fill(plain.pixels, 0xFFFF0000);
    const std::unique_ptr<Sprite> cover = DecodeSprite("cover", EncodePng(plain));
    PaintPicture(1024, 576, [&](Painter& painter) {
        const auto paint = [&] {
            painter.PushOpacity(0.5f);
            painter.Tremble({400, 400, 400, 200}, 40, 0.25f);
            painter.PopOpacity();
            painter.Picture({0, 0, 2048, 1152}, *cover);
            static_cast<ScreenPainter&>(painter).End();
            static_cast<ScreenPainter&>(painter).Begin();
        };
        // The first frame fills what the painter rightly keeps, such as the cover, so that only
        // growth after it is measured.
        paint();
        const size_t before = BytesInUse();
        for (int frame = 0; frame < 10; ++frame) paint();
        // One layer of the screen's size takes 1024 * 576 * 4 bytes, about 2.4 MB, so even a
        // single one left behind would show.
        EXPECT_LT(BytesInUse(), before + 100'000);
    });
}

// A picture that other threads draw, and count.
class Balloon : public Sprite {
public:
    Balloon() : Sprite("balloon") {}

    Vector2 Size() const override { return {100, 100}; }
    Bitmap Draw(int width, int height) const override {
        Bitmap picture(width, height);
        std::ranges::fill(picture.pixels, 0xFFFF0000);
        return picture;
    }
    std::function<Bitmap()> DrawAside(int width, int height) const override {
        // The function runs later and perhaps on another thread. It holds a pointer to this
        // sprite, which therefore has to outlive it. Only drawing by this way is counted; a direct
        // Draw is not.
        return [=, this] {
            ++timesDrawn;
            return Draw(width, height);
        };
    }

    // Atomic because other threads raise it, and mutable because DrawAside is const.
    mutable std::atomic<int> timesDrawn = 0;
};

TEST(Painter, StretchesALargePictureWhileItGrows) {
    const Balloon balloon, face;
    const Bitmap picture = PaintPicture(1024, 576, [&](Painter& painter) {
        auto& screen = static_cast<ScreenPainter&>(painter);
        painter.Picture({100, 100, 100, 100}, balloon);
        painter.Picture({1200, 100, 100, 100}, face);
        screen.SetPatience(1);
        for (float size = 100; size <= 1000; size += 50) {
            // Each size gets a frame of its own, as in an animation: 19 frames from 100 to 1000
            // units.
            screen.End();
            screen.Begin();
            painter.Picture({100, 100, size, size / 2}, balloon);
            painter.Picture({1200, 100, size / 2, size / 2 - 2}, face);
        }
    });
    // While the size changes with every frame, a fresh drawing would be outdated on arrival, so
    // the painter has to stretch the one it has.
    EXPECT_EQ(balloon.timesDrawn, 0);
    // The last balloon is 1000 by 500 units from (100, 100). It ends at y = 600, between this
    // place and the next.
    EXPECT_EQ(PixelAt(picture, 1090, 590), 0xFF0000u);
    EXPECT_EQ(PixelAt(picture, 1090, 610), 0u);
    EXPECT_EQ(PixelAt(picture, 1300, 101), 0xFF0000u);
    EXPECT_EQ(PixelAt(picture, 1300, 99), 0u) << "no row of pixels sticks out below its frame";
}

int Ink(const LineImage& line, int fromRow, int toRow) {
    int ink = 0;
    for (int y = std::max(0, fromRow); y < std::min(line.height, toRow); ++y) {
        // A pixel counts as ink when it is more than half covered.
        for (int x = 0; x < line.width; ++x) ink += line.cover[static_cast<size_t>(y) * line.width + x] > 127;
    }
    return ink;
}

TEST(Painter, BorrowsTheCharactersThatItsFaceLacks) {
    // Two characters without a letter look the same: an empty frame.
    const LineImage rain = DrawLine("雨", Face::Bold, 60);
    const LineImage small = DrawLine("小", Face::Bold, 60);
    EXPECT_NEAR(TextWidth("雨", {.size = 60}), 60, 8);
    // 雨 has far more strokes than 小. If both came out as the same empty frame, their ink would be
    // equal and this would fail.
    EXPECT_GT(Ink(rain, 0, rain.height), Ink(small, 0, small.height) * 3 / 2);
    // Accents that reach above the font are there, and do not move the baseline.
    const LineImage accents = DrawLine("Ế", Face::Bold, 60);
    const LineImage plain = DrawLine("E", Face::Bold, 60);
    const int capital = 44;
    // The rows above the height of a capital hold nothing but the accents.
    EXPECT_GT(Ink(accents, 0, accents.baseline - capital), 50);
    // From 22 rows above the baseline downwards both letters are the same E, so equal ink shows
    // that the accents neither moved nor cut it.
    EXPECT_EQ(Ink(accents, accents.baseline - capital / 2, accents.height),
              Ink(plain, plain.baseline - capital / 2, plain.height));
}

TEST(Painter, KnowsItsIcons) {
    EXPECT_TRUE(HasIcon("shield"));
    EXPECT_FALSE(HasIcon("no-such-icon"));
    EXPECT_FALSE(HasIcon(""));
    const Bitmap picture = Painted([](Painter& painter) {
        painter.Icon({500, 500}, "checkbox-blank", 100, Red);
    });
    EXPECT_EQ(PixelAt(picture, 500, 500), 0xFF0000u);
    EXPECT_EQ(PixelAt(picture, 470, 530), 0xFF0000u);
    // The icon's square of 100 units begins at x = 450, so nothing may be painted at 440.
    EXPECT_EQ(PixelAt(picture, 440, 500), 0u);
}

}  // namespace

}  // namespace engine
