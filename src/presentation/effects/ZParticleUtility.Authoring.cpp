/*
 * Lists, adds and edits particles and projectiles straight in their JSON files, reading them
 * afresh on every call. A Document parses one file and makes sure that its list is there; the
 * edits change its rows in memory, and Save writes the whole text back. The helpers report trouble
 * by throwing ParseError, so an edit that fails on the way never reaches Save. Particle look-ups
 * all go through ReadConfigEditor, while projectile look-ups walk the rows themselves.
 */
#include "presentation/effects/ZParticleUtility.Authoring.h"

#include "battle/skills/ProjectileInfo.h"
#include "engine/device/Files.h"
#include "presentation/effects/ConfigRows.h"

#include <boost/json.hpp>

using engine::Json;
using engine::JsonObject;
using engine::ParseError;

namespace ZParticleUtility {

namespace {

// A file, and the key of its list; "" when it is the list.
struct Source {
    std::filesystem::path Path() const { return engine::GameFolders().content / "Configs/Particles" / file; }

    // Views that own nothing, so a Source has to be made from strings that outlive it, as the
    // literals below do.
    std::string_view file, key;
};
constexpr Source Particles{"NewParticlesConfig.txt", ""};
constexpr Source Projectiles{"ProjectileBuilderConfig.txt", "projectile"};
constexpr Source Shooters{"EntityProjectileConfig.txt", "EntityProjectile"};

std::string ReadText(const Source& source) {
    std::optional<std::string> text = engine::ReadFile(source.Path());
    if (!text) throw ParseError{"cannot read " + source.Path().string()};
    return std::move(*text);
}

// One of the files while it is read or changed.
class Document {
public:
    explicit Document(const Source& source) : mSource(source) {
        // This reason stands when the text parses but has no list under the key; ParseJson gets
        // the string to put its own reason there.
        std::string why = "it holds no list of rows";
        // A text that does not parse becomes null, so the check below turns away both kinds of bad
        // file.
        mWhole = engine::ParseJson(ReadText(source), &why, engine::JsonComments::Allow).value_or(nullptr);
        const Json* list = source.key.empty() ? &mWhole : engine::Find(mWhole, source.key);
        if (!list || !list->is_array()) throw ParseError{engine::Format("{0}: {1}", source.file, why)};
    }

