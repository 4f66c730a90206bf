#pragma once

#include "engine/Json.h"

#include <array>

class ZRewardInfo;

// A row of "ShopItem": something that is bought with a currency of the game.
class ZShopItemInfo {
public:
    static constexpr int VIPLevels = 16;
    static constexpr int NotForSale = -1;

    // Running events load over a row once more; trade items, the grey look and all about VIP are reset then.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::shared_ptr<ZRewardInfo> GetRewardInfo() const;
    // Its shown price, less what a running event takes off.
    int SalePrice() const;
    // The lowest price up to that VIP level, and the first one above it.
    int GetBestPriceVIP(int vip) const;
    int GetNextBestPriceVIP(int vip) const;
    // The first VIP level with that price; 1 when none has it.
    int GetVIPByPrice(int price) const;

    int _ID = 0;
    int RewardID = 0;
    std::string Tag;       // "vip" for prices by VIP level
    std::string Currency;  // "null" for none
    std::string Cat;       // its catalogue
    int Price = 0;
    int DisplayPrice = 0;
    float Promotion = 0;
    std::string TradeItem;    // what is traded in, between bars; "null" for nothing
    std::string DisplayItem;  // "<item>" or "<item>@<count>"
    engine::SharedJson DisplayItem2;
    std::string AvatarID;
    int Quantity = 0;
    bool IsGrey = false;
    int RequireVIP = 0;
    std::array<int, VIPLevels> PriceVIPs{};  // from VIP level 1 on
    std::string TrackingID;
    std::string TrackingNote;

    // Set by running events: a price from 1 on, a factor above 0.
    int SaleOffValue = -1;
    float SaleOffMulti = -1;
};

// A row of "ShopPack": a board whose offers change.
class ZShopPackInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string ID;
    std::string Currency;
    int ResetPrice = 0;
    int MaxItem = 0;
};
