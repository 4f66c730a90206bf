#include "engine/scene/Bound.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneWorld.h"
#include "engine/widgets/Rectangle.h"

namespace engine::internal {

SceneObject* MakeStandIn(std::unique_ptr<Component> component) {
    // Destroyed before the building ends, so none of its steps ever runs.
    const SceneWorld::Building building;
    SceneObject* object = SceneObject::Create("");
    object->SetActive(false);
    if (component) object->Attach(std::move(component));
    object->GetOrAdd<Rectangle>();
    object->Destroy();
    return object;
}

void SetShown(SceneObject* object, bool shown) {
    if (object) object->SetActive(shown);
}

}  // namespace engine::internal
