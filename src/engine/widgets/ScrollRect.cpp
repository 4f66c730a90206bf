#include "engine/widgets/ScrollRect.h"

#include "engine/Frame.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Tween.h"
#include "engine/widgets/Rectangle.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float WheelStep = 120;
constexpr float SpeedLeftAfterASecond = 0.135f;
constexpr float SlowestGlide = 10;
constexpr float PullBack = 12;        // of what is beyond an end, so many parts a second
constexpr float SpeedFollowing = 10;  // how quickly the speed of a fling follows the pointer's
constexpr float LeastMove = 0.01f;

}  // namespace

// Content and viewport in units of the viewport, without the padding.
struct ScrollRect::Room {
    Vector2 content;
    Vector2 view;
    Vector2 corner;  // the content's lower left, from the viewport's
    float scale = 1;

    // Where the corner lies at the ends: short content stays at the left and at the top.
    Vector2 Lowest() const { return {std::min(view.x - content.x, 0.0f), view.y - content.y}; }
    Vector2 Highest() const { return {0, std::max(view.y - content.y, 0.0f)}; }
    Vector2 Clamped(Vector2 place) const {
        return {std::clamp(place.x, Lowest().x, Highest().x), std::clamp(place.y, Lowest().y, Highest().y)};
    }
};

bool ScrollRect::FindParts() {
    if (!viewport) viewport = Owner()->GetOrAdd<Rectangle>();
    if (!content && viewport->Owner()->ChildCount() > 0) content = viewport->Owner()->Child(0)->Rect();
    if (!content || mPrepared == content) return bool(content);
    mPrepared = content;
    viewport->clips = true;
    // What is added lengthens it at its end.
    const Vector2 start = vertical ? Vector2{0.5f, 1} : Vector2{0, 0.5f};
    viewport->SetPivot(start);
    content->SetPivot(start);
    content->SetAnchors(start, start);
    return true;
}

bool ScrollRect::HasSize() const {
    const SceneObject* parent = content->Owner()->Parent();
    return parent && parent->WorldScale().x != 0 && parent->WorldScale().y != 0;
}

ScrollRect::Room ScrollRect::Measure() const {
    const Rect inner = content->OnCanvas(), outer = viewport->OnCanvas();
    const float scale = std::max(std::abs(viewport->Owner()->WorldScale().x), 1e-6f);
    const Vector2 corner = Vector2{inner.x - outer.x, inner.y - outer.y} * (1 / scale);
    return {Vector2{inner.width, inner.height} * (1 / scale),
            Vector2{outer.width, outer.height} * (1 / scale) - Vector2{2 * padding, 2 * padding},
            corner - Vector2{padding, padding}, scale};
}

void ScrollRect::Place(const Room& room, Vector2 corner) {
    Vector2 way = corner - room.corner;
    if (!horizontal) way.x = 0;
    if (!vertical) way.y = 0;
    if (std::abs(way.x) < LeastMove && std::abs(way.y) < LeastMove) return;
    const Vector3 scale = content->Owner()->Parent()->WorldScale();
    content->Scroll({way.x * room.scale / scale.x, way.y * room.scale / scale.y});
    mSettled = false;
}

Vector2 ScrollRect::Position() const {
    if (!content || !viewport || !HasSize()) return mAwaited.value_or(Vector2{0, 1});
    const Room room = Measure();
    const float hiddenWidth = room.content.x - room.view.x, hiddenHeight = room.content.y - room.view.y;
    const float pulled = room.corner.y - room.Lowest().y;  // how far its top lies above the viewport's
    Vector2 position{hiddenWidth > 0 ? -room.corner.x / hiddenWidth : 0, 1};
    if (hiddenHeight > 0) {
        position.y = 1 - pulled / hiddenHeight;
    } else if (std::abs(pulled) > 0.5f && room.view.y > 0) {
        position.y = (pulled > 0 ? 0 : 1) - pulled / room.view.y;
    }
    return position;
}

