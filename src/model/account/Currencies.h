#pragma once

#include "engine/Json.h"

// A row of "CurrencyInfo": how a currency comes back with time.
class ZCurrencyInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string _Name;
    int DiamondUnlock = 0;  // to lift a block early
    // The largest number where the table says "null".
    int RegenSecond = 0;
    int DailyNumber = 0;
    int ActiveRegenMax = 0;  // free refills a day
};

// For each currency the time that the player waits for, in server milliseconds.
class CurrencyTimes {
public:
    // Takes the times that it names, and keeps the others.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // True without a time.
    bool IsCurrencyAvailable(std::string_view name) const { return Remaining(name) == 0; }

protected:
    std::optional<int64_t> TimeOf(std::string_view name) const;
    // In UTC; 0 without a time.
    int64_t DateOf(std::string_view name) const;
    int64_t Remaining(std::string_view name) const;

private:
    std::map<std::string, int64_t, std::less<>> mTimes;
};

// Until when tickets cannot be used again.
class ZCurrencyBlock : public CurrencyTimes {
public:
    int64_t GetBlockTime(std::string_view name) const { return TimeOf(name).value_or(0); }
    int64_t GetBlockTimeAsDateTime(std::string_view name) const { return DateOf(name); }
    int64_t GetRemainingTimeMs(std::string_view name) const { return Remaining(name); }
};

// When the next free ticket comes.
class ZCurrencyRefill : public CurrencyTimes {
public:
    // A date.
    int64_t GetBlockTime(std::string_view name) const { return DateOf(name); }
    // Once the time has come, a player without the ticket gets it, unless the day's refills are used up.
    int64_t GetRemainingTimeMs(std::string_view name) const;
};

class ZSkillPoint {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::Json SaveJSON() const;
    std::shared_ptr<ZCurrencyInfo> Info() const;
    // Adds the points that have come back, up to `most`, and answers the seconds until the next one.
    int Regenerate(int most);

    int64_t BeginTime = 0;  // from which the next point grows, in server milliseconds
    int Quantity = 0;
};
