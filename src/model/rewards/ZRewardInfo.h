#pragma once

#include "engine/Json.h"

// A row of "RewardInfo": what a node, task or purchase grants.
class ZRewardInfo {
public:
    // One unit of an item, with its chance.
    struct Item {
        int Percent = 0;
        std::string ID;
    };

    // Running events load over a row once more: amounts are replaced, items are added.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string Name() const;
    std::string Description() const;
    // The summary as a document that a ZReward can load.
    engine::SharedJson MetaDataAsJson() const;

    int GetQuantityItem() const { return static_cast<int>(ListItem.size()); }
    int CountByItemNumber(std::string_view itemID) const;
    // Names of pictures; "" when there is none.
    std::string GetAvatarItemReward(std::string_view itemID) const;
    std::string GetFirstAvatarItemReward() const;
    // Of the first currency in the summary.
    std::string GetFirstAvatarReward() const;
    int GetFirstQuantityReward() const;

    int _ID = 0;
    std::string NameKey;
    std::string DescriptionKey;
    int TrainingPoint = 0;
    int AccountExp = 0;
    int HeroExp = 0;
    int Gold = 0;
    int SkillPoint = 0;
    int AGold = 0;
    int MGold = 0;
    int LotteryPoint = 0;
    int Diamond = 0;
    int Energy = 0;
    int GuildPoint = 0;
    int GuildCoin = 0;
    int RaidTicket = 0;
    int RobberyTicket = 0;
    int AssaultTicket = 0;
    int CrusadeTicket = 0;
    int PKTicket = 0;
    int BossTicket = 0;
    int CastleTicket = 0;
    int AssaultHP = 0;
    int AssaultFP = 0;
    int AssaultRP = 0;
    std::string Tag;
    int MaxItem = 0;  // that one roll grants; 0 for no limit
    std::vector<Item> ListItem;
    std::string SubscriptionID;
    // The summary for screens: currencies, then items, with their amounts.
    std::vector<std::pair<std::string, int>> MetaData;

    // Set by running events; -1 for none.
    int SaleOffValue = -1;
    float SaleOffMulti = -1;
    int BonusValue = -1;
    float BonusMulti = -1;

private:
    std::optional<engine::ParseError> ReadAmounts(const engine::Json& data);
    template <class Percent>
    void ReadItems(const engine::Json& entries);
    // Its entry of the summary, new when there is none.
    int& SummaryOf(std::string_view key);
    const std::pair<std::string, int>* FirstCurrency() const;
};
