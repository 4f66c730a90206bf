/*
 * Measures a text with colour markup, breaks it into lines and paints them. Measure reads the
 * markup and finds the natural width once; LinesAt breaks again only when another width is asked
 * for, and sizes and painting both go through it. These results are caches that const methods
 * fill, so whatever changes the text or the letters' shape has to clear mMeasured and, where
 * needed, ask for a new layout.
 */
#include "engine/widgets/Label.h"

#include "engine/Enum.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Look.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Palette.h"
#include "engine/drawing/Shade.h"
#include "engine/scene/ComponentClass.h"

#include <algorithm>
#include <limits>

namespace engine {

BOOST_DESCRIBE_ENUM(Align, Left, Middle, Right)

namespace {

// As a width it means no breaking for want of room, and it also marks such lines in mLinesWidth.
constexpr float Endless = std::numeric_limits<float>::max();

float LineHeight(const TextStyle& style) { return TextAscent(style) + TextDescent(style); }

}  // namespace

// A spare of 40 gives 0, 20 or 40. It is negative when a line is wider than its place: -20 in the
// middle gives -10, so both ends stick out equally.
float RoomLeftOf(Align align, float spare) {
    switch (align) {
        case Align::Left: return 0;
        case Align::Middle: return spare / 2;
        case Align::Right: break;
    }
    return spare;
}

Label::Label() : mStyle(Look::Text()) { hitTest = false; }

void Label::SetText(std::string text) {
    if (text == mText) return;
    // -1 means there is nothing to compare with: the old text was not measured, or it wraps and
    // its height may change.
    const float before = mMeasured && !mWraps ? mWantedWidth : -1;
    const size_t lines = mLines.size();
    mText = std::move(text);
    // Has to precede the comparison, which would otherwise get the old text's width.
    mMeasured = false;
    // A clock that runs needs no new place each second.
    if (before < 0 || WantedWidth() != before || LinesAt(Endless).size() != lines) Relayout();
}

void Label::SetStyle(const TextStyle& style) {
    mStyle = style;
    mMeasured = false;
    Relayout();
}

void Label::SetFont(const Font* font) {
    TextStyle style = font ? font->style : Look::Text();
    style.size = mStyle.size;
    style.color = mStyle.color;
    SetStyle(style);
}

void Label::SetSize(float size) {
    TextStyle style = mStyle;
    style.size = size;
    SetStyle(style);
}

void Label::SetWraps(bool wraps) {
    mWraps = wraps;
    // No width equals -1, so LinesAt breaks anew. The markup and the natural width do not depend
    // on wrapping and stay.
    mLinesWidth = -1;
    Relayout();
}

void Label::Measure() const {
    if (std::exchange(mMeasured, true)) return;
    mMarked = ReadMarkup(mText);
    mLines = BreakLines(mMarked.text, mStyle, Endless);
    mLinesWidth = Endless;
    mWantedWidth = 0;
    for (const TextLine& line : mLines) mWantedWidth = std::max(mWantedWidth, line.width);
}

const std::vector<TextLine>& Label::LinesAt(float width) const {
    Measure();
    // All widths with enough room share one result: for a text 180 wide, 200 and 300 break nothing
    // anew, but 120 does. The returned lines are overwritten by the next call that breaks.
    if (!mWraps || width >= mWantedWidth) width = Endless;
    if (width != mLinesWidth) {
        mLines = BreakLines(mMarked.text, mStyle, width);
        mLinesWidth = width;
    }
    return mLines;
}

float Label::WantedWidth() const {
    Measure();
    return mWantedWidth;
}

// An empty text still has one line, so its height is not 0.
float Label::HeightAt(float width) const {
    return static_cast<float>(LinesAt(width).size()) * LineHeight(mStyle);
}

const std::string& Label::Letters() const {
    Measure();
    return mMarked.text;
}

void Label::PaintLetters(Painter& painter, size_t begin, size_t end, Vector2 place, const TextStyle& usual,
                         Color tint) const {
    TextStyle style = usual;
    style.color = Palette::Readable(usual.color) * tint;
    auto change = mMarked.changes.begin();
    while (begin < end) {
        // Catches up with all changes up to `begin`, the last one winning, so a line that starts
        // inside a tag gets its colour. What remains lies behind `begin`, so each piece has at
        // least a byte.
        for (; change != mMarked.changes.end() && change->at <= begin; ++change) {
            // Opacities multiply: half of a half-clear label is 0.25.
            const Color marked = change->color.WithAlpha(change->color.a * usual.color.a);
            style.color = Palette::Readable(change->own ? marked : usual.color) * tint;
        }
        const size_t next = change == mMarked.changes.end() ? end : std::min(change->at, end);
        const std::string_view piece = std::string_view(mMarked.text).substr(begin, next - begin);
        painter.Text(place, piece, style);
        if (next < end) place.x += TextWidth(piece, style);
        begin = next;
    }
}

void Label::Paint(Painter& painter, const Rect& place) {
    if (mText.empty()) return;
    const Shade shade(painter, material.Get());
    const std::vector<TextLine>& lines = LinesAt(place.width);
    const float height = LineHeight(mStyle);
    // The first baseline, with y growing upwards: centre 100, two lines of 30 and ascent 22 give
    // 108, then 78 for the second.
    float baseline = place.Center().y + height * static_cast<float>(lines.size()) / 2 - TextAscent(mStyle);
    for (const TextLine& line : lines) {
        const float left = place.x + RoomLeftOf(mAlign, place.width - line.width);
        PaintLetters(painter, line.begin, line.end, {left, baseline}, mStyle, shade.tint);
        if (strike) {
            // Reaches 4 beyond both ends and starts 0.22 of the size above the baseline, 11 for
            // size 50.
            const Rect through{left - 4, baseline + mStyle.size * 0.22f, line.width + 8, 4};
            painter.Box(through, {Palette::Red, Palette::Red, 2});
        }
        baseline -= height;
    }
}

void Label::Describe(ClassTable<Label>& table) {
    table.Field("Text", &Label::mText)
        .Field("Align", &Label::mAlign)
        .Field("Strike", &Label::strike)
        .Field("Wraps", &Label::mWraps)
        .Field("HitTest", &Label::hitTest)
        .Field("Material", &Label::material);
}

}  // namespace engine
