/*
 * Reads the rows of the assault's upgrade tables and finds them by level. A row is one flat
 * object: each type first lets its base type read the shared fields, then reads its own from the
 * same data, and an error in the base part ends the load. All lookups compare the level that every
 * row type inherits.
 */
#include "model/assault/ZAssaultV2Info.h"

#include "model/FindByID.h"
#include "model/Reading.h"
#include "model/modes/TeamPower.h"

using engine::Json;

// Both parts use the same five keys, so each needs a field table of its own. A "BaseLevel" of 1
// under "Default" and 3 under "Limit" sets DefBaseLv to 1 and LimitBaseLv to 3.
std::optional<engine::ParseError> ZAssaultV2Info::MainInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<MainInfo> Defaults[] = {
        {"BaseLevel", &MainInfo::DefBaseLv},        {"TowerLevel", &MainInfo::DefTowerLv},
        {"HealthPotionLevel", &MainInfo::DefHPLv},  {"FuryPotionLevel", &MainInfo::DefFPLv},
        {"RevivalPotionLevel", &MainInfo::DefRPLv},
    };
    static const engine::JsonField<MainInfo> Limits[] = {
        {"BaseLevel", &MainInfo::LimitBaseLv},        {"TowerLevel", &MainInfo::LimitTowerLv},
        {"HealthPotionLevel", &MainInfo::LimitHPLv},  {"FuryPotionLevel", &MainInfo::LimitFPLv},
        {"RevivalPotionLevel", &MainInfo::LimitRPLv},
    };
    static const engine::JsonField<MainInfo> Fields[] = {
        {"Default", [](const Json& value, MainInfo& main) { Reading::Nested(value, main, Defaults); }},
        {"Limit", [](const Json& value, MainInfo& main) { Reading::Nested(value, main, Limits); }},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZAssaultV2Info::Upgrade::LoadJSON(const Json& data) {
    static const engine::JsonField<Upgrade> Fields[] = {
        {"_Level", &Upgrade::_Level},
        {"RequiredAccLv", &Upgrade::RequiredAccLv},
        {"Gold", &Upgrade::Gold},
        {"AGold", &Upgrade::AGold},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZAssaultV2Info::TowerInfo::LoadJSON(const Json& data) {
    // "Level" is the guard's level, while the "_Level" read by the base type is the tower's. The
    // keys differ by the underscore alone.
    static const engine::JsonField<TowerInfo> Fields[] = {
        {"CharID", &TowerInfo::CharID},
        {"Level", &TowerInfo::Level},
        {"Star", &TowerInfo::Star},
    };
    if (auto error = Upgrade::LoadJSON(data)) return error;
    return engine::ReadRecord(data, *this, Fields);
}

int ZAssaultV2Info::TowerInfo::GetPower() const { return GuardPower(CharID, Level, Star); }

std::optional<engine::ParseError> ZAssaultV2Info::Potion::LoadJSON(const Json& data) {
    static const engine::JsonField<Potion> Fields[] = {
        {"MaxQuantity", &Potion::MaxQuantity},
        {"MaxUsePerMatch", &Potion::MaxUsePerMatch},
        {"RegenTime", &Potion::RegenTime},
    };
    // The level and prices must come through this call, since the table above names just the
    // potion's own fields.
    if (auto error = Upgrade::LoadJSON(data)) return error;
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZAssaultV2Info::HealingPotion::LoadJSON(const Json& data) {
    // Health and revival rows read this; fury rows are plain potions, so a "Point" there is not
    // read.
    static const engine::JsonField<HealingPotion> Fields[] = {{"Point", &HealingPotion::Point}};
    if (auto error = Potion::LoadJSON(data)) return error;
    return engine::ReadRecord(data, *this, Fields);
}

// Rows are found by their level and not by their position, so they need not be sorted or without
// gaps.
auto ZAssaultV2Info::GetBase(int level) const -> std::shared_ptr<BaseInfo> {
    return FindBy(ListBase, &Upgrade::_Level, level);
}

auto ZAssaultV2Info::GetTower(int level) const -> std::shared_ptr<TowerInfo> {
    return FindBy(ListTower, &Upgrade::_Level, level);
}

auto ZAssaultV2Info::GetHP(int level) const -> std::shared_ptr<HPInfo> {
    return FindBy(ListHP, &Upgrade::_Level, level);
}

auto ZAssaultV2Info::GetFP(int level) const -> std::shared_ptr<FPInfo> {
    return FindBy(ListFP, &Upgrade::_Level, level);
}

// Health and revival rows share a type, so the compiler would not notice if their lists were
// swapped.
auto ZAssaultV2Info::GetRP(int level) const -> std::shared_ptr<RPInfo> {
    return FindBy(ListRP, &Upgrade::_Level, level);
}
