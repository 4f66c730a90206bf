#pragma once

#include "engine/Json.h"

// The five parts that a player upgrades for the assault, level by level: base, tower, and the potions of
// health, fury and revival.
class ZAssaultV2Info {
public:
    // The levels that a player begins with, and the highest.
    struct MainInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int DefBaseLv = 0, DefTowerLv = 0, DefHPLv = 0, DefFPLv = 0, DefRPLv = 0;
        int LimitBaseLv = 0, LimitTowerLv = 0, LimitHPLv = 0, LimitFPLv = 0, LimitRPLv = 0;
    };

    // A level of any part, and what it takes to leave it for the next.
    struct Upgrade {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int _Level = 0;
        int RequiredAccLv = 0;
        int Gold = 0;
        int AGold = 0;
    };

    struct TowerInfo : Upgrade {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
        int GetPower() const;

        // Its guard.
        std::string CharID;
        int Level = 0;
        int Star = 0;
    };

    struct Potion : Upgrade {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int MaxQuantity = 0;  // up to which it comes back
        int MaxUsePerMatch = 0;
        int RegenTime = 0;  // milliseconds for one
    };

    struct HealingPotion : Potion {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int Point = 0;  // the health that it gives
    };

    using BaseInfo = Upgrade;
    using HPInfo = HealingPotion;
    using FPInfo = Potion;
    using RPInfo = HealingPotion;

    // The first row of a level, or none.
    std::shared_ptr<BaseInfo> GetBase(int level) const;
    std::shared_ptr<TowerInfo> GetTower(int level) const;
    std::shared_ptr<HPInfo> GetHP(int level) const;
    std::shared_ptr<FPInfo> GetFP(int level) const;
    std::shared_ptr<RPInfo> GetRP(int level) const;

    // The store fills each from a table of its own.
    MainInfo Main;
    std::vector<std::shared_ptr<BaseInfo>> ListBase;
    std::vector<std::shared_ptr<TowerInfo>> ListTower;
    std::vector<std::shared_ptr<HPInfo>> ListHP;
    std::vector<std::shared_ptr<FPInfo>> ListFP;
    std::vector<std::shared_ptr<RPInfo>> ListRP;
};
