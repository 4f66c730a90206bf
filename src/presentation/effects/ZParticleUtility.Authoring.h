#pragma once

#include "engine/Json.h"
#include "presentation/effects/ParticleInfo.h"

struct EntityProjectile;

// A kind of projectile, as a tool lists it.
struct ParticleProjectile {
    std::string id, name, prefab, particle;
};

// For authoring tools: these read and change the files in the content folder itself, and leave the tables of
// the running game alone. A file is written back whole, without blanks and without its comments.
//
// A missing or faulty file throws engine::ParseError, for the tool to catch; the file is unchanged then.
namespace ZParticleUtility {

// Particles come with all their profiles, and without their chain. None for an empty file, or when no
// particle fits.
std::optional<std::vector<ParticleInfo>> ReadConfigEditor();
std::optional<ParticleInfo> GetParticleByPrefab(std::string_view prefab);
std::optional<std::vector<ParticleProfile>> GetProfileParticleById(int id);

std::vector<ParticleProjectile> GetProjectileConfigEditor();
std::vector<EntityProjectile> GetEntityProjectileEditor();
// One value of what a character shoots in a slot: ("h3", "Normal", "Speed"). "" when there is none.
std::string GetCurrentProjectile(std::string_view id, std::string_view skill, std::string_view property);
// At least 0.
int GetMaxIdProjectile();

// With the next free ID. `extraData` holds further keys, such as "Trajectory", "Height" and "Duration".
void AddNewProjectile(std::string_view name, std::string_view type, std::string_view speed,
                      std::string_view particle);
void AddNewTrajectoryProjectile(std::string_view name, std::string_view type, std::string_view particle,
                                const engine::JsonObject& extraData);
// The first one with that ID.
void EditProjectile(int id, std::string_view type, std::string_view speed, std::string_view particle);
void EditProjectile(int id, std::string_view type, std::string_view speed, std::string_view particle,
                    const engine::JsonObject& extraData);
// Every one with that ID.
void AddParticleToProjectile(std::string_view projectileid, std::string_view particle);
void AddProjectileToSkill(std::string_view entityid, std::string_view skill, std::string_view projectileid);

}  // namespace ZParticleUtility
