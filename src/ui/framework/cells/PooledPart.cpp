/*
 * Reuses a child by its name before it asks the pool; the one taken is given that name, so the
 * next call finds it.
 */
#include "ui/framework/cells/PooledPart.h"

#include "presentation/pools/CPoolerManager.h"

engine::SceneObject* FindOrTakePart(engine::SceneObject* holder, std::string_view name) {
    if (!holder) return nullptr;
    if (engine::SceneObject* there = holder->FindChild(name)) return there;
    engine::SceneObject* taken = CPoolerManager::Instance()->UseUx(name);
    if (!taken) return nullptr;
    taken->SetName(std::string(name));
    taken->SetParent(holder);
    taken->SetSiblingIndex(0);
    return taken;
}
