#include "engine/drawing/Look.h"

#include "engine/drawing/Palette.h"

namespace engine::Look {

namespace {

constexpr Color White{1, 1, 1, 1};
constexpr Color Black{0, 0, 0, 1};
constexpr Color NoLine{0, 0, 0, 0};
constexpr Color River = Color::Hex(0x2A8496);
constexpr Color Cloth = Color::Hex(0xB23E3C);
constexpr Color Timber = Color::Hex(0x8A5634);
// No lighter than this, or red and blue letters are lost on it.
constexpr Color Planks = Color::Hex(0x56372A);
constexpr Color Brass = Color::Hex(0xC8923E);
constexpr Color Groove = Color::Hex(0x1C1219);
constexpr float PenWidth = 4;
constexpr float ButtonDepth = 8;
constexpr float ButtonCorner = 24;
constexpr float AsRoundAsPossible = 200;

Color Lighter(Color color, float share) { return Lerp(color, Palette::Sunlight, share).WithAlpha(color.a); }
Color Darker(Color color, float share) { return Lerp(color, Palette::Pen, share).WithAlpha(color.a); }

BoxLook Flat(const BoxStyle& box) { return {box, {}, 0}; }

// Within the line that the figures have, too.
BoxLook Penned(const BoxStyle& face, float shadow = 0) {
    return {{face.top.WithAlpha(0), face.top.WithAlpha(0), face.corner + PenWidth, Palette::Pen, PenWidth,
             shadow},
            face};
}

BoxLook Raised(Color color, float corner) {
    const BoxStyle box{Darker(color, 0.45f), Darker(color, 0.5f), corner, Palette::Pen, PenWidth, 0.45f};
    const BoxStyle face{Lighter(color, 0.14f), Darker(color, 0.06f), corner - PenWidth, Lighter(color, 0.35f),
                        2};
    return {box, face, ButtonDepth};
}

// A darker place that something lies in: light falls on its lower end.
BoxLook Sunken(float strength, float corner) {
    return Flat(
        {Groove.WithAlpha(strength), Groove.WithAlpha(strength - 0.15f), corner, Timber.WithAlpha(0.65f), 3});
}

TextStyle Lettering(float size, float outline) {
    return {.face = Face::Black, .size = size, .color = Palette::Text, .outline = outline};
}

}  // namespace

BoxLook Background() {
    return Flat({Color::Hex(0x33222E), Color::Hex(0x160F18), 0, NoLine, 0, 0, Color::Hex(0xFFA850, 0.17f)});
}
BoxLook Card() { return Flat({Planks, Color::Hex(0x432A27), 18, Palette::Pen, PenWidth, 0.5f}); }
BoxLook InsetCard() { return Sunken(0.55f, 14); }
BoxLook List() { return Sunken(0.6f, 14); }
BoxLook DarkList() { return Sunken(0.92f, 14); }
BoxLook Input() { return Penned({Groove, Color::Hex(0x2A1C24), 14, Brass, 3}); }

BoxLook Bubble(bool own) {
    const Color color = own ? Color::Hex(0x1C5060) : Planks;
    return Flat({color, Darker(color, 0.2f), 22, Palette::Pen, 3});
}

BoxLook Button(Color color) { return Raised(Darker(color, 0.16f), ButtonCorner); }
BoxLook Button() { return Raised(River, ButtonCorner); }
BoxLook Primary() { return Raised(Color::Hex(0xFBBA2E), ButtonCorner); }

BoxLook Tab(bool current) {
    if (current) return Penned({Lighter(Cloth, 0.08f), Darker(Cloth, 0.3f), 14, Palette::Gold, 4}, 0.45f);
    return Penned({Planks, Color::Hex(0x3E2726), 14, Timber, 3}, 0.3f);
}

BoxLook Close() {
    return Penned({Color::Hex(0xE0594C), Darker(Cloth, 0.15f), AsRoundAsPossible, Palette::Gold, 5}, 0.5f);
}

BoxLook Round() { return Raised(River, AsRoundAsPossible); }

BoxLook Counter() {
    return Penned(
        {Groove.WithAlpha(0.92f), Color::Hex(0x38252A, 0.92f), AsRoundAsPossible, Darker(Brass, 0.2f), 3});
}

BoxLook Badge(Color color) {
    return Flat({Lighter(color, 0.15f), Darker(color, 0.12f), AsRoundAsPossible, Palette::Pen, 3, 0.3f});
}
BoxLook Badge() { return Badge(Color::Hex(0xF0483C)); }

BoxLook Pill() { return Flat({Groove.WithAlpha(0.85f), Groove.WithAlpha(0.85f), 12, NoLine, 0, 0}); }
BoxLook Bar() { return Flat({Black.WithAlpha(0.85f), Groove, AsRoundAsPossible, Timber, 2, 0}); }

BoxLook Fill() { return Flat({White, Color::Hex(0xB4B4B4), AsRoundAsPossible, NoLine, 0, 0}); }

BoxLook Cell() { return Flat({Color::Hex(0x241820), Color::Hex(0x4A3030), 18, Timber, 3, 0}); }

BoxLook Frame(Color color) { return Flat({color.WithAlpha(0), color.WithAlpha(0), 18, color, 5, 0}); }

BoxLook Dim() { return Flat({Color::Hex(0x120A16, 0.66f), Color::Hex(0x120A16, 0.78f)}); }
BoxLook Dark() { return Flat({Color::Hex(0x160E16, 0.62f), Color::Hex(0x160E16, 0.7f), 18}); }
BoxLook Lit() {
    return Flat({Palette::Gold.WithAlpha(0.22f), Palette::Gold.WithAlpha(0.06f), 18, Palette::Gold, 4, 0});
}

TextStyle Title() { return Lettering(52, 3.5f); }
TextStyle Big() { return Lettering(44, 3); }
TextStyle Head() { return Lettering(38, 3); }
TextStyle Text() { return {Face::Bold, 34, Palette::Text, false}; }
TextStyle Small() { return {Face::Bold, 28, Palette::Text, false}; }
TextStyle Paragraph() { return {Face::Regular, 34, Palette::Text, false}; }
TextStyle Caption() { return Lettering(36, 3); }
TextStyle PrimaryCaption() { return {Face::Black, 36, Palette::OnGold, false}; }

}  // namespace engine::Look
