#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

namespace engine {

// The place of an interface object on its canvas. Its pivot is the object's position; its size is in canvas
// units, y up. Templates leave both to the layout; what code places or sizes, the layout leaves alone from
// then on.
//
// Asking for a size or a place brings the layout up to date first; hidden objects have the size that they
// would have when shown.
class Rectangle : public Component {
public:
    Vector2 Size() const;
    void SetSize(Vector2 size);
    // Where in the rectangle the object's position lies: (0, 0) is its lower left, (0, 1) its upper left
    // corner.
    Vector2 Pivot() const { return mPivot; }
    void SetPivot(Vector2 pivot);

    // The part of the parent that the edges follow, lower left and upper right corner, each 0 to 1.
    Vector2 AnchorMin() const { return mAnchorMin; }
    Vector2 AnchorMax() const { return mAnchorMax; }
    void SetAnchors(Vector2 lower, Vector2 upper);
    // From the anchors' middle (weighted by the pivot) to the pivot.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    // The distance of the lower left and the upper right corner from their anchors.
    Vector2 LowerOffset() const;
    Vector2 UpperOffset() const;
    void SetOffsets(Vector2 lower, Vector2 upper);

    // On the canvas, with the scale of all parents.
    Rect OnCanvas() const;

protected:
    void Created() override;
    void Destroyed() override;

private:
    friend class Layout;

    Vector2 mSize;
    Vector2 mPivot{0.5f, 0.5f};
    Vector2 mAnchorMin{0.5f, 0.5f};
    Vector2 mAnchorMax{0.5f, 0.5f};
    bool mPlacedByCode = false;
    bool mSizedByCode = false;
};

}  // namespace engine
