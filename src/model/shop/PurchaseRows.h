#pragma once

#include "engine/Json.h"

// What can be bought with real money. A pack shows one or more store offers; a store offer grants a reward,
// and is sold as a product of the device's store. The text "null" stands for none.

// The catalogue, from which the table store builds the three kinds of rows below.
class ZIAPInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // Lists, or none.
    engine::SharedJson PackInfo;
    engine::SharedJson StoreInfo;
    engine::SharedJson ProductInfo;
};

class ZPackInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string PackInfoID = "null";
    std::string PackType = "null";     // "One", "BigOne" or "BigThree"
    std::string StoreInfoID = "null";  // between bars
    std::string StoreImageURL = "null";
    std::string TimeStart = "null";
    std::string TimeEnd = "null";
    std::string Available = "disable";  // or "enable"
};

class ZStoreInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string StoreInfoID = "null";
    std::string ProductInfoID = "null";
    std::string RewardID = "null";
};

class ZProductInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string ProductInfoID = "null";
    std::string ProductID = "null";  // as the store knows it
};

// What an offer costs, for the analytics.
class ZIAPPackPriceMapping {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string ID;
    std::string Price;
    std::string Currency;
    std::string Source;
};

// A store offer that grants a reward each day.
class ZSubscription {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    int IsShowed = 0;
    std::string SubscriptionID;
    std::string Icon;
    std::string StoreInfoID;
    // Language keys.
    std::string Title;
    std::string Description;
    std::string BuySuccessDescription;
    int TotalDay = 0;
    std::vector<std::string> Day;  // reward IDs, from day 1 on
};
