#pragma once

#include "battle/entities/BattleTypes.h"
#include "engine/Math.h"
#include "engine/Object.h"

#include <string>
#include <string_view>

class CCharacter;
enum class EDummyType : uint8_t;
struct ParticleList;
namespace engine {
class AudioSource;
class SceneObject;
}  // namespace engine

// What skills and buffs let be seen and heard. Particles are named as "id-profile": a text without a hyphen
// is none, and any other that is not two numbers is an error in the log.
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

// An attachment point of a character.
struct LineEnd {
    const CCharacter& character;
    EDummyType dummy;
};
// Tells the replay of a pooled line between two of them; nothing for none.
void RecordLine(const engine::SceneObject* line, LineEnd start, LineEnd end, float seconds);

// Particles that are left to end by themselves: with the character's next step, or at once.
void SpawnParticles(CCharacter& character, const ParticleList& particles, const CCharacter* caster);
void ShowParticlesOn(CCharacter& character, const ParticleList& particles, CCharacter* caster);
void ShowParticlesAt(engine::Vector3 position, const ParticleList& particles, CCharacter* caster);

// One of the characters' sounds. None when nothing is heard, as for the empty name.
engine::AudioSource* PlaySoundAt(engine::Vector3 position, std::string_view name);
engine::AudioSource* PlaySoundOn(const CCharacter& character, std::string_view name, bool isLoop = false);
// The caster's own sound of that name, or else everybody's.
engine::AudioSource* PlayOwnSoundAt(engine::Vector3 position, std::string_view name,
                                    const CCharacter& caster);

}  // namespace CGameUtility
