/*
 * Turns the gameplay configuration, a JSON text that may hold comments, into typed constants and
 * one raw text per key. Read checks that the whole is an object, copies its keys into RawData, and
 * last lets the table Fields drive the typed members. A row of that table joins a marker, a key of
 * the file and the member or function that takes the value. The readers here report a bad value by
 * throwing ParseError, which Read turns into the marker of the step and a fault text.
 */
#include "match/CGameplayConfig.h"

#include "core/CGameUtility.Text.h"
#include "model/nodes/NodeValues.h"

using engine::Json;
using Config = CGameplayConfig;

namespace {

// The camera keeps its depth while the team gathers.
template <auto Member>
void ReadTransition(const Json& value, Config& config) {
    // A place of 4, 2, -9 becomes 4, 2, 0, so only x and y count.
    const engine::Vector3 place = NodeValues::Place(value);
    config.*Member = {place.x, place.y, 0};
}

void ReadBoundaries(const Json& value, Config& config) {
    if (!engine::IsObject(value) && !engine::IsNull(value)) throw engine::ParseError{"not an object"};
    // Emptied first, so that reading a second file does not append to the zones of the first.
    config.APBehaviourBoundary.clear();
    for (const auto& [shape, zone] : engine::Members(value))
        config.APBehaviourBoundary.emplace_back(shape, engine::Text(zone));
}

void ReadDifficulty(const Json& value, Config& config) {
    // A text such as "3_5" gives the pair 3 and 5.
    const auto difficulty = CGameUtility::ConvertStringToVector2(engine::Text(value), '_');
    if (!difficulty) throw engine::ParseError{"not two numbers"};
    config.NodeDifficulty = *difficulty;
}

constexpr engine::Presence Required = engine::Presence::Required;

// The first row must stay first, as Read answers with its marker when the text cannot be parsed.
// Rows without Required are not demanded of the file. A key may differ from its member, as
// NumberOfEliteTabs does, so a member can be renamed without touching the file.
const NodeValues::MarkedField<Config> Fields[] = {
    {"1", {"CharacterBuilderVersion", &Config::CharBuilderVersion, Required}},
    {"2", {"TimeMatch", &Config::TimeMatch, Required}},
    {"3", {"PieceWidth", &Config::PieceWidth, Required}},
    {"4", {"Only1PieceCameraPosition", NodeValues::ReadPlace<&Config::Only1PieceCameraPosition>, Required}},
    {"5", {"PieceCameraPositions", NodeValues::ReadPlaces<&Config::ListPieceCameraPosition>}},
    {"12", {"CommandCountdown", &Config::CommandCountdown, Required}},
    {"13", {"AITimeDelay", &Config::AITimeDelay, Required}},
    {"16", {"F1_MILESTONE", &Config::F1_MILESTONE, Required}},
    {"17", {"F2_MILESTONE", &Config::F2_MILESTONE, Required}},
    {"18", {"F3_MILESTONE", &Config::F3_MILESTONE, Required}},
    {"19", {"F_INITIALIZATION", &Config::F_INITIALIZATION, Required}},
    {"20", {"F_REGEN", &Config::F_REGEN, Required}},
    {"21", {"FURY_REGEN_COEFFICIENT", &Config::FURY_REGEN_COEFFICIENT, Required}},
    {"22", {"ATTACK_COEFFICIENT", &Config::ATTACK_COEFFICIENT, Required}},
    {"23", {"ATTACKED_COEFFICIENT", &Config::ATTACKED_COEFFICIENT, Required}},
    {"24", {"LASTHIT_COEFFICIENT", &Config::LASTHIT_COEFFICIENT, Required}},
    {"25", {"COMPLETE_WAVE_COEFFICIENT", &Config::COMPLETE_WAVE_COEFFICIENT, Required}},
    {"26", {"SkillLevelMaxOffset", &Config::SkillLevelMaxOffset, Required}},
    {"27", {"MPTotalHeroChoices", &Config::MPTotalHeroChoices, Required}},
    {"28", {"MPHeroChoicesFirstPhase", &Config::MPHeroChoicesFirstPhase, Required}},
    {"29", {"MPFirstPhaseTime", &Config::MPFirstPhaseTime, Required}},
    {"30", {"MPHeroChoicesSecondPhase", &Config::MPHeroChoicesSecondPhase, Required}},
    {"31", {"MPSecondPhaseTime", &Config::MPSecondPhaseTime, Required}},
    {"32", {"MPReadyCooldown", &Config::MPReadyCooldown, Required}},
    {"33", {"PieceCameraTransition1", ReadTransition<&Config::CameraTransitionPiece1>}},
    {"34", {"PieceCameraTransition2", ReadTransition<&Config::CameraTransitionPiece2>}},
    {"35", {"MiniumLevelSkillPoint", &Config::MiniumLevelSkillPoint}},
    {"36", {"MiniumLevelRaid", &Config::MiniumLevelRaid}},
    {"37", {"APBehaviourBoundary", ReadBoundaries}},
    {"38", {"NumberOfPartiesForAP", &Config::NumOfPartiesForAP}},
    {"39", {"NodeDifficulty", ReadDifficulty}},
    {"40", {"InactiveMoveIndicatorAtAccLevel", &Config::InactiveMoveIndicatorAtAccLevel}},
    {"41", {"SpecialEffectFadeInDuration", &Config::SpecialEffectFadeInDuration}},
    {"42", {"SpecialEffectFadingDuration", &Config::SpecialEffectFadingDuration}},
    {"43", {"SpecialEffectFadeOutDuration", &Config::SpecialEffectFadeOutDuration}},
    {"44", {"SpecialEffectSlowMotion", &Config::SpecialEffectSlowMotionValue}},
    {"45", {"NumberOfEliteTabs", &Config::NumOfEliteTabs}},
};

}  // namespace

std::optional<std::string> CGameplayConfig::Read(std::string_view content, std::string& fault) {
    fault = "not an object";
    const engine::SharedJson file = engine::ParseShared(content, &fault, engine::JsonComments::Allow);
    // Valid JSON of another kind, such as a list, ends here and leaves RawData as it was. Text
    // that does not parse goes on and empties it.
    if (file && !engine::IsObject(*file)) return "0";
    RawData.clear();
    if (!file) return std::string(Fields[0].marker);
    // Done before the typed reading, so GetField can answer even for keys that Fields lacks or
    // whose value then proves faulty.
    for (const auto& [key, value] : engine::Members(*file)) RawData.emplace(key, engine::Text(value));

    std::string marker;
    try {
        // Values go straight into this object and nothing is rolled back, so a fault can leave
        // some members new and others old.
        NodeValues::ReadMarked(*file, *this, Fields, marker);
    } catch (const engine::ParseError& error) {
        fault = error.text;
        return marker;
    }
    return std::nullopt;
}

std::optional<std::string> CGameplayConfig::GetField(std::string_view field) const {
    const auto found = RawData.find(field);
    return found == RawData.end() ? std::nullopt : std::optional(found->second);
}
