/*
 * Reads the rows that say how heroes, units and stats are shown. Each LoadJSON gives ReadRecord a
 * static table of keys and members and returns its answer.
 */
#include "model/heroes/DisplayRows.h"

using engine::Json;
using engine::JsonField;
using engine::ParseError;

std::optional<ParseError> ZFateDisplay::LoadJSON(const Json& data) {
    // The lists of names and pictures stay joined as they came; whoever uses them has to split
    // them at '|'.
    static const JsonField<ZFateDisplay> Fields[] = {
        {"CharacterID", &ZFateDisplay::CharacterID}, {"TeamName", &ZFateDisplay::TeamName},
        {"EnemyName", &ZFateDisplay::EnemyName},     {"TeamAvatar", &ZFateDisplay::TeamAvatar},
        {"EnemyAvatar", &ZFateDisplay::EnemyAvatar},
    };
    return ReadRecord(data, *this, Fields);
}

std::optional<ParseError> ZScaleInfo::LoadJSON(const Json& data) {
    static const JsonField<ZScaleInfo> Fields[] = {
        {"_Label", &ZScaleInfo::_Label},
        {"Scale", &ZScaleInfo::Scale},
        {"ParticleScale", &ZScaleInfo::ParticleScale},
    };
    return ReadRecord(data, *this, Fields);
}

std::optional<ParseError> ZAttributeScale::LoadJSON(const Json& data) {
    // Scale and Digits are unsigned 16-bit members, unlike the float scales of ZScaleInfo.
    static const JsonField<ZAttributeScale> Fields[] = {
        {"Attribute", &ZAttributeScale::Attribute},
        {"Scale", &ZAttributeScale::Scale},
        {"Digits", &ZAttributeScale::Digits},
    };
    return ReadRecord(data, *this, Fields);
}
