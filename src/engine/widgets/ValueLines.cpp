#include "engine/widgets/ValueLines.h"

#include "engine/widgets/Image.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float RowHeight = 56;
constexpr float Gap = 6;
constexpr float EmptyLine = 18;
constexpr float Side = 20;

// A line of the text, with its name before the colon.
struct Row {
    size_t begin, colon, end;

    bool IsGap() const { return begin == colon; }
    float Height() const { return IsGap() ? EmptyLine : RowHeight + Gap; }
};

std::vector<Row> RowsOf(std::string_view text) {
    std::vector<Row> rows;
    for (size_t begin = 0; begin < text.size(); begin = rows.back().end + 1) {
        const size_t end = std::min(text.find('\n', begin), text.size());
        rows.push_back({begin, std::min(text.find(':', begin), end), end});
    }
    return rows;
}

}  // namespace

BoxLook ValueRowLook() {
    constexpr Color Light = Color::Hex(0xE8A870);
    return {.box = {Light.WithAlpha(0.13f), Light.WithAlpha(0.07f), 10}};
}

float ValueLines::HeightAt(float) const {
    float height = 0;
    for (const Row& row : RowsOf(Letters())) height += row.Height();
    return std::max(height - Gap, 0.0f);
}

void ValueLines::Paint(Painter& painter, const Rect& place) {
    const std::string_view letters = Letters();
    TextStyle valueStyle = Look::Head();
    valueStyle.color = GetColor();
    float top = place.Top();
    for (const Row& row : RowsOf(letters)) {
        const Rect strip{place.x, top - RowHeight, place.width, RowHeight};
        top -= row.Height();
        if (row.IsGap()) continue;
        const float baseline = strip.Center().y - (TextAscent(Style()) - TextDescent(Style())) / 2;
        const size_t value = std::min(row.colon + 1, row.end);
        const float left =
            strip.Right() - Side - TextWidth(letters.substr(value, row.end - value), valueStyle);
        PaintBox(painter, strip, ValueRowLook());
        PaintLetters(painter, row.begin, row.colon, {strip.x + Side, baseline}, Style());
        PaintLetters(painter, value, row.end, {left, baseline}, valueStyle);
    }
}

}  // namespace engine
