#include "battle/buffs/CBuffData.h"

namespace {

// "100_200"
template <std::vector<float> CBuffData::Data::*List>
void ReadNumbers(const engine::Json& value, CBuffData::Data& data) {
    const std::string text = engine::Text(value);
    const std::vector<std::string_view> parts = engine::Split(text, '_');
    if (parts.front().empty()) return;
    for (const std::string_view part : parts) {
        const std::optional<float> number = engine::ParseNumber<float>(part);
        if (!number) throw engine::ParseError{"not a list of numbers: " + text};
        (data.*List).push_back(*number);
    }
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
        Data data;
        if (std::optional<engine::ParseError> error = engine::ReadRecord(entry, data, Fields)) return error;
        CharBuffData = std::move(data);
    }
    return std::nullopt;
}
