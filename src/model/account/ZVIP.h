#pragma once

#include "engine/Json.h"

class ZVIPInfo;

// The player's VIP level.
class ZVIP {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::Json SaveJSON() const;

    // None at level 0.
    std::shared_ptr<ZVIPInfo> Info() const;
    // That of the player; none before the login, too.
    static std::shared_ptr<ZVIPInfo> InfoOfPlayer();
    void SetVIPLevel(int vipLevel) { _VIP = vipLevel; }
    void SetVIPExp(int vipExp) { Exp = vipExp; }

    int _VIP = 0;
    int Exp = 0;
};

// A row of "VIPInfo": what a VIP level allows.
class ZVIPInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // The diamonds for each refresh of a shop within a day; none when it has no refreshes.
    const std::vector<int>* GetShopResetData(std::string_view type) const;

    int _VIP = 0;
    int RequiredExp = 0;  // to leave this level
    int MaxSkillPoint = 0;
    // Exchanges a day.
    int ExchangeGoldMax = 0;
    int ExchangeSkillPointMax = 0;
    int ExchangeEnergyMax = 0;
    int ExchangeAssaultMax = 0;
    int ExchangeCrusadeMax = 0;
    int ExchangeBossMax = 0;
    int ExchangeCastleMax = 0;
    int ExchangeRobberyMax = 0;
    int ExchangePKMax = 0;
    int GuildWishLevel = 0;
    int GuildReplyLevel = 0;
    int GuildCoinBonus = 0;
    int MaxGem = 0;
    int MaxRecipe = 0;
    int TrainningBonusVip = 0;  // extreme training is the mode "Vip" with this number
    int EliteResetTime = 0;
    std::vector<int> EliteResetCosts;

private:
    std::map<std::string, std::vector<int>, std::less<>> mShopResetCostData;
};

// A row of "VIPBonusReward": a gift on the way through a VIP level.
class ZVIPBonusReward {
public:
    struct DisplayItem {
        std::string Avatar;
        std::string Quantity;
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int VIPLevel = 0;
    int VIPPoint = 0;
    int RewardID = 0;
    std::vector<DisplayItem> RewardItemDicList;
};
