/*
 * Turns the particle and sound names of skills and buffs into calls on the pooler, the characters,
 * the audio manager and the replay. Functions that take an "id-profile" text parse it first and
 * stop when it yields nothing, so no scan and no random draw happens for it. Those that take a
 * ParticleList pass its entries on, already split into id and profile. Sounds come from a common
 * folder, or first from a subfolder named after the caster's model. Nothing is kept here between
 * calls.
 */
#include "battle/rules/CGameUtility.Effects.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Targets.h"
#include "battle/rules/ParticleRef.h"
#include "core/CGameUtility.Random.h"
#include "data/CDlcUtility.h"
#include "engine/Log.h"
#include "engine/assets/Asset.h"
#include "match/replay/CReplayManager.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/pools/CPoolerObject.h"
#include "tables/CDataManager.h"

using engine::Vector3;

namespace CGameUtility {
namespace {

std::optional<ParticleRef> ReadParticle(std::string_view text) {
    // Missing hyphens are the silent case; only a text that has one and still fails to parse
    // reaches the log. Callers treat both results alike and show nothing.
    if (text.find('-') == std::string_view::npos) return std::nullopt;
    const std::optional<ParticleRef> particle = ParticleRef::Parse(text);
    if (!particle) engine::LogError("[CGameUtility] Not a particle and its profile: " + std::string(text));
    return particle;
}

// Unlike loading, asking logs no error: few characters have sounds of their own.
bool IsSound(std::string_view path) {
    // The built-in store is asked only when the DLC has no such clip.
    return CDlcUtility::GetResourceFromDLC(path, engine::AssetKind::Clip) ||
           engine::AssetStore::BuiltIn().Load(path, engine::AssetKind::Clip);
}

}  // namespace

void SpawnParticle(CCharacter* character, std::string_view idParticle, const CCharacter* caster) {
    if (!character) return;
    const std::optional<ParticleRef> particle = ReadParticle(idParticle);
    // Without a caster the character itself is passed as one, whereas SpawnParticles hands a null
    // caster on as it is.
    if (particle)
        character->ActionSpawnParticle(particle->id, particle->profile, caster ? caster : character);
}

void SpawnParticleAOE(CCharacter* attacker, Vector3 position, uint16_t range, VORN::EScanMode scanMode,
                      std::string_view idParticle) {
    const std::optional<ParticleRef> particle = ReadParticle(idParticle);
    if (!particle) return;
    Targets targets;
    // A null attacker leaves the list empty, so the loop then does nothing and the answer needs no
    // check.
    FindTargetAOE(attacker, position, scanMode, targets, {}, range);
    for (CCharacter* target : targets) {
        // Modes such as AllEnemy also find the dead, so they are sorted out here.
        if (target->IsAlive())
            CPoolerManager::Instance()->UseParticle(target, particle->id, particle->profile, attacker);
    }
}

void SpawnParticleRandomAOE(Vector3 pos, float range, int quantity, std::string_view idParticle) {
    const std::optional<ParticleRef> particle = ReadParticle(idParticle);
    if (!particle) return;
    for (int i = 0; i < quantity; ++i) {
        Vector3 point = pos;
        // Each particle costs two draws, x before z. Another order or number of draws would change
        // what later draws from the same generator yield. With a range of 10, a point in a corner
        // of the square lies about 14 away.
        point.x += LogicalRandomInRange(-range, range);
        point.z += LogicalRandomInRange(-range, range);
        CPoolerManager::Instance()->UseParticle(point, particle->id, particle->profile, nullptr);
    }
}

engine::Ref<engine::SceneObject> SpawnFreeLineRenderer(engine::SceneObject* start, engine::SceneObject* end,
                                                       const std::string& id, float time) {
    return CPoolerManager::Instance()->UseFreeLineRenderer(start, end, id, time);
}

void RecordLine(const engine::SceneObject* line, LineEnd start, LineEnd end, float seconds) {
    // The pooled object supplies the pool id and the UDID under which the line is recorded, so a
    // line without one cannot be told to the replay.
    const CPoolerObject* pooled = line ? line->Get<CPoolerObject>() : nullptr;
    CReplayManager* recorder = CReplayManager::Existing();
    if (!pooled || !recorder) return;
    recorder->OnSpawnLineRendererDummyToDummy(start.character.UDID(), static_cast<uint8_t>(start.dummy),
                                              end.character.UDID(), static_cast<uint8_t>(end.dummy),
                                              pooled->IDPooler, seconds, pooled->UDID());
}

void SpawnParticles(CCharacter& character, const ParticleList& particles, const CCharacter* caster) {
    for (const ParticleRef particle : particles)
        character.ActionSpawnParticle(particle.id, particle.profile, caster);
}

void ShowParticlesOn(CCharacter& character, const ParticleList& particles, CCharacter* caster) {
    for (const ParticleRef particle : particles)
        CPoolerManager::Instance()->UseParticle(&character, particle.id, particle.profile, caster);
}

void ShowParticlesAt(Vector3 position, const ParticleList& particles, CCharacter* caster) {
    for (const ParticleRef particle : particles)
        CPoolerManager::Instance()->UseParticle(position, particle.id, particle.profile, caster);
}

engine::AudioSource* PlaySoundAt(Vector3 position, std::string_view name) {
    if (name.empty()) return nullptr;
    return CAudioManager::Instance()->PlaySFX3D(CDataManager::SFX_CHARACTER_BASE_PATH, name, position, false);
}

engine::AudioSource* PlaySoundOn(const CCharacter& character, std::string_view name, bool isLoop) {
    if (name.empty() || !character.SceneObject()) return nullptr;
    return CAudioManager::Instance()->PlaySFX3D(CDataManager::SFX_CHARACTER_BASE_PATH, name,
                                                character.SceneObject(), isLoop);
}

engine::AudioSource* PlayOwnSoundAt(Vector3 position, std::string_view name, const CCharacter& caster) {
    const CCharacterData* data = caster.GetCharacterData();
    // Without character data there is no model to name a folder after, so the common sound is the
    // only choice.
    if (name.empty() || !data) return PlaySoundAt(position, name);
    const std::string folder = CDataManager::SFX_CHARACTER_BASE_PATH + data->GetModel() + "/";
    if (!IsSound(folder + std::string(name))) return PlaySoundAt(position, name);
    engine::AudioSource* own = CAudioManager::Instance()->PlaySFX3D(folder, name, position, false);
    // A clip that exists may still yield no source when played; the common sound is then tried as
    // well.
    return own ? own : PlaySoundAt(position, name);
}

}  // namespace CGameUtility
