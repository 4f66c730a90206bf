#pragma once

#include "engine/templates/Kinds.h"

namespace engine {

class Rectangle;
class SceneObject;

// What the layout knows of an object, or of a layout box.
struct LayoutItem {
    // Heights for one width: the one that it would like, and the one that its lists and grids can shrink to.
    struct Heights {
        float width = -1;
        float wanted = 0;
        float least = 0;
    };

    SceneObject* object = nullptr;
    Words words;
    KindMeasures measures;
    SceneObject* box = nullptr;       // the layout box that it lies in; none directly in its parent
    LayoutItem* container = nullptr;  // that box, or its parent
    bool placedByCode = false;
    int order = std::numeric_limits<int>::max();  // where it was written; who comes later has no place

    // Answers that hold until something in it changes.
    bool known = false;
    std::vector<LayoutItem*> content;
    std::vector<SceneObject*> drawn;
    float wantedWidth = -1;
    Heights heights[2];
    Vector2 arrangedFor{-1, -1};

    float fit = 1;  // the scale that it was given because there was no room
    // How much smaller its content has to be, and how much smaller it is because of its neighbours.
    float ownScale = 1, sharedScale = 1;

    // Hidden ones do only when somebody wants to know how they will lie.
    bool TakesRoom(bool shown = false) const;
    // Whether it holds the rows of a list.
    bool IsListContent() const;
    // Whether it stands in a column at the left or right edge.
    bool InSideColumn() const;
    // A card over a screen, as large as its content.
    bool IsFloatingBoard() const;
    // Whether it makes use of more room than it needs.
    bool GrowsWide() const;
    bool GrowsHigh() const;
    // Whether it stands alone on its line.
    bool IsAlone(float lineWidth);
    // Whether its size is given, or is that of what it covers, whatever lies in it.
    bool IsSelfContained() const;
    // Itself, or anything in it that its size depends on.
    bool Holds(Kind kind) const;
    // By itself, or because its kind always stands there.
    uint16_t Edges() const;

    float WantedWidth();
    Heights HeightsAt(float width);
};

}  // namespace engine
