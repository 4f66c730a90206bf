#pragma once

#include "engine/Json.h"

struct ZAssaultDefenseInfo;

// The table "ArenaInfo": the older assault, in which attack and defence are named nodes with a team, a tower
// and a cannon each.
class ZAssaultInfo {
public:
    // Something to buy. An override sets levels and counts; an extra adds to a node's tower and cannon.
    struct UpgradeInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int _ID = 0;
        std::string Avatar, Name, Description;
        // What it takes: another upgrade, a level, and its price.
        int RequiredID = 0, AccountLevel = 0, Gold = 0, AGold = 0;

        bool IsOverride = false, IsExtra = false;
        std::string Node;
        int DefenseLevel = 0;
        int NumPhoenixDown = 0, NumHealthPotion = 0, NumFuryPotion = 0;
        int NumHero = 0, NumPet = 0, NumFriend = 0;
        int HealthPotionLevel = 0, FuryPotionLevel = 0;
        int TowerLevel = 0, CannonLevel = 0;
    };

    // A level of a tower or cannon, and the character that stands for it.
    struct UpgradeExtraInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
        int GetPower() const;

        int _Level = 0;
        int Gold = 0, AGold = 0;
        std::string LogicID;
        int LogicGrade = 0, LogicStar = 0;
        uint16_t LogicLevel = 0;
    };

    // A level of a potion.
    struct ItemInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int _Level = 0;
        std::string Avatar;
        float Value = 0;
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // The first row of that ID or level, or none.
    std::shared_ptr<UpgradeInfo> GetAttackUpgradeInfo(int id) const;
    std::shared_ptr<UpgradeInfo> GetDefenseUpgradeInfo(int id) const;
    std::shared_ptr<UpgradeExtraInfo> GetTowerUpgradeInfo(int level) const;
    std::shared_ptr<UpgradeExtraInfo> GetCannonUpgradeInfo(int level) const;
    std::shared_ptr<ZAssaultDefenseInfo> GetDefenseInfo(int defenseLevel) const;
    // A level below 1 counts as 1.
    std::shared_ptr<ItemInfo> GetPhoenixDownInfo(int level) const;
    std::shared_ptr<ItemInfo> GetHealthPotionInfo(int level) const;
    std::shared_ptr<ItemInfo> GetFuryPotionInfo(int level) const;

    std::vector<std::shared_ptr<UpgradeInfo>> ListAttackUpgradeInfo, ListDefenseUpgradeInfo;
    std::vector<std::shared_ptr<UpgradeExtraInfo>> ListTowerUpgradeInfo, ListCannonUpgradeInfo;
    std::vector<std::shared_ptr<ItemInfo>> ListPhoenixDownInfo, ListHealthPotionInfo, ListFuryPotionInfo;
    std::vector<std::shared_ptr<ZAssaultDefenseInfo>> ListDefenseInfo;
};
