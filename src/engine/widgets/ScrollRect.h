#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Scrolling.h"

#include <optional>

namespace engine {

class Rectangle;

// A window on something larger, which the player drags, wheels and flings. The normalised positions are 0 at
// the left and 1 at the right end; 1 at the top and 0 at the bottom. Pulled beyond an end, they pass it.
class ScrollRect : public Component, public DragListener, public ScrollListener {
public:
    bool horizontal = false;
    bool vertical = true;
    // What moves, and what it is seen through: the only child, and the object itself, where a template names
    // none.
    Ref<Rectangle> content;
    Ref<Rectangle> viewport;
    // Free room between the viewport's edges and the content's ends.
    float padding = 0;

    Vector2 Position() const;
    void SetPosition(Vector2 position);
    float Horizontal() const { return Position().x; }
    float Vertical() const { return Position().y; }
    void SetHorizontal(float position) { SetPosition({position, Position().y}); }
    void SetVertical(float position) { SetPosition({Position().x, position}); }
    // Evenly, over real time.
    void MoveTo(Vector2 position, float seconds);
    // It stays where it is.
    void StopMoving();

    // A list that glides stops under the finger.
    void Touched() override { mVelocity = {}; }
    void Wheeled(Vector2 steps) override;
    bool CanBeDragged() const override { return IsActiveNow() && (horizontal || vertical); }
    void DragBegan(const PointerEvent& event) override;
    void Dragged(const PointerEvent& event) override;
    void DragEnded(const PointerEvent& event) override;

    static void Describe(ClassTable<ScrollRect>& table);

protected:
    void Started() override { FindParts(); }
    void LateStep(float seconds) override;
    void Disabled() override;

private:
    struct Room;
    bool FindParts();
    // A popup that grows begins with a scale of 0, at which nothing can be measured.
    bool HasSize() const;
    Room Measure() const;
    // The content's lower left corner, from the viewport's.
    void Place(const Room& room, Vector2 corner);
    void Glide(float seconds);

    std::optional<Vector2> mAwaited;  // the position that it gets once it has a size
    Vector2 mVelocity;                // in units a second
    Vector2 mGrabbedAt;               // where the pointer took hold
    Vector2 mGrabbedPlace;            // and where the content was
    Ref<Rectangle> mPrepared;
    Vector2 mSettledFor;  // the room that was left when the content came to rest
    bool mSettled = false;
    bool mDragging = false;
};

}  // namespace engine
