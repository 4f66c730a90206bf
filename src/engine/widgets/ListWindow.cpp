#include "engine/widgets/ListWindow.h"

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"

namespace engine {

namespace {

// Badges and shadows reach beyond their rows.
constexpr float Margin = 60;

}  // namespace

ListWindow::ListWindow(const SceneObject& content) {
    const Rectangle* window = content.Parent() ? content.Parent()->Rect() : nullptr;
    if (!window || !window->clips || content.LocalScale() != Vector3::One()) return;
    const Rect seen = window->AroundPivot();
    const Vector3 pivot = content.LocalPosition();
    mSeen = Rect{seen.x - pivot.x - Margin, seen.y - pivot.y - Margin, seen.width + 2 * Margin,
                 seen.height + 2 * Margin};
}

bool ListWindow::Hides(const SceneObject& row) const {
    if (!mSeen) return false;
    // What lies in a container without a size of its own may be anywhere.
    const Rect around = row.Rect() ? row.Rect()->AroundPivot() : Rect();
    if (around.width <= 0 || around.height <= 0 || row.LocalScale() != Vector3::One()) return false;
    const Vector3 pivot = row.LocalPosition();
    const Rect shared =
        Intersection({pivot.x + around.x, pivot.y + around.y, around.width, around.height}, *mSeen);
    return shared.width <= 0 || shared.height <= 0;
}

}  // namespace engine
