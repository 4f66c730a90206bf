/*
 * Searches a model depth first for its skin; a child that is switched off is passed over with
 * everything below it.
 */
#include "engine/world/Skin.h"

#include "engine/scene/SceneObject.h"

namespace engine {

Skin* Skin::Of(const SceneObject& model) {
    if (Skin* own = model.Get<Skin>()) return own;
    for (const SceneObject* child : model.Children()) {
        if (Skin* found = child->IsActive() ? Of(*child) : nullptr) return found;
    }
    return nullptr;
}

}  // namespace engine
