/*
 * Collects shapes as SVG text, which SDL_image then turns into a bitmap. AddShapes sends each
 * shape one of three ways: a named drawing comes back into AddShapes with its own inking and
 * placement, a scatter adds such a drawing many times, and a plain shape becomes an Outline and
 * its paths. What is added later lies over what came before. Text, gradient count and extent grow
 * together over several calls of Add, and Draw only reads them.
 */
#include "engine/art/Sheet.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/art/ArtBook.h"
#include "engine/art/Dice.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Palette.h"

#include <SDL_image.h>
#include <fmt/format.h>

namespace engine {

namespace {

constexpr Color Shade = Color::Hex(0x4A2050);
constexpr float RimWidth = 2.6f;
constexpr float GoldenAngle = 137.5f;
constexpr int DeepestDrawing = 12;

// Outlines grow more slowly than what they surround.
float PenWidth(float scale) { return 2.45f * std::pow(scale, 0.75f); }

std::string Hex(Color color) {
    const auto byte = [](float part) { return Round(std::clamp(part, 0.0f, 1.0f) * 255); };
    return fmt::format("#{:02x}{:02x}{:02x}", byte(color.r), byte(color.g), byte(color.b));
}

std::string Stop(float offset, Color color) {
    return fmt::format("<stop offset='{}' stop-color='{}' stop-opacity='{}'/>", offset, Hex(color), color.a);
}

// Keeps the alpha of the first colour, so that light, shade and wash don't make a half clear ink
// denser.
Color Mixed(Color color, Color other, float share) { return Lerp(color, other, share).WithAlpha(color.a); }

Color Washed(std::string_view ink, const Inking& inking) {
    const Color color = ReadInk(ink, inking);
    // Also true of `K+` or `K/.5`. The wash leaves out the outline because Inking::Haze has
    // already faded its ink.
    return ink.starts_with('K') ? color : Mixed(color, inking.wash, inking.wash.a);
}

Placement Laid(const Placement& outer, Vector2 at, float scale, const Inking& inking) {
    // A flip is a negative width, which mirrors around `at`.
    return outer.Inner(at, inking.degrees, {inking.flipped ? -scale : scale, scale * inking.squash});
}

}  // namespace

void Sheet::Add(std::string_view shapes, const Inking& inking, Vector2 at, float scale) {
    try {
        // An error on the way leaves the depth raised, so each call starts again at 0. Shapes that
        // went in before the error stay.
        mDepth = 0;
        AddShapes(shapes, inking, Laid({}, at, scale, inking));
    } catch (const ParseError& error) {
        LogError(Format("The drawing '{0}': {1}", shapes, error.text));
    }
}

void Sheet::AddShapes(std::string_view shapes, const Inking& inking, const Placement& placement) {
    for (const std::string_view shape : Split(shapes, ';')) {
        const std::vector<std::string_view> words = ArtBook::Words(shape);
        if (words.empty()) continue;
        const std::string_view first = words.front();
        const Words rest = Words(words).subspan(1);
        switch (first.front()) {
            case '@': AddDrawing(first.substr(1), rest, inking, placement); break;
            case '*': AddScattered(first.substr(1), rest, inking, placement); break;
            default: AddShape(first, Outline(rest, placement), inking, placement.Scale());
        }
    }
}

// "@tree 40 -10 .8 flip A#3F9450": all but the name may be left out.
void Sheet::AddDrawing(std::string_view name, Words words, const Inking& outer, const Placement& placement) {
    // Twelve drawings may lie within each other; the thirteenth throws. Without this, a drawing
    // that names itself would never end.
    if (++mDepth > DeepestDrawing) throw ParseError{Format("'{0}' contains itself", name)};
    Inking inking = outer;
    // Colours, variant, wash and rim pass on to the inner drawing. How the outer one lies is
    // already in the placement and would otherwise count twice.
    inking.degrees = 0;
    inking.squash = 1;
    inking.flipped = false;
    std::array<float, 3> numbers{0, 0, 1};
    size_t count = 0;
    for (const std::string_view word : words) {
        // Inking words may stand anywhere between the numbers; what Take doesn't know has to be a
        // number. They count in order as x, y and size.
        if (inking.Take(word)) continue;
        if (count == numbers.size()) throw ParseError{Format("'{0}' is a word too many", word)};
        numbers[count++] = ArtBook::Number(word);
    }
    const std::string_view shapes =
        ArtBook::Entry(ArtBook::Section::Drawings, Replace(name, "*", inking.variant));
    AddShapes(shapes, inking, Laid(placement, {numbers[0], numbers[1]}, numbers[2], inking));
    --mDepth;
}

// "*tree 12 x y rx ry .8": so many within an ellipse, evenly like the seeds of a sunflower, the far ones
// first.
void Sheet::AddScattered(std::string_view name, Words words, const Inking& inking,
                         const Placement& placement) {
    constexpr size_t NumberCount = 6;
    if (words.size() < NumberCount) throw ParseError{Format("too few numbers to scatter '{0}'", name)};
    const auto number = [&](size_t index) { return ArtBook::Number(words[index]); };
    const float count = number(0), usualSize = number(5);
    const Vector2 center{number(1), number(2)}, radii{number(3), number(4)};
    // The middle is the one from before placing, so the pattern stays the same when the whole
    // drawing is moved or scaled.
    Dice dice(Round(center.x), Round(center.y));
    std::vector<Vector2> places;
    // Area grows with the square of the radius, so the root spreads the seeds evenly. Starting at
    // a half keeps them off the middle and the edge: a count of 4 gives radii of 0.35, 0.61, 0.79
    // and 0.94.
    for (float seed = 0.5f; seed < count; ++seed) {
        const Vector2 unit = Turned({std::sqrt(seed / count), 0}, seed * GoldenAngle + dice.Between(0, 24));
        places.push_back(center + Vector2{unit.x * radii.x, unit.y * radii.y});
    }
    std::ranges::stable_sort(places, {}, &Vector2::y);
    for (const Vector2 place : places) {
        // Rolled after sorting, so the order of the places decides which one gets which size.
        const float size = usualSize * dice.Between(0.82f, 1.18f);
        AddDrawing(name, words.subspan(NumberCount), inking, placement.Inner(place, 0, {size, size}));
    }
}

void Sheet::AddShape(std::string_view ink, const Outline& outline, const Inking& inking, float scale) {
    // Behind the ink stands its manner: nothing for a lit and outlined shape, `!` for one flat
    // colour, `~` for a glow, `>B` for a run down to a second ink, `=3` for a line and `==3` for a
    // line with an outline.
    const size_t end = std::min(ink.find_first_of("!~>="), ink.size());
    const Color color = Washed(ink.substr(0, end), inking);
    const std::string_view manner = ink.substr(end);
    const bool isRope = manner.starts_with("==");
    const float width = manner.starts_with('=') ? ArtBook::Number(manner.substr(isRope ? 2 : 1)) * scale : 0;
    const Color pen = inking.Ink('K').WithAlpha(color.a);
    // A rope's pen lies beneath it and shows on both sides: `==4` at scale 1 has 4 + 2 × 2.45 =
    // 8.9.
    const float penned = isRope ? width + 2 * PenWidth(scale) : PenWidth(scale);

    if (inking.rim.a > 0) {
        // Only what has a pen gets a rim. A plain shape at scale 1 has a stroke of 2.45 + 5.2 =
        // 7.65.
        if (manner.empty() || isRope) AddPath(outline, "none", inking.rim, penned + 2 * RimWidth * scale);
    } else if (manner.empty()) {
        const auto lit = {Mixed(color, Palette::Sunlight, 0.2f), color, Mixed(color, Shade, 0.22f)};
        AddPath(outline, AddGradient(outline.Bounds(), lit), pen, penned);
    } else if (manner == "~") {
        AddPath(outline, AddGlow(outline.Oval(), color), pen, 0);
    } else if (manner.starts_with('=')) {
        if (isRope) AddPath(outline, "none", pen, penned);
        AddPath(outline, "none", color, width);
    } else {
        // `!` runs from the colour to the same colour, which makes it flat.
        const Color lower = manner == "!" ? color : Washed(manner.substr(1), inking);
        AddPath(outline, AddGradient(outline.Bounds(), {color, lower}), pen, 0);
    }
}

std::string Sheet::AddGlow(const Placement& oval, Color color) {
    const auto faint = [&](float share) { return color.WithAlpha(color.a * share); };
    // The gradient is that of a unit circle, and the oval's matrix takes it to the shape, turn and
    // squash included. It ends fully clear at the edge.
    mSvg += fmt::format(
        "<radialGradient id='g{}' gradientUnits='userSpaceOnUse' cx='0' cy='0' r='1' "
        "gradientTransform='matrix({} {} {} {} {} {})'>{}{}{}</radialGradient>",
        ++mGradients, oval.across.x, oval.across.y, oval.down.x, oval.down.y, oval.origin.x, oval.origin.y,
        Stop(0, faint(0.85f)), Stop(0.5f, faint(0.33f)), Stop(1, faint(0)));
    return fmt::format("url(#g{})", mGradients);
}

void Sheet::AddPath(const Outline& outline, std::string_view fill, Color line, float lineWidth) {
    mSvg += fmt::format("<path d='{}' fill='{}'", outline.Path(), fill);
    if (lineWidth > 0) {
        mSvg +=
            fmt::format(" stroke='{}' stroke-opacity='{}' stroke-width='{}'", Hex(line), line.a, lineWidth);
    }
    mSvg += "/>";
    // A stroke lies half on each side of its path.
    Cover(outline.Bounds(), lineWidth / 2);
}

std::string Sheet::AddGradient(const Rect& place, std::initializer_list<Color> colors) {
    // The places are those of the finished sheet, so light comes from above however the shape is
    // turned. A height of at least 1 keeps the two ends apart for a level line.
    mSvg +=
        fmt::format("<linearGradient id='g{}' gradientUnits='userSpaceOnUse' x1='0' x2='0' y1='{}' y2='{}'>",
                    ++mGradients, place.y, place.y + std::max(place.height, 1.0f));
    float passed = 0;
    // Three colours stand at 0, 0.5 and 1. There must be two or more, since the divisor is one
    // less than their count.
    for (const Color color : colors) mSvg += Stop(passed++ / static_cast<float>(colors.size() - 1), color);
    mSvg += "</linearGradient>";
    return fmt::format("url(#g{})", mGradients);
}

void Sheet::Cover(const Rect& place, float margin) {
    mExtent.Add({place.x - margin, place.y - margin});
    mExtent.Add({place.x + place.width + margin, place.y + place.height + margin});
}

// Without shapes the extent still has its huge starting values, which make no box.
Rect Sheet::Bounds() const { return mSvg.empty() ? Rect() : mExtent.Box(); }

Bitmap Sheet::Draw() const {
    if (mSvg.empty()) return {};
    // A clear pixel all around keeps the edges smooth when it is turned.
    const int left = Ceil(-mExtent.least.x) + 1, top = Ceil(-mExtent.least.y) + 1;
    // From -10.2 to 20.5 across, left is 12 and the width 12 + 21 + 1 = 34.
    Bitmap bitmap = Draw(left + Ceil(mExtent.most.x) + 1, top + Ceil(mExtent.most.y) + 1,
                         {static_cast<float>(left), static_cast<float>(top)});
    bitmap.left = left;
    bitmap.top = top;
    return bitmap;
}

Bitmap Sheet::Draw(int width, int height) const { return Draw(width, height, {}); }

Bitmap Sheet::Draw(int width, int height, Vector2 origin) const {
    const std::string file = fmt::format(
        "<svg width='{}' height='{}'>"
        "<g transform='translate({} {})' stroke-linejoin='round' stroke-linecap='round'>{}</g></svg>",
        width, height, origin.x, origin.y, mSvg);
    // The stream reads the string's own memory, so `file` has to live until it is closed. Loading
    // doesn't close it.
    SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    Bitmap bitmap = TakeSurface(IMG_LoadSVG_RW(stream));
    SDL_RWclose(stream);
    // When loading fails there is still a bitmap of the wished size.
    return bitmap.pixels.empty() ? Bitmap(width, height) : bitmap;
}

}  // namespace engine
