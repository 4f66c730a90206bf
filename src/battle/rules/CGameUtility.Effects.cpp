#include "battle/rules/CGameUtility.Effects.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Targets.h"
#include "battle/rules/ParticleRef.h"
#include "core/CGameUtility.Random.h"
#include "engine/Log.h"
#include "presentation/pools/CPoolerManager.h"

using engine::Vector3;

namespace CGameUtility {
namespace {

std::optional<ParticleRef> ReadParticle(std::string_view text) {
    if (text.find('-') == std::string_view::npos) return std::nullopt;
    const std::optional<ParticleRef> particle = ParticleRef::Parse(text);
    if (!particle) engine::LogError("[CGameUtility] Not a particle and its profile: " + std::string(text));
    return particle;
}

}  // namespace

void SpawnParticle(CCharacter* character, std::string_view idParticle, const CCharacter* caster) {
    if (!character) return;
    const std::optional<ParticleRef> particle = ReadParticle(idParticle);
    if (particle)
        character->ActionSpawnParticle(particle->id, particle->profile, caster ? caster : character);
}

void SpawnParticleAOE(CCharacter* attacker, Vector3 position, uint16_t range, VORN::EScanMode scanMode,
                      std::string_view idParticle) {
    const std::optional<ParticleRef> particle = ReadParticle(idParticle);
    if (!particle) return;
    Targets targets;
    FindTargetAOE(attacker, position, scanMode, targets, {}, range);
    for (CCharacter* target : targets) {
        if (target->IsAlive())
            CPoolerManager::Instance()->UseParticle(target, particle->id, particle->profile, attacker);
    }
}

void SpawnParticleRandomAOE(Vector3 pos, float range, int quantity, std::string_view idParticle) {
    const std::optional<ParticleRef> particle = ReadParticle(idParticle);
    if (!particle) return;
    for (int i = 0; i < quantity; ++i) {
        Vector3 point = pos;
        point.x += LogicalRandomInRange(-range, range);
        point.z += LogicalRandomInRange(-range, range);
        CPoolerManager::Instance()->UseParticle(point, particle->id, particle->profile, nullptr);
    }
}

engine::Ref<engine::SceneObject> SpawnFreeLineRenderer(engine::SceneObject* start, engine::SceneObject* end,
                                                       const std::string& id, float time) {
    return CPoolerManager::Instance()->UseFreeLineRenderer(start, end, id, time);
}

}  // namespace CGameUtility
