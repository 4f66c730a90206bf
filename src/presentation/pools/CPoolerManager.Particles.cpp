/*
 * Plays particles from the pools and reports their start and end to the replay. The forms of
 * UseParticle differ in where the particle is placed: TakeParticle prepares it, the form sets the
 * position, and Show makes it visible. The forms that take a text parse it and forward to the
 * numeric ones. Most ways of ending a particle only stop it and leave it handed out;
 * ReturnParticleInstance also gives it back to its pool.
 */
#include "presentation/pools/CPoolerManager.h"

#include "battle/entities/CEntity.h"
#include "engine/Log.h"
#include "match/CMatchManager.h"
#include "match/replay/CReplayManager.h"
#include "presentation/effects/CCustomLineRenderer.h"
#include "presentation/effects/ZParticleUtility.h"
#include "presentation/pools/CPooler.h"
#include "presentation/pools/CPoolerObjectParticle.h"

using engine::SceneObject;

namespace {

constexpr int FollowsItsTarget = 1;
// Compared exactly with the start height, which works because -1 has an exact float value and is
// also the default of ProjectileFlight.
constexpr float NoStartHeight = -1;

// Configured and initialised, but still hidden.
CPoolerObjectParticle* TakeParticle(CPoolerManager& pools, uint16_t particleID, uint16_t profileID,
                                    CEntity* entity, CEntity* owner) {
    // The pool's id is the number as text, so particle 120 lives in pool "120" whatever its
    // profile. The profile enters only through ParticleInfo, which is set anew at each take.
    auto* particle =
        pools.Take<CPoolerObjectParticle>(engine::ToText(particleID), CPoolerManager::PoolerType::PARTICLE);
    if (!particle) return nullptr;
    particle->ParticleInfo = ZParticleUtility::GetParticleByID(particleID, profileID);
    particle->Entity = entity;
    particle->Init();
    particle->SetOwner(owner);
    return particle;
}

// A text that is no number is logged once here, and the callers then answer none without touching
// a pool.
std::optional<uint16_t> ParticleNumber(std::string_view text) {
    const std::optional<uint16_t> number = engine::ParseNumber<uint16_t>(text);
    if (!number) engine::LogError(engine::Format("[CPoolerManager] '{0}' is no particle ID", text));
    return number;
}

CPoolerObjectParticle* ParticleOf(const CPoolerManager::Handle& object) {
    return object ? object->Get<CPoolerObjectParticle>() : nullptr;
}

void RecordReturn(EParticleReturn function, const CPoolerObjectParticle& particle) {
    CReplayManager::Instance()->OnParticleUnspawn(function, particle.UDID(), particle.ParticleInfo.ID);
}

}  // namespace

SceneObject* CPoolerManager::UseParticle(CEntity* entity, uint16_t particleID, uint16_t profileID,
                                         CEntity* owner, bool skipReplayRecord) {
    // A default flight has no target, no speed and a start height of -1, so the particle stays at
    // its attachment point and is recorded as a plain one.
    return UseParticle(entity, particleID, profileID, owner, skipReplayRecord, ProjectileFlight());
}

SceneObject* CPoolerManager::UseParticle(CEntity* entity, uint16_t particleID, uint16_t profileID,
                                         CEntity* owner, bool skipReplayRecord,
                                         const ProjectileFlight& flight) {
    CPoolerObjectParticle* particle = TakeParticle(*this, particleID, profileID, entity, owner);
    if (!particle) return nullptr;
    particle->SetPositionEntity();
    // Only the height decides. A start of {5, -1, 3} is ignored as a whole, while {5, 0, 3}
    // replaces the position that was just taken from the entity.
    if (flight.start.y != NoStartHeight) particle->SetPosition(flight.start);
    SceneObject* object = particle->Show();
    // Without an entity there is nothing to record the particle against, so it is shown but not
    // reported.
    if (skipReplayRecord || !entity) return object;

    CReplayManager* replay = CReplayManager::Instance();
    // The players of a real-time battle see only where it is.
    const bool isAimed = flight.ProjectileTargetUDID != 0 && flight.speed > 0 && !CMatchManager::IsMPMode();
    // Outside a real-time battle, target 7 with speed 12 and type 1 is recorded as a projectile,
    // with its position and speed. With type 0, or with speed 0, the same particle goes down as an
    // ordinary one on its entity.
    if (isAimed && flight.projectileType == FollowsItsTarget) {
        replay->OnSpawnProjectile(entity, object->Position(), flight.ProjectileTargetUDID, particleID,
                                  profileID, particle->UDID(), flight.speed);
    } else {
        replay->OnSpawnParticles(entity, particleID, profileID, particle->UDID());
    }
    return object;
}

// The place itself is recorded instead of an entity, and the particle is taken with none.
SceneObject* CPoolerManager::UseParticle(engine::Vector3 pos, uint16_t particleID, uint16_t profileID,
                                         CEntity* owner, bool skipReplayRecord) {
    CPoolerObjectParticle* particle = TakeParticle(*this, particleID, profileID, nullptr, owner);
    if (!particle) return nullptr;
    particle->SetPosition(pos);
    if (!skipReplayRecord) {
        CReplayManager::Instance()->OnSpawnParticles(pos, particleID, profileID, particle->UDID());
    }
    return particle->Show();
}

