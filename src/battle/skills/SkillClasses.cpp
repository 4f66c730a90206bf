/*
 * Plugs the skill and projectile classes into the entity registry, so that the registry can build
 * them through stored functions.
 */
#include "battle/skills/SkillClasses.h"

#include "battle/entities/CEntityManager.h"
#include "battle/skills/CProjectile.h"
#include "battle/skills/CProjectileController.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/CSkillController.h"
#include "engine/SceneObject.h"

namespace {

template <class Entity, class Controller>
void SetKind(VORN::EEntityType type) {
    // Works on the kind already registered and replaces just its two makers, so its other settings
    // stay as they were. The lambdas capture nothing; the classes they build are fixed by the
    // template arguments.
    EntityKind kind = CEntityManager::Kind(type);
    kind.addController = [](engine::SceneObject& object, const EntityOrder&) { object.Add<Controller>(); };
    kind.makeEntity = [](const EntityOrder& order, engine::SceneObject* object) -> std::unique_ptr<CEntity> {
        return std::make_unique<Entity>(order.type, order.id, object, order.isServer, order.isRemote);
    };
    CEntityManager::SetKind(type, kind);
}

}  // namespace

void RegisterSkillClasses() {
    SetKind<CSkill, CSkillController>(VORN::EEntityType::Skill);
    SetKind<CProjectile, CProjectileController>(VORN::EEntityType::Projectile);
}
