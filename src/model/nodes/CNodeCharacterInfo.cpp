/*
 * Builds a unit of a line-up, either from plain values or from the JSON of a node's file. LoadJSON
 * runs the same object through two tables of fields, one for Base and one for Extra, then turns
 * the entries of "Buffs" into BuffInfo objects. A unit built from plain values has no Extra, which
 * tells the two kinds apart. A bad field throws and ends the reading, while a buff with an unknown
 * condition is logged and left out.
 */
#include "model/nodes/CNodeCharacterInfo.h"

#include "core/ZLog.h"
#include "engine/Numbers.h"
#include "model/heroes/DisplayRows.h"
#include "model/nodes/NodeValues.h"
#include "tables/CDataManager.h"

using engine::Json;
using BaseInfo = CNodeCharacterInfo::BaseInfo;
using ExtraInfo = CNodeCharacterInfo::ExtraInfo;
using BuffInfo = CNodeCharacterInfo::BuffInfo;
using ConditionType = CNodeCharacterInfo::ConditionType;

namespace {

int Milliseconds(std::string_view seconds) {
    // Multiplied in 64 bits and then clamped: 3000000 seconds would be 3000000000 ms, beyond an
    // int, and gives 2147483647.
    return engine::Saturate<int>(int64_t{Reading::Number(seconds)} * 1000);
}

// The levels come as "1|2|3" under "Skills" or as "1,2,3" under "SkillLV". A null keeps the list
// as it is, so it doesn't wipe out levels read from the other key.
template <char Separator>
void ReadSkillLevels(const Json& value, BaseInfo& base) {
    if (!engine::IsNull(value)) base.ListSkillLevel = Reading::Numbers<uint16_t>(value, Separator);
}

void ReadEnteredTime(const Json& value, ExtraInfo& extra) {
    extra.EnteredTime = Milliseconds(engine::Text(value));
}

void ReadRecallIndexes(const Json& value, ExtraInfo& extra) {
    extra.RecallIndexes = Reading::Numbers<uint16_t>(value, '|');
}

void ReadSummonGroups(const Json& value, ExtraInfo& extra) {
    // A group "4_5" becomes {4, 5}. Groups are appended, which relies on LoadJSON handing over a
    // new Extra.
    for (const std::string& group : Reading::Texts(value)) {
        CNodeCharacterInfo::Numbers& indexes = extra.ListSummonedIndexes.emplace_back();
        for (const std::string_view index : engine::Split(group, '_'))
            indexes.push_back(Reading::Number<uint16_t>(index));
    }
}

// Where two keys mean the same, the second holds.
const engine::JsonField<BaseInfo> BaseFields[] = {
    {"Index", &BaseInfo::Index},
    {"CharIndex", &BaseInfo::Index},
    {"ID", &BaseInfo::ID},
    {"CharID", &BaseInfo::ID},
    {"Scale", &BaseInfo::ScaleLabel},
    {"Pos", NodeValues::ReadPlace<&BaseInfo::Position>},
    {"Lv", &BaseInfo::Level},
    {"LvOffset", &BaseInfo::LevelOffset},
    {"Quality", &BaseInfo::Quality},
    {"Star", &BaseInfo::Star},
    {"Grade", &BaseInfo::Grade},
    {"Skills", ReadSkillLevels<'|'>},
    {"SkillLV", ReadSkillLevels<','>},
    {"Boss", &BaseInfo::IsBoss},
};

const engine::JsonField<ExtraInfo> ExtraFields[] = {
    {"EnteredTime", ReadEnteredTime},
    {"NumDeadAllies", &ExtraInfo::NumDeadAllies},
    {"RecallHP", &ExtraInfo::RecallHP},
    {"RecallIndexes", ReadRecallIndexes},
    {"SummonedMonster", &ExtraInfo::IsSummonedMonster},
    {"SummonedIndexes", ReadSummonGroups},
};

// Only the start of the word counts, so "died" is taken as "die".
bool ReadPlainCondition(std::string_view word, BuffInfo& buff) {
    if (word.starts_with("die")) {
        buff.Condition = ConditionType::BeingKilled;
    } else if (word.starts_with("cc")) {
        buff.Condition = ConditionType::BeingCrownControl;
    } else {
        return false;
    }
    return true;
}

bool ReadMeasuredCondition(std::string_view word, std::string_view measure, BuffInfo& buff) {
    // The percentage has to be tried before plain "hp", which would match it too. "hp_30%" gives
    // 0.3, "hp_1000" gives 1000 and "time_10" gives 10000 ms.
    if (word.starts_with("hp") && measure.ends_with('%')) {
        measure.remove_suffix(1);
        buff.Condition = ConditionType::HPPercent;
        buff.ConditionValueFloat = static_cast<float>(Reading::Number(measure)) / 100;
    } else if (word.starts_with("hp")) {
        buff.Condition = ConditionType::HP;
        buff.ConditionValueInt = Reading::Number(measure);
    } else if (word.starts_with("time")) {
        buff.Condition = ConditionType::Time;
        buff.ConditionValueInt = Milliseconds(measure);
    } else if (word.starts_with("hit")) {
        buff.Condition = ConditionType::Hit;
        buff.ConditionValueInt = Reading::Number(measure);
    } else if (word.starts_with("appear")) {
        buff.Condition = ConditionType::CharacterAppear;
        // Kept whole: "h1|h2" isn't split here.
        buff.ConditionValueString = measure;
    } else {
        return false;
    }
    return true;
}

bool ReadCondition(BuffInfo& buff) {
    // One piece is a plain condition, two are a condition and its measure. "hp" alone, "die_5" and
    // "hp_1_2" are all refused, and so is a name with '_' in it after "appear".
    const std::vector<std::string_view> pieces = engine::Split(buff.ConditionFunction, '_');
    if (pieces.size() == 1) return ReadPlainCondition(pieces[0], buff);
    return pieces.size() == 2 && ReadMeasuredCondition(pieces[0], pieces[1], buff);
}

}  // namespace

