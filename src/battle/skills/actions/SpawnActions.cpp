// Actions that shoot projectiles and show particles. The projectiles carry no damage: a skill rides on one,
// and acts when it passes somebody or arrives.

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "battle/rules/Ground.h"
#include "battle/rules/ParticleRef.h"
#include "battle/skills/CSkillController.h"
#include "battle/skills/actions/SkillActions.h"
#include "battle/skills/actions/SkillArea.h"
#include "presentation/models/CGameUtility.Models.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/pools/CPoolerProjectile.h"

using engine::Vector3;

namespace {

constexpr float StraightReach = 1000;

// What the projectile actions read alike.
struct Shot {
    Shot(SkillCall& call, const char* idKey) : call(call) {
        // Nothing is tested here. A failure stays in the call, so each user of a Shot has to check
        // the call before it lets the projectile fly.
        call.Need(idKey, id).May<uint16_t>("AttachSkillToProjectile", rides);
    }

    // In the name of whoever casts the skill.
    void Fly(Vector3 begin, Vector3 end, uint16_t targetUDID = 0) const {
        if (!call.cast.Caster()) return;
        Keep(CPoolerProjectile::GetInstance()->SpawnProjectileAnimationPath(
            id, call.cast.Caster()->UDID(), targetUDID, begin, end, {}, VORN::EHitType::None,
            EDummyType::ProjectileOutput));
    }
    // Level with where it begins.
    void FlyStraight(Vector3 begin, Vector3 direction) const {
        // The reach is measured along the full direction, and only then is the end lifted or
        // lowered to the starting height. From (0, 3, 0) along (0, -3, 4) the unit direction is
        // (0, -0.6, 0.8), so the end is (0, 3, 800): a steep aim shortens the flight over ground.
        const Vector3 end = begin + engine::Normalized(direction) * StraightReach;
        Fly(begin, {end.x, begin.y, end.z});
    }
    // Takes the outcome of a spawn, null included. A projectile goes to the cast together with the
    // flag that says whether the skill rides on it. Null matters only when the skill was to ride;
    // otherwise the cast just goes on without the shot.
    void Keep(CProjectile* projectile) const {
        if (projectile) {
            call.cast.TakeProjectile(*projectile, rides);
        } else if (rides) {
            // The pool had none, and the cast would wait for it for ever.
            call.cast.SetState(VORN::ESkillControllerState::End);
        }
    }

