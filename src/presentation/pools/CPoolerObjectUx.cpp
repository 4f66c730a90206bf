/*
 * Helps pooled interface pieces find their canvas and their place on the screen. A world point is
 * turned into viewport coordinates, which run from 0 to 1 across the screen, and can then be
 * tested for visibility.
 */
#include "presentation/pools/CPoolerObjectUx.h"

#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/world/Crowd.h"
#include "engine/world/WorldShape.h"

void CPoolerObjectUx::MoveToCanvas(std::string_view canvas) {
    // Every number that rises asks for it.
    static std::map<std::string, engine::Ref<engine::SceneObject>, std::less<>> known;
    engine::Ref<engine::SceneObject>& holder = known[std::string(canvas)];
    // A canvas that was not found leaves an empty entry, so the next call searches again.
    if (!holder) {
        const engine::SceneObject* found = engine::Scene::Find(canvas);
        holder = found ? found->FindDescendant("Pooler") : nullptr;
    }
    if (holder && Owner()->Parent() != holder.Get()) Owner()->SetParent(holder.Get());
}

engine::Vector3 CPoolerObjectUx::ViewportAbove(const engine::Camera& eye, engine::Vector3 point) {
    const engine::Vector3 seen = ToUprightPicture(eye, engine::Crowd::Shown(point));
    const engine::Vector2 screen = engine::Input::ScreenSize();
    return {seen.x / screen.x, seen.y / screen.y, seen.z};
}

bool CPoolerObjectUx::IsInView(engine::Vector3 viewport) {
    // A tenth of the screen is allowed on each side: 1.05 is still in view, 1.2 is not.
    constexpr float Least = -0.1f;
    constexpr float Most = 1.1f;
    return viewport.x >= Least && viewport.x <= Most && viewport.y >= Least && viewport.y <= Most;
}
