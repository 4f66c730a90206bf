/*
 * A character lives while it has health and its scene object exists and is active.
 */
#include "battle/entities/CCharacter.h"

#include "engine/SceneObject.h"

bool CCharacter::IsAlive() const {
    const engine::SceneObject* object = SceneObject();
    return GetHealth() > 0 && object && object->IsActive();
}
