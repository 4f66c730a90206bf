// The pools of skills and of projectiles.
#include "battle/entities/CAction.h"
#include "battle/entities/CEntityManager.h"
#include "battle/skills/CProjectile.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/ProjectileInfo.h"
#include "engine/Log.h"
#include "presentation/effects/ZParticleUtility.h"
#include "presentation/models/CGameUtility.Models.h"
#include "presentation/pools/CPoolerProjectile.h"
#include "presentation/pools/CPoolerSkill.h"

using engine::Vector3;
using VORN::EAction;
using VORN::EEntityType;

namespace {

// Used for the first batch and for each later growth.
constexpr int Growth = 10;
// A path ends this far above its target's feet.
constexpr float AimHeight = 5;

// False when the battle has no room for another entity.
template <class Entity>
bool AddEntity(CPool<Entity>& pool, EEntityType type, std::string id) {
    CEntity* entity = CEntityManager::Instance()->CreateObject(
        {.type = type, .id = std::move(id), .isControl = true, .isServer = true, .isRemote = true});
    pool.Add(static_cast<Entity*>(entity));
    return entity != nullptr;
}

template <class Entity>
void Grow(CPool<Entity>& pool, EEntityType type, const char* id) {
    // Stops at the first entity that the battle refuses. Those already added stay, so a pool may
    // grow by fewer than ten, or not at all.
    for (int count = 0; count < Growth; ++count) {
        if (!AddEntity(pool, type, id)) return;
    }
}

// Queues the action on an entity of the pool, which grows when none waits. None when either cannot be had.
template <class Pool>
auto Start(Pool& pool, CAction* spawn) -> decltype(pool.Get()) {
    // Order answers null when it got no action; then no entity is taken out of the pool.
    if (!spawn) return nullptr;
    auto* entity = pool.Get();
    if (!entity) {
        pool.IncreasePoolSize();
        // Asks a second time, as growing does not hand out an entity itself. This may still be
        // null when the battle is full.
        entity = pool.Get();
    }
    if (entity) {
        entity->AddAction(spawn);
    } else {
        // No entity has taken the action over, so it has to be given back here.
        CAction::Return(spawn);
    }
    return entity;
}

// For plain numbers, which are passed on in the very type of the argument: a skillID goes in as
// uint32_t, a skillLevel as uint16_t. Changing a parameter's type in a Spawn method therefore
// changes what is written. Points, damage and the two enums below have overloads of their own,
// which win over this template.
template <class Number>
void WriteArgument(CAction& action, Number number) {
    action.Write(number);
}

void WriteArgument(CAction& action, Vector3 point) {
    for (const float coordinate : {point.x, point.y, point.z}) action.Write(coordinate);
}

// Every element, in their order.
void WriteArgument(CAction& action, const VORN::DamageByElement& damage) {
    // Starts with zeros, so elements missing from the map are written as 0. With 50 for the second
    // element alone, the action gets 0, 50, and then 0 for the rest.
    std::array<int32_t, static_cast<size_t>(VORN::EElemental::Count)> amounts{};
    for (const auto& [element, amount] : damage) {
        // The element becomes an index, so one beyond the table has to be passed over.
        if (element < VORN::EElemental::Count) amounts[static_cast<size_t>(element)] = amount;
    }
    // The count of numbers is the same for each shot, so what follows the damage keeps its place
    // in the action.
    for (const int32_t amount : amounts) action.Write(amount);
}

// The enums are narrowed to a fixed width: one byte for the hit type, two for the dummy type.
void WriteArgument(CAction& action, VORN::EHitType hitType) { action.Write(static_cast<uint8_t>(hitType)); }
void WriteArgument(CAction& action, EDummyType dummyType) { action.Write(static_cast<uint16_t>(dummyType)); }

// The fold writes the arguments from left to right, so their order in the call is their order in
// the action. Whoever reads the action has to keep to the same order.
template <class... Arguments>
CAction* Order(EAction opCode, const Arguments&... arguments) {
    CAction* action = CAction::Create(opCode);
    if (action) (WriteArgument(*action, arguments), ...);
    return action;
}

CEntity* FindEntity(uint16_t udid) { return CEntityManager::Instance()->FindEntityByUDID(udid); }

}  // namespace

CPoolerSkill* CPoolerSkill::GetInstance() {
    // Only the call that makes the pool fills it; later ones just hand it out.
    if (!Existing()) Singleton::Instance()->IncreasePoolSize();
    return Existing();
}

CSkill* CPoolerSkill::Get() { return m_Pooler.Get(); }
void CPoolerSkill::Return(CSkill* obj) { m_Pooler.Return(obj); }
void CPoolerSkill::IncreasePoolSize() { Grow(m_Pooler, EEntityType::Skill, "skill"); }

