#include "engine/drawing/Look.h"

#include "engine/drawing/Palette.h"

#include <algorithm>

namespace engine::Look {

namespace {

constexpr Color White{1, 1, 1, 1};
constexpr Color Black{0, 0, 0, 1};
constexpr Color NoLine{0, 0, 0, 0};
constexpr Color ButtonBlue = Color::Hex(0x3A69AB);
constexpr Color Line = Color::Hex(0x4A5F87);
constexpr Color Groove = Color::Hex(0x0D1424);
constexpr float ButtonDepth = 7;
constexpr float AsRoundAsPossible = 200;

Color Lighter(Color color, float share) { return Lerp(color, White, share).WithAlpha(color.a); }
Color Darker(Color color, float share) { return Lerp(color, Black, share).WithAlpha(color.a); }

BoxLook Flat(const BoxStyle& box) { return {box, {}, 0}; }

BoxLook Raised(Color color, float corner) {
    const BoxStyle box{Darker(color, 0.45f), Darker(color, 0.5f), corner, NoLine, 0, 0.5f};
    const BoxStyle face{Lighter(color, 0.16f), color, corner, Lighter(color, 0.3f), 2, 0};
    return {box, face, ButtonDepth};
}

// A darker place that something lies in.
BoxLook Sunken(float strength, float corner) {
    return Flat({Groove.WithAlpha(strength), Groove.WithAlpha(std::min(strength + 0.2f, 0.95f)), corner,
                 Line.WithAlpha(0.6f), 2, 0});
}

BoxLook BoardWithCorner(float corner) {
    return Flat({Color::Hex(0x2E3D5E), Color::Hex(0x202B43), corner, Line, 3, 0.5f});
}

}  // namespace

BoxLook Background() {
    return Flat({Color::Hex(0x22304A), Color::Hex(0x0E131F), 0, NoLine, 0, 0, Color::Hex(0x6E9BE0, 0.17f)});
}
BoxLook Card() { return BoardWithCorner(28); }
BoxLook TightCard() { return BoardWithCorner(22); }
BoxLook InsetCard() {
    return Flat({Color::Hex(0x182138), Color::Hex(0x141C30), 22, Line.WithAlpha(0.5f), 2, 0});
}
BoxLook List() { return Sunken(0.5f, 22); }
BoxLook Input() { return Flat({Groove, Groove, 18, Line, 3, 0}); }

BoxLook Bubble(bool own) {
    if (own) return Flat({Color::Hex(0x3561A5), Color::Hex(0x2D5490), 22, NoLine, 0, 0});
    return Flat({Color::Hex(0x33415C), Color::Hex(0x2C3850), 22, NoLine, 0, 0});
}

BoxLook Button(Color color) { return Raised(color, 20); }
BoxLook Button() { return Button(ButtonBlue); }
BoxLook Primary() { return Button(Palette::Gold); }

BoxLook Tab(bool current) {
    if (!current) return Flat({Color::Hex(0x26334E), Color::Hex(0x202A42), 18, Line.WithAlpha(0.7f), 2, 0});
    BoxLook look = Raised(Color::Hex(0x3F71B8), 18);
    look.face.line = Palette::Gold;
    look.face.lineWidth = 4;
    return look;
}

BoxLook Close() {
    return Flat(
        {Color::Hex(0xD8685F), Color::Hex(0xA93F38), AsRoundAsPossible, Color::Hex(0xE9958E), 2, 0.5f});
}

BoxLook Round() { return Raised(ButtonBlue, AsRoundAsPossible); }

BoxLook Counter() { return Sunken(0.7f, AsRoundAsPossible); }

BoxLook Badge(Color color) {
    return Flat(
        {Lighter(color, 0.08f), Darker(color, 0.15f), AsRoundAsPossible, Lighter(color, 0.6f), 2, 0.4f});
}
BoxLook Badge() { return Badge(Palette::Red); }

BoxLook Pill() { return Flat({Groove.WithAlpha(0.85f), Groove.WithAlpha(0.85f), 12, NoLine, 0, 0}); }
BoxLook Bar() { return Flat({Groove, Groove, AsRoundAsPossible, Black.WithAlpha(0.6f), 2, 0}); }

BoxLook Fill() { return Flat({White, Color::Hex(0xC8C8C8), AsRoundAsPossible, NoLine, 0, 0}); }

BoxLook Cell() { return Flat({Color::Hex(0x1A233B), Color::Hex(0x141C30), 18, Line.WithAlpha(0.7f), 2, 0}); }

BoxLook Frame(Color color) { return Flat({color.WithAlpha(0), color.WithAlpha(0), 18, color, 5, 0}); }

Color Rarity(int rarity) {
    constexpr Color Colors[] = {Color::Hex(0x66748F), Color::Hex(0x4FAE6C), Color::Hex(0x4C8FE0),
                                Color::Hex(0xA46BEA), Color::Hex(0xF2A93B), Color::Hex(0xE8564F)};
    return Colors[std::clamp(rarity, 1, 6) - 1];
}

BoxLook Dim() { return Flat({Color::Hex(0x060911, 0.72f), Color::Hex(0x060911, 0.8f)}); }
BoxLook Dark() { return Flat({Color::Hex(0x0A0F1C, 0.62f), Color::Hex(0x0A0F1C, 0.7f), 18}); }
BoxLook Lit() { return Flat({White.WithAlpha(0.16f), White.WithAlpha(0.06f), 18, Palette::Gold, 4, 0}); }

TextStyle Title() { return {Face::Black, 52, Palette::Text, true}; }
TextStyle Big() { return {Face::Black, 44, Palette::Text, true}; }
TextStyle Head() { return {Face::Black, 38, Palette::Text, true}; }
TextStyle Text() { return {Face::Bold, 34, Palette::Text, false}; }
TextStyle Small() { return {Face::Bold, 28, Palette::Text, false}; }
TextStyle Paragraph() { return {Face::Regular, 34, Palette::Text, false}; }
TextStyle Caption() { return {Face::Bold, 36, Palette::Text, true}; }
TextStyle PrimaryCaption() { return {Face::Black, 36, Palette::OnGold, false}; }

}  // namespace engine::Look
