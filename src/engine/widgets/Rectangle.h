#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

namespace engine {

struct LayoutItem;
class Button;
class CanvasGroup;
class DragListener;
class LayoutGroup;
class PointerListener;
class Widget;

// The place of an interface object on its canvas. Its pivot is the object's position; its size is in canvas
// units, y up. Templates leave both to the layout; what code places or sizes, the layout leaves alone from
// then on, until the object gets another parent.
//
// Asking for a size or a place brings the layout up to date first; hidden objects have the size that they
// would have when shown.
class Rectangle : public Component {
public:
    // Whether what lies below it is neither drawn nor met by the pointer outside of it.
    bool clips = false;

    Vector2 Size() const;
    void SetSize(Vector2 size);
    // Where in the rectangle the object's position lies: (0, 0) is its lower left, (0, 1) its upper left
    // corner. Another pivot or other anchors leave the rectangle where it is.
    Vector2 Pivot() const { return mPivot; }
    void SetPivot(Vector2 pivot);

    // The part of the parent that the edges follow, lower left and upper right corner, each 0 to 1.
    void SetAnchors(Vector2 lower, Vector2 upper);
    // From the anchors' middle (weighted by the pivot) to the pivot.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    // The distance of the lower left and the upper right corner from their anchors.
    Vector2 LowerOffset() const;
    Vector2 UpperOffset() const;
    void SetOffsets(Vector2 lower, Vector2 upper);

    // On the canvas, with the scale of all parents; around all of it when it is turned.
    Rect OnCanvas() const;
    // Measured from its own pivot, and from the parent's lower left corner, before it was scrolled.
    Rect AroundPivot() const;
    Rect InParent() const;

    // The interface components of its object, found once.
    struct Parts {
        std::vector<Widget*> widgets;
        Button* button = nullptr;
        CanvasGroup* canvasGroup = nullptr;
        LayoutGroup* layoutGroup = nullptr;
        std::vector<PointerListener*> listeners;
        std::vector<DragListener*> draggables;
    };
    const Parts& GetParts() const;
    // An object of the 3D world has none of them.
    static const Parts& PartsOf(const SceneObject& object);

    static void Describe(ClassTable<Rectangle>& table);

protected:
    void Destroyed() override;

private:
    friend class Layout;
    friend class LayoutGroup;
    friend class LayoutPass;
    friend class SceneObject;
    friend class ScrollRect;

    // For whoever lays out: a place measured from the parent's lower left corner. What code has placed or
    // sized stays.
    void Arrange(const Rect& place);
    // The same, and nobody else may place it while it has this parent.
    void Hold(const Rect& place);
    // The object got another parent.
    void Release();
    // Moves it off its place, which is still the layout's to give.
    void Scroll(Vector2 way);

    Vector2 ParentSize() const;
    // From the parent's lower left corner to its pivot.
    Vector2 ParentOrigin() const;
    // From the parent's pivot to the point that the anchors hold.
    Vector2 AnchorPoint() const;
    void Resize(Vector2 size);
    // The parent grew: each edge keeps its distance from its anchor.
    void Follow(Vector2 growth, Vector2 parentPivot);
    Vector2 Place() const;
    void MoveTo(Vector2 place);

    mutable Parts mParts;
    mutable bool mKnowsParts = false;
    Vector2 mSize;
    Vector2 mPivot{0.5f, 0.5f};
    Vector2 mAnchorMin{0.5f, 0.5f};
    Vector2 mAnchorMax{0.5f, 0.5f};
    std::shared_ptr<LayoutItem> mItem;  // what the layout knows of it
    Vector2 mScrolled;
    bool mPlacedByCode = false;
    bool mSizedByCode = false;
    bool mHeld = false;
    bool mStale = false;  // it, or something below it, waits for the layout
};

}  // namespace engine
