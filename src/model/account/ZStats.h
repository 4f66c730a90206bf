#pragma once

#include "engine/Json.h"

// What the server counts for the player.
class ZStats {
public:
    // Since the account began.
    class SumStats {
    public:
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int CountRename = 0;
        int LoginDay = 0;
        int NumOfCoinExchangeFromDiamondTimes = 0;
        int NumOfEnergyExchangeFromDiamondTimes = 0;
    };

    // Today; each load replaces all of it.
    class DailyStats {
    public:
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        // How often a currency was refilled, a shop refreshed.
        int GetDailyRefill(std::string_view name) const;
        int GetDailyShopRefresh(std::string_view name) const;
        // Any counter, such as "qb_<item>" for quick purchases; "" when it is missing.
        std::string GetValueOfKey(std::string_view key) const;

        int NumOfCoinExchangeFromDiamondTimes = 0;
        int NumOfEnergyExchangeFromDiamondTimes = 0;
        int NumOfDiamondToBuyAssaultTicketTimes = 0;
        int NumOfDiamondToBuyChallengeTicketTimes = 0;
        int NumOfDiamondToBuyRobberyTicketTimes = 0;

    private:
        int CountOf(std::string_view family, std::string_view name) const;

        engine::SharedJson mRawData;
    };

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    SumStats Sum;
    DailyStats Daily;
};
