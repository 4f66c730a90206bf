#pragma once

#include "presentation/effects/ParticleInfo.h"

#include <optional>
#include <span>
#include <string_view>

struct EntityProjectile;
struct ProjectileInfo;

// The tables of particles and projectiles below "Configs/Particles/". Each is read at its first use and kept;
// a bad row is logged and left out, and of two rows with one ID the first counts.
namespace ZParticleUtility {

// With only that profile, or none. An unknown particle gives an empty record.
ParticleInfo GetParticleByID(uint16_t particleID, uint16_t profileID);
// The name of its template below "Prefabs/Particles/"; "", and a line in the log, for an unknown particle.
std::string GetPrefabNameByID(int id);
// Reads the particles now, so that no battle has to.
void ImportDictionaryParticle();

// None when the table has no such row.
const ProjectileInfo* GetInfoProjectile(int projectileid);
// What a character shoots.
const EntityProjectile* GetEntityProjectile(std::string_view id);

// For tools: these read the texts anew. None when the text is empty, "" for what it does not hold.
std::optional<std::vector<ParticleInfo>> ReadAndParseParticleConfig();
std::optional<std::string> GetParticleNameByID(int id);
std::optional<std::string> GetProfileNameByID(int id, int profileid);
// `skill` is 0 for the normal attack, 1 and 2 for the skills, 3 for the ultimate.
std::string GetProjectileID(std::string_view entityid, int skill);
// At least 0.
int FindMaxID(std::span<const ParticleProfile> profiles);
int FindMaxID(std::span<const ParticleInfo> particles);

// "(0, 1.5, -2)", with or without brackets; none for anything else.
std::optional<engine::Vector3> Str2Vector3(std::string_view text);

}  // namespace ZParticleUtility
