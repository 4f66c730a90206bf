/*
 * Reads the rows that describe skills, the prices of their levels and the pairs of heroes who
 * share one, each through a table of keys given to ReadRecord. ZSkillInfo stores language keys
 * instead of words and looks them up whenever a text is asked for.
 */
#include "model/skills/SkillRows.h"

#include "data/CLanguageManager.h"

using engine::Json;
using engine::JsonField;
using engine::ParseError;

std::optional<ParseError> ZSkillInfo::LoadJSON(const Json& data) {
    static const JsonField<ZSkillInfo> Fields[] = {
        {"_ID", &ZSkillInfo::mID},
        {"LogicID", &ZSkillInfo::mLogicID},
        {"HeroID", &ZSkillInfo::mHeroID},
        {"Name", &ZSkillInfo::mName},
        {"Description", &ZSkillInfo::mDescription},
        {"Grade", &ZSkillInfo::mGrade},
        {"Power", &ZSkillInfo::mPower},
        {"Types", &ZSkillInfo::mType},
        {"AvatarID", &ZSkillInfo::mAvatarID},
    };
    // No using line names ReadRecord; it is found through the type of Fields, which belongs to
    // engine.
    return ReadRecord(data, *this, Fields);
}

// Each call makes a new string, so keep the result itself and not a view into it.
std::string ZSkillInfo::Name() const { return CLanguageManager::LoadKey(mName); }

std::string ZSkillInfo::Description() const { return CLanguageManager::LoadKey(mDescription); }

std::optional<ParseError> ZSkillLevelInfo::LoadJSON(const Json& data) {
    static const JsonField<ZSkillLevelInfo> Fields[] = {
        {"SkillID", &ZSkillLevelInfo::SkillID},
        {"TrackingID", &ZSkillLevelInfo::TrackingID},
        {"Level", &ZSkillLevelInfo::Level},
        {"RequiredGold", &ZSkillLevelInfo::RequiredGold},
    };
    return ReadRecord(data, *this, Fields);
}

// The pair is kept in the row's order, so a search for two heroes has to reckon with either order.
std::optional<ParseError> ZCombinationSkillMapping::LoadJSON(const Json& data) {
    static const JsonField<ZCombinationSkillMapping> Fields[] = {
        {"CharacterAlpha", &ZCombinationSkillMapping::CharacterAlphaID},
        {"CharacterBeta", &ZCombinationSkillMapping::CharacterBetaID},
        {"Combination", &ZCombinationSkillMapping::CombinationType},
        {"Avatar", &ZCombinationSkillMapping::CombinationAvatar},
    };
    return ReadRecord(data, *this, Fields);
}
