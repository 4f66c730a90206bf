#include "engine/layout/LayoutGroup.h"

#include "engine/layout/LayoutElement.h"
#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Rectangle.h"

#include <algorithm>

namespace engine {

void LayoutGroup::Describe(ClassTable<LayoutGroup>& table) {
    table.Field("Padding", &LayoutGroup::mPadding).Field("Alignment", &LayoutGroup::mAlignment);
}

void LayoutGroup::ReportAll(const SceneObject& object) {
    const Rectangle* rectangle = object.Rect();
    if (!rectangle || !rectangle->mStale) return;
    // Inner groups first: outer ones ask them.
    for (const SceneObject* child : object.Children()) ReportAll(*child);
    LayoutGroup* group = rectangle->GetParts().layoutGroup;
    if (!group || !group->IsEnabled()) return;
    group->ReportWidth();
    group->ReportHeight();
}

void LayoutGroup::PlaceAll(const SceneObject& object) {
    const Rectangle* rectangle = object.Rect();
    if (!rectangle || !rectangle->mStale) return;
    LayoutGroup* group = rectangle->GetParts().layoutGroup;
    if (group && group->IsEnabled()) {
        group->PlaceHorizontally();
        group->PlaceVertically();
    }
    for (const SceneObject* child : object.Children()) PlaceAll(*child);
}

std::vector<Rectangle*> LayoutGroup::LaidOut() const {
    std::vector<Rectangle*> children;
    for (const SceneObject* child : Owner()->Children()) {
        if (!child->IsActive() || !child->Rect()) continue;
        const auto* element = child->Get<LayoutElement>();
        if (!element || !element->ignored) children.push_back(child->Rect());
    }
    return children;
}

float LayoutGroup::SizeOf(Axis axis) const {
    const Vector2 size = Owner()->Rect()->mSize;
    return axis == Horizontal ? size.x : size.y;
}

float LayoutGroup::StartOffset(Axis axis, float length) const {
    const bool across = axis == Horizontal;
    const float spare = SizeOf(axis) - length - mPadding.Along(axis);
    return (across ? mPadding.left : mPadding.top) + spare * (across ? mAlignment.x : mAlignment.y);
}

void LayoutGroup::PlaceChild(Rectangle& child, Axis axis, float offset, float length) {
    child.SetAnchors({0, 1}, {0, 1});
    Rect place = child.InParent();
    if (axis == Horizontal) {
        place.x = offset;
        place.width = length;
    } else {
        place.y = SizeOf(Vertical) - offset - length;
        place.height = length;
    }
    child.Hold(place);
}

float LayoutGroup::NeedOf(const Rectangle& child, Axis axis) {
    float need = 0;
    if (const auto* element = child.Owner()->Get<LayoutElement>()) {
        need = axis == Horizontal ? element->minimum.x : element->minimum.y;
    }
    for (const Widget* widget : child.GetParts().widgets) {
        need = std::max(need, axis == Horizontal ? widget->WantedWidth() : widget->HeightAt(child.mSize.x));
    }
    return need > 0 ? need : axis == Horizontal ? child.mSize.x : child.mSize.y;
}

}  // namespace engine
