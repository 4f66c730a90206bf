#include "engine/widgets/ValueLines.h"

#include "engine/widgets/Image.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float RowHeight = 56;
constexpr float Gap = 6;
constexpr float EmptyLine = 18;
constexpr float Side = 20;

}  // namespace

BoxLook ValueRowLook() {
    constexpr Color Light = Color::Hex(0xE8A870);
    return {.box = {Light.WithAlpha(0.13f), Light.WithAlpha(0.07f), 10}};
}

float ValueLines::Row::Height() const { return name.empty() ? EmptyLine : RowHeight + Gap; }

const std::vector<ValueLines::Row>& ValueLines::Rows() const {
    if (mRead == Text()) return mRows;
    mRead = Text();
    mRows.clear();
    const MarkedText marked = ReadMarkup(mRead);
    Color color = GetColor();
    auto change = marked.changes.begin();
    const auto pieces = [&](size_t at, size_t end) {
        std::vector<Piece> made;
        while (at < end) {
            for (; change != marked.changes.end() && change->at <= at; ++change) {
                color = change->own ? change->color : GetColor();
            }
            const size_t next = change == marked.changes.end() ? end : std::min(change->at, end);
            made.push_back({marked.text.substr(at, next - at), color});
            at = next;
        }
        return made;
    };
    for (size_t begin = 0; begin < marked.text.size();) {
        const size_t end = std::min(marked.text.find('\n', begin), marked.text.size());
        const size_t colon = std::min(marked.text.find(':', begin), end);
        mRows.push_back({pieces(begin, colon), pieces(colon + 1, end)});
        begin = end + 1;
    }
    return mRows;
}

float ValueLines::HeightAt(float) const {
    float height = 0;
    for (const Row& row : Rows()) height += row.Height();
    return std::max(height - Gap, 0.0f);
}

void ValueLines::Paint(Painter& painter, const Rect& place) {
    const auto write = [&](const std::vector<Piece>& pieces, TextStyle style, Vector2 at) {
        for (const Piece& piece : pieces) {
            style.color = piece.color;
            painter.Text(at, piece.text, style);
            at.x += TextWidth(piece.text, style);
        }
    };
    float top = place.Top();
    for (const Row& row : Rows()) {
        const Rect strip{place.x, top - RowHeight, place.width, RowHeight};
        top -= row.Height();
        if (row.name.empty()) continue;
        const float baseline = strip.Center().y - (TextAscent(Style()) - TextDescent(Style())) / 2;
        float left = strip.Right() - Side;
        for (const Piece& piece : row.value) left -= TextWidth(piece.text, Look::Head());
        PaintBox(painter, strip, ValueRowLook());
        write(row.name, Style(), {strip.x + Side, baseline});
        write(row.value, Look::Head(), {left, baseline});
    }
}

}  // namespace engine
