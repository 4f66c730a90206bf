/*
 * Moves a content rectangle behind a view by drag, wheel, scroll bar or its own momentum. The
 * input methods place the content at once, while LateStep runs the glide and the spring, then
 * updates the bars and raises onValueChanged if something has changed. They share m_ViewBounds and
 * m_ContentBounds, both in the view's local space, which go stale when the content moves; hence
 * the many calls of UpdateBounds before a calculation. The m_Prev members hold the state last
 * reported, and must be written after the comparison with them.
 */
#include "ui/framework/lists/CScrollRect.h"

#include "engine/Frame.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/world/Camera.h"
#include "ui/framework/lists/ContentSizeFitter.h"

using engine::Vector2;

namespace {

// Pointers to members let one loop body serve both x and y.
constexpr float Vector2::*Axes[] = {&Vector2::x, &Vector2::y};
constexpr float LeastMove = 0.01f;
// Decay by a factor does not bring a speed to 0, so below this the glide is stopped outright.
constexpr float SlowestGlide = 1;
// Keeps the division in SmoothDamp finite when the elasticity is 0.
constexpr float ShortestSpring = 0.0001f;
// How quickly the speed of a fling follows the finger, in parts a second.
constexpr float FlingResponse = 10;

// A critically damped spring: the next place on the way to the target, which it never passes.
float SmoothDamp(float place, float target, float& speed, float smoothTime, float seconds) {
    const float omega = 2 / std::max(smoothTime, ShortestSpring);
    const float phase = omega * seconds;
    // Stands in for exp(-phase). At a phase of 1 it gives 1 / 2.715, about 0.368, as the
    // exponential does.
    const float decay = 1 / (1 + phase + 0.48f * phase * phase + 0.235f * phase * phase * phase);
    const float distance = place - target;
    const float push = (speed + omega * distance) * seconds;
    const float next = target + (distance + push) * decay;
    // From 0 towards 10, a next place of 11 makes both comparisons true, and the target is
    // returned with a speed of 0. A next place of 8 makes them differ and is kept.
    const bool passes = (target > place) == (next > target);
    speed = passes ? 0 : (speed - omega * push) * decay;
    return passes ? target : next;
}

}  // namespace

void CScrollRect::Describe(engine::ClassTable<CScrollRect>& table) {
    table.Field("Camera", &CScrollRect::camera)
        .Field("Content", &CScrollRect::content)
        .Field("DisableOutside", &CScrollRect::disableOutside)
        .Field("Horizontal", &CScrollRect::m_Horizontal)
        .Field("Vertical", &CScrollRect::m_Vertical)
        .Field("MovementType", &CScrollRect::movementType)
        .Field("Elasticity", &CScrollRect::elasticity)
        .Field("Inertia", &CScrollRect::inertia)
        .Field("DecelerationRate", &CScrollRect::decelerationRate)
        .Field("ScrollSensitivity", &CScrollRect::scrollSensitivity)
        .Field("HorizontalScrollbar", &CScrollRect::m_HorizontalScrollbar)
        .Field("VerticalScrollbar", &CScrollRect::m_VerticalScrollbar)
        .Field("ViewRect", &CScrollRect::viewRect)
        .Field("ViewRectMask", &CScrollRect::viewRectMask);
}

void CScrollRect::Enabled() {
    FollowScrollbars(true);
    SetContentSizeFitter();
}

void CScrollRect::Disabled() {
    FollowScrollbars(false);
    // Lets the next EnsureLayoutHasRebuilt fit and measure again, since the rows may change in the
    // meantime.
    m_HasRebuiltLayout = false;
    m_Dragging = false;  // nobody tells a hidden list that the finger has gone
}

// Measuring.

engine::Rectangle& CScrollRect::View() {
    // Without a view set in the screen's data, the list's own rectangle serves as one from the
    // first use on.
    if (!viewRect) viewRect = Owner()->GetOrAdd<engine::Rectangle>();
    return *viewRect;
}

Vector2 CScrollRect::InView(Vector2 pointer) {
    const engine::Vector3 local = View().Owner()->ToLocal({pointer.x, pointer.y, 0});
    return {local.x, local.y};
}

