/*
 * Issues orders for particles on a character and carries them out. The Action methods write an
 * order, and CarryOutParticleOrder handles the same codes, reading the fields in the order in
 * which they were written. mParticles lists the particles held by this character, and a repeated
 * spawn of a living one raises its count instead of adding another. Unspawning ends a particle at
 * once, whereas removing goes by its count.
 */
#include "battle/entities/character/CCharacter.h"

#include "battle/entities/CEntityManager.h"
#include "presentation/pools/CPoolerObjectParticle.h"

using engine::SceneObject;
using VORN::EAction;

namespace {

CPoolerObjectParticle* ParticleOn(const SceneObject* object) {
    // Accepts null, so the results of lookups and of the pool can be passed in unchecked.
    return object ? object->Get<CPoolerObjectParticle>() : nullptr;
}

template <class Test>
SceneObject* FindParticle(const std::vector<engine::Ref<SceneObject>>& objects, Test test) {
    // The first match in list order wins; references that are gone and objects without a particle
    // component are skipped.
    for (const auto& object : objects) {
        const CPoolerObjectParticle* particle = ParticleOn(object.Get());
        if (particle && test(*particle)) return object.Get();
    }
    return nullptr;
}

// The one that an order names by its ID and profile.
SceneObject* ReadParticle(const CCharacter& character, CAction& action) {
    // Read in a statement of its own, since C++ does not fix the order in which the arguments of a
    // call are evaluated, and two reads in one call could swap ID and profile.
    const uint16_t id = action.ReadUInt16();
    return character.GetParticleByIDProfile(id, action.ReadUInt16());
}

}  // namespace

uint16_t CCharacter::ActionSpawnParticle(uint16_t idParticle, uint16_t idProfile, const CEntity* caster) {
    // Drawn here and sent along, so the caller has the number before the order is carried out. A
    // particle newly made by the order takes it as its LogicUDID.
    const uint16_t particleUDID = CPoolerObject::NextUDID();
    if (caster) {
        Order(EAction::PARTICLE_SPAWN, idParticle, idProfile, particleUDID, caster->UDID());
    } else {
        Order(EAction::PARTICLE_SPAWN, idParticle, idProfile, particleUDID, uint32_t{0});
    }
    return particleUDID;
}

void CCharacter::ActionUnspawnParticle(uint16_t particleUDID) {
    Order(EAction::PARTICLE_UNSPAWN_BY_UDID, particleUDID);
}

void CCharacter::ActionUnspawnParticle(uint16_t idParticle, uint16_t idProfile) {
    Order(EAction::PARTICLE_UNSPAWN_BY_IDPROFILE, idParticle, idProfile);
}

void CCharacter::ActionRemoveParticle(uint16_t particleUDID) {
    Order(EAction::PARTICLE_REMOVE_BY_UDID, particleUDID);
}

void CCharacter::ActionRemoveParticle(uint16_t idParticle, uint16_t idProfile) {
    Order(EAction::PARTICLE_REMOVE_BY_IDPROFILE, idParticle, idProfile);
}

void CCharacter::CarryOutParticleOrder(CAction& action) {
    switch (action.OpCode) {
        case EAction::PARTICLE_SPAWN: SpawnParticle(action); break;
        case EAction::PARTICLE_UNSPAWN_BY_UDID:
            UnspawnParticle(GetParticleByUDID(action.ReadUInt16()));
            break;
        case EAction::PARTICLE_UNSPAWN_BY_IDPROFILE: UnspawnParticle(ReadParticle(*this, action)); break;
        case EAction::PARTICLE_REMOVE_BY_UDID: ReleaseParticle(GetParticleByUDID(action.ReadUInt16())); break;
        case EAction::PARTICLE_REMOVE_BY_IDPROFILE: ReleaseParticle(ReadParticle(*this, action)); break;
        default: break;
    }
}

void CCharacter::SpawnParticle(CAction& action) {
    const uint16_t id = action.ReadUInt16();
    const uint16_t profile = action.ReadUInt16();
    const uint16_t particleUDID = action.ReadUInt16();
    CEntity* caster = CEntityManager::Instance()->FindEntityByUDID(action.ReadUInt16());

    // A particle that is still listed but no longer alive does not count as existing, so a fresh
    // one is taken from the pool.
    if (IsParticleExists(id, profile)) {
        // Needs no null check: IsParticleExists has just found a component through the same
        // lookup.
        ParticleOn(GetParticleByIDProfile(id, profile))->AddCount();
        return;
    }
    engine::SceneObject* object = CPoolerManager::Instance()->UseParticle(this, id, profile, caster);
    CPoolerObjectParticle* particle = ParticleOn(object);
    // Also covers a pool that returned no object, as ParticleOn gives null for it.
    if (!particle) return;
    particle->LogicUDID = particleUDID;
    particle->AddCount();
    AddParticle(object);
}

void CCharacter::UnspawnParticle(engine::SceneObject* particle) {
    if (!particle) return;
    // Dropped from the list whatever its count is, unlike in ReleaseParticle.
    RemoveParticle(particle);
    CPoolerManager::Instance()->ReturnParticle(particle);
}

void CCharacter::ReleaseParticle(engine::SceneObject* particle) {
    if (!particle) return;
    CPoolerManager::Instance()->ReturnParticleByCount(particle);
    // Read after the pool has dealt with the count. While it is at least one, others still use the
    // particle and it stays listed; an object without the component counts as zero and goes.
    if (GetParticleCount(particle) < 1) RemoveParticle(particle);
}

void CCharacter::AddParticle(engine::SceneObject* particle) {
    // Those that have ended by themselves would pile up all battle long.
    std::erase(mParticles, nullptr);
    if (ParticleOn(particle)) mParticles.emplace_back(particle);
}

void CCharacter::RemoveParticle(const engine::SceneObject* particle) { std::erase(mParticles, particle); }

SceneObject* CCharacter::GetParticleByUDID(uint16_t udid) const {
    return FindParticle(mParticles,
                        [udid](const CPoolerObjectParticle& particle) { return particle.LogicUDID == udid; });
}

SceneObject* CCharacter::GetParticleByIDProfile(uint16_t id, uint16_t idProfile) const {
    return FindParticle(mParticles, [id, idProfile](const CPoolerObjectParticle& particle) {
        // A particle without a profile never matches, whatever its ID.
        return particle.ParticleInfo.ID == id && particle.Profile() && particle.Profile()->ID == idProfile;
    });
}

bool CCharacter::IsParticleExists(uint16_t particleID, uint16_t profileID) const {
    const CPoolerObjectParticle* particle = ParticleOn(GetParticleByIDProfile(particleID, profileID));
    return particle && particle->isAlive;
}

int CCharacter::GetParticleCount(const engine::SceneObject* particle) {
    const CPoolerObjectParticle* counted = ParticleOn(particle);
    return counted ? counted->GetCount() : 0;
}