void ScrollRect::SetPosition(Vector2 position) {
    if (!FindParts()) return;
    mVelocity = {};
    mAwaited = HasSize() ? std::nullopt : std::optional(position);
    if (mAwaited) return;
    const Room room = Measure();
    const float hiddenHeight = std::max(0.0f, room.content.y - room.view.y);
    Place(room, {position.x * room.Lowest().x, room.Lowest().y + (1 - position.y) * hiddenHeight});
}

void ScrollRect::MoveTo(Vector2 position, float seconds) {
    if (seconds <= 0) return SetPosition(position);
    const Vector2 from = Position();
    const auto step = [this, from, position](float share) { SetPosition(from + (position - from) * share); };
    Tween::Start(*this, "position", 0, 1, step, {.seconds = seconds, .ease = Ease::Linear, .realTime = true});
}

void ScrollRect::StopMoving() {
    Tween::StopAll(*this);
    mVelocity = {};
}

void ScrollRect::Wheeled(Vector2 steps) {
    if (!IsActiveNow() || !FindParts()) return;
    StopMoving();
    const Room room = Measure();
    const Vector2 way = vertical ? Vector2{0, -steps.y * WheelStep} : Vector2{steps.y * WheelStep, 0};
    Place(room, room.Clamped(room.corner + way));
}

void ScrollRect::DragBegan(const PointerEvent& event) {
    if (!FindParts()) return;
    StopMoving();
    mDragging = true;
    mGrabbedAt = event.position;
    mGrabbedPlace = Measure().corner;
}

void ScrollRect::Dragged(const PointerEvent& event) {
    if (!mDragging || !content || !HasSize()) return;
    const Room room = Measure();
    const Vector2 wanted = mGrabbedPlace + (event.position - mGrabbedAt) * (1 / room.scale);
    const Vector2 end = room.Clamped(wanted);
    const Vector2 corner =
        end + Vector2{RubberDelta(wanted.x - end.x, room.view.x), RubberDelta(wanted.y - end.y, room.view.y)};
    if (Frame::RealSeconds() > 0) {
        const Vector2 speed = (corner - room.corner) * (1 / Frame::RealSeconds());
        mVelocity = mVelocity + (speed - mVelocity) * std::min(1.0f, Frame::RealSeconds() * SpeedFollowing);
    }
    Place(room, corner);
}

void ScrollRect::DragEnded(const PointerEvent&) { mDragging = false; }

void ScrollRect::Disabled() {
    mDragging = false;
    mVelocity = {};
}

void ScrollRect::LateStep(float) {
    if (mDragging || !FindParts()) return;
    const Vector2 free = viewport->Size() - content->Size();
    if (mSettled && free == mSettledFor && !mAwaited) return;
    if (!HasSize()) return;
    if (mAwaited) SetPosition(*mAwaited);
    mSettledFor = free;
    mSettled = true;
    Glide(Frame::RealSeconds());
}

void ScrollRect::Glide(float seconds) {
    const Room room = Measure();
    const Vector2 end = room.Clamped(room.corner);
    const auto glide = [seconds](float place, float nearestEnd, float& velocity) {
        const float beyond = place - nearestEnd;
        if (beyond != 0) {
            velocity = 0;
            return std::abs(beyond) < 0.5f ? nearestEnd : nearestEnd + beyond * std::exp(-PullBack * seconds);
        }
        velocity *= std::pow(SpeedLeftAfterASecond, seconds);
        if (std::abs(velocity) < SlowestGlide) velocity = 0;
        return place + velocity * seconds;
    };
    Place(room, {glide(room.corner.x, end.x, mVelocity.x), glide(room.corner.y, end.y, mVelocity.y)});
}

void ScrollRect::Describe(ClassTable<ScrollRect>& table) {
    table.Field("Horizontal", &ScrollRect::horizontal)
        .Field("Vertical", &ScrollRect::vertical)
        .Field("Content", &ScrollRect::content)
        .Field("Viewport", &ScrollRect::viewport)
        .Field("Padding", &ScrollRect::padding);
}

}  // namespace engine
