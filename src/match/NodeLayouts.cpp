/*
 * Reads the JSON of a node into the layout for its kind of battle. Keys fetched with Required must
 * exist, while those looked up with Find may be missing and leave their member as it was. The
 * campaign and boss readers move a marker ahead of their steps, so that after a throw the caller
 * still sees where reading stopped. The getters of the assault layout turn bases counted from 1
 * into array indices.
 */
#include "match/NodeLayouts.h"

#include "engine/Numbers.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/nodes/NodeValues.h"
#include "tables/ConfigFile.h"

using engine::Find;
using engine::Json;
using engine::Vector3;
using NodeValues::MarkedField;
using NodeValues::ReadPlace;
using NodeValues::ReadPlaces;
using NodeValues::Required;
using PieceInfo = CCampaignNodeConfig::PieceInfo;

namespace {

using Entries = std::vector<std::reference_wrapper<const Json>>;

std::shared_ptr<CNodeCharacterInfo> Unit(const Json& entry) {
    return std::make_shared<CNodeCharacterInfo>(entry);
}

// Indices count from 0 and names from 1: "LinkBase" with index 0 gives "LinkBase1".
std::string Numbered(std::string_view word, size_t index) {
    return std::string(word) + std::to_string(index + 1);
}

// The marker tells which unit it is at: "c1j_2".
void ReadUnits(const Entries& entries, LineUp& units, std::string& marker) {
    // Keeps the list's own marker, since the loop overwrites it; built on the marker itself, the
    // second unit would become "c1j_0_1".
    const std::string list = marker;
    for (const Json& entry : entries) {
        // The marker counts from 0 but the part's name from 1, so the third enemy is "c1j_2" and
        // "unit 3".
        marker = list + "_" + std::to_string(units.size());
        ConfigFile::ReadPart(Numbered("unit ", units.size()), [&] { units.push_back(Unit(entry)); });
    }
}

// A missing list counts as an empty one. The entries refer into the JSON tree instead of copying
// it, so they are usable only while that tree lives.
Entries EntriesOf(const Json& piece, std::string_view key) {
    const Json* list = Find(piece, key);
    return list ? NodeValues::List(*list) : Entries();
}

// The party fills the slots from the front, heroes before pets. With 5 heroes, 2 pets and a party
// of 3, the first three heroes are read and four null slots follow, 7 in all. Without "Heroes" the
// pets are not read either.
void ReadSlots(const Json& entry, size_t partySize, LineUp& slots, std::string& marker) {
    if (!Find(entry, "Heroes")) return;
    Entries entries = EntriesOf(entry, "Heroes");
    for (const Json& pet : EntriesOf(entry, "Pets")) entries.push_back(pet);
    // Taken before the list is cut to the party, because the layout keeps a slot for each entry of
    // the file.
    const size_t count = entries.size();
    while (entries.size() > partySize) entries.pop_back();
    ReadUnits(entries, slots, marker);
    slots.resize(count);
}

void ReadStartingPoint(const Json& value, PieceInfo& piece) {
    piece.StartingPoint = engine::Truncate(Reading::Value<float>(value));
}

const MarkedField<PieceInfo> PieceFields[] = {
    {"c1d", {"StartingPoint", ReadStartingPoint}},
    {"c1e", {"RecallPoint", ReadPlace<&PieceInfo::RecallPoint>}},
    {"c1f", {"RecallSpacing", &PieceInfo::RecallSpacing}},
};

void ReadWaypoints(const Json& value, CBossNodeConfig& layout) {
    for (const Json& places : NodeValues::List(value))
        layout.IntroTeamPositions.push_back(NodeValues::Places(places));
}

void ReadBoss(const Json& value, CBossNodeConfig& layout) { layout.Boss = Unit(value); }

const MarkedField<CBossNodeConfig> BossFields[] = {
    {"b00", {"Pattern", &CBossNodeConfig::Pattern}},
    {"b0a", {"HealthBar", &CBossNodeConfig::HealthBar}},
    {"b0", {"FadeTime", &CBossNodeConfig::FadeTime}},
    {"b1", {"IntroTeamDelayMoveTime", &CBossNodeConfig::IntroTeamDelayMoveTime}},
    {"b2", {"IntroTeamPositions", ReadWaypoints}},
    {"b4", {"IntroBossPosition", ReadPlace<&CBossNodeConfig::IntroBossPosition>}},
    {"b3", {"BattleTeamPosition", ReadPlaces<&CBossNodeConfig::BattleTeamPosition>}},
    {"b4", {"BossRotation", ReadPlace<&CBossNodeConfig::BossRotation>}},
    {"b6", {"CameraFOV", &CBossNodeConfig::CameraFOV}},
    {"b8", {"Boss", ReadBoss}},
};

template <class List>
auto ItemOr(const List& list, int index) {
    // A negative index has to be ruled out first, or the cast below would make it huge. The result
    // is a copy, which lets the getters nest two calls: base 0 asks for index -1, gets an empty
    // list, and any place in that is a default vector.
    const bool exists = index >= 0 && std::cmp_less(index, list.size());
    return exists ? list[static_cast<size_t>(index)] : typename List::value_type();
}

// Surplus places are dropped and a shortage throws: with a count of 5, a list of 7 keeps its first
// five and a list of 4 fails.
Places FirstPlaces(const Json& value, size_t count) {
    Places places = NodeValues::Places(value);
    if (places.size() < count) throw engine::ParseError{"too few places: " + engine::Text(value)};
    places.resize(count);
    return places;
}

// ReadUnits appends unit numbers to the marker, so it is set anew before each list.
void ReadPiece(const Json& entry, size_t partySize, PieceInfo& piece, std::string& marker) {
    NodeValues::ReadMarked(entry, piece, PieceFields, marker);
    marker = "c1g";
    ConfigFile::ReadPart("Heroes and Pets", [&] { ReadSlots(entry, partySize, piece.Heroes, marker); });
    marker = "c1i";
    ConfigFile::ReadPart("Guests", [&] { ReadUnits(EntriesOf(entry, "Guests"), piece.Allies, marker); });
    marker = "c1j";
    ConfigFile::ReadPart("Enemies", [&] { ReadUnits(EntriesOf(entry, "Enemies"), piece.Enemies, marker); });
}

}  // namespace