void CScrollRect::EnsureLayoutHasRebuilt() {
    // Does its work once after each Disabled, however many callers ask.
    if (std::exchange(m_HasRebuiltLayout, true)) return;
    if (ContentSizeFitter* fitter = Fitter()) fitter->Fit();
    UpdateBounds();
    UpdateScrollbars({});
    UpdatePrevData();
}

CScrollRect::Bounds CScrollRect::GetBounds() {
    if (!content) return {};
    const engine::Rect own = content->AroundPivot();
    constexpr float Far = std::numeric_limits<float>::max();
    Vector2 lower{Far, Far}, upper{-Far, -Far};
    for (const float x : {own.x, own.Right()}) {
        for (const float y : {own.y, own.Top()}) {
            // The corners go through world space into the view's, so a content that is scaled or
            // turned is measured as it lies there. After a turn another corner may be the lowest,
            // which is why all four are compared.
            const engine::Vector3 corner = View().Owner()->ToLocal(content->Owner()->ToWorld({x, y, 0}));
            lower = {std::min(lower.x, corner.x), std::min(lower.y, corner.y)};
            upper = {std::max(upper.x, corner.x), std::max(upper.y, corner.y)};
        }
    }
    return {lower, upper - lower};
}

void CScrollRect::UpdateBounds() {
    const engine::Rect view = View().AroundPivot();
    m_ViewBounds = {{view.x, view.y}, {view.width, view.height}};
    m_ContentBounds = GetBounds();
    if (!content) return;
    // A short content counts as large as the view, and its pivot decides where the empty room lies.
    for (const Axis axis : Axes) {
        // With a view of 100, a content of 60 and a pivot of 0.5, the excess is 40: the size
        // becomes 100 and the lower edge moves down by 20. With a pivot of 1 it moves by 40, and
        // all the room lies below.
        const float excess = m_ViewBounds.size.*axis - m_ContentBounds.size.*axis;
        if (excess <= 0) continue;
        m_ContentBounds.size.*axis = m_ViewBounds.size.*axis;
        m_ContentBounds.min.*axis -= excess * content->Pivot().*axis;
    }
}

// Tells what must be added after `move` to leave no gap at an edge. With a view from 0 to 100 and
// a content from 0 to 300, a move of 20 in x leaves a gap on the left and gives -20; a move of
// -250 puts the right edge at 50 and gives 50. UpdateBounds makes the content at least as large as
// the view, so the two edges of an axis do not both have a gap.
Vector2 CScrollRect::CalculateOffset(Vector2 move) const {
    if (movementType == MovementType::Unrestricted) return {};
    const Vector2 toLower = m_ViewBounds.min - (m_ContentBounds.min + move);
    const Vector2 toUpper = m_ViewBounds.Max() - (m_ContentBounds.Max() + move);
    Vector2 offset;
    if (m_Horizontal) offset.x = toLower.x < 0 ? toLower.x : std::max(toUpper.x, 0.0f);
    if (m_Vertical) offset.y = toUpper.y > 0 ? toUpper.y : std::min(toLower.y, 0.0f);
    return offset;
}

// Placing.

void CScrollRect::SetContentAnchoredPosition(Vector2 position) {
    if (!content) return;
    const Vector2 present = content->AnchoredPosition();
    // An axis that does not scroll keeps its place, whatever the caller worked out for it.
    if (!m_Horizontal) position.x = present.x;
    if (!m_Vertical) position.y = present.y;
    if (position == present) return;
    content->SetAnchoredPosition(position);
    UpdateBounds();
}

Vector2 CScrollRect::NormalizedPosition() {
    UpdateBounds();
    Vector2 position;
    for (const Axis axis : Axes) {
        const float hidden = m_ContentBounds.size.*axis - m_ViewBounds.size.*axis;
        const float passed = m_ViewBounds.min.*axis - m_ContentBounds.min.*axis;
        // A view of 100 over a content of 300 hides 200; with the content's lower edge 50 below
        // the view's, the position is 0.25. With nothing hidden there is no ratio, and the result
        // is 0 or 1.
        position.*axis = hidden > 0 ? passed / hidden : static_cast<float>(passed > 0);
    }
    return position;
}

