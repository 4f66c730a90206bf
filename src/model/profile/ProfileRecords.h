#pragma once

#include "engine/Json.h"

#include <set>

class ZCurrencyInfo;

// The small records of a profile.

// Energy, which returns with time.
class ZEnergy {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::shared_ptr<const ZCurrencyInfo> Info() const;
    int Quantity() const { return mQuantity; }
    void SetQuantity(int quantity) { mQuantity = quantity; }
    // Since when it returns, in server milliseconds.
    int64_t BeginTime() const { return mBeginTime; }
    void SetBeginTime(int64_t time) { mBeginTime = time; }

private:
    int64_t mBeginTime = 0;
    int mQuantity = 0;
};

// Counts of news that the player has not seen.
struct ZNotice {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Has the device remember the histories that this data calls new, until the player has looked at them.
    static void StoreHistoryFlags(const engine::Json& data);

    int Tournament = 0;
    int PKHistory = 0;
    int AssaultHistory = 0;
    int CastleHistory = 0;
    int RobberyHistory = 0;
    // Online configurations that have changed.
    int ConfigEvent = 0;
    int ConfigGame = 0;
    int ConfigIAP = 0;
};

// The gifts to the whole server that the player has received.
class ZGlobalGift {
public:
    // The keys of an object; anything else names none.
    void LoadJSON(const engine::Json& data);
    bool IsGlobalGiftValid(std::string_view id) const { return !mReceived.contains(id); }

private:
    std::set<std::string, std::less<>> mReceived;
};

// A purse of diamonds on its own.
struct ZDiamond {
    std::shared_ptr<const ZCurrencyInfo> Info() const;

    int Quantity = 0;
};

// How far somebody has come in the campaign, in two numbers.
struct ZProgress {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject& SaveJSON(engine::JsonObject& into) const;

    int HighestCampaignChapter = 1;
    int HighestCampaignNodeID = 1;
};
