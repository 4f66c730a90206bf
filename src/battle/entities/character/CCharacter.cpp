#include "battle/entities/character/CCharacter.h"

#include "engine/SceneObject.h"

void CCharacter::RegisterObjectProperties() {
    CGameCharacter::RegisterObjectProperties();
    RegisterObjectState(mHealth, true);
}

bool CCharacter::IsAlive() const {
    const engine::SceneObject* object = SceneObject();
    return GetHealth() > 0 && object && object->IsActive();
}
