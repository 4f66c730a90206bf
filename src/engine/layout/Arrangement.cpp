/*
 * Measures how the content of one container would lie: how wide it wants to be, how high it gets
 * at a width, and whether it fits a room. The constructor sorts the items into strips above and
 * below, columns at the left and right, and the rest between them. SidesAt gives the side columns
 * their widths first, and the rest is then arranged in the room they leave. Widths come before
 * heights throughout, since a height depends on its width. The items are kept as pointers and must
 * outlive this.
 */
#include "engine/layout/Arrangement.h"

#include "engine/Numbers.h"

#include <numeric>

namespace engine {

namespace {

constexpr float Endless = 1e9f;
// The bars at the upper and lower end of a screen's overlay.
constexpr float LeastBarHeight = 96;

// What can be narrower than it would like.
bool GivesWay(const LayoutItem& item) {
    return item.words.width == 0 && RowOf(item.words.kind).Is(KindRow::GivesWay);
}

// A column gives these its full width.
bool FillsColumn(const LayoutItem& item) {
    return (RowOf(item.words.kind).Is(KindRow::Stretches) && item.words.width == 0) || item.GrowsWide();
}

// The least width at which a text needs no more lines than at `width`: its lines are then about equally long.
float LeastWidthAsHigh(LayoutItem& item, float width) {
    // Halves the range from width / 2 to width. `high` keeps the height throughout, so that is
    // what is returned, and a text never gets less than half of its width. This relies on a text
    // getting no higher as it gets wider.
    const float height = item.HeightsAt(width).wanted;
    float low = width / 2, high = width;
    while (high - low > 4) {
        const float middle = (low + high) / 2;
        (item.HeightsAt(middle).wanted > height ? low : high) = middle;
    }
    return high;
}

float Gaps(size_t count, float gap) { return count > 1 ? static_cast<float>(count - 1) * gap : 0; }

// Shares `room` among those in `flexible` as equally as their wishes allow: nobody gets less than he wants,
// or when there is too little, nobody more.
void ShareEqually(std::vector<float>& widths, std::vector<size_t> flexible, float room) {
    float wanted = 0;
    for (const size_t i : flexible) wanted += widths[i];
    const bool tooLittle = wanted > room;
    // Each round settles those whom an equal share would not suit and divides what they leave
    // among the others. Wishes of 50, 100 and 200 in a room of 240 have a share of 80: 50 is
    // settled, and the other two get 95 each. In a room of 450 the share is 150: 200 is settled,
    // and the other two get 125 each.
    while (!flexible.empty()) {
        const float share = std::max(room / static_cast<float>(flexible.size()), 0.0f);
        const auto content = std::partition(flexible.begin(), flexible.end(), [&](size_t i) {
            return tooLittle ? widths[i] > share : widths[i] <= share;
        });
        if (content == flexible.end()) {
            for (const size_t i : flexible) widths[i] = share;
            return;
        }
        for (auto one = content; one != flexible.end(); ++one) room -= widths[*one];
        flexible.erase(content, flexible.end());
    }
}

}  // namespace

Arrangement::Arrangement(const LayoutItem& container, const LayoutItem* shown)
    : mContainer(container), mShown(shown), mGap(container.measures.gap) {
    for (LayoutItem* item : container.content) {
        if (item->TakesRoom(item == shown)) Sort(*item);
    }
}

void Arrangement::Sort(LayoutItem& item) {
    // Top goes before bottom and left before right when an item names both. Left or right without
    // top or bottom means a column beside the rest.
    const uint16_t edges = item.Edges();
    const bool left = edges & Words::Left, right = edges & Words::Right;
    if (edges & (Words::Top | Words::Bottom)) {
        Strip& strip = edges & Words::Top ? mTop : mBottom;
        (left ? strip.left : right ? strip.right : strip.middle).push_back(&item);
    } else {
        (left ? mLeft : right ? mRight : mRest).push_back(&item);
    }
}

Flow Arrangement::FlowNow() const {
    if (IsWidget(mContainer.words.kind)) return Flow::Row;
    if (mContainer.words.kind == Kind::Bubble && mContainer.words.flow == Flow::Lines) return Flow::Column;
    return mContainer.words.flow;
}

float Arrangement::Line::Width(float gap) const {
    return std::accumulate(widths.begin(), widths.end(), 0.0f) + Gaps(widths.size(), gap);
}

std::vector<float> Arrangement::WidthsOf(const Items& items, float width, bool full) const {
    std::vector<float> widths;
    std::vector<size_t> grow, giveWay;
    float fixed = Gaps(items.size(), mGap);
    for (size_t i = 0; i < items.size(); ++i) {
        widths.push_back(items[i]->WantedWidth());
        const bool grows = items[i]->GrowsWide() || (full && FillsColumn(*items[i]));
        if (grows) grow.push_back(i);
        // What grows can also shrink when the line is too full.
        if (grows || GivesWay(*items[i])) giveWay.push_back(i);
        fixed += widths.back();
    }
    float flexible = 0;
    const std::vector<size_t>& change = fixed > width ? giveWay : grow;
    for (const size_t i : change) flexible += widths[i];
    // The room is what the gaps and the unchanged items leave. At a width of 300 and a gap of 10,
    // wishes of 100 and 250, of which the second gives way, leave it 300 - 360 + 250 = 190. When
    // nothing can change, the line stays too wide, which Fits finds out.
    if (!change.empty()) ShareEqually(widths, change, width - fixed + flexible);
    return widths;
}

Arrangement::Line Arrangement::LineOf(Items items, float width) const {
    Line line{.items = std::move(items)};
    line.widths = WidthsOf(line.items, width, FlowNow() == Flow::Column);
    for (size_t i = 0; i < line.items.size(); ++i) {
        const bool breaks =
            line.items[i]->words.kind == Kind::Para && line.widths[i] < line.items[i]->WantedWidth();
        if (breaks) line.widths[i] = LeastWidthAsHigh(*line.items[i], line.widths[i]);
        const LayoutItem::Heights heights = line.items[i]->HeightsAt(line.widths[i]);
        line.wanted = std::max(line.wanted, heights.wanted);
        line.least = std::max(line.least, heights.least);
        line.grows |= line.items[i]->GrowsHigh();
    }
    return line;
}

// As few lines as possible, and these equally long.
std::vector<Arrangement::Items> Arrangement::BreakLines(const Items& items, float width) const {
    // An item wider than the limit gets a line to itself. `used` begins at minus one gap, because
    // no gap stands before the first item.
    const auto broken = [&](float limit) {
        std::vector<Items> lines;
        float used = 0;
        for (LayoutItem* item : items) {
            const float wanted = item->WantedWidth();
            if (lines.empty() || used + mGap + wanted > limit) {
                lines.emplace_back();
                used = -mGap;
            }
            lines.back().push_back(item);
            used += mGap + wanted;
        }
        return lines;
    };
    std::vector<Items> best = broken(width);
    float low = 0, high = width;
    // Seeks the smallest limit that needs no further line. Four items of 100 with gaps of 10 first
    // break into 3 and 1 at a width of 330; a limit of 210 already gives 2 and 2.
    while (best.size() > 1 && high - low > 1) {
        const float limit = (low + high) / 2;
        std::vector<Items> tried = broken(limit);
        (tried.size() > best.size() ? low : high) = limit;
        if (tried.size() == best.size()) best = std::move(tried);
    }
    return best;
}

std::vector<Arrangement::Line> Arrangement::LinesAt(float width) const {
    std::vector<Line> lines;
    const Flow flow = FlowNow();
    if (flow == Flow::Row) {
        if (!mRest.empty()) lines.push_back(LineOf(mRest, width));
        return lines;
    }
    Items together;
    const auto finish = [&] {
        for (Items& items : BreakLines(std::exchange(together, {}), width)) {
            lines.push_back(LineOf(std::move(items), width));
        }
    };
    for (LayoutItem* item : mRest) {
        const bool alone = flow == Flow::Column || item->IsAlone(width);
        // Closes what was gathered before the item, and then the item itself, so that nothing
        // joins it. Closing with nothing gathered adds no line.
        if (alone) finish();
        together.push_back(item);
        if (alone) finish();
    }
    finish();
    return lines;
}

Arrangement::Cells Arrangement::GridCellsAt(float width, float height) const {
    Cells best{.scale = 0};
    // All cells are as large as the largest wish, and heights can be asked for only when the
    // common width is known. Starting at 1 keeps the divisions below from zero.
    float cellWidth = 1, cellHeight = 1;
    for (LayoutItem* item : mRest) cellWidth = std::max(cellWidth, item->WantedWidth());
    for (LayoutItem* item : mRest) cellHeight = std::max(cellHeight, item->HeightsAt(cellWidth).wanted);
    const int count = static_cast<int>(mRest.size());
    for (int columns = count; columns >= 1; --columns) {
        const int rows = (count + columns - 1) / columns;
        const float across = (width - Gaps(static_cast<size_t>(columns), mGap)) / static_cast<float>(columns);
        const float down = (height - Gaps(static_cast<size_t>(rows), mGap)) / static_cast<float>(rows);
        const float scale = std::clamp(std::min(across / cellWidth, down / cellHeight), 0.05f, 1.0f);
        // Equal scales keep the earlier try, which began with more columns. Five cells tried in
        // four columns need two rows, and are then kept as three columns: 3 and 2 instead of 4 and
        // 1.
        if (scale <= best.scale) continue;
        // No more columns than the lines need, so that the last one is not left with a single cell.
        best = {cellWidth, cellHeight, scale, (count + rows - 1) / rows, rows};
    }
    return best;
}

Arrangement::Cells Arrangement::ListCellsAt(float width) const {
    Cells cells;
    const int count = static_cast<int>(mRest.size());
    for (LayoutItem* item : mRest) cells.width = std::max(cells.width, item->WantedWidth());
    if (cells.width > width / 2) cells.width = width;
    // There is one gap fewer than there are cells, hence the gap added to the width: at 500 with a
    // gap of 20, cells of 240 give 520 / 260 = 2 columns.
    cells.columns = std::max(Truncate((width + mGap) / (cells.width + mGap)), 1);
    cells.rows = (count + cells.columns - 1) / cells.columns;
    for (LayoutItem* item : mRest) {
        cells.height = std::max(cells.height, item->HeightsAt(cells.width).wanted);
    }
    return cells;
}

// With a gap behind each.
float Arrangement::WantedWidthOf(const Items& items) const {
    float sum = 0;
    for (LayoutItem* item : items) sum += item->WantedWidth() + mGap;
    return sum;
}

Arrangement::Sides Arrangement::SidesAt(float width) const {
    Items items = mLeft;
    items.insert(items.end(), mRight.begin(), mRight.end());
    std::vector<float> widths;
    std::vector<size_t> giveWay;
    // The rest is promised its wish, up to half the width, before the sides are cut. At a width of
    // 600 and a gap of 10, a rest that wants 500 is promised 300, so a single side item that gives
    // way gets at most 290. Without a rest, minus one gap cancels the gap behind the last side
    // item.
    const float kept = mRest.empty() ? -mGap : std::min(RestWidth(), width / 2);
    float fixed = kept + static_cast<float>(items.size()) * mGap;
    float flexible = 0;
    for (size_t i = 0; i < items.size(); ++i) {
        widths.push_back(items[i]->WantedWidth());
        (GivesWay(*items[i]) ? flexible : fixed) += widths.back();
        if (GivesWay(*items[i])) giveWay.push_back(i);
    }
    if (fixed + flexible > width) ShareEqually(widths, giveWay, std::max(width - fixed, 0.0f));
    // Must come before the room is worked out below, so that what a broken text gives up goes to
    // the rest.
    for (const size_t i : giveWay) {
        const Kind kind = items[i]->words.kind;
        const bool breaks =
            (kind == Kind::Bubble || kind == Kind::Para) && widths[i] < items[i]->WantedWidth();
        if (breaks) widths[i] = LeastWidthAsHigh(*items[i], widths[i]);
    }
    const auto middle = widths.begin() + static_cast<ptrdiff_t>(mLeft.size());
    Sides sides{.left{widths.begin(), middle}, .right{middle, widths.end()}, .room = width};
    for (const float one : sides.left) sides.before += one + mGap;
    for (const float one : widths) sides.room -= one + mGap;
    return sides;
}

float Arrangement::RestWidth() const {
    float widest = 0, together = -mGap;
    const Flow flow = FlowNow();
    for (LayoutItem* item : mRest) {
        const float wanted = item->WantedWidth();
        const bool alone = flow == Flow::Column || (flow == Flow::Lines && item->IsAlone(Endless));
        together = alone ? -mGap : together + mGap + wanted;
        widest = std::max({widest, wanted, together});
    }
    return widest;
}

float Arrangement::WantedWidth() const {
    float width = RestWidth() + WantedWidthOf(mLeft) + WantedWidthOf(mRight);
    if (mRest.empty() && width > 0) width -= mGap;
    for (const Strip* strip : {&mTop, &mBottom}) {
        const float all =
            WantedWidthOf(strip->left) + WantedWidthOf(strip->middle) + WantedWidthOf(strip->right);
        width = std::max(width, all - mGap);
    }
    return width;
}

LayoutItem::Heights Arrangement::RestHeightsAt(float width) const {
    LayoutItem::Heights heights{width};
    if (mRest.empty()) return heights;
    if (mContainer.IsListContent()) {
        const Cells cells = ListCellsAt(width);
        if (cells.columns == 1) {
            for (LayoutItem* item : mRest) heights.wanted += item->HeightsAt(width).wanted + mGap;
            heights.wanted -= mGap;
        } else {
            heights.wanted = static_cast<float>(cells.rows) * (cells.height + mGap) - mGap;
        }
        heights.least = heights.wanted;
    } else if (FlowNow() == Flow::Grid) {
        const Cells cells = GridCellsAt(width, Endless);
        const auto heightOf = [&](int rows, float scale) {
            return static_cast<float>(rows) * cells.height * scale + Gaps(static_cast<size_t>(rows), mGap);
        };
        heights.wanted = heightOf(cells.rows, cells.scale);
        // Cells may shrink to half their size, and then more of them stand in a line.
        const float half = cells.scale / 2;
        // Six cells of 100 by 100 with gaps of 20 stand in 2 columns at a width of 320 and want 3
        // * 100 + 40 = 340. At half size, 340 / 70 gives 4 columns, so 2 rows and a least height
        // of 2 * 50 + 20 = 120.
        const int columns = std::max(Truncate((width + mGap) / (cells.width * half + mGap)), 1);
        const int count = static_cast<int>(mRest.size());
        heights.least = std::min(heights.wanted, heightOf((count + columns - 1) / columns, half));
    } else {
        const std::vector<Line> lines = LinesAt(width);
        heights.wanted = heights.least = Gaps(lines.size(), mGap);
        for (const Line& line : lines) {
            heights.wanted += line.wanted;
            heights.least += line.least;
        }
    }
    return heights;
}

LayoutItem::Heights Arrangement::StripHeights(const Strip& strip, float width) const {
    LayoutItem::Heights heights{width};
    for (const Items* group : {&strip.left, &strip.middle, &strip.right}) {
        if (group->empty()) continue;
        // Each group is measured as if it had the whole width to itself; whether all three have
        // room side by side is checked in Fits.
        const Line line = LineOf(*group, width);
        heights.wanted = std::max(heights.wanted, line.wanted);
        heights.least = std::max(heights.least, line.least);
    }
    if (mContainer.words.kind == Kind::Hud && !strip.IsEmpty()) {
        heights.wanted = std::max(heights.wanted, LeastBarHeight);
        heights.least = std::max(heights.least, LeastBarHeight);
    }
    return heights;
}

LayoutItem::Heights Arrangement::HeightsAt(float width) const {
    const Sides sides = SidesAt(width);
    LayoutItem::Heights heights = RestHeightsAt(std::max(sides.room, 1.0f));
    const auto consider = [&](const Items& side, const std::vector<float>& widths) {
        for (size_t i = 0; i < side.size(); ++i) {
            const LayoutItem::Heights one = side[i]->HeightsAt(widths[i]);
            heights.wanted = std::max(heights.wanted, one.wanted);
            heights.least = std::max(heights.least, one.least);
        }
    };
    consider(mLeft, sides.left);
    consider(mRight, sides.right);
    const bool hasMiddle = heights.wanted > 0;
    // Without a middle the first strip has nothing to keep a gap from. Strips of 50 and 40 with a
    // gap of 10 then need 100, and 310 around a middle of 200.
    bool first = !hasMiddle;
    for (const Strip* strip : {&mTop, &mBottom}) {
        if (strip->IsEmpty()) continue;
        const LayoutItem::Heights one = StripHeights(*strip, width);
        const float gap = std::exchange(first, false) ? 0 : mGap;
        heights.wanted += one.wanted + gap;
        heights.least += one.least + gap;
    }
    // RestHeightsAt has put the narrower room of the rest here.
    heights.width = width;
    return heights;
}

bool Arrangement::Fits(Vector2 room) const {
    constexpr float Tolerance = 0.5f;
    const float middle = SidesAt(room.x).room;
    // One gap is allowed for, because SidesAt takes off a gap behind the last side item even when
    // no rest follows. Of the heights only the least has to fit.
    if (middle + mGap < -Tolerance || HeightsAt(room.x).least > room.y + Tolerance) return false;
    // Lists and grids choose their cells by the width, whereas a line stays too wide when too
    // little in it gives way.
    if (!mContainer.IsListContent() && FlowNow() != Flow::Grid && middle > 0) {
        for (const Line& line : LinesAt(middle)) {
            if (line.Width(mGap) > middle + Tolerance) return false;
        }
    }
    for (const Strip* strip : {&mTop, &mBottom}) {
        float needed = -mGap;
        for (const Items* group : {&strip->left, &strip->middle, &strip->right}) {
            // What gives way can shrink to nothing, so only its gap counts.
            for (LayoutItem* item : *group) needed += (GivesWay(*item) ? 0 : item->WantedWidth()) + mGap;
        }
        if (needed > room.x + Tolerance) return false;
    }
    return true;
}

}  // namespace engine
