/*
 * Tells what a projectile is and which one a character shoots in each slot, from two lists in the
 * configuration. The field tables say which key fills which member, and ConfigRows::Read builds
 * the rows by them. GetInfoProjectile and GetEntityProjectile fill a shared table on first need
 * and return pointers into it; GetProjectileID reads its list anew on each call and returns a
 * text.
 */
#include "presentation/effects/ZParticleUtility.h"

#include "battle/skills/ProjectileInfo.h"
#include "engine/Singleton.h"
#include "presentation/effects/ConfigRows.h"

using engine::Json;

namespace ZParticleUtility {

namespace {

constexpr auto Required = engine::Presence::Required;

struct ProjectileTables : engine::Singleton<ProjectileTables> {
    std::vector<ProjectileInfo> ListProjectile;
    std::vector<EntityProjectile> ListEntityProjectile;
};

// By its exact name, or its number.
template <class Enum>
Enum ReadExactly(const Json& value) {
    const std::optional<Enum> read = engine::ParseEnum<Enum>(engine::Text(value));
    if (!read) throw engine::ParseError{"unknown: " + engine::Text(value)};
    return *read;
}

void ReadType(const Json& value, ProjectileInfo& info) {
    // The key must be there, but its text may be empty: the type then keeps its default.
    if (!engine::Text(value).empty()) info.type = ReadExactly<VORN::EProjectileFlyType>(value);
}

bool FliesAlongPath(const ProjectileInfo& info) {
    return info.type == VORN::EProjectileFlyType::AnimationPath;
}

void ReadTrajectory(const Json& value, ProjectileInfo& info) {
    // Depends on the type being read already, which is why "Type" has to stand before
    // "Trajectory", "Height" and "Duration" in the table below. For other types the value is
    // ignored, even one that names no trajectory.
    if (FliesAlongPath(info)) info.tranjectoryType = ReadExactly<ZAnimationPath::ETrajectoryType>(value);
}

// Taking the member as a template argument gives each measure its own plain function, which the
// field table can hold.
template <float ProjectileInfo::*Measure>
void ReadPathMeasure(const Json& value, ProjectileInfo& info) {
    if (FliesAlongPath(info)) engine::ReadValue(value, info.*Measure);
}

const engine::JsonField<ProjectileInfo> ProjectileFields[] = {
    {"ID", &ProjectileInfo::id, Required},
    {"Particle", &ProjectileInfo::particle},
    {"TargetParticle", &ProjectileInfo::targetparticle},
    {"Extra", &ProjectileInfo::extra},
    {"Speed", &ProjectileInfo::speed, Required},
    {"Type", ReadType, Required},
    {"Trajectory", ReadTrajectory},
    {"Height", ReadPathMeasure<&ProjectileInfo::trajectoryHeight>},
    {"Duration", ReadPathMeasure<&ProjectileInfo::trajectoryDuration>},
    {"SoundFX", &ProjectileInfo::soundFX},
};

const engine::JsonField<EntityProjectile> ShooterFields[] = {
    {"ID", &EntityProjectile::id, Required},         {"Name", &EntityProjectile::name, Required},
    {"Normal", &EntityProjectile::normal, Required}, {"Skill1", &EntityProjectile::skill1, Required},
    {"Skill2", &EntityProjectile::skill2, Required}, {"Ultimate", &EntityProjectile::ultimate, Required},
};

std::vector<ProjectileInfo> ImportProjectileConfig() {
    return ConfigRows::Read("Configs/Particles/ProjectileBuilderConfig", "projectile", ProjectileFields)
        .value_or(std::vector<ProjectileInfo>());
}

std::vector<EntityProjectile> ImportEntityProjectileConfig() {
    return ConfigRows::Read("Configs/Particles/EntityProjectileConfig", "EntityProjectile", ShooterFields)
        .value_or(std::vector<EntityProjectile>());
}

}  // namespace

const ProjectileInfo* GetInfoProjectile(int projectileid) {
    std::vector<ProjectileInfo>& projectiles = ProjectileTables::Instance()->ListProjectile;
    // Empty means not loaded, so a missing text is tried again on each call. The list is replaced
    // only while it is empty, so pointers handed out earlier stay valid.
    if (projectiles.empty()) projectiles = ImportProjectileConfig();
    return ConfigRows::Find(projectiles, &ProjectileInfo::id, projectileid);
}

const EntityProjectile* GetEntityProjectile(std::string_view id) {
    std::vector<EntityProjectile>& shooters = ProjectileTables::Instance()->ListEntityProjectile;
    if (shooters.empty()) shooters = ImportEntityProjectileConfig();
    return ConfigRows::Find(shooters, &EntityProjectile::id, id);
}

std::string GetProjectileID(std::string_view entityid, int skill) {
    const std::vector<EntityProjectile> shooters = ImportEntityProjectileConfig();
    const EntityProjectile* shooter = ConfigRows::Find(shooters, &EntityProjectile::id, entityid);
    if (!shooter) return "";
    // The order sets the meaning of the number: 0 is normal, 1 and 2 are the skills, 3 is the
    // ultimate. With 15 in skill2, skill 2 gives "15"; -1 and 4 give "".
    const int bySkill[] = {shooter->normal, shooter->skill1, shooter->skill2, shooter->ultimate};
    return skill >= 0 && skill < std::ssize(bySkill) ? engine::ToText(bySkill[skill]) : "";
}

}  // namespace ZParticleUtility

// Stands here because it needs ShooterFields, so tools and game accept the same rows.
std::optional<engine::ParseError> ConfigRows::ReadRow(const Json& row, EntityProjectile& shooter) {
    return engine::ReadRecord(row, shooter, ZParticleUtility::ShooterFields);
}
