/*
 * Loads the skill file and serves it in two forms: the raw JSON of each skill, and typed records
 * with their levels and target selectors. One pass over the file fills a raw map, a typed map and
 * a typed list, and stops at the first fault with the earlier skills kept. The raw getter loads
 * the file on demand, whereas the typed getters only look at what is already there. The two
 * static-like helpers at the end work on raw JSON: one picks the base level, the other adds growth
 * to its fields.
 */
#include "tables/CDataManager.h"

#include "battle/skills/CSkillComponentData.h"
#include "engine/Log.h"
#include "tables/ConfigFile.h"

using engine::Json;

namespace {

constexpr char SkillPath[] = "Configs/Skills/skill";

// A key, and how the log names it. A fault is thrown as a ParseError that holds this label.
template <class Record>
struct LabelledField {
    engine::JsonField<Record> field;
    const char* label;
};

// Fields are read in the order of the table, and the first fault ends the record. Its label
// becomes the text of the error, which ParseSkillConfig puts in the log.
template <class Record, size_t N>
void ReadFields(const Json& object, Record& record, const LabelledField<Record> (&fields)[N]) {
    for (const auto& [field, label] : fields) {
        if (field.ReadFrom(object, record)) throw engine::ParseError{label};
    }
}

void ReadSlotType(const Json& value, CSkillComponentData& skill) {
    const auto type = engine::ParseEnum<VORN::ESkillSlotType>(engine::Text(value));
    // An unknown name is refused rather than mapped to some default slot.
    if (!type) throw engine::ParseError{"not a type of slot"};
    skill.SkillType = *type;
}

std::vector<CSkillLevelData> ReadLevels(const Json& list) {
    using Level = CSkillLevelData;
    // Keys and labels are independent: the key has to match the file, while the label appears only
    // in the log. Changing a label does not change what is read.
    static const LabelledField<Level> Fields[] = {
        {{"level", &Level::Level}, "Data_Level"},
        {{"size", &Level::Size}, "Data_Size"},
        {{"castrange", &Level::CastRange}, "Data_CastRange"},
        {{"id", &Level::ID}, "Data_ID"},
        {{"stuntime", &Level::StunTime}, "Data_StunTime"},
        {{"stunparticle", &Level::StunParticle}, "Data_StunParticle"},
        {{"range", &Level::Range}, "Data_Range"},
        {{"damage", &Level::Damage}, "Data_Damge"},
        {{"scanmode", &Level::ScanMode}, "Data_ScanMode"},
        {{"particle_id", &Level::PartilceID}, "Data_ParticleID"},
        {{"particle_idProfile", &Level::ParticleIDProfile}, "Data_Particle_IDProjectile"},
        {{"timeout", &Level::Timeout}, "Data_TimeOut"},
        {{"idprojectile", &Level::IDProjectile}, "Data_IDProjectile"},
    };
    if (!engine::IsList(list)) throw engine::ParseError{"Data"};
    std::vector<Level> levels;
    for (const Json& entry : engine::Items(list)) {
        if (!engine::IsObject(entry)) throw engine::ParseError{"Data"};
        // The new level is filled in place. A fault throws away the whole list, so a skill never
        // ends up with part of its levels.
        ReadFields(entry, levels.emplace_back(), Fields);
    }
    return levels;
}

// One that is no object costs the skill all of them, and nothing else.
std::vector<engine::SharedJson> ReadSelectors(const engine::SharedJson& file, const Json& list) {
    if (!engine::IsList(list)) throw engine::ParseError{"Target_Selector"};
    std::vector<engine::SharedJson> selectors;
    for (const Json& entry : engine::Items(list)) {
        if (!engine::IsObject(entry)) return {};
        // The handle points at one entry but shares ownership of the document, so a selector stays
        // valid after the parser has let go of the file.
        selectors.emplace_back(file, &entry);
    }
    return selectors;
}

CSkillComponentData ReadSkill(const engine::SharedJson& written) {
    using Skill = CSkillComponentData;
    static const LabelledField<Skill> Fields[] = {
        {{"Skill_ID", &Skill::SkillID}, "Skill_ID"},
        {{"Skill_FSM", &Skill::SkillFSM}, "Skill_FSM"},
        {{"Cancel_By", &Skill::CancelBy}, "Cancel_By"},
        {{"Skill_Type", ReadSlotType}, "Skill_Type"},
    };
    Skill skill;
    ReadFields(*written, skill, Fields);
    const Json* levels = engine::Find(*written, "Data");
    // A skill without levels is complete at this point, and its selectors are not read either.
    if (!levels) return skill;
    // Levels are read before selectors, so a fault in them ends the skill before the selectors are
    // looked at.
    skill.ListSkillLevelData = std::make_shared<std::vector<CSkillLevelData>>(ReadLevels(*levels));
    if (const Json* selectors = engine::Find(*written, "Target_Selector"))
        skill.ListTargetSelector = ReadSelectors(written, *selectors);
    return skill;
}

}  // namespace

