/*
 * Fills CharBuffData from a JSON list of objects whose values are numbers joined by underscores.
 */
#include "battle/buffs/CBuffData.h"

#include "model/Reading.h"

namespace {

// "100_200"
template <std::vector<float> CBuffData::Data::*List>
void ReadNumbers(const engine::Json& value, CBuffData::Data& data) {
    const std::string text = engine::Text(value);
    // An empty text, or one that starts with the separator, leaves the list as it was, which is
    // empty for a fresh Data.
    if (!text.empty() && text.front() != '_') data.*List = Reading::Numbers<float>(value, '_');
}

}  // namespace

std::optional<engine::ParseError> CBuffData::LoadJson(const engine::Json& list) {
    static const engine::JsonField<Data> Fields[] = {
        {"Damage", ReadNumbers<&Data::DamageList>},
        {"ResistancePower", ReadNumbers<&Data::ResistancePowerList>},
        {"HP", ReadNumbers<&Data::HPList>},
        {"Level", ReadNumbers<&Data::LevelList>},
        {"SkillPower_Physical", ReadNumbers<&Data::SkillPowerPhysicalList>},
    };
    for (const engine::Json& entry : engine::Items(list)) {
        if (!engine::IsObject(entry)) return engine::ParseError{"not an object: " + engine::Text(entry)};
        // Each entry starts empty, so nothing carries over from the one before. When a later entry
        // fails, CharBuffData keeps the last good one.
        Data data;
        if (std::optional<engine::ParseError> error = engine::ReadRecord(entry, data, Fields)) return error;
        CharBuffData = std::move(data);
    }
    return std::nullopt;
}