// There is no replay call in this form, and so no parameter to skip it.
SceneObject* CPoolerManager::UseParticle(SceneObject* trans, uint16_t particleID, uint16_t profileID,
                                         CEntity* owner) {
    CPoolerObjectParticle* particle = TakeParticle(*this, particleID, profileID, nullptr, owner);
    if (!particle) return nullptr;
    particle->SetFollowTransform(trans);
    // Also one whose profile does not follow begins there.
    if (trans) particle->SetPosition(trans->Position());
    // This comes last, so whatever position it sets wins over the one of `trans`.
    particle->SetPositionEntity();
    return particle->Show();
}

SceneObject* CPoolerManager::UseParticle(CEntity* entity, std::string_view particleID, uint16_t profileID,
                                         CEntity* owner, bool skipReplayRecord) {
    const std::optional<uint16_t> number = ParticleNumber(particleID);
    return number ? UseParticle(entity, *number, profileID, owner, skipReplayRecord) : nullptr;
}

SceneObject* CPoolerManager::UseParticle(engine::Vector3 pos, std::string_view particleID, uint16_t profileID,
                                         CEntity* owner, bool skipReplayRecord) {
    const std::optional<uint16_t> number = ParticleNumber(particleID);
    return number ? UseParticle(pos, *number, profileID, owner, skipReplayRecord) : nullptr;
}

SceneObject* CPoolerManager::UseParticle(SceneObject* trans, std::string_view particleID, uint16_t profileID,
                                         CEntity* owner) {
    const std::optional<uint16_t> number = ParticleNumber(particleID);
    return number ? UseParticle(trans, *number, profileID, owner) : nullptr;
}

// The particle is stopped but not handed to its pool here, so it still counts as occupied.
// Clearing countParticle drops the uses that ReturnParticleByCount would otherwise still wait for.
void CPoolerManager::ReturnParticle(const Handle& goParticle) {
    CPoolerObjectParticle* particle = ParticleOf(goParticle);
    if (!particle) return;
    particle->StopParticle();
    particle->countParticle = 0;
    RecordReturn(EParticleReturn::Return, *particle);
}

void CPoolerManager::ReturnParticleImmediate(const Handle& goParticle) {
    CPoolerObjectParticle* particle = ParticleOf(goParticle);
    if (!particle) return;
    particle->StopParticleImmediate();
    particle->countParticle = 0;
    RecordReturn(EParticleReturn::Immediate, *particle);
}

// While uses remain, only the count changes and ByCount is recorded. When none is left,
// ReturnParticle stops the particle and records Return, and the ByCount record follows it.
void CPoolerManager::ReturnParticleByCount(const Handle& goParticle) {
    CPoolerObjectParticle* particle = ParticleOf(goParticle);
    if (!particle) return;
    particle->RemoveCount();
    if (particle->GetCount() <= 0) ReturnParticle(goParticle);
    RecordReturn(EParticleReturn::ByCount, *particle);
}

void CPoolerManager::ReturnParticleInstance(const Handle& goParticle) {
    CPoolerObjectParticle* particle = ParticleOf(goParticle);
    if (!particle) return;
    particle->StopParticle();
    // From here on `goParticle` reads as none, so the record below goes through the component
    // pointer. The pool only hides the object, so that pointer stays valid.
    Return(goParticle);
    RecordReturn(EParticleReturn::Instance, *particle);
}

void CPoolerManager::StopParticles() {
    for (const auto& [id, pool] : m_Pooler) {
        // PoolerOccupied answers with a copy, so the loop is not disturbed when stopping an object
        // changes the pool's own list. Pools of every kind are visited, not just those of
        // particles.
        for (const Handle& object : pool->PoolerOccupied()) {
            CPoolerObjectParticle* particle = ParticleOf(object);
            if (particle && particle->isAlive) particle->StopParticle();
            // A jet of steam lasts as long as any fire.
            auto* line = object ? object->Get<CCustomLineRenderer>() : nullptr;
            if (line) line->StopRendering(CCustomLineRenderer::PositionRendering::End);
        }
    }
}

// The search covers a single pool, so `id` must be the one the object was taken with. Any pooled
// object can match, since only the common component is asked for.
SceneObject* CPoolerManager::FindParticleByUDID(uint16_t udid, std::string_view id) const {
    for (const Handle& object : HandedOut(id)) {
        const auto* pooled = object ? object->Get<CPoolerObject>() : nullptr;
        if (pooled && pooled->UDID() == udid) return object.Get();
    }
    return nullptr;
}

// Objects are listed in the order in which they were handed out, so this finds the one that has
// been out longest.
SceneObject* CPoolerManager::FindParticle(std::string_view id) const {
    for (const Handle& object : HandedOut(id)) {
        if (ParticleOf(object)) return object.Get();
    }
    return nullptr;
}
