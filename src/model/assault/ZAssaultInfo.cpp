/*
 * Holds the tables of the older assault: upgrades for attack and defence, weapon levels, potions
 * and the bases. An upgrade is either an override, whose values replace what a ZAssault has, or an
 * extra, whose weapon levels are added to a node. LoadJSON reads the lists first and then the
 * bases, which stand under numbered keys. The getters search these lists by ID or level and give
 * none for an unknown one, which is how ZAssault refuses an upgrade that it does not know.
 */
#include "model/assault/ZAssaultInfo.h"

#include "model/Reading.h"
#include "model/assault/ZAssaultDefenseInfo.h"
#include "model/modes/TeamPower.h"
#include "model/profile/FindByID.h"

using engine::Json;
using Reading::AsGoodRows;

namespace {

using Upgrade = ZAssaultInfo::UpgradeInfo;
using Weapon = ZAssaultInfo::UpgradeExtraInfo;
using Item = ZAssaultInfo::ItemInfo;

void ReadRequirement(const Json& value, Upgrade& upgrade) {
    static const engine::JsonField<Upgrade> Fields[] = {
        {"ID", &Upgrade::RequiredID},
        {"AccLv", &Upgrade::AccountLevel},
        {"Gold", &Upgrade::Gold},
        {"AGold", &Upgrade::AGold},
    };
    Reading::Nested(value, upgrade, Fields);
}

// Shared by both kinds of upgrade. In an override the two levels are the new ones, in an extra
// they are steps to add.
void ReadWeapons(const Json& value, Upgrade& upgrade) {
    static const engine::JsonField<Upgrade> Fields[] = {
        {"_Node", &Upgrade::Node},
        {"TowerLevel", &Upgrade::TowerLevel},
        {"CannonLevel", &Upgrade::CannonLevel},
    };
    Reading::Nested(value, upgrade, Fields);
}

void ReadOverride(const Json& value, Upgrade& upgrade) {
    static const engine::JsonField<Upgrade> Fields[] = {
        {"DefenseLevel", &Upgrade::DefenseLevel},
        {"NumPhoenixDown", &Upgrade::NumPhoenixDown},
        {"NumHealthPotion", &Upgrade::NumHealthPotion},
        {"NumFuryPotion", &Upgrade::NumFuryPotion},
        {"NumHero", &Upgrade::NumHero},
        {"NumPet", &Upgrade::NumPet},
        {"NumFriend", &Upgrade::NumFriend},
        {"HealthPotionLevel", &Upgrade::HealthPotionLevel},
        {"FuryPotionLevel", &Upgrade::FuryPotionLevel},
    };
    // Set by the mere presence of "Override", even if it holds no values.
    upgrade.IsOverride = true;
    ReadWeapons(value, upgrade);
    Reading::Nested(value, upgrade, Fields);
}

void ReadExtra(const Json& value, Upgrade& upgrade) {
    // An override takes precedence: with both in a row, the extra is ignored and its weapons do
    // not overwrite those of the override. This needs ReadOverride to have run before.
    upgrade.IsExtra = !upgrade.IsOverride;
    if (upgrade.IsExtra) ReadWeapons(value, upgrade);
}

void ReadGuard(const Json& value, Weapon& weapon) {
    static const engine::JsonField<Weapon> Fields[] = {
        {"ID", &Weapon::LogicID},
        {"Grade", &Weapon::LogicGrade},
        {"Star", &Weapon::LogicStar},
        {"Level", &Weapon::LogicLevel},
    };
    // Set before reading, so that "Data" with nothing but an ID describes a guard of grade, star
    // and level 1. The fields that are there then replace the ones.
    weapon.LogicGrade = weapon.LogicStar = weapon.LogicLevel = 1;
    Reading::Nested(value, weapon, Fields);
}

std::shared_ptr<Item> ItemAt(const std::vector<std::shared_ptr<Item>>& levels, int level) {
    // Levels below 1 are served by the first level, so a ZAssault whose HealthPotionLevel is still
    // 0 gets the row of level 1. A level beyond the table gives none.
    return FindBy(levels, &Item::_Level, std::max(level, 1));
}

}  // namespace