    // The constructor has already proved that the list exists and is an array, so neither at nor
    // get_array fails here.
    engine::JsonArray& Rows() { return (mSource.key.empty() ? mWhole : mWhole.at(mSource.key)).get_array(); }
    void Save() const {
        if (!engine::WriteFile(mSource.Path(), engine::WriteJson(mWhole))) {
            throw ParseError{"cannot write " + mSource.Path().string()};
        }
    }

private:
    // Only a reference, so the Source must outlive the Document; the constants above do.
    const Source& mSource;
    Json mWhole;
};

// Stricter than ConfigRows::ForEach: the first bad row throws and the whole list is given up, so a
// tool never works on a list with silent gaps.
template <class Row>
std::vector<Row> ReadRows(const Source& source) {
    Document document(source);
    std::vector<Row> rows;
    for (const Json& row : document.Rows()) {
        if (const auto error = ConfigRows::ReadRow(row, rows.emplace_back())) throw *error;
    }
    return rows;
}

std::string TextOf(const Json& row, std::string_view key) {
    const Json* value = engine::Find(row, key);
    if (!value) throw ParseError{std::string(key) + " is missing"};
    // Going through text lets an ID match whether the file holds it as a number, as Append writes
    // it, or as a string.
    return engine::Text(*value);
}

int AsID(std::string_view text) {
    const std::optional<int> id = engine::ParseNumber<int>(text);
    if (!id) throw ParseError{"not an ID: " + std::string(text)};
    return *id;
}

int IDOf(const Json& projectile) { return AsID(TextOf(projectile, "ID")); }

// The result points into the rows of the Document, so use it while that lives and before rows are
// added. A row without an ID throws if it comes before the match.
JsonObject* FindShooter(Document& shooters, std::string_view id) {
    for (Json& row : shooters.Rows()) {
        if (TextOf(row, "ID") == id) return &row.get_object();
    }
    return nullptr;
}

void Append(std::string_view name, std::string_view type, std::string_view speed, std::string_view particle,
            const JsonObject& extraData) {
    // Widened before adding, so the sum cannot overflow an int. A largest ID of 41 gives 42, and
    // an empty list gives 1.
    const int64_t id = int64_t{GetMaxIdProjectile()} + 1;
    JsonObject projectile{
        {"ID", id}, {"Name", name}, {"Type", type}, {"Speed", speed}, {"Particle", particle}};
    for (const auto& [key, value] : extraData) {
        // Inserting never replaces a key, so extra data that names "Speed" again is refused. This
        // happens before the file is opened for the change. Values are stored as texts, numbers
        // too.
        const bool isNew = projectile.emplace(key, engine::Text(value)).second;
        if (!isNew) throw ParseError{std::string(key) + " is given twice"};
    }
    Document projectiles(Projectiles);
    projectiles.Rows().push_back(std::move(projectile));
    projectiles.Save();
}

// Returns a copy, because the list it searches ends with this call. An empty file counts as a list
// without particles.
template <class Member, class Key>
std::optional<ParticleInfo> FindParticle(Member ParticleInfo::*member, const Key& key) {
    const std::vector<ParticleInfo> particles = ReadConfigEditor().value_or(std::vector<ParticleInfo>());
    const ParticleInfo* found = ConfigRows::Find(particles, member, key);
    return found ? std::optional(*found) : std::nullopt;
}

}  // namespace

std::optional<std::vector<ParticleInfo>> ReadConfigEditor() {
    // Tested first, since a Document would throw on an empty text instead of answering with none.
    if (ReadText(Particles).empty()) return std::nullopt;
    return ReadRows<ParticleInfo>(Particles);
}

std::optional<ParticleInfo> GetParticleByPrefab(std::string_view prefab) {
    return FindParticle(&ParticleInfo::Prefab, prefab);
}

std::optional<std::vector<ParticleProfile>> GetProfileParticleById(int id) {
    const std::optional<ParticleInfo> particle = FindParticle(&ParticleInfo::ID, id);
    return particle ? std::optional(particle->ListProfile) : std::nullopt;
}

std::vector<ParticleProjectile> GetProjectileConfigEditor() {
    static const engine::JsonField<ParticleProjectile> Fields[] = {
        {"ID", &ParticleProjectile::id, engine::Presence::Required},
        {"Name", &ParticleProjectile::name, engine::Presence::Required},
        {"Prefab", &ParticleProjectile::prefab},
        {"Particle", &ParticleProjectile::particle},
    };
    Document projectiles(Projectiles);
    std::vector<ParticleProjectile> kinds;
    for (const Json& row : projectiles.Rows()) {
        if (const auto error = engine::ReadRecord(row, kinds.emplace_back(), Fields)) throw *error;
    }
    return kinds;
}

std::vector<EntityProjectile> GetEntityProjectileEditor() { return ReadRows<EntityProjectile>(Shooters); }

std::string GetCurrentProjectile(std::string_view id, std::string_view skill, std::string_view property) {
    Document shooters(Shooters);
    const JsonObject* shooter = FindShooter(shooters, id);
    // The slot holds the ID of a projectile. An unknown character or an empty slot gives "", but a
    // character whose row lacks the slot throws.
    const std::string shot = shooter ? TextOf(*shooter, skill) : "";
    if (shot.empty()) return "";
    Document projectiles(Projectiles);
    for (const Json& row : projectiles.Rows()) {
        // If "h3" has 12 in "Normal", this looks for the row with ID 12 and returns its property.
        // A row with that ID but without the property is passed over, and the search goes on.
        if (TextOf(row, "ID") == shot && engine::Find(row, property)) return TextOf(row, property);
    }
    return "";
}

int GetMaxIdProjectile() {
    Document projectiles(Projectiles);
    // Starting at 0 also settles the empty list, and negative IDs never count.
    int largest = 0;
    for (const Json& row : projectiles.Rows()) largest = std::max(largest, IDOf(row));
    return largest;
}

void AddNewProjectile(std::string_view name, std::string_view type, std::string_view speed,
                      std::string_view particle) {
    Append(name, type, speed, particle, {});
}

void AddNewTrajectoryProjectile(std::string_view name, std::string_view type, std::string_view particle,
                                const JsonObject& extraData) {
    // The game's table requires a "Speed" in each row, so one is written here as well.
    Append(name, type, "0", particle, extraData);
}

void EditProjectile(int id, std::string_view type, std::string_view speed, std::string_view particle) {
    EditProjectile(id, type, speed, particle, {});
}

void EditProjectile(int id, std::string_view type, std::string_view speed, std::string_view particle,
                    const JsonObject& extraData) {
    Document projectiles(Projectiles);
    // IDOf is applied to each row before comparing, so a row without a numeric ID throws if it
    // comes before the match.
    const auto found = std::ranges::find(projectiles.Rows(), id, IDOf);
    if (found != projectiles.Rows().end()) {
        JsonObject& projectile = found->get_object();
        projectile["Type"] = type;
        projectile["Speed"] = speed;
        projectile["Particle"] = particle;
        // Here extra data replaces what is there, even the three values just set, where Append
        // would throw. Keys that are not named keep their old values, such as an earlier "Height".
        for (const auto& [key, value] : extraData) projectile[key] = engine::Text(value);
    }
    // Runs without a match too: the rows are then unchanged, but the file is still written anew.
    projectiles.Save();
}

void AddParticleToProjectile(std::string_view projectileid, std::string_view particle) {
    // Parsed before the file is opened, so a bad ID fails without reading anything.
    const int id = AsID(projectileid);
    Document projectiles(Projectiles);
    for (Json& row : projectiles.Rows()) {
        if (IDOf(row) == id) row.get_object()["Particle"] = particle;
    }
    projectiles.Save();
}

void AddProjectileToSkill(std::string_view entityid, std::string_view skill, std::string_view projectileid) {
    Document shooters(Shooters);
    // An existing slot is overwritten and a missing one is created. For an unknown character the
    // rows stay as they are.
    if (JsonObject* shooter = FindShooter(shooters, entityid)) (*shooter)[skill] = projectileid;
    shooters.Save();
}

}  // namespace ZParticleUtility