    SkillCall& call;
    uint16_t id = 0;
    // Riding is the default, so a skill that should stay behind has to set
    // "AttachSkillToProjectile" to 0.
    bool rides = true;
};

void SpawnProjectile(SkillCall& call) {
    const Shot shot(call, "idprojectile");
    EDummyType output = EDummyType::ProjectileOutput;
    // Both parties come from the cast here, not from parameters, and "dummytype" may be left out.
    // The one test of the call below covers the keys read by Shot as well.
    const CCharacter* caster = call.cast.Caster();
    const CCharacter* target = call.cast.Target();
    call.May<uint16_t>("dummytype", output);
    if (!call || !call.IsThere(caster, "Caster") || !call.IsThere(target, "Target")) return;
    shot.Fly(CGameUtility::GetDummyPosition(caster, output), target->GetPosition(), target->UDID());
}

// Caster and target may be entities of any kind.
void SpawnProjectileWithStraight(SkillCall& call) {
    const Shot shot(call, "idprojectile");
    uint16_t casterUDID = 0, targetUDID = 0;
    EDummyType output{};
    call.Need("Caster", casterUDID).Need("Target", targetUDID).Need<uint16_t>("dummytype", output);
    if (!call) return;
    const CEntity* caster = CEntityManager::Instance()->FindEntityByUDID(casterUDID);
    const CEntity* target = CEntityManager::Instance()->FindEntityByUDID(targetUDID);
    if (!call.IsThere(caster, "Caster") || !call.IsThere(target, "Target")) return;
    // The starting point has to be known first, because the direction runs from there to the
    // target and not from the caster's position. The shot itself still flies in the name of the
    // cast's caster, whatever entity "Caster" names.
    const Vector3 begin = CGameUtility::GetDummyPosition(caster, output);
    shot.FlyStraight(begin, target->GetPosition() - begin);
}

void SpawnProjectileWithStraightNonTarget(SkillCall& call) {
    const Shot shot(call, "idprojectile");
    EDummyType output{};
    call.Need("Caster", call.caster).Need<uint16_t>("dummytype", output);
    if (!call || !call.IsThere(call.caster.Get(), "Caster")) return;
    shot.FlyStraight(CGameUtility::GetDummyPosition(call.caster.Get(), output), FacingOf(*call.caster));
}

std::optional<Vector3> MiddleOfFightingZone(const CCharacter& character) {
    const CRadaComponent* radar =
        character.CharController() ? character.CharController()->RadaComponent() : nullptr;
    // The zone is spanned by the first two boundaries on the radar; further ones are ignored. With
    // these at (-10, 0, 2) and (30, 0, 2) the middle is (10, 0, 2).
    if (!radar || radar->BoundaryList.size() < 2 || !radar->BoundaryList[0] || !radar->BoundaryList[1])
        return std::nullopt;
    return (radar->BoundaryList[0]->Position() + radar->BoundaryList[1]->Position()) * 0.5f;
}

// Across the field, along its x axis.
void SpawnProjectileWithStraightFromAToB(SkillCall& call) {
    const Shot shot(call, "ProjectileID");
    Vector3 offset;
    uint16_t length = 0;
    call.Need("PosX", offset.x).Need("PosY", offset.y).Need("PosZ", offset.z).Need("Long", length);
    if (!call || !call.IsThere(call.cast.Caster(), "Caster")) return;
    const std::optional<Vector3> middle = MiddleOfFightingZone(*call.cast.Caster());
    // Without a zone this behaves as if the pool had been empty: a cast that was to ride is ended,
    // and nothing is logged.
    if (!middle) return shot.Keep(nullptr);
    const Vector3 begin = *middle + offset;
    // The length is unsigned, so the flight goes towards larger x. From a middle of (10, 0, 2), an
    // offset of (-5, 1, 0) and a length of 20 lead from (5, 1, 2) to (25, 1, 2).
    shot.Fly(begin, begin + Vector3{static_cast<float>(length), 0, 0});
}

CProjectile* ShootAtPoint(const CCharacter& shooter, uint16_t projectileID, Vector3 aim) {
    // Unlike the flights of Shot, which use EHitType::None, this one is spawned with a normal hit
    // type. The result may be null, which Shot::Keep deals with.
    return CPoolerProjectile::GetInstance()->SpawnProjectile(projectileID, shooter.UDID(), aim, {},
                                                             VORN::EHitType::Normal);
}

void SpawnProjectileDropDown(SkillCall& call) {
    constexpr Vector3 BesideFeet{-1, 0, 0};
    const Shot shot(call, "idprojectile");
    if (!call.Need("attacker", call.caster) || !call.caster) return;
    // The step aside is along the x axis of the world, so it does not depend on where the attacker
    // faces.
    shot.Keep(ShootAtPoint(*call.caster, shot.id, call.caster->GetPosition() + BesideFeet));
}

// One more for the eye, aimed beside the target. It flies and ends by itself.
void FuncSpawnSubProjectileHorizontal(SkillCall& call) {
    uint16_t projectileID = 0;
    float distance = 0;
    // An absent key has to be caught before Need sees it: Abort logs all parameters, while a value
    // that does not parse is left to the row's KeyAndText line.
    if (!call.Has("idprojectile") || !call.Has("distance")) return call.Abort("A key is missing");
    if (!call.Need("idprojectile", projectileID).Need("distance", distance)) return;
    const CCharacter* caster = call.cast.Caster();
    const CCharacter* target = call.cast.Target();
    if (!target) return;
    const std::optional<Vector3> aside =
        caster ? OnGrid(Sideways(caster->GetPosition(), target->GetPosition(), distance)) : std::nullopt;
    if (!aside) return call.Fail("There is no place to aim at");
    ShootAtPoint(*caster, projectileID, target->GetPosition() + *aside);
}

void UnspawnProjectile(SkillCall& call) { call.cast.UnspawnProjectile(); }

void SpawnParticle(SkillCall& call) {
    ParticleRef particle;
    if (call.NeedParties() && call.Need("Particle", particle))
        call.target->ActionSpawnParticle(particle.id, particle.profile, call.caster.Get());
}

// Different for every skill and caster; 0 for a particle that is not to be kept.
uint32_t CacheKey(SkillCall& call) {
    // With a CacheID of 3, skill 12 and caster 7 the key is 3 + 120000 + 70 = 120073. Keys stay
    // apart as long as CacheID is 1 to 9 and the UDID is below 1000, since 9 + 999 * 10 = 9999 is
    // still less than PerSkill. The caster must have been read into the call before.
    constexpr uint32_t PerSkill = 10000, PerCaster = 10;
    int cacheID = 0;
    call.May("CacheID", cacheID);
    if (cacheID == 0) return 0;
    return static_cast<uint32_t>(cacheID) + call.SkillID() * PerSkill + call.caster->UDID() * PerCaster;
}

void ShowAt(SkillCall& call, ParticleRef particle, Vector3 position) {
    engine::SceneObject* shown =
        CPoolerManager::Instance()->UseParticle(position, particle.id, particle.profile, call.caster.Get());
    const uint32_t key = CacheKey(call);
    // The first particle under a key keeps its place: a later one is shown but not stored. Looking
    // the key up creates an empty slot, which counts as free.
    if (key != 0 && !call.cast.CachedParticles[key]) call.cast.CachedParticles[key] = shown;
}

void SpawnParticleAtPosition(SkillCall& call) {
    ParticleRef particle;
    if (call.NeedParties() && call.Need("Particle", particle))
        ShowAt(call, particle, call.target->GetPosition());
}

void SpawnParticleAtPositionByHorizontal(SkillCall& call) {
    ParticleRef particle;
    if (!call.NeedParties() || !call.Need("Particle", particle)) return;
    float distance = 0;
    call.Need("Distance", distance);
    const Vector3 target = call.target->GetPosition();
    // The place is moved onto the grid, and without a grid no particle is shown.
    if (const std::optional<Vector3> place =
            OnGrid(target + Sideways(call.caster->GetPosition(), target, distance)))
        ShowAt(call, particle, *place);
}

void UnspawnParticle(SkillCall& call) {
    if (!call.Need("Caster", call.caster) || !call.caster) return;
    // Extracting takes the entry out of the cache before the particle goes back to the pool, so a
    // second run finds nothing and cannot return it twice. The key matches only for the same
    // skill, caster and CacheID as in ShowAt; key 0 is never stored there and finds nothing.
    if (const auto cached = call.cast.CachedParticles.extract(CacheKey(call)))
        CPoolerManager::Instance()->ReturnParticle(cached.mapped());
}

using namespace Complaint;

// FuncSpawnSubProjectileHorizontal is the one row here with words for a bad parameter. In the
// others a parameter that does not parse stops the action without a log line.
constexpr SkillAction Actions[] = {
    {"FuncSpawnProjectile", SpawnProjectile, "SpawnProjectile", Silent, IsNull},
    {"FuncSpawnProjectileStraight", SpawnProjectileWithStraight, "SpawnProjectileWithStraight", Silent,
     ActionIsNull},
    {"FuncSpawnProjectileWithStraightNonTarget", SpawnProjectileWithStraightNonTarget,
     "SpawnProjectileWithStraightNonTarget", Silent, ActionIsNull},
    {"FuncSpawnProjectileWithStraightFromAToB", SpawnProjectileWithStraightFromAToB,
     "SpawnProjectileWithStraightFromAToB", Silent, ActionIsNull},
    {"FuncSpawnProjectileDropDown", SpawnProjectileDropDown},
    {"FuncSpawnSubProjectileHorizontal", FuncSpawnSubProjectileHorizontal, "FuncSpawnSubProjectileHorizontal",
     KeyAndText},
    {"FuncUnspawnProjectile", UnspawnProjectile},
    {"FuncSpawnParticle", SpawnParticle},
    {"FuncSpawnParticleAtPosition", SpawnParticleAtPosition},
    {"FuncSpawnParticleAtPositionByHorizontal", SpawnParticleAtPositionByHorizontal},
    {"FuncUnspawnParticle", UnspawnParticle},
};

}  // namespace

std::span<const SkillAction> SpawnActions() { return Actions; }
