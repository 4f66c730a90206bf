#pragma once

#include "engine/layout/LayoutItem.h"

namespace engine {

enum class Align;

// Finds a place for everything that lies in one object or layout box: first what stands at its edges, then
// the rest in lines between them. Measuring and placing go the same way, so they always agree.
class Arrangement {
public:
    // `shown` takes part although it is hidden: somebody wants to know its size.
    explicit Arrangement(const LayoutItem& container, const LayoutItem* shown = nullptr);

    // A place, measured downwards from the upper left corner.
    struct Place {
        LayoutItem* item;
        Rect at;
        float scale = 1;
    };

    float WantedWidth() const;
    LayoutItem::Heights HeightsAt(float width) const;
    // What is too big is made smaller as a whole.
    float ScaleIn(Vector2 room) const;
    std::vector<Place> PlacesIn(Vector2 room, float scale) const;

private:
    using Items = std::vector<LayoutItem*>;

    // What stands side by side at the upper or lower edge.
    struct Strip {
        Items left, middle, right;
        bool IsEmpty() const { return left.empty() && middle.empty() && right.empty(); }
    };
    struct Line {
        Items items;
        std::vector<float> widths;
        float wanted = 0;
        float least = 0;
        bool grows = false;

        float Width(float gap) const;
    };
    // How wide everything at the left and right edge is; `room` is what they leave between them.
    struct Sides {
        std::vector<float> left, right;
        float before = 0;
        float room = 0;
    };
    // How the cells of a grid or list lie.
    struct Cells {
        float width = 0, height = 0, scale = 1;
        int columns = 1, rows = 1;
    };

    void Sort(LayoutItem& item);
    Flow FlowNow() const;
    Align AlignNow() const;

    // Of items side by side. In a column (`full`), more of them take all the room.
    std::vector<float> WidthsOf(const Items& items, float width, bool full) const;
    Line LineOf(Items items, float width) const;
    std::vector<Line> LinesAt(float width) const;
    std::vector<Items> BreakLines(const Items& items, float width) const;
    // As large as the room allows.
    Cells GridCellsAt(float width, float height) const;
    // As large as they like, in as many columns as fit.
    Cells ListCellsAt(float width) const;
    float WantedWidthOf(const Items& items) const;
    Sides SidesAt(float width) const;

    float RestWidth() const;
    LayoutItem::Heights RestHeightsAt(float width) const;
    LayoutItem::Heights StripHeights(const Strip& strip, float width) const;
    bool Fits(Vector2 room) const;

    void PlaceLine(const Line& line, Rect room, std::vector<Place>& places) const;
    void PlaceStrip(const Strip& strip, Rect room, std::vector<Place>& places) const;
    void PlaceSide(const Items& side, const std::vector<float>& widths, Rect room,
                   std::vector<Place>& places) const;
    void PlaceLines(Rect room, std::vector<Place>& places) const;
    bool IsShelf(const Cells& cells) const;
    void PlaceCells(Rect room, const Cells& cells, Align lastLine, std::vector<Place>& places) const;
    void PlaceRest(Rect room, std::vector<Place>& places) const;
    void PlaceAll(Vector2 room, std::vector<Place>& places) const;

    const LayoutItem& mContainer;
    const LayoutItem* mShown;
    float mGap;
    Strip mTop, mBottom;
    Items mLeft, mRight, mRest;
};

}  // namespace engine
