#pragma once

#include "engine/Event.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Scrolling.h"

#include <boost/describe/enum.hpp>

namespace engine {
class Camera;
class GridGroup;
class Rectangle;
class ScrollBar;
}  // namespace engine
class ContentSizeFitter;

// A view on a content that the player drags, wheels and flings, with a choice of edges. It can hide the rows
// of a grid that lie outside, so that a long list costs little. Its content wants a GridGroup and a
// ContentSizeFitter; its mask is anchored over the whole view.
class CScrollRect final : public engine::Component,
                          public engine::DragListener,
                          public engine::ScrollListener {
public:
    // No edges; edges that can be overstretched and spring back; hard ones.
    enum class MovementType { Unrestricted, Elastic, Clamped };
    BOOST_DESCRIBE_NESTED_ENUM(MovementType, Unrestricted, Elastic, Clamped)

    engine::Ref<engine::Rectangle> content;
    engine::Ref<engine::Rectangle> viewRect;  // its own where none is named
    MovementType movementType = MovementType::Elastic;
    float elasticity = 0.1f;  // the seconds of the spring
    bool inertia = true;
    float decelerationRate = 0.135f;  // what is left of the speed after a second
    float scrollSensitivity = 1;      // units for a step of the wheel
    engine::Vector2 velocity;         // units a second
    // With the normalised position, in every frame in which something has moved.
    engine::Event<engine::Vector2> onValueChanged;

    // Hides the rows outside the mask; it needs the camera. Meanwhile only Reposition places new rows.
    bool disableOutside = true;
    engine::Ref<engine::Camera> camera;
    engine::Ref<engine::Rectangle> viewRectMask;

    bool IsActive() const { return IsActiveNow() && content; }
    bool Horizontal() const { return m_Horizontal; }
    bool Vertical() const { return m_Vertical; }
    void SetHorizontal(bool scrolls);
    void SetVertical(bool scrolls);
    void SetHorizontalScrollbar(engine::ScrollBar* bar);
    void SetVerticalScrollbar(engine::ScrollBar* bar);

    // 0 at the left and the lower end, 1 at the right and the upper one.
    engine::Vector2 NormalizedPosition();
    void SetNormalizedPosition(engine::Vector2 position);
    void SetHorizontalNormalizedPosition(float value) { SetNormalizedPosition(value, &engine::Vector2::x); }
    void SetVerticalNormalizedPosition(float value) { SetNormalizedPosition(value, &engine::Vector2::y); }
    // An axis that does not scroll stays.
    void SetContentAnchoredPosition(engine::Vector2 position);
    void StopMovement() { velocity = {}; }

    // Shows the rows near the view and hides the others; by itself in every frame.
    void UpdateElement();
    // Places all rows anew.
    void Reposition();

    bool CanBeDragged() const override { return IsActive(); }
    void Touched() override { StopMovement(); }
    void DragBegan(const engine::PointerEvent& event) override;
    void Dragged(const engine::PointerEvent& event) override;
    void DragEnded(const engine::PointerEvent&) override { m_Dragging = false; }
    void Wheeled(engine::Vector2 steps) override;

    static void Describe(engine::ClassTable<CScrollRect>& table);

private:
    using Axis = float engine::Vector2::*;
    // In the view's own frame.
    struct Bounds {
        engine::Vector2 Max() const { return min + size; }
        bool operator==(const Bounds&) const = default;

        engine::Vector2 min, size;
    };

    void Enabled() override;
    void Disabled() override;
    void FrameStep(float seconds) override;
    void LateStep(float seconds) override;

    engine::Rectangle& View();
    engine::Vector2 InView(engine::Vector2 pointer);
    void EnsureLayoutHasRebuilt();
    void UpdateBounds();
    Bounds GetBounds();
    // What brings the content back within its edges after that move.
    engine::Vector2 CalculateOffset(engine::Vector2 move) const;
    void SetNormalizedPosition(float value, Axis axis);
    void Glide(engine::Vector2 offset, float seconds);
    void FollowScrollbars(bool follows);
    void UpdateScrollbars(engine::Vector2 offset);
    void UpdatePrevData();

    ContentSizeFitter* Fitter() const;
    engine::GridGroup* Grid() const;
    void SetContentSizeFitter();
    void SetLayoutEnabled(bool enabled);
    // Shows all rows, and lets fitter and grid do their work now.
    void LayOutAll();
    // The mask, a cell larger than what it is anchored to; the view where there is none.
    engine::Rectangle& SizedMask();

    bool m_Horizontal = true, m_Vertical = true;
    engine::Ref<engine::ScrollBar> m_HorizontalScrollbar, m_VerticalScrollbar;
    bool mShowsBars = false;  // the bars move because the content did

    bool m_Dragging = false;
    engine::Vector2 m_PointerStartLocalCursor, m_ContentStartPosition;
    Bounds m_ContentBounds, m_ViewBounds;
    // At the last notice of a change.
    engine::Vector2 m_PrevPosition;
    Bounds m_PrevContentBounds, m_PrevViewBounds;
    bool m_HasRebuiltLayout = false;
};