float BaseInfo::ModelScale() const {
    // An empty label means a scale of 1 and skips the lookup.
    const auto row = ScaleLabel.empty() ? nullptr : CDataManager::Instance()->GetScaleInfo(ScaleLabel);
    return row ? row->Scale : 1;
}

float BaseInfo::ParticleScale() const {
    const auto row = ScaleLabel.empty() ? nullptr : CDataManager::Instance()->GetScaleInfo(ScaleLabel);
    return row ? row->ParticleScale : 1;
}

bool BuffInfo::Init(const Json& data) {
    const Json* type = engine::Find(data, "ID");
    const Json* parameters = engine::Find(data, "Value");
    const Json* condition = engine::Find(data, "Condition");
    if (!type || !parameters || !condition) return false;

    ConditionFunction = engine::Text(*condition);
    // Parsed before ID and Value are, so after false the object is only partly filled.
    if (!ReadCondition(*this)) {
        ZCore::ZLog::Log(ZCore::ZLog::LOG_EXCEPTION, "invalid condition \"{0}\"", ConditionFunction);
        return false;
    }
    engine::ReadValue(*type, ID);
    Value.clear();
    for (const auto& [key, value] : engine::Members(*parameters)) Value.emplace(key, engine::Text(value));
    ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "valid condition \"{0}\"", ConditionFunction);
    return true;
}

CNodeCharacterInfo::CNodeCharacterInfo(std::string id, int level, int quality, int star, int grade,
                                       Numbers skillLevels)
    : Base{.ID = std::move(id),
           .Level = level,
           .Quality = quality,
           .Star = star,
           .Grade = grade,
           .ListSkillLevel = std::move(skillLevels)} {}

void CNodeCharacterInfo::LoadJSON(const Json& data) {
    if (!engine::IsObject(data)) throw engine::ParseError{"not a unit: " + engine::Text(data)};
    // Starts from the defaults, so that keys missing from this object don't keep the values of an
    // earlier load.
    Base = {};
    if (const auto error = engine::ReadRecord(data, Base, BaseFields)) throw *error;
    Extra = ExtraInfo();
    if (const auto error = engine::ReadRecord(data, *Extra, ExtraFields)) throw *error;

    const Json* buffs = engine::Find(data, "Buffs");
    if (!buffs) return;
    ListBuff.clear();
    for (const Json& entry : NodeValues::List(*buffs)) {
        BuffInfo buff;
        if (buff.Init(entry)) ListBuff.push_back(std::move(buff));
    }
}