void CDataManager::LoadSkillConfig(bool isForce) {
    if (mListSkillDB && !isForce) return;
    // The old skills are cleared only in ParseSkillConfig, so a forced load that finds no file
    // leaves them all in place.
    if (const auto content = ConfigFile::NeedText(SkillPath, "LoadSkillConfig()")) ParseSkillConfig(*content);
}

void CDataManager::ParseSkillConfig(std::string_view content) {
    mListSkillComponentData.clear();
    mMappingSkillData.clear();
    // The map exists from here on, even if nothing can be read. LoadSkillConfig takes that as
    // loaded, so a broken file is not parsed again at each request.
    mListSkillDB.emplace();
    std::string why, last;
    const engine::SharedJson file = ConfigFile::Parse(content, &why);
    try {
        if (!file || !engine::IsList(*file)) throw engine::ParseError{"Root"};
        for (const Json& entry : engine::Items(*file)) {
            if (!engine::IsObject(entry)) throw engine::ParseError{"Root"};
            const engine::SharedJson written(file, &entry);
            // Remembered before anything else is read, so the fault report can name the skill at
            // which the reading stopped.
            last = engine::Get<std::string>(entry, "Skill_ID");
            // The raw entry is stored before the typed reading, so a skill that fails below can
            // still be had through GetSkillConfig. An ID that is no number is left out of this
            // map.
            if (const auto id = engine::ParseNumber<uint32_t>(last)) mListSkillDB->emplace(*id, written);
            const auto skill = std::make_shared<CSkillComponentData>(ReadSkill(written));
            mListSkillComponentData.push_back(skill);
            // For a repeated ID the later skill wins here, while the raw map keeps the earlier one
            // because emplace does not replace. The list holds both.
            mMappingSkillData[skill->SkillID] = skill;
        }
    } catch (const engine::ParseError& error) {
        engine::LogInfo(engine::Format("[{0}] ParseSkillConfig() : Parsing error with exception value = {1}.",
                                       "CDataManager", error.text));
        // Without a document the parser's own reason is reported, since no skill was reached.
        ConfigFile::ReportFault(SkillPath,
                                file ? engine::Format("skill {0} stops at {1}", last, error.text) : why);
    }
}

engine::SharedJson CDataManager::GetSkillConfig(uint32_t skillID) {
    LoadSkillConfig(false);
    return mListSkillDB && mListSkillDB->contains(skillID) ? mListSkillDB->at(skillID) : nullptr;
}

// Does not load anything: before LoadSkillConfig has run, every ID gives null.
std::shared_ptr<CSkillComponentData> CDataManager::GetSkillData(uint32_t skillID) const {
    const auto found = mMappingSkillData.find(skillID);
    return found == mMappingSkillData.end() ? nullptr : found->second;
}

std::shared_ptr<CSkillComponentData> CDataManager::GetSkillComponentData(int skillID) const {
    for (const auto& skill : mListSkillComponentData) {
        // Compares by value across signed and unsigned, so -1 matches nothing instead of turning
        // into 4294967295. Of repeated IDs the first in the file is returned, unlike in
        // GetSkillData.
        if (std::cmp_equal(skill->SkillID, skillID)) return skill;
    }
    return nullptr;
}

const Json* CDataManager::ChoiceBaseSkillLevel(const Json& skill, uint32_t level) {
    const Json* levels = engine::Find(skill, "Data");
    if (!levels) return nullptr;
    const Json* chosen = nullptr;
    for (const Json& entry : engine::Items(*levels)) {
        // The last entry that does not exceed the level wins, which is the closest one only if the
        // entries ascend. With levels 1, 5 and 10, level 7 picks 5. The first entry is taken
        // unconditionally, so level 0 gets the entry for 1. The pointer leads into the given skill
        // and lives no longer than it.
        if (!chosen || engine::Get<uint16_t>(entry, "level") <= level) chosen = &entry;
    }
    return chosen;
}

SkillValues CDataManager::SkillLevelup(const Json& skill, const Json& dataFields, int level, int quality) {
    const Json* growth = nullptr;
    if (const Json* byQuality = engine::Find(skill, "LevelData")) {
        const auto tables = engine::Items(*byQuality);
        const int count = static_cast<int>(tables.size());
        // Quality counts from 1 and is pulled into range: with 3 tables, 0 uses the first and 5
        // the third. The count is checked first because clamp needs a lower bound that is not
        // above the upper one.
        if (count > 0) growth = &tables[static_cast<size_t>(std::clamp(quality, 1, count) - 1)].get();
    }
    SkillValues values;
    for (const auto& [key, value] : engine::Members(dataFields)) {
        const Json* perLevel = growth ? engine::Find(*growth, key) : nullptr;
        const std::optional<float> base = perLevel ? engine::As<float>(value) : std::nullopt;
        // Growth is added once per level, the first included: base 10 with growth 2.5 at level 4
        // gives 20. A negative level counts as 0, and growth that is no number adds nothing.
        const float gain =
            base ? engine::As<float>(*perLevel).value_or(0) * static_cast<float>(std::max(level, 0)) : 0;
        // A field without growth, or whose value is no number, is passed on as its own text.
        values.emplace_back(key, base ? engine::ToText(*base + gain) : engine::Text(value));
    }
    return values;
}