void CPoolerSkill::SpawnSkill(uint16_t casterUDID, uint32_t skillID, uint16_t skillLevel, uint16_t targetUDID,
                              EAction cmdSkill, const Parameters* parameters) {
    // Checked before Order, so that no action is created for a command that casts nothing.
    if (cmdSkill != EAction::SKILL_SPAWN_INSTANCE && cmdSkill != EAction::SKILL_SPAWN_TARGETENTITY) return;
    Cast(Order(cmdSkill, skillID, skillLevel, casterUDID, targetUDID), parameters);
}

void CPoolerSkill::SpawnSkill(uint16_t casterUDID, uint32_t skillID, uint16_t skillLevel, Vector3 pos,
                              uint16_t targetUDID, const Parameters* parameters) {
    // The target's UDID is written before the point, though the parameters come the other way
    // round. That keeps the first four arguments the same as in the other overload.
    Cast(Order(EAction::SKILL_SPAWN_TARGETPOSITION, skillID, skillLevel, casterUDID, targetUDID, pos),
         parameters);
}

void CPoolerSkill::Cast(CAction* spawn, const Parameters* parameters) {
    // The parameters may follow after the action has been queued, because the entity carries it
    // out only in its next step.
    if (CSkill* skill = Start(*this, spawn)) skill->SetStartParameter(parameters);
}

CPoolerProjectile* CPoolerProjectile::GetInstance() {
    if (Existing()) return Existing();
    CPoolerProjectile* pool = Singleton::Instance();
    // The first ten get the ids "projectile1" to "projectile10". Those that IncreasePoolSize adds
    // later all carry the plain id "projectile".
    for (int number = 1; number <= Growth; ++number) {
        AddEntity(pool->m_Pooler, EEntityType::Projectile, "projectile" + engine::ToText(number));
    }
    return pool;
}

CProjectile* CPoolerProjectile::Get() { return m_Pooler.Get(); }
void CPoolerProjectile::Return(CProjectile* obj) { m_Pooler.Return(obj); }
void CPoolerProjectile::IncreasePoolSize() { Grow(m_Pooler, EEntityType::Projectile, "projectile"); }

CProjectile* CPoolerProjectile::SpawnProjectile(uint16_t projectileID, uint16_t ownerUDID,
                                                uint16_t targetUDID, const VORN::DamageByElement& damage,
                                                VORN::EHitType hitType, EDummyType dummyType) {
    const ProjectileInfo* info = ZParticleUtility::GetInfoProjectile(projectileID);
    if (!info) {
        engine::LogError("[CPoolerProjectile] There is no projectile " + engine::ToText(projectileID));
        return nullptr;
    }
    // Other ways of flying need only the UDIDs. A path needs two points, which are worked out
    // below from where both entities are now.
    if (info->type != VORN::EProjectileFlyType::AnimationPath) {
        return Start(*this, Order(EAction::PROJECTILE_SPAWN, projectileID, ownerUDID, targetUDID, damage,
                                  hitType, dummyType));
    }
    const CEntity* owner = FindEntity(ownerUDID);
    const CEntity* target = FindEntity(targetUDID);
    // Without either entity the path lacks an end. No action has been created yet, so there is
    // nothing to give back.
    if (!owner || !target) return nullptr;
    // The path starts at the owner's attachment point and ends 5 above the target's position: a
    // target at height 2 is aimed at in height 7.
    return SpawnProjectileAnimationPath(
        projectileID, ownerUDID, targetUDID, CGameUtility::GetDummyPosition(owner, dummyType),
        target->GetPosition() + Vector3::Up() * AimHeight, damage, hitType, dummyType);
}

CProjectile* CPoolerProjectile::SpawnProjectile(uint16_t projectileID, uint16_t ownerUDID, Vector3 target,
                                                const VORN::DamageByElement& damage, VORN::EHitType hitType) {
    const CEntity* owner = FindEntity(ownerUDID);
    if (!owner) return nullptr;
    const Vector3 begin = CGameUtility::GetDummyPosition(owner, EDummyType::ProjectileOutput);
    // The shot goes at a point, so 0 is written where the target's UDID would be.
    return SpawnProjectileAnimationPath(projectileID, ownerUDID, 0, begin, target, damage, hitType,
                                        EDummyType::ProjectileOutput);
}

CProjectile* CPoolerProjectile::SpawnProjectileAnimationPath(uint16_t projectileID, uint16_t ownerUDID,
                                                             uint16_t targetUDID, Vector3 begin, Vector3 end,
                                                             const VORN::DamageByElement& damage,
                                                             VORN::EHitType hitType, EDummyType dummyType) {
    return Start(*this, Order(EAction::PROJECTILE_SPAWN_ANIMATION_PATH, projectileID, ownerUDID, targetUDID,
                              begin, end, damage, hitType, dummyType));
}
