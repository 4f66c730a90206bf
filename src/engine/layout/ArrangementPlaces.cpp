/*
 * Turns the sorted items of a container into places. PlacesIn calls PlaceAll, which takes the
 * upper and lower strips off the room, sets the left and right items between them and gives what
 * remains to PlaceRest; that stacks list entries, fills cells or stacks lines. The placing methods
 * append to one shared vector and change no member, so the order of calls decides the order of
 * places. ScaleIn seeks a scale at which the content fits, and PlacesIn lays everything out in the
 * room divided by its scale before it shrinks the positions.
 */
#include "engine/layout/Arrangement.h"
#include "engine/widgets/Label.h"

namespace engine {

namespace {

// Boards are as high as their line, everything else as high as it wants.
float HeightInLine(LayoutItem& item, float width, float lineHeight) {
    // An item that wants more than the line has gets only the line's height: wanting 50 in a line
    // of 40 gives 40.
    return item.GrowsHigh() ? lineHeight : std::min(item.HeightsAt(width).wanted, lineHeight);
}

}  // namespace

// Decides where PlaceLines puts each line across the room. Bubbles and tabs in a side column are
// settled first, whatever their flow; after them only a column can still lean to a side.
Align Arrangement::AlignNow() const {
    const Words& words = mContainer.words;
    if (words.kind == Kind::Bubble) return Align::Left;
    // In a column of tabs, captions begin at the same place.
    if (words.kind == Kind::Tab && mContainer.InSideColumn()) return Align::Left;
    if (words.flow != Flow::Column || words.Is(Words::Top | Words::Bottom)) return Align::Middle;
    if (words.Is(Words::Left)) return Align::Left;
    return words.Is(Words::Right) ? Align::Right : Align::Middle;
}

void Arrangement::PlaceLine(const Line& line, Rect room, std::vector<Place>& places) const {
    float x = room.x;
    for (size_t i = 0; i < line.items.size(); ++i) {
        LayoutItem* item = line.items[i];
        const float height = HeightInLine(*item, line.widths[i], room.height);
        // A column at the upper or lower edge keeps to it.
        const uint16_t edges = item->words.flow == Flow::Column ? item->Edges() : 0;
        // The share of the free height that lies above the item. With 100 high and an item of 40,
        // it starts at 0, 30 or 60.
        const float above = edges & Words::Top ? 0 : edges & Words::Bottom ? 1 : 0.5f;
        places.push_back({item, {x, room.y + (room.height - height) * above, line.widths[i], height}});
        x += line.widths[i] + mGap;
    }
}

void Arrangement::PlaceStrip(const Strip& strip, Rect room, std::vector<Place>& places) const {
    const Line left = LineOf(strip.left, room.width);
    const Line right = LineOf(strip.right, room.width);
    // An empty side counts as 0 wide, which below also means that no gap is kept beside it.
    const float leftWidth = strip.left.empty() ? 0 : left.Width(mGap);
    const float rightWidth = strip.right.empty() ? 0 : right.Width(mGap);
    PlaceLine(left, {room.x, room.y, leftWidth, room.height}, places);
    PlaceLine(right, {room.Right() - rightWidth, room.y, rightWidth, room.height}, places);
    if (strip.middle.empty()) return;
    const float from = room.x + (leftWidth > 0 ? leftWidth + mGap : 0);
    const float to = room.Right() - (rightWidth > 0 ? rightWidth + mGap : 0);
    const Line middle = LineOf(strip.middle, to - from);
    const float width = middle.Width(mGap);
    // In the middle of everything, unless one of the sides needs the place.
    const float x = std::clamp(room.Center().x - width / 2, from, std::max(to - width, from));
    PlaceLine(middle, {x, room.y, width, room.height}, places);
}

// Needs one width for each item, in the same order. The room is a copy, so its x can move on as
// items are placed.
void Arrangement::PlaceSide(const Items& side, const std::vector<float>& widths, Rect room,
                            std::vector<Place>& places) const {
    for (size_t i = 0; i < side.size(); ++i) {
        LayoutItem* item = side[i];
        const float width = widths[i];
        const float height = HeightInLine(*item, width, room.height);
        // Columns begin at the top of the room, but on a card they are centred in the height like
        // everything else.
        const bool fromTop = item->words.flow == Flow::Column && mContainer.words.kind != Kind::Card;
        const float y = fromTop ? room.y : room.y + (room.height - height) / 2;
        places.push_back({item, {room.x, y, width, height}});
        room.x += width + mGap;
    }
}

void Arrangement::PlaceLines(Rect room, std::vector<Place>& places) const {
    const std::vector<Line> lines = LinesAt(room.width);
    if (lines.empty()) return;
    // Starting at minus one gap makes up for the gap that each line adds, so that gaps count only
    // between lines.
    float wanted = -mGap, least = -mGap, growing = 0;
    for (const Line& line : lines) {
        wanted += line.wanted + mGap;
        least += line.least + mGap;
        growing += line.grows;
    }
    const float spare = room.height - wanted;
    // How far all lines go from their wanted height towards their least, from 0 to 1. Lines
    // wanting 100 and 60 with least 60 and 40 and a gap of 10 want 170; in 140 the shrink is 30 /
    // 60 = 0.5, which gives 80 and 50. The test for wanted > least also avoids dividing by 0.
    const float shrink = spare < 0 && wanted > least ? std::min(-spare / (wanted - least), 1.0f) : 0;
    // The block is centred only if there is height to spare and no line grows to use it; otherwise
    // it starts at the top.
    float y = room.y + (growing > 0 || spare < 0 ? 0 : spare / 2);
    for (const Line& line : lines) {
        float height = line.wanted - shrink * (line.wanted - line.least);
        // Growing lines share the spare height equally, whatever they wanted before.
        if (spare > 0 && line.grows) height += spare / growing;
        const float width = line.Width(mGap);
        const float x = room.x + RoomLeftOf(AlignNow(), room.width - width);
        PlaceLine(line, {x, y, width, height}, places);
        y += height + mGap;
    }
}

// A list that shows several lines is filled from the left.
bool Arrangement::IsShelf(const Cells& cells) const {
    // Two rows count as fitting when the list around the content is as high as two cells with a
    // gap each.
    return mContainer.IsListContent() && mContainer.container->arrangedFor.y >= 2 * (cells.height + mGap);
}

void Arrangement::PlaceCells(Rect room, const Cells& cells, Align lastLine,
                             std::vector<Place>& places) const {
    // Steps between cells use the scaled size, while each place keeps the unscaled size together
    // with its scale.
    const float width = cells.width * cells.scale, height = cells.height * cells.scale;
    const int count = static_cast<int>(mRest.size());
    const auto lineWidth = [&](int inLine) { return static_cast<float>(inLine) * (width + mGap) - mGap; };
    const float allHeight = static_cast<float>(cells.rows) * (height + mGap) - mGap;
    // A shelf keeps its full number of columns, so 2 cells in 4 columns stay at the left.
    // Elsewhere the block is only as wide as 2 cells and is centred.
    const int columns = IsShelf(cells) ? cells.columns : std::min(cells.columns, std::max(count, 1));
    const float blockX = room.x + (room.width - lineWidth(columns)) / 2;
    const float top = mContainer.IsListContent() ? room.y : room.y + (room.height - allHeight) / 2;
    for (int i = 0; i < count; ++i) {
        const int row = i / cells.columns, column = i % cells.columns;
        // The last row may be shorter: of 7 cells in 3 columns it holds 1. Unless the alignment is
        // Left, each row is centred by its own count.
        const int inLine = std::min(cells.columns, count - row * cells.columns);
        const float x = lastLine == Align::Left ? blockX : room.x + (room.width - lineWidth(inLine)) / 2;
        places.push_back({mRest[static_cast<size_t>(i)],
                          {x + static_cast<float>(column) * (width + mGap),
                           top + static_cast<float>(row) * (height + mGap), cells.width, cells.height},
                          cells.scale});
    }
}

void Arrangement::PlaceRest(Rect room, std::vector<Place>& places) const {
    if (mRest.empty()) return;
    if (mContainer.words.kind == Kind::List) {
        // Its content is as high as it likes: it scrolls.
        for (LayoutItem* item : mRest) {
            // Each item starts at the same corner and may reach below the room.
            places.push_back({item, {room.x, room.y, room.width, item->HeightsAt(room.width).wanted}});
        }
    } else if (mContainer.IsListContent()) {
        const Cells cells = ListCellsAt(room.width);
        if (cells.columns > 1) return PlaceCells(room, cells, Align::Left, places);
        for (LayoutItem* item : mRest) {
            const float height = item->HeightsAt(room.width).wanted;
            places.push_back({item, {room.x, room.y, room.width, height}});
            room.y += height + mGap;
        }
    } else if (FlowNow() == Flow::Grid) {
        PlaceCells(room, GridCellsAt(room.width, room.height), Align::Middle, places);
    } else {
        PlaceLines(room, places);
    }
}

void Arrangement::PlaceAll(Vector2 size, std::vector<Place>& places) const {
    Rect room{0, 0, size.x, size.y};
    // The strips come first because their heights decide how much is left for the sides and the
    // rest. Each takes one gap with it.
    if (!mTop.IsEmpty()) {
        const float height = StripHeights(mTop, size.x).wanted;
        PlaceStrip(mTop, {0, 0, size.x, height}, places);
        room.y += height + mGap;
        room.height -= height + mGap;
    }
    if (!mBottom.IsEmpty()) {
        const float height = StripHeights(mBottom, size.x).wanted;
        PlaceStrip(mBottom, {0, size.y - height, size.x, height}, places);
        room.height -= height + mGap;
    }
    const Sides sides = SidesAt(size.x);
    PlaceSide(mLeft, sides.left, room, places);
    // The right side begins one gap after the room between the sides, counted from the left edge
    // of the container.
    const float right = sides.before + sides.room + mGap;
    PlaceSide(mRight, sides.right, {right, room.y, room.width - right, room.height}, places);
    PlaceRest({sides.before, room.y, std::max(sides.room, 0.0f), room.height}, places);
}

// Marks in both upper corners of a cell become smaller with it.
float Arrangement::ScaleIn(Vector2 room) const {
    constexpr float Smallest = 0.1f;
    constexpr float Step = 0.002f;
    const Words& words = mContainer.words;
    // Lists and their content scroll, so they are not made smaller to fit.
    if (words.kind == Kind::List || mContainer.IsListContent()) return 1;
    if (words.kind == Kind::Cell) {
        const bool isCrowded = !mTop.left.empty() && !mTop.right.empty();
        // A cell 80 wide with marks made for 100 gets 0.8; a wider cell stays at 1.
        return isCrowded && words.width < words.markedFor ? words.width / words.markedFor : 1;
    }
    if (Fits(room)) return 1;
    // Smaller letters also need fewer lines, so the scale is sought and not reckoned.
    float scale = Smallest;
    // Halves the range between a scale that fits and one that does not. Scale 1 has just failed,
    // and the first try is 0.55, which lays a room of 110 out as 200. After nine halvings the
    // range is below Step.
    for (float tooLarge = 1; tooLarge - scale > Step;) {
        const float tried = (scale + tooLarge) / 2;
        (Fits(room * (1 / tried)) ? scale : tooLarge) = tried;
    }
    // The lower end is a scale that was tried and fitted, or Smallest if no try fitted.
    return scale;
}

std::vector<Arrangement::Place> Arrangement::PlacesIn(Vector2 room, float scale) const {
    std::vector<Place> places;
    // The scale must be above 0, since the room is divided by it.
    PlaceAll(room * (1 / scale), places);
    for (Place& place : places) {
        // Only the position is scaled here; width and height stay as laid out and the scale goes
        // with them. At scale 0.5, an item at 300 and 100 wide moves to 150 and covers 50.
        // Multiplying keeps the scale that a grid cell may already have.
        place.at.x *= scale;
        place.at.y *= scale;
        place.scale *= scale;
    }
    return places;
}

}  // namespace engine