void CScrollRect::SetNormalizedPosition(Vector2 position) {
    for (const Axis axis : Axes) SetNormalizedPosition(position.*axis, axis);
}

void CScrollRect::SetNormalizedPosition(float value, Axis axis) {
    // While UpdateScrollbars sets the bars, their change events lead back here and must not move
    // the content.
    if (!content || mShowsBars) return;
    EnsureLayoutHasRebuilt();
    UpdateBounds();
    const float hidden = m_ContentBounds.size.*axis - m_ViewBounds.size.*axis;
    // The reverse of NormalizedPosition: for 0.25 with 200 hidden, the content's lower edge
    // belongs 50 below the view's, and `move` is what it lacks to get there.
    const float move = m_ViewBounds.min.*axis - value * hidden - m_ContentBounds.min.*axis;
    if (std::abs(move) <= LeastMove) return;
    Vector2 position = content->AnchoredPosition();
    position.*axis += move;
    content->SetAnchoredPosition(position);
    // Otherwise what is left of a fling would carry the content away from the place just set.
    velocity.*axis = 0;
    UpdateBounds();
}

// The player's hand.

void CScrollRect::DragBegan(const engine::PointerEvent& event) {
    if (!IsActive()) return;
    UpdateBounds();
    m_PointerStartLocalCursor = InView(event.position);
    m_ContentStartPosition = content->AnchoredPosition();
    m_Dragging = true;
}

void CScrollRect::Dragged(const engine::PointerEvent& event) {
    if (!IsActive() || !m_Dragging) return;
    UpdateBounds();
    // Counted from where the drag began and not from the last event, so that corrections at the
    // edges do not add up, and the content meets the finger again on its way back.
    Vector2 position = m_ContentStartPosition + (InView(event.position) - m_PointerStartLocalCursor);
    // The bounds were measured at the present place, so the move is taken from there.
    const Vector2 offset = CalculateOffset(position - content->AnchoredPosition());
    // This alone would stop the content at its edge. The elastic type takes RubberDelta off again
    // below, which lets it be pulled past.
    position = position + offset;
    if (movementType == MovementType::Elastic) {
        for (const Axis axis : Axes)
            position.*axis -= engine::RubberDelta(offset.*axis, m_ViewBounds.size.*axis);
    }
    SetContentAnchoredPosition(position);
}

void CScrollRect::Wheeled(Vector2 steps) {
    if (!IsActive()) return;
    EnsureLayoutHasRebuilt();
    UpdateBounds();
    Vector2 move = Vector2{steps.x, -steps.y} * scrollSensitivity;
    // With one axis, the wheel scrolls that one whichever way it turns.
    if (m_Vertical && !m_Horizontal) move = {0, std::abs(move.x) > std::abs(move.y) ? move.x : move.y};
    // With a sensitivity of 10, one step of {0, 1} has become {0, -10} and scrolls a horizontal
    // list by -10.
    if (m_Horizontal && !m_Vertical) move = {std::abs(move.y) > std::abs(move.x) ? move.y : move.x, 0};
    // An elastic content may go past its edge here, and Glide brings it back.
    if (movementType == MovementType::Clamped) move = move + CalculateOffset(move);
    SetContentAnchoredPosition(content->AnchoredPosition() + move);
}

// Moving by itself.