void CCampaignNodeConfig::LoadJSON(const Json& data, size_t partySize, std::string& marker) {
    marker = "c1";
    const Entries entries = NodeValues::List(Required(data, "Pieces"));
    // All pieces exist before the first is read, because entries may come in any order and name
    // their own place. With three entries, only the indices 0 to 2 are accepted.
    Pieces.assign(entries.size(), {});
    for (const Json& entry : entries) {
        marker = "c1a";
        const int index = Reading::Value<int>(Required(entry, "Index"));
        marker = "c1b";
        if (index < 0 || std::cmp_greater_equal(index, Pieces.size()))
            throw engine::ParseError{"no such piece: " + std::to_string(index)};
        // Starts from a fresh piece, so a second entry with the same index replaces the first one
        // instead of adding to its line-ups.
        PieceInfo& piece = Pieces[static_cast<size_t>(index)] = {.Index = index};
        ConfigFile::ReadPart("piece " + std::to_string(index),
                             [&] { ReadPiece(entry, partySize, piece, marker); });
    }
}

std::shared_ptr<CNodeCharacterInfo> CCampaignNodeConfig::GetEnemyByIndex(int index) const {
    for (const PieceInfo& piece : Pieces) {
        for (const auto& enemy : piece.Enemies) {
            // No null check is needed here: ReadUnits stores only units that it has made. Heroes,
            // in contrast, may have null slots.
            if (enemy->Base.Index == index) return enemy;
        }
    }
    return nullptr;
}

// Units are appended to both teams, so this expects an object that has not been loaded before.
void CHookNodeConfig::LoadJSON(const Json& data) {
    MoveAtStarting = Reading::Value<float>(Required(data, "MoveAtStarting"));
    for (const Json& entry : NodeValues::List(Required(data, "MyTeam"))) MyCharacters.push_back(Unit(entry));
    for (const Json& entry : NodeValues::List(Required(data, "EnemyTeam")))
        EnemyCharacters.push_back(Unit(entry));
}

void CBossNodeConfig::LoadJSON(const Json& data, std::string& marker) {
    NodeValues::ReadMarked(data, *this, BossFields, marker);
}

// Each section may be absent, but one that is present must be complete: "Attacker" needs "Base1"
// to "Base3", and "Defender" needs these and "Tower". Only the entrances and the camera links may
// be missing one by one.
void CAssaultV2NodeConfig::LoadJSON(const Json& data) {
    if (const Json* camera = Find(data, "Camera")) {
        for (size_t base = 0; base < Bases; ++base) {
            const Json* link = Find(*camera, Numbered("LinkBase", base));
            if (link) mCameraLinkPositions[base] = NodeValues::Place(*link);
        }
    }
    if (const Json* attacker = Find(data, "Attacker")) {
        for (size_t base = 0; base < Bases; ++base) {
            const Json* entrance = Find(*attacker, Numbered("Base", base) + "_Entrance");
            if (entrance) mAttackerEntrancePositions[base] = NodeValues::Places(*entrance);
            mAttackerPositions[base] = NodeValues::Places(Required(*attacker, Numbered("Base", base)));
        }
    }
    if (const Json* defender = Find(data, "Defender")) {
        for (size_t base = 0; base < Bases; ++base) {
            mDefenderPositions[base] = NodeValues::Places(Required(*defender, Numbered("Base", base)));
        }
        mTowerPosition = NodeValues::Place(Required(*defender, "Tower"));
    }
}

// Base 3 reads element 2; base 0 or 4 falls outside and gives the default vector.
Vector3 CAssaultV2NodeConfig::GetCameraLinkPosition(int base) const {
    return ItemOr(mCameraLinkPositions, base - 1);
}

Vector3 CAssaultV2NodeConfig::GetAttackerEntrancePosition(int base, int index) const {
    return ItemOr(ItemOr(mAttackerEntrancePositions, base - 1), index);
}

Vector3 CAssaultV2NodeConfig::GetAttackerPosition(int base, int index) const {
    return ItemOr(ItemOr(mAttackerPositions, base - 1), index);
}

Vector3 CAssaultV2NodeConfig::GetDefenderPosition(int base, int index) const {
    return ItemOr(ItemOr(mDefenderPositions, base - 1), index);
}

// A camera list must have a place for each round. The teams are read from "Team1_1" to "Team1_3"
// and likewise for "Team2_"; a round without its key keeps the list that it had.
void CCastleNodeConfig::LoadJSON(const Json& data) {
    constexpr size_t TeamSize = 5;
    if (const Json* camera = Find(data, "Camera")) CameraPositions = FirstPlaces(*camera, Rounds);
    for (const auto& [key, rounds] :
         {std::pair("Team1_", &Team1Positions), std::pair("Team2_", &Team2Positions)}) {
        for (size_t round = 0; round < Rounds; ++round) {
            if (const Json* team = Find(data, Numbered(key, round)))
                (*rounds)[round] = FirstPlaces(*team, TeamSize);
        }
    }
}
