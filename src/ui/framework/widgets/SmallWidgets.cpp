/*
 * Drives four small components: one that is dragged, one that places a panel, one that spins and
 * one that springs to its size. They work apart from each other. The draggable remembers the
 * parent and place to return to, the spinner its angle, and the pop the share of scale that it
 * applied last.
 */
#include "ui/framework/widgets/SmallWidgets.h"

#include "engine/Frame.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Tween.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Rectangle.h"

namespace {

constexpr float PopSeconds = 0.35f;

// From 0 to 1, and a tenth beyond that on the way.
float Overshooting(float passed) {
    // Half way, left is 0.5 and the result 1 - 0.25 * (1.35 - 1.7), about 1.09; the peak of 1.1
    // comes a little later.
    constexpr float Spring = 1.7f;
    const float left = 1 - passed;
    return 1 - left * left * ((Spring + 1) * left - Spring);
}

engine::SceneObject* TopOf(engine::SceneObject* object) {
    while (object->Parent()) object = object->Parent();
    return object;
}

}  // namespace

// Parent and place are noted before the object changes its parent. Hit tests are off during the
// drag, so that the pointer finds what lies beneath.
void CUxDraggable::DragBegan(const engine::PointerEvent&) {
    isBeingDragged = Owner();
    startPosition = Owner()->Position();
    startParent = Owner()->Parent();
    Owner()->SetParent(panelParent ? panelParent.Get() : TopOf(Owner()));
    Owner()->GetOrAdd<engine::CanvasGroup>()->hitTest = false;
}

void CUxDraggable::Dragged(const engine::PointerEvent& event) {
    Owner()->SetPosition({event.position.x, event.position.y, 0});
}

void CUxDraggable::DragEnded(const engine::PointerEvent&) {
    isBeingDragged = nullptr;
    Owner()->GetOrAdd<engine::CanvasGroup>()->hitTest = true;
    if (!startParent || startParent == Owner()->Parent()) return;
    Owner()->SetParent(startParent.Get());
    Owner()->SetPosition(startPosition);
}

void CUxDraggable::Describe(engine::ClassTable<CUxDraggable>& table) {
    table.Field("panelParent", &CUxDraggable::panelParent);
}

void CUxPopupList::Started() {
    const bool isAbove = Position == PopupPosition::Top;
    // Anchor and pivot share one edge. For Top both are the lower edge, and the panel's foot
    // stands one button height above its parent's foot; Bottom mirrors this.
    const engine::Vector2 edge{0.5f, isAbove ? 0.0f : 1.0f};
    const float height = Button->Size().y;
    Panel->SetAnchors(edge, edge);
    Panel->SetPivot(edge);
    Panel->SetAnchoredPosition({0, isAbove ? height : -height});
}

void CUxPopupList::Describe(engine::ClassTable<CUxPopupList>& table) {
    table.Field("Panel", &CUxPopupList::Panel)
        .Field("Button", &CUxPopupList::Button)
        .Field("Position", &CUxPopupList::Position);
}

void CUxSpin::FrameStep(float) {
    mDegrees = std::fmod(mDegrees + Speed * engine::Frame::RealSeconds(), 360.0f);
    Owner()->SetLocalRotation(engine::Quaternion::FromEuler({0, 0, -mDegrees}));
}

void CUxSpin::Describe(engine::ClassTable<CUxSpin>& table) { table.Field("Speed", &CUxSpin::Speed); }

void CUxPop::Enabled() {
    Resize(From);
    const auto spring = [this](float passed) { Resize(std::lerp(From, 1.0f, Overshooting(passed))); };
    engine::Tween::Start(*this, "size", 0, 1, spring,
                         {.seconds = PopSeconds, .ease = engine::Ease::Linear, .realTime = true});
}

// The template and the layout may have scaled it, too.
void CUxPop::Resize(float share) {
    // Dividing by the last share takes out just this component's part: a scale of 2 becomes 0.6 at
    // share 0.3, and 2 again at share 1.
    const float before = std::exchange(mShare, share);
    Owner()->SetLocalScale(Owner()->LocalScale() * (share / before));
}

void CUxPop::Describe(engine::ClassTable<CUxPop>& table) { table.Field("From", &CUxPop::From); }
