/*
 * Loads the particle table and looks up particles, profiles and their names by ID.
 * ConfigRows::Read fills each row by ParticleFields, whose profile reader in turn fills each
 * profile by ProfileFields. The table comes in two forms: the game's is kept in ParticleTable and
 * has its chains parsed, while the one for tools is read anew each time and keeps the chains as
 * text. FindParticle imports the game's form on demand, so its callers need no call before it.
 */
#include "presentation/effects/ZParticleUtility.h"

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "presentation/effects/ConfigRows.h"

using engine::Json;
using engine::ParseError;

namespace ZParticleUtility {

namespace {

constexpr auto Required = engine::Presence::Required;

struct ParticleTable : engine::Singleton<ParticleTable> {
    std::vector<ParticleInfo> ListParticleInfo;
};

constexpr std::string_view ParticleConfig = "Configs/Particles/NewParticlesConfig";

void ReadDummy(const Json& value, ParticleProfile& profile) {
    int number = 0;
    engine::ReadValue(value, number);
    profile.Dummy = static_cast<EDummyType>(number);
}

template <bool ParticleProfile::*Flag>
void ReadFlag(const Json& value, ParticleProfile& profile) {
    // Refused before any conversion, so a quoted "true" is an error.
    if (engine::IsText(value)) throw ParseError{"a text is neither true nor false"};
    engine::ReadValue(value, profile.*Flag);
}

template <engine::Vector3 ParticleProfile::*Offset>
void ReadOffset(const Json& value, ParticleProfile& profile) {
    const std::optional<engine::Vector3> offset = Str2Vector3(engine::Text(value));
    if (!offset) throw ParseError{"not three numbers: " + engine::Text(value)};
    profile.*Offset = *offset;
}

// "nextparticle" is optional here because both forms share this table; ReadProfiles asks for it
// itself when it reads for tools.
const engine::JsonField<ParticleProfile> ProfileFields[] = {
    {"id_profile", &ParticleProfile::ID, Required},
    {"name", &ParticleProfile::Name, Required},
    {"dummy", ReadDummy, Required},
    {"isfollow", ReadFlag<&ParticleProfile::isFollow>, Required},
    {"isrotate", ReadFlag<&ParticleProfile::isRotate>, Required},
    {"loop", ReadFlag<&ParticleProfile::isLoop>, Required},
    {"offsetposition", ReadOffset<&ParticleProfile::OffSetPosition>, Required},
    {"offsetrotation", ReadOffset<&ParticleProfile::OffSetRotation>, Required},
    {"nextparticle", &ParticleProfile::NextParticle},
};

// "13-2-1": particle, profile, and 1 for delayed.
NextParticleInfo ReadLink(std::string_view text) {
    std::vector<std::string_view> parts = engine::Split(text, '-');
    // Makes the three indexes below valid. "13-2" gets an empty third part and is refused, while
    // anything after a third part is dropped.
    parts.resize(3);
    const auto id = engine::ParseNumber<uint16_t>(parts[0]);
    const auto profile = engine::ParseNumber<uint16_t>(parts[1]);
    const auto delay = engine::ParseNumber<int>(parts[2]);
    if (!id || !profile || !delay) throw ParseError{"not a next particle: " + std::string(text)};
    // "13-2-1" becomes particle 13 with profile 2, delayed; any last number but 1 means not
    // delayed.
    return {*id, *profile, *delay == 1};
}

template <bool ForTools>
void ReadProfiles(const Json& list, ParticleInfo& particle) {
    if (!engine::IsList(list)) throw ParseError{"not a list"};
    for (const Json& row : engine::Items(list)) {
        if (ForTools && !engine::Find(row, "nextparticle")) throw ParseError{"nextparticle is missing"};
        // Filled in place, so an error leaves a half-read profile behind. That does no harm as
        // long as the caller drops the particle, as ConfigRows::Read does with a row that has an
        // error.
        ParticleProfile& profile = particle.ListProfile.emplace_back();
        if (const auto error = engine::ReadRecord(row, profile, ProfileFields)) throw *error;
    }
    // A particle has one chain, that of its last profile. Tools see only its text.
    if (ForTools || particle.ListProfile.empty() || particle.ListProfile.back().NextParticle.empty()) return;
    // "12-1-0,13-2-1" adds two links in that order. One bad link throws, which fails the whole
    // particle and not just its chain.
    for (const std::string_view link : engine::Split(particle.ListProfile.back().NextParticle, ',')) {
        particle.ListNextParticle.push_back(ReadLink(link));
    }
}

// The game can do without the texts of the chains; whoever edits the table may not lose them.
template <bool ForTools>
const engine::JsonField<ParticleInfo> ParticleFields[] = {
    {"id", &ParticleInfo::ID, Required},           {"prefab", &ParticleInfo::Prefab, Required},
    {"name", &ParticleInfo::Name, Required},       {"duration", &ParticleInfo::Duration, Required},
    {"profile", ReadProfiles<ForTools>, Required},
};

const ParticleInfo* FindParticle(int id) {
    ImportDictionaryParticle();
    // The pointer leads into the shared list, which is replaced only while it is empty.
    return ConfigRows::Find(ParticleTable::Instance()->ListParticleInfo, &ParticleInfo::ID, id);
}

template <class Record>
int LargestID(std::span<const Record> records) {
    int largest = 0;
    // The type is named because IDs are uint16_t in profiles and int in particles, and std::max
    // needs one type for both. No records give 0.
    for (const Record& record : records) largest = std::max<int>(largest, record.ID);
    return largest;
}

}  // namespace

std::optional<std::vector<ParticleInfo>> ReadAndParseParticleConfig() {
    return ConfigRows::Read(ParticleConfig, "", ParticleFields<true>);
}

void ImportDictionaryParticle() {
    std::vector<ParticleInfo>& particles = ParticleTable::Instance()->ListParticleInfo;
    if (!particles.empty()) return;
    // The fallback is the list itself, which is empty at this point. After a missing text it stays
    // empty, and the next call tries again.
    particles = ConfigRows::Read(ParticleConfig, "", ParticleFields<false>).value_or(particles);
}

ParticleInfo GetParticleByID(uint16_t particleID, uint16_t profileID) {
    const ParticleInfo* row = FindParticle(particleID);
    if (!row) return {};
    // The values follow the order in which ParticleInfo declares its members, so a change there
    // has to be made here too. The profiles are left out on purpose: the copy gets only the one
    // asked for, or none if the particle lacks it.
    ParticleInfo particle{row->ID, row->Name, row->Prefab, row->Duration, {}, row->ListNextParticle};
    if (const auto* profile = ConfigRows::Find(row->ListProfile, &ParticleProfile::ID, profileID)) {
        particle.ListProfile.push_back(*profile);
    }
    return particle;
}

std::string GetPrefabNameByID(int id) {
    const ParticleInfo* row = FindParticle(id);
    if (!row) {
        engine::LogError("[ZParticleUtility] There is no particle " + engine::ToText(id));
        return "";
    }
    // "Fire/hit.prefab" is cut to "hit.prefab" and then to "hit". Without a slash npos + 1 is 0,
    // and without a dot the length is npos, so either way the whole name is kept.
    const std::string file = row->Prefab.substr(row->Prefab.find_last_of("/\\") + 1);
    return file.substr(0, file.rfind('.'));
}

std::optional<std::string> GetParticleNameByID(int id) {
    const auto particles = ReadAndParseParticleConfig();
    if (!particles) return std::nullopt;
    const ParticleInfo* row = ConfigRows::Find(*particles, &ParticleInfo::ID, id);
    // Three answers: no value when there is no table, "" when the particle is unknown, and
    // otherwise its name.
    return row ? row->Name : "";
}

std::optional<std::string> GetProfileNameByID(int id, int profileid) {
    const auto particles = ReadAndParseParticleConfig();
    if (!particles) return std::nullopt;
    for (const ParticleInfo& row : *particles) {
        const ParticleProfile* profile = ConfigRows::Find(row.ListProfile, &ParticleProfile::ID, profileid);
        // Both must fit, so a row with the right ID but without the profile does not end the
        // search.
        if (row.ID == id && profile) return profile->Name;
    }
    return "";
}

int FindMaxID(std::span<const ParticleProfile> profiles) { return LargestID(profiles); }
int FindMaxID(std::span<const ParticleInfo> particles) { return LargestID(particles); }

std::optional<engine::Vector3> Str2Vector3(std::string_view text) {
    // Brackets turn into blanks, so "(1, 2.5, -3)" and "1, 2.5, -3" read alike. The parts below
    // are views into this string, so it has to outlive them.
    const std::string bare = engine::Replace(engine::Replace(text, "(", " "), ")", " ");
    std::vector<std::string_view> parts = engine::Split(bare, ',');
    // With fewer than three numbers the added parts are empty and the result is none; a fourth is
    // ignored.
    parts.resize(3);
    const auto x = engine::ParseNumber<float>(parts[0]);
    const auto y = engine::ParseNumber<float>(parts[1]);
    const auto z = engine::ParseNumber<float>(parts[2]);
    if (!x || !y || !z) return std::nullopt;
    return engine::Vector3{*x, *y, *z};
}

}  // namespace ZParticleUtility

// Uses the form for tools, so a profile without "nextparticle" is an error here, though the game
// would accept it.
std::optional<ParseError> ConfigRows::ReadRow(const Json& row, ParticleInfo& particle) {
    return engine::ReadRecord(row, particle, ZParticleUtility::ParticleFields<true>);
}
