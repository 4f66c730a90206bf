/*
 * Keeps an object's place and size relative to its parent. The layout places it through Arrange,
 * while sizes and positions set by code raise flags that make Arrange leave them alone. A change
 * of size runs down through the children, which follow by their anchors, and asks for a new
 * layout. The public measures first bring the layout up to date; the inner helpers read the raw
 * members.
 */
#include "engine/widgets/Rectangle.h"

#include "engine/layout/Layout.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/layout/LayoutItem.h"
#include "engine/layout/LayoutPass.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"

namespace engine {

namespace {

Vector2 Times(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }

Vector2 Between(Vector2 lower, Vector2 upper, Vector2 share) { return lower + Times(upper - lower, share); }

}  // namespace

// The owner's position includes the scrolling. Place and MoveTo take it out and put it back, so
// the layout works as if nothing were scrolled.
Vector2 Rectangle::Place() const { return Vector2{Owner()->mPosition.x, Owner()->mPosition.y} - mScrolled; }

void Rectangle::MoveTo(Vector2 place) {
    Owner()->mPosition.x = place.x + mScrolled.x;
    Owner()->mPosition.y = place.y + mScrolled.y;
}

void Rectangle::Scroll(Vector2 way) {
    // Read before mScrolled changes: position 10 scrolled by 5 becomes 15, while the place stays
    // 10.
    const Vector2 place = Place();
    mScrolled = mScrolled + way;
    MoveTo(place);
}

Vector2 Rectangle::ParentSize() const {
    const SceneObject* parent = Owner()->Parent();
    return parent && parent->Rect() ? parent->Rect()->mSize : Vector2();
}

// Measured from the parent's pivot. Anchors 0 and 1, pivot 0.5 and a parent 400 wide with pivot 0
// give 200.
Vector2 Rectangle::AnchorPoint() const {
    const SceneObject* parent = Owner()->Parent();
    if (!parent || !parent->Rect()) return {};
    return Times(Between(mAnchorMin, mAnchorMax, mPivot) - parent->Rect()->mPivot, ParentSize());
}

Vector2 Rectangle::Size() const {
    LayoutPass::BringUpToDate();
    return mSize;
}

void Rectangle::SetSize(Vector2 size) {
    mSizedByCode = true;
    Resize(size);
}

void Rectangle::Resize(Vector2 size) {
    // Ends the descent where nothing changes and saves a needless layout.
    if (size == mSize) return;
    const Vector2 growth = size - mSize;
    mSize = size;
    for (const SceneObject* child : Owner()->Children()) {
        if (child->Rect()) child->Rect()->Follow(growth, mPivot);
    }
    LayoutPass::Request(*Owner());
}

// Takes the share of the parent's growth that the anchors give. Under a parent with pivot 0.5 that
// grows by 100, anchors at 1 move it by 50, and anchors 0 and 1 with pivot 0.5 only widen it by
// 100. It does not count as sized by code.
void Rectangle::Follow(Vector2 growth, Vector2 parentPivot) {
    MoveTo(Place() + Times(Between(mAnchorMin, mAnchorMax, mPivot) - parentPivot, growth));
    Resize(mSize + Times(mAnchorMax - mAnchorMin, growth));
}

void Rectangle::SetPivot(Vector2 pivot) {
    // The box stays where it is: from pivot 0 to 0.5 at width 200 the place moves by 100, and the
    // children, measured from the pivot, move back by 100.
    const Vector2 shift = Times(pivot - mPivot, mSize);
    mPivot = pivot;
    MoveTo(Place() + shift);
    for (const SceneObject* child : Owner()->Children()) {
        if (child->Rect()) child->Rect()->MoveTo(child->Rect()->Place() - shift);
    }
}

void Rectangle::SetAnchors(Vector2 lower, Vector2 upper) {
    mAnchorMin = lower;
    mAnchorMax = upper;
}

Vector2 Rectangle::AnchoredPosition() const {
    LayoutPass::BringUpToDate();
    return Place() + mScrolled - AnchorPoint();
}

void Rectangle::SetAnchoredPosition(Vector2 position) {
    mPlacedByCode = true;
    // Scrolling is dropped, or it would be added to the position asked for.
    mScrolled = {};
    MoveTo(AnchorPoint() + position);
}

// From the lower anchor to the lower edge. In a parent 400 wide with anchors 0 and 1, a centred
// width of 380 gives 10, and UpperOffset gives -10.
Vector2 Rectangle::LowerOffset() const {
    const Vector2 stretched = Times(mAnchorMax - mAnchorMin, ParentSize());
    return AnchoredPosition() - Times(mPivot, mSize - stretched);
}

Vector2 Rectangle::UpperOffset() const {
    const Vector2 lower = LowerOffset();
    return lower + mSize - Times(mAnchorMax - mAnchorMin, ParentSize());
}

// Undoes the two above: offsets 10 and -10 in a width of 400 give size 380 and position 0.
void Rectangle::SetOffsets(Vector2 lower, Vector2 upper) {
    SetSize(upper - lower + Times(mAnchorMax - mAnchorMin, ParentSize()));
    SetAnchoredPosition(Between(lower, upper, mPivot));
}

Rect Rectangle::OnCanvas() const {
    const Rect around = AroundPivot();
    const Vector3 first = Owner()->ToWorld({around.x, around.y, 0});
    // Takes all four corners, because in a turned object any of them may be the outermost.
    Vector2 lower{first.x, first.y}, upper = lower;
    for (const Vector2 corner : {Vector2{around.Right(), around.y}, Vector2{around.x, around.Top()},
                                 Vector2{around.Right(), around.Top()}}) {
        const Vector3 place = Owner()->ToWorld({corner.x, corner.y, 0});
        lower = {std::min(lower.x, place.x), std::min(lower.y, place.y)};
        upper = {std::max(upper.x, place.x), std::max(upper.y, place.y)};
    }
    return {lower.x, lower.y, upper.x - lower.x, upper.y - lower.y};
}

Rect Rectangle::AroundPivot() const {
    LayoutPass::BringUpToDate();
    return {-mPivot.x * mSize.x, -mPivot.y * mSize.y, mSize.x, mSize.y};
}

Rect Rectangle::InParent() const {
    LayoutPass::BringUpToDate();
    const Vector2 corner = Place() + ParentOrigin() - Times(mPivot, mSize);
    return {corner.x, corner.y, mSize.x, mSize.y};
}

Vector2 Rectangle::ParentOrigin() const {
    const SceneObject* parent = Owner()->Parent();
    return parent && parent->Rect() ? Times(parent->Rect()->mPivot, ParentSize()) : Vector2();
}

const Rectangle::Parts& Rectangle::GetParts() const {
    // Filled once and kept as plain pointers, so mKnowsParts must be false again after components
    // come or go.
    if (std::exchange(mKnowsParts, true)) return mParts;
    mParts = Parts();
    // Keeps the first component of its kind, while `collect` keeps all in their order.
    const auto note = []<class Part>(Part*& part, Component* component) {
        if (!part) part = dynamic_cast<Part*>(component);
    };
    const auto collect = []<class Part>(std::vector<Part*>& parts, Component* component) {
        if (auto* part = dynamic_cast<Part*>(component)) parts.push_back(part);
    };
    for (const auto& component : Owner()->Components()) {
        collect(mParts.widgets, component.get());
        collect(mParts.listeners, component.get());
        collect(mParts.draggables, component.get());
        note(mParts.button, component.get());
        note(mParts.canvasGroup, component.get());
        note(mParts.layoutGroup, component.get());
    }
    return mParts;
}

const Rectangle::Parts& Rectangle::PartsOf(const SceneObject& object) {
    static const Parts None;
    return object.Rect() ? object.Rect()->GetParts() : None;
}

void Rectangle::Arrange(const Rect& place) {
    // The size comes first, since the place of the pivot depends on it.
    if (!mSizedByCode) Resize({place.width, place.height});
    if (mPlacedByCode) return;
    // The inverse of InParent: corner 20, width 100, pivot 0.5 and parent origin 200 give -130.
    MoveTo(Vector2{place.x, place.y} + Times(mPivot, mSize) - ParentOrigin());
}

void Rectangle::Hold(const Rect& place) {
    // Before its holder came, the layout may have shrunk it for want of room.
    if (mItem && mItem->fit != 1)
        Owner()->SetLocalScale(Owner()->LocalScale() / std::exchange(mItem->fit, 1.0f));
    // Cleared so that this one Arrange takes effect, then set so that later ones leave the object
    // to its holder.
    mPlacedByCode = mSizedByCode = false;
    Arrange(place);
    mPlacedByCode = mSizedByCode = mHeld = true;
}

void Rectangle::Release() {
    Layout::ForgetPlace(*this);
    mPlacedByCode = false;
    mScrolled = {};
    // Only a size that came from Hold is given up; one set by SetSize alone stays.
    if (std::exchange(mHeld, false)) mSizedByCode = false;
}

void Rectangle::Describe(ClassTable<Rectangle>& table) {
    table.Field("Clips", &Rectangle::clips)
        .Field("Pivot", &Rectangle::mPivot)
        .Field("AnchorMin", &Rectangle::mAnchorMin)
        .Field("AnchorMax", &Rectangle::mAnchorMax);
}

void Rectangle::Destroyed() {
    Owner()->AskForLayout();
    // The owner must not keep a pointer to a component that is gone.
    Owner()->mRectangle = nullptr;
}

}  // namespace engine
