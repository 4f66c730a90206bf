#pragma once

#include "core/Value.h"
#include "engine/Singleton.h"
#include "presentation/pools/CPool.h"

#include <map>
#include <string>

class CAction;
class CSkill;
namespace VORN {
enum class EAction;
}

// The skill entities of a battle, made ten at a time. A cast starts in the entity's next step; its controller
// returns it when it has ended.
class CPoolerSkill : private engine::Singleton<CPoolerSkill> {
public:
    using Parameters = std::map<std::string, Value>;

    // A battle makes it while it loads.
    static CPoolerSkill* GetInstance();
    // None outside a battle.
    static CPoolerSkill* Instance() { return Existing(); }
    static void DestroyInstance() { Drop(); }

    // `cmdSkill` is SKILL_SPAWN_INSTANCE or SKILL_SPAWN_TARGETENTITY; anything else casts nothing.
    void SpawnSkill(uint16_t casterUDID, uint32_t skillID, uint16_t skillLevel, uint16_t targetUDID,
                    VORN::EAction cmdSkill, const Parameters* parameters = nullptr);
    void SpawnSkill(uint16_t casterUDID, uint32_t skillID, uint16_t skillLevel, engine::Vector3 pos,
                    uint16_t targetUDID, const Parameters* parameters = nullptr);

    // None when all are out.
    CSkill* Get();
    void Return(CSkill* obj);
    void Clear() { m_Pooler.Clear(); }
    void IncreasePoolSize();
    const CPool<CSkill>& Pooler() const { return m_Pooler; }

private:
    friend engine::Singleton<CPoolerSkill>;
    void Cast(CAction* spawn, const Parameters* parameters);

    CPool<CSkill> m_Pooler;
};
