#pragma once

#include "battle/entities/BattleTypes.h"
#include "engine/Singleton.h"
#include "presentation/models/DummyTypes.h"
#include "presentation/pools/CPool.h"

class CProjectile;

// The projectile entities of a battle, made ten at a time. A shot starts in the entity's next step; its
// controller returns it when it has landed.
class CPoolerProjectile : private engine::Singleton<CPoolerProjectile> {
public:
    // A battle makes it while it loads.
    static CPoolerProjectile* GetInstance();
    // None outside a battle.
    static CPoolerProjectile* Instance() { return Existing(); }
    static void DestroyInstance() { Drop(); }

    // From an attachment point of the owner at somebody, flying as its configuration says. Elements that
    // `damage` does not name count as 0. None when nothing can be shot.
    CProjectile* SpawnProjectile(uint16_t projectileID, uint16_t ownerUDID, uint16_t targetUDID,
                                 const VORN::DamageByElement& damage, VORN::EHitType hitType,
                                 EDummyType dummyType);
    // From the owner's weapon at a point.
    CProjectile* SpawnProjectile(uint16_t projectileID, uint16_t ownerUDID, engine::Vector3 target,
                                 const VORN::DamageByElement& damage, VORN::EHitType hitType);
    CProjectile* SpawnProjectileAnimationPath(uint16_t projectileID, uint16_t ownerUDID, uint16_t targetUDID,
                                              engine::Vector3 begin, engine::Vector3 end,
                                              const VORN::DamageByElement& damage, VORN::EHitType hitType,
                                              EDummyType dummyType);

    // None when all are out.
    CProjectile* Get();
    void Return(CProjectile* obj);
    void Clear() { m_Pooler.Clear(); }
    void IncreasePoolSize();
    const CPool<CProjectile>& Pooler() const { return m_Pooler; }

private:
    friend engine::Singleton<CPoolerProjectile>;

    CPool<CProjectile> m_Pooler;
};
