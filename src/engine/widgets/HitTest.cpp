#include "engine/layout/Layout.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/ListWindow.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Widget.h"

#include <algorithm>

namespace engine {

namespace {

bool MeetsPointer(const Rectangle::Parts& parts) {
    if (parts.button && parts.button->IsEnabled()) return parts.button->hitTest;
    return std::any_of(parts.widgets.begin(), parts.widgets.end(),
                       [](const Widget* widget) { return widget->hitTest && widget->IsEnabled(); });
}

// `place` is measured from the parent's pivot.
SceneObject* FindHit(SceneObject& object, Vector2 place) {
    const Vector3 scale = object.LocalScale();
    if (!object.IsActive() || scale.x == 0 || scale.y == 0) return nullptr;
    const Rectangle* rectangle = object.Rect();  // a bare object has none, but holds others
    const Rectangle::Parts& parts = Rectangle::PartsOf(object);
    if (parts.canvasGroup && parts.canvasGroup->IsEnabled() && !parts.canvasGroup->hitTest) return nullptr;

    const Vector3 at = object.LocalPosition();
    const Vector3 turned = Inverse(object.LocalRotation()) * Vector3{place.x - at.x, place.y - at.y, 0};
    const Vector2 inside{turned.x / scale.x, turned.y / scale.y};
    const bool within = rectangle && rectangle->AroundPivot().Contains(inside);
    if (rectangle && rectangle->clips && !within) return nullptr;

    const std::span<SceneObject* const> drawn = Layout::Drawn(object);
    const ListWindow window(object);
    for (size_t i = drawn.size(); i-- > 0;) {
        if (window.Hides(*drawn[i])) continue;
        if (SceneObject* hit = FindHit(*drawn[i], inside)) return hit;
    }
    return within && MeetsPointer(parts) ? &object : nullptr;
}

}  // namespace

SceneObject* EventSystem::HitTest(Vector2 place) {
    const std::vector<Canvas*> canvases = Canvas::InOrder();
    for (size_t i = canvases.size(); i-- > 0;) {
        SceneObject& root = *canvases[i]->Owner();
        const Vector3 inParent =
            root.Parent() ? root.Parent()->ToLocal({place.x, place.y, 0}) : Vector3{place.x, place.y, 0};
        if (SceneObject* hit = FindHit(root, {inParent.x, inParent.y}))
            return hit->IsBox() ? hit->Parent() : hit;
    }
    return nullptr;
}

}  // namespace engine