void CScrollRect::LateStep(float) {
    // A popup that grows begins with a scale of 0, at which nothing can be measured.
    const engine::Vector3 scale = View().Owner()->WorldScale();
    if (!content || scale.x == 0 || scale.y == 0) return;
    EnsureLayoutHasRebuilt();
    UpdateBounds();
    const float seconds = engine::Frame::RealSeconds();
    const Vector2 offset = CalculateOffset({});
    // During a drag the finger alone places the content, so neither spring nor momentum may work
    // against it.
    if (!m_Dragging && (offset != Vector2() || velocity != Vector2())) Glide(offset, seconds);

    const Vector2 position = content->AnchoredPosition();
    if (m_Dragging && inertia && seconds > 0) {
        const Vector2 speed = (position - m_PrevPosition) * (1 / seconds);
        // At 0.02 seconds a frame the velocity takes up a fifth of the difference; from 0.1
        // seconds on, all of it. A finger that rests before it lifts gives a speed of 0, and the
        // fling dies away.
        velocity = velocity + (speed - velocity) * std::min(seconds * FlingResponse, 1.0f);
    }
    // Without this, listeners would hear of a change in every frame, even from a list at rest.
    if (m_ViewBounds == m_PrevViewBounds && m_ContentBounds == m_PrevContentBounds &&
        position == m_PrevPosition) {
        return;
    }
    UpdateScrollbars(offset);
    UpdatePrevData();
    onValueChanged.Raise(NormalizedPosition());
}

void CScrollRect::Glide(Vector2 offset, float seconds) {
    const Vector2 present = content->AnchoredPosition();
    Vector2 position = present;
    for (const Axis axis : Axes) {
        float& place = position.*axis;
        float& speed = velocity.*axis;
        if (movementType == MovementType::Elastic && offset.*axis != 0) {
            place = SmoothDamp(place, place + offset.*axis, speed, elasticity, seconds);
        } else if (inertia) {
            // Raising to the power of the time makes the decay independent of the frame rate: a
            // rate of 0.25 halves the speed in half a second, in however many frames.
            speed *= std::pow(decelerationRate, seconds);
            if (std::abs(speed) < SlowestGlide) speed = 0;
            place += speed * seconds;
        } else {
            speed = 0;
        }
    }
    if (velocity == Vector2()) return;
    // Cuts the step at the edge, so a clamped content does not show a gap even for one frame.
    if (movementType == MovementType::Clamped) position = position + CalculateOffset(position - present);
    SetContentAnchoredPosition(position);
}

void CScrollRect::UpdatePrevData() {
    m_PrevPosition = content->AnchoredPosition();
    m_PrevViewBounds = m_ViewBounds;
    m_PrevContentBounds = m_ContentBounds;
}

// Scroll bars.

void CScrollRect::SetHorizontalScrollbar(engine::ScrollBar* bar) {
    // The old bar must lose its listener while the member still points to it.
    FollowScrollbars(false);
    m_HorizontalScrollbar = bar;
    // A list that is not active attaches itself later, in Enabled.
    FollowScrollbars(IsActiveNow());
}

void CScrollRect::SetVerticalScrollbar(engine::ScrollBar* bar) {
    FollowScrollbars(false);
    m_VerticalScrollbar = bar;
    FollowScrollbars(IsActiveNow());
}

void CScrollRect::FollowScrollbars(bool follows) {
    const auto follow = [&](const engine::Ref<engine::ScrollBar>& bar, void (CScrollRect::*listener)(float)) {
        if (!bar) return;
        // Removing first keeps a bar from holding the same listener twice.
        bar->onChange.Remove(this, listener);
        if (follows) bar->onChange.Add(this, listener);
    };
    follow(m_HorizontalScrollbar, &CScrollRect::SetHorizontalNormalizedPosition);
    follow(m_VerticalScrollbar, &CScrollRect::SetVerticalNormalizedPosition);
}

void CScrollRect::UpdateScrollbars(Vector2 offset) {
    const Vector2 position = NormalizedPosition();
    const auto show = [&](const engine::Ref<engine::ScrollBar>& bar, Axis axis) {
        const float whole = m_ContentBounds.size.*axis;
        // A view of 100 over a content of 300 fills a third of the bar. Pulled 40 past the edge,
        // it fills 60 / 300, so the handle shrinks to a fifth.
        const float seen = m_ViewBounds.size.*axis - std::abs(offset.*axis);
        if (bar) bar->Show(position.*axis, whole > 0 ? seen / whole : 1);
    };
    // A bar stops at its ends, and must not pull an overstretched content back there.
    mShowsBars = true;
    show(m_HorizontalScrollbar, &Vector2::x);
    show(m_VerticalScrollbar, &Vector2::y);
    mShowsBars = false;
}
