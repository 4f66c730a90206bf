/*
 * Fills the rows of the account tables from JSON. Each LoadJSON pairs keys with members in a table
 * that is built at the first call and shared by later ones, and hands back what ReadRecord
 * reports.
 */
#include "model/account/AccountRows.h"

#include "model/Reading.h"

using engine::Json;

namespace {

void ReadScenes(const Json& value, ZUnlockProgression& unlock) {
    // An empty text leaves the scenes as they were, where splitting it would give one empty name.
    // "A|B" gives two.
    if (!engine::Text(value).empty()) unlock.Scenes = Reading::Texts(value);
}

}  // namespace

// Keys and members needn't share a name: "BonusEnergyLvlUp" fills BonusEnergy. Renaming a member
// is free, but the key must match the data.
std::optional<engine::ParseError> ZUserProfileLevelInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZUserProfileLevelInfo> Fields[] = {
        {"_Level", &ZUserProfileLevelInfo::_Level},
        {"RequiredExp", &ZUserProfileLevelInfo::RequiredExp},
        {"LimitHeroLevel", &ZUserProfileLevelInfo::LimitHeroLevel},
        {"MaxEnergy", &ZUserProfileLevelInfo::MaxEnergy},
        {"BonusEnergyLvlUp", &ZUserProfileLevelInfo::BonusEnergy},
        {"RewardID", &ZUserProfileLevelInfo::RewardID},
    };
    return engine::ReadRecord(data, *this, Fields);
}

// ScenePanel goes through a function instead of a member, because its one text has to be split
// into a list.
std::optional<engine::ParseError> ZUnlockProgression::LoadJSON(const Json& data) {
    static const engine::JsonField<ZUnlockProgression> Fields[] = {
        {"ID", &ZUnlockProgression::_ID},
        {"CurrentInfo", &ZUnlockProgression::CurrentInfo},
        {"NextInfo", &ZUnlockProgression::NextInfo},
        {"Lv", &ZUnlockProgression::Level},
        {"ScenePanel", ReadScenes},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZThemeInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZThemeInfo> Fields[] = {
        {"_ID", &ZThemeInfo::_ID},
        {"Name", &ZThemeInfo::Name},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZLoadingThemeInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZLoadingThemeInfo> Fields[] = {
        {"Background", &ZLoadingThemeInfo::Background},
        {"Tip", &ZLoadingThemeInfo::Tip},
    };
    return engine::ReadRecord(data, *this, Fields);
}