std::optional<engine::ParseError> Upgrade::LoadJSON(const Json& data) {
    // "Override" stands before "Extra", since ReadExtra looks at the flag that ReadOverride sets.
    static const engine::JsonField<Upgrade> Fields[] = {
        {"_ID", &Upgrade::_ID},
        {"Avatar", &Upgrade::Avatar},
        {"Name", &Upgrade::Name},
        {"Description", &Upgrade::Description},
        {"Requirement", ReadRequirement},
        {"Override", ReadOverride},
        {"Extra", ReadExtra},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> Weapon::LoadJSON(const Json& data) {
    static const engine::JsonField<Weapon> Fields[] = {
        {"_Level", &Weapon::_Level},
        {"AGold", &Weapon::AGold},
        {"Gold", &Weapon::Gold},
        {"Data", ReadGuard},
    };
    return engine::ReadRecord(data, *this, Fields);
}

// The grade has no part in the power; level and star do.
int Weapon::GetPower() const { return GuardPower(LogicID, LogicLevel, LogicStar); }

std::optional<engine::ParseError> Item::LoadJSON(const Json& data) {
    static const engine::JsonField<Item> Fields[] = {
        {"_Level", &Item::_Level},
        {"Avatar", &Item::Avatar},
        {"Value", &Item::Value},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZAssaultInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZAssaultInfo> Fields[] = {
        {"ListAttackUpgrade", AsGoodRows<&ZAssaultInfo::ListAttackUpgradeInfo>},
        {"ListDefenseUpgrade", AsGoodRows<&ZAssaultInfo::ListDefenseUpgradeInfo>},
        {"ListTowerUpgrade", AsGoodRows<&ZAssaultInfo::ListTowerUpgradeInfo>},
        {"ListCannonUpgrade", AsGoodRows<&ZAssaultInfo::ListCannonUpgradeInfo>},
        {"ListPhoenixDown", AsGoodRows<&ZAssaultInfo::ListPhoenixDownInfo>},
        {"ListHealthPotion", AsGoodRows<&ZAssaultInfo::ListHealthPotionInfo>},
        {"ListFuryPotion", AsGoodRows<&ZAssaultInfo::ListFuryPotionInfo>},
    };
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    const auto nextBase = [&] {
        // The size of the list picks the next key: "DefenseLevel_1" while it is empty,
        // "DefenseLevel_2" after one base. Counting from 1 therefore needs a list that starts
        // empty.
        return engine::Find(data, engine::Format("DefenseLevel_{0}", ListDefenseInfo.size() + 1));
    };
    return Reading::Try([&] {
        // Each round adds one base, which moves the key on and ends the loop at the first number
        // missing: with 1, 2 and 4 in the data, only two bases are read. Bases read before a
        // faulty one stay in the list.
        while (const Json* base = nextBase()) {
            ListDefenseInfo.push_back(Reading::Value<std::shared_ptr<ZAssaultDefenseInfo>>(*base));
        }
    });
}

std::shared_ptr<Upgrade> ZAssaultInfo::GetAttackUpgradeInfo(int id) const {
    return FindBy(ListAttackUpgradeInfo, &Upgrade::_ID, id);
}

std::shared_ptr<Upgrade> ZAssaultInfo::GetDefenseUpgradeInfo(int id) const {
    return FindBy(ListDefenseUpgradeInfo, &Upgrade::_ID, id);
}

std::shared_ptr<Weapon> ZAssaultInfo::GetTowerUpgradeInfo(int level) const {
    // Unlike the items, weapons are not raised to level 1: level 0 finds a row only if the table
    // has one for it.
    return FindBy(ListTowerUpgradeInfo, &Weapon::_Level, level);
}

std::shared_ptr<Weapon> ZAssaultInfo::GetCannonUpgradeInfo(int level) const {
    return FindBy(ListCannonUpgradeInfo, &Weapon::_Level, level);
}

std::shared_ptr<ZAssaultDefenseInfo> ZAssaultInfo::GetDefenseInfo(int defenseLevel) const {
    // Matches the _Level inside the base, not the number in the key that it was read from.
    return FindBy(ListDefenseInfo, &ZAssaultDefenseInfo::_Level, defenseLevel);
}

std::shared_ptr<Item> ZAssaultInfo::GetPhoenixDownInfo(int level) const {
    // The three item getters differ only in their list; ItemAt sets the lowest level for them all.
    return ItemAt(ListPhoenixDownInfo, level);
}

std::shared_ptr<Item> ZAssaultInfo::GetHealthPotionInfo(int level) const {
    return ItemAt(ListHealthPotionInfo, level);
}

std::shared_ptr<Item> ZAssaultInfo::GetFuryPotionInfo(int level) const {
    return ItemAt(ListFuryPotionInfo, level);
}
