#include "presentation/pools/CPoolerObjectUx.h"

#include "engine/scene/Scene.h"

void CPoolerObjectUx::MoveToCanvas(std::string_view canvas) {
    const engine::SceneObject* found = engine::Scene::Find(canvas);
    if (engine::SceneObject* holder = found ? found->FindDescendant("Pooler") : nullptr) {
        Owner()->SetParent(holder);
    }
}

bool CPoolerObjectUx::IsInView(engine::Vector3 viewport) {
    constexpr float Least = -0.1f;
    constexpr float Most = 1.1f;
    return viewport.x >= Least && viewport.x <= Most && viewport.y >= Least && viewport.y <= Most;
}
