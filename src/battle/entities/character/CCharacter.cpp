#include "battle/entities/character/CCharacter.h"

#include "battle/buffs/CBuffManager.h"
#include "battle/entities/character/CDamageComponent.h"
#include "battle/entities/character/CFuryCompoment.h"
#include "battle/entities/character/CHealthCompoment.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "battle/skills/CCommandSkillCompoment.h"
#include "engine/SceneObject.h"

CCharacter::CCharacter(VORN::EEntityType type, std::string name, engine::SceneObject* sceneObject,
                       bool isServer, bool isRemote, uint16_t index)
    : CGameCharacter(type, std::move(name), sceneObject, isServer, isRemote), mIndex(index) {}

CCharacter::~CCharacter() = default;

void CCharacter::RegisterObjectProperties() {
    CGameCharacter::RegisterObjectProperties();
    RegisterObjectState(mHealth, true);
}

bool CCharacter::IsAlive() const {
    const engine::SceneObject* object = SceneObject();
    return GetHealth() > 0 && object && object->IsActive();
}
