#pragma once

#include "battle/entities/BattleTypes.h"
#include "engine/Math.h"
#include "engine/Object.h"

#include <string>
#include <string_view>

class CCharacter;
namespace engine {
class SceneObject;
}

// What skills and buffs let be seen. Particles are named as "id-profile": a text without a hyphen is none,
// and any other that is not two numbers is an error in the log.
namespace CGameUtility {

// On the character, with its next step. Without a caster it is its own.
void SpawnParticle(CCharacter* character, std::string_view idParticle, const CCharacter* caster = nullptr);
// At once, on all the living whom a scan finds.
void SpawnParticleAOE(CCharacter* attacker, engine::Vector3 position, uint16_t range,
                      VORN::EScanMode scanMode, std::string_view idParticle);
// At points within a square around `pos`, which the battle's generator draws.
void SpawnParticleRandomAOE(engine::Vector3 pos, float range, int quantity, std::string_view idParticle);
engine::Ref<engine::SceneObject> SpawnFreeLineRenderer(engine::SceneObject* start, engine::SceneObject* end,
                                                       const std::string& id, float time);

}  // namespace CGameUtility
