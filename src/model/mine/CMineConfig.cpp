/*
 * Reads and writes two kinds of mine rows, each with a LoadJSON and a SaveJSON that use the same
 * keys. A key renamed in one of the pair must be renamed in the other, or saved rows lose that
 * value when read back.
 */
#include "model/mine/CMineConfig.h"

#include "model/Reading.h"

#include <boost/json.hpp>

using engine::Json;
using Reading::UnlessNull;

namespace {

// An empty text leaves RewardID as it was, instead of being passed on to be read as an ID.
void ReadReward(const Json& value, CMineData& row) {
    if (!engine::Text(value).empty()) engine::ReadValue(value, row.RewardID);
}

}  // namespace

std::optional<engine::ParseError> CMineData::LoadJSON(const Json& data) {
    static const engine::JsonField<CMineData> Fields[] = {
        {"Type", UnlessNull<&CMineData::Type>},
        {"Level", UnlessNull<&CMineData::Level>},
        {"Countdown", UnlessNull<&CMineData::Countdown>},
        {"Amount", UnlessNull<&CMineData::Amount>},
        {"Capacity", UnlessNull<&CMineData::Capacity>},
        {"Reward", ReadReward},
        {"MaxGemLevel", UnlessNull<&CMineData::MaxGemLevel>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

// Writes all seven fields, even those still at their initial values. RewardID goes out under
// "Reward", the key that ReadReward serves.
engine::JsonObject CMineData::SaveJSON() const {
    return {
        {"Type", Type},         {"Level", Level},     {"Countdown", Countdown},     {"Amount", Amount},
        {"Capacity", Capacity}, {"Reward", RewardID}, {"MaxGemLevel", MaxGemLevel},
    };
}

std::optional<engine::ParseError> CMineLevelData::LoadJSON(const Json& data) {
    static const engine::JsonField<CMineLevelData> Fields[] = {
        {"Type", UnlessNull<&CMineLevelData::Type>},
        {"Level", UnlessNull<&CMineLevelData::Level>},
        {"GoldLevel", UnlessNull<&CMineLevelData::GoldLevel>},
        {"EXPLevel", UnlessNull<&CMineLevelData::EXPLevel>},
        {"GemLevel", UnlessNull<&CMineLevelData::GemLevel>},
        {"RequiredStars", UnlessNull<&CMineLevelData::RequiredStars>},
        {"RequiredGold", UnlessNull<&CMineLevelData::RequiredGold>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

// GoldLevel, EXPLevel and GemLevel are saved separately from Level, so changing one of them does
// not move the others.
engine::JsonObject CMineLevelData::SaveJSON() const {
    return {
        {"Type", Type},
        {"Level", Level},
        {"GoldLevel", GoldLevel},
        {"EXPLevel", EXPLevel},
        {"GemLevel", GemLevel},
        {"RequiredStars", RequiredStars},
        {"RequiredGold", RequiredGold},
    };
}
