/*
 * Reads the tables of stars, qualities, grades, levels and power weights. The first four are read
 * row by row, each through a static table of keys and members given to ReadRecord; the two tints
 * of a star go through ReadMask, which turns text into a colour. ZPowerInfo takes a whole list at
 * once and gathers it into one table by the name of the stat.
 */
#include "model/heroes/ProgressionRows.h"

#include "core/CGameUtility.Text.h"
#include "model/Reading.h"

using engine::Json;
using engine::JsonField;
using engine::ParseError;

namespace {

// "red,green,blue"; any other count of pieces leaves the colour as it is.
template <engine::Color ZCharacterStarInfo::*Mask>
void ReadMask(const Json& value, ZCharacterStarInfo& row) {
    const std::string text = engine::Text(value);
    // The count is checked first, so that an empty or short text is skipped quietly, while three
    // pieces that do not convert are an error.
    if (engine::Split(text, ',').size() != 3) return;
    const std::optional<engine::Vector3> colour = CGameUtility::ConvertStringToVector3(text, ',');
    if (!colour) throw ParseError{"not a colour: " + text};
    // Alpha becomes 1, where an unread mask keeps 0. "1,0.5,0" gives {1, 0.5, 0, 1}.
    row.*Mask = {colour->x, colour->y, colour->z, 1};
}

// Holds one row of the list until its weight is stored under the stat's name.
struct PowerWeight {
    std::string attribute;
    float value = 0;
};

}  // namespace

std::optional<ParseError> ZCharacterStarInfo::LoadJSON(const Json& data) {
    static const JsonField<ZCharacterStarInfo> Fields[] = {
        {"_Star", &ZCharacterStarInfo::_Star},
        {"Skin", &ZCharacterStarInfo::Skin},
        {"UpgradeSoul", &ZCharacterStarInfo::UpgradeSoul},
        {"MaxSoulAlmighty", &ZCharacterStarInfo::MaxSoulAlmighty},
        {"SummonSoul", &ZCharacterStarInfo::SummonSoul},
        {"LevelHeroRequired", &ZCharacterStarInfo::LevelHeroRequired},
        {"UnsummonRewardHero", &ZCharacterStarInfo::UnsummonRewardHero},
        {"UnsummonRewardPet", &ZCharacterStarInfo::UnsummonRewardPet},
        {"ShaderMask1", ReadMask<&ZCharacterStarInfo::ShaderMask1>},
        {"ShaderMask2", ReadMask<&ZCharacterStarInfo::ShaderMask2>},
    };
    return ReadRecord(data, *this, Fields);
}

std::optional<ParseError> ZCharacterQualityInfo::LoadJSON(const Json& data) {
    static const JsonField<ZCharacterQualityInfo> Fields[] = {
        {"_Quality", &ZCharacterQualityInfo::_Quality},
        {"MaxStar", &ZCharacterQualityInfo::MaxStar},
        {"SoulQuantity", &ZCharacterQualityInfo::SoulQuantity},
        {"DiamondQuantity", &ZCharacterQualityInfo::DiamondQuantity},
        {"MaxSoulAlmighty", &ZCharacterQualityInfo::MaxSoulAlmighty},
    };
    return ReadRecord(data, *this, Fields);
}

std::optional<ParseError> ZCharacterGradeInfo::LoadJSON(const Json& data) {
    static const JsonField<ZCharacterGradeInfo> Fields[] = {
        {"_Grade", &ZCharacterGradeInfo::_Grade},
        {"Name", &ZCharacterGradeInfo::Name},
    };
    return ReadRecord(data, *this, Fields);
}

std::optional<ParseError> ZCharacterLevelInfo::LoadJSON(const Json& data) {
    static const JsonField<ZCharacterLevelInfo> Fields[] = {
        {"_Level", &ZCharacterLevelInfo::_Level},
        {"RequiredExp", &ZCharacterLevelInfo::RequiredExp},
    };
    return ReadRecord(data, *this, Fields);
}

std::optional<ParseError> ZPowerInfo::LoadJSON_Attribute(const Json& list) {
    // Both keys are required, so that a row lacking one is not taken for a weight of 0 or for a
    // stat without a name.
    static const JsonField<PowerWeight> Fields[] = {
        {"_Attribute", &PowerWeight::attribute, engine::Presence::Required},
        {"Value", &PowerWeight::value, engine::Presence::Required},
    };
    return Reading::Together(Reading::EachRow(list, [this](const Json& row) {
        // Made anew for each row, so nothing carries over from the row before.
        PowerWeight weight;
        Reading::Nested(row, weight, Fields);
        // A later row for the same stat replaces the earlier one. The table is not cleared
        // beforehand, so stats from a previous load stay unless they are named again.
        m_dicAttribute[weight.attribute] = weight.value;
    }));
}
