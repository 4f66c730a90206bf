/*
 * Paints a still picture of a battle from fixed numbers and texts; no game state is read.
 * Positions are pixels of a 1280 by 720 picture, which Sheet turns into the painter's units.
 * Nothing is sorted by depth, so the order of the calls decides what covers what: sky, hills,
 * ground and trees first, then the figures, the numbers over them, and last the hero cards and
 * controls. PaintBattlefield stops before the cards, and PaintBattle adds them.
 */
#include "app/BattleCard.h"

#include "app/Sheet.h"

namespace testcard {

namespace {

// The outline starts and ends on the line y = 250, where the ground begins. The tops must run from
// left to right and start at x = 0 and end at x = 1280, or the sides of the shape slant into the
// picture.
void PaintHills(Sheet& sheet, std::initializer_list<Vector2> tops, Color top, Color bottom) {
    std::vector<Vector2> outline{Sheet::At(0, 250)};
    for (const Vector2 point : tops) outline.push_back(Sheet::At(point.x, point.y));
    outline.push_back(Sheet::At(1280, 250));
    sheet.painter.Shape(outline, top, bottom);
}

// The foot is the y at which the trunk meets the ground. Heights are subtracted from it because y
// grows downwards here.
void PaintTree(Sheet& sheet, float x, float foot, float size) {
    const Color leaves = Color::Hex(0x2B4A3B);
    const Color shade = Color::Hex(0x284538);
    // Offsets and radius scale with the tree. At x 118, foot 261 and size 0.74, round(-10, 34, 16)
    // has its centre at about (110.6, 235.8) and a radius of 11.84.
    const auto round = [&](float dx, float up, float radius) {
        const float r = radius * size;
        sheet.painter.Shape(EllipseIn(Sheet::Area(x + dx * size - r, foot - up * size - r, x + dx * size + r,
                                                  foot - up * size + r)),
                            leaves, leaves);
    };
    // The trunk comes first, so that the crown covers its upper end.
    sheet.painter.Box(Sheet::Area(x - 4 * size, foot - 28 * size, x + 4 * size, foot),
                      {.top = shade, .bottom = shade});
    round(-10, 34, 16);
    round(-6, 51, 16);
    round(9, 40, 21);
}

void PaintField(Sheet& sheet) {
    sheet.painter.Box(Sheet::Area(0, 0, 1280, 250),
                      {.top = Color::Hex(0x1A2845), .bottom = Color::Hex(0x71909F)});
    // The far range has the higher tops, 105 to 193. The nearer one, with tops from 172 to 218, is
    // painted after it and hides its lower part.
    PaintHills(
        sheet,
        {{0, 176}, {163, 119}, {325, 193}, {520, 105}, {712, 186}, {898, 117}, {1081, 187}, {1280, 125}},
        Color::Hex(0x466080), Color::Hex(0x4D6A80));
    PaintHills(sheet, {{0, 212}, {206, 172}, {437, 218}, {675, 178}, {937, 218}, {1156, 175}, {1280, 206}},
               Color::Hex(0x334D5E), Color::Hex(0x3D5A60));
    sheet.painter.Box(Sheet::Area(0, 250, 1280, 720),
                      {.top = Color::Hex(0x5A7A5C), .bottom = Color::Hex(0x22372D)});
    // Each ellipse has an alpha of only 0.1. They share a centre, so the light adds up where they
    // overlap and is strongest in the middle. The widest reaches from y 266.6 to 569.4 and so
    // stays on the ground.
    const Color light = Color::Hex(0xE6C48C, 0.1f);
    for (const float reach : {631.0f, 531.0f, 412.0f}) {
        const float high = reach * 0.24f;
        sheet.painter.Shape(EllipseIn(Sheet::Area(640 - reach, 418 - high, 640 + reach, 418 + high)), light,
                            light);
    }
    // Only the first entry has to name std::tuple, as the type of the list is deduced from it.
    // Trees with a lower foot are larger, which makes them look nearer.
    for (const auto& [x, foot, size] : {std::tuple{43.0f, 278.0f, 1.0f},
                                        {118.0f, 261.0f, 0.74f},
                                        {387.0f, 256.0f, 0.56f},
                                        {831.0f, 257.0f, 0.56f},
                                        {1131.0f, 260.0f, 0.7f},
                                        {1206.0f, 278.0f, 1.0f}}) {
        PaintTree(sheet, x, foot, size);
    }
}

// The point is the centre of the token and the size is its side, both in picture pixels. Health is
// a share from 0 to 1.
struct Figure {
    const char* name;
    const char* icon;
    float x, y;
    float size;
    bool ours;
    float health;
    bool chosen = false;
};

// All measures follow from the size, so a figure can be resized by one number. With size 90 at y
// 469 the token spans 424 to 514, and the health bar above it about 397.7 to 411.2.
void PaintFigure(Sheet& sheet, const Figure& figure) {
    const float half = figure.size / 2;
    const float x = figure.x;
    const float y = figure.y;
    const Color shadow = Color::Hex(0x10180F, 0.5f);
    sheet.painter.Shape(
        EllipseIn(Sheet::Area(x - half * 1.3f, y + half * 0.82f, x + half * 1.3f, y + half * 1.32f)), shadow,
        shadow);
    BoxStyle token{.top = Color::Hex(0x6898D8),
                   .bottom = Color::Hex(0x2C5590),
                   .corner = figure.size * 0.42f,
                   .line = Color::Hex(0xA7C2E8),
                   .lineWidth = figure.size * 0.065f,
                   .shadow = 0.35f};
    // The style starts as one of ours; an enemy changes the colours only and keeps the shape.
    if (!figure.ours) {
        token.top = Color::Hex(0xD0716C);
        token.bottom = Color::Hex(0x7B3030);
        token.line = Color::Hex(0xE3ACA9);
    }
    // The fill has an alpha of 0, so only the golden line shows, 6 pixels outside the token. It is
    // painted before the token, which covers whatever overlaps.
    if (figure.chosen) {
        BoxStyle ring{.top = Color::Hex(0xFFD768, 0),
                      .bottom = Color::Hex(0xFFD768, 0),
                      .corner = figure.size * 0.5f,
                      .line = Color::Hex(0xF7CE5E),
                      .lineWidth = 7};
        sheet.painter.Box(Sheet::Area(x - half - 6, y - half - 6, x + half + 6, y + half + 6), ring);
    }
    sheet.painter.Box(Sheet::Area(x - half, y - half, x + half, y + half), token);
    // Icon takes its size in painter units, unlike the places that go through At and Area, hence
    // the factor Unit: size 90 gives about 96.5. Icon sizes written as plain numbers elsewhere are
    // painter units already.
    sheet.painter.Icon(Sheet::At(x, y), figure.icon, figure.size * Sheet::Unit * 0.67f, Color::Hex(0xFFF8E8),
                       true);
    const float barHeight = figure.size * 0.15f;
    const float barTop = y - half - barHeight * 1.95f;
    const Rect bar = Sheet::Area(x - half, barTop, x + half, barTop + barHeight);
    sheet.painter.Box(bar, {.top = Color::Hex(0x0A0F1B), .bottom = Color::Hex(0x0A0F1B), .corner = 20});
    sheet.Fill(bar, figure.health, figure.ours ? Palette::Green : Palette::Red);
    TextStyle name = Caption;
    name.size = figure.size * 0.34f;
    sheet.Words(x, y + half + figure.size * 0.19f, figure.name, name);
}

void PaintNumber(Sheet& sheet, float x, float y, const char* text, float size, Color color) {
    sheet.Words(x, y, text, {.face = Face::Black, .size = size, .color = color, .shadow = true});
}

// Everything hangs from the left edge x and the fixed top. A card is 112 wide, so cards placed 127
// or 128 apart leave a gap of 15 or 16.
void PaintHero(Sheet& sheet, float x, const char* tile, const char* element, const char* frame, int stars,
               float health, float anger) {
    const float y = 564;
    // The frame goes over the portrait's edges and the element over the corner of both, so these
    // three must keep their order.
    sheet.Tile(Sheet::Area(x + 2, y + 2, x + 110, y + 110), tile);
    sheet.Tile(Sheet::Area(x, y, x + 112, y + 112), frame);
    sheet.Tile(Sheet::Area(x + 3, y + 3, x + 31, y + 31), element);
    for (int i = 0; i < stars; ++i) {
        // Centres the row of stars under the middle of the card, 17.3 apart. Four stars at x = 456
        // stand at 486.05, 503.35, 520.65 and 537.95; with an odd number the middle one stands
        // exactly on x + 56.
        const float at = x + 56 + (static_cast<float>(i) - static_cast<float>(stars - 1) / 2) * 17.3f;
        sheet.painter.Icon(Sheet::At(at, y + 102), "star", 26, Palette::Gold, true);
    }
    // Red is laid down first and reaches 0.08 further than the green that covers it, so a strip of
    // red shows behind the health: 0.82 leaves red up to 0.90. The limit of 1 keeps the red inside
    // the bar when health is 0.98.
    sheet.Bar(Sheet::Area(x, y + 115, x + 112, y + 128), std::min(1.0f, health + 0.08f), Palette::Red);
    sheet.Fill(Sheet::Area(x, y + 115, x + 112, y + 128), health, Palette::Green);
    sheet.Bar(Sheet::Area(x, y + 131, x + 112, y + 141), anger, Palette::Gold);
}

void PaintControls(Sheet& sheet) {
    sheet.Counter(25, 138, "coin", Palette::Gold, "1,240");
    sheet.Counter(154, 234, "gift", Palette::Orange, "3");
    sheet.Counter(529, 642, "timer-sand", Palette::Text, "01:24");
    sheet.Counter(658, 751, "flag", Palette::Red, "3/3");
    const Color blue = Color::Hex(0x3A69AB);
    TextStyle caption = Caption;
    caption.size = 36;
    sheet.Button(Sheet::Area(995, 12, 1120, 72), blue);
    sheet.painter.Icon(Sheet::At(1029, 40), "play-circle", 46, Palette::Text);
    sheet.Words(1050, 40, "Auto", caption, false);
    sheet.Button(Sheet::Area(1127, 12, 1188, 72), blue);
    sheet.Words(1157, 41, "X2", Caption);
    sheet.Button(Sheet::Area(1195, 12, 1255, 72), blue);
    sheet.painter.Icon(Sheet::At(1225, 40), "pause", 56, Palette::Text);

    // The frame is one pixel larger on each side and is painted second, so it covers the
    // portrait's edge.
    sheet.Tile(Sheet::Area(381, 88, 441, 149), "portrait @emoticon-devil #A8443F");
    sheet.Tile(Sheet::Area(380, 87, 442, 150), "frame #E8564F");
    sheet.Tile(Sheet::Area(381, 88, 398, 105), "round @fire #C4553F");
    sheet.Bar(Sheet::Area(451, 109, 899, 129), 0.635f, Palette::Red);

    sheet.painter.Icon(Sheet::At(40, 664), "flag", 40, Palette::Text, true);
    sheet.Words(62, 664, "7", Caption, false);
    sheet.Bar(Sheet::Area(26, 687, 175, 701), 0.62f, Palette::Blue);
}

}  // namespace

// The figures are listed row by row from the back to the front, because later ones cover earlier
// ones. The numbers come after all figures and stand above their targets: 925, 285 belongs to the
// figure at 925, 403.
void PaintBattlefield(Sheet& sheet) {
    PaintField(sheet);
    constexpr Figure figures[] = {{"Sela", "crosshairs-gps", 187.5f, 339, 73, true, 0.3f},
                                  {"Aldric", "shield", 493.5f, 339, 73, true, 0.82f},
                                  {"Imp", "emoticon-devil", 675, 336, 73, false, 0.4f},
                                  {"Mirebug", "bug", 1112.5f, 362, 76, false, 1},
                                  {"Ysra", "fire", 350, 406, 83, true, 0.88f, true},
                                  {"Gorrak", "emoticon-devil", 925, 403, 126, false, 0.63f},
                                  {"Mira", "auto-fix", 193.5f, 469, 90, true, 0.96f},
                                  {"Torin", "gavel", 518.5f, 469, 90, true, 0.55f},
                                  {"Bonehand", "bone", 759.5f, 469, 90, false, 0.75f}};
    for (const Figure& figure : figures) PaintFigure(sheet, figure);
    PaintNumber(sheet, 187, 261, "+412", 46, Color::Hex(0x8BE8A4));
    PaintNumber(sheet, 925, 285, "1,860", 66, Color::Hex(0xFFD05A));
    PaintNumber(sheet, 759, 379, "348", 46, Color::Hex(0xFFD05A));
}

// Health and anger are written out here and not taken from the table of figures, so a change to
// one has to be made in the other by hand.
void PaintBattle(Sheet& sheet) {
    PaintBattlefield(sheet);
    PaintHero(sheet, 329, "portrait @shield #4474B8", "round @flash #C8922E", "frame #F2A93B", 5, 0.82f,
              0.7f);
    PaintHero(sheet, 456, "portrait @gavel #A8673F", "round @fire #C4553F", "frame #4C8FE0", 4, 0.55f, 0.35f);
    PaintHero(sheet, 584, "portrait @fire #B8503A", "round @fire #C4553F", "frame #F2A93B", 6, 0.95f, 1);
    PaintHero(sheet, 711, "portrait @auto-fix #B0639A", "round @water #3C7AC4", "frame #A46BEA", 5, 0.98f,
              0.55f);
    PaintHero(sheet, 839, "portrait @crosshairs-gps #3C8C74", "round @leaf #459A55", "frame #A46BEA", 4, 0.3f,
              0.8f);
    PaintControls(sheet);
}

}  // namespace testcard
