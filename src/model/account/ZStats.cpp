/*
 * Reads the server's counters into two records, one for the whole life of the account and one for
 * the day. The daily record also holds on to the raw data, because refills and shop refreshes have
 * keys that are put together from names. Those are looked up when somebody asks.
 */
#include "model/account/ZStats.h"

using engine::Json;

std::optional<engine::ParseError> ZStats::LoadJSON(const Json& data) {
    static const engine::JsonField<ZStats> Fields[] = {
        {"_sum", &ZStats::Sum},
        {"_daily", &ZStats::Daily},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZStats::SumStats::LoadJSON(const Json& data) {
    static const engine::JsonField<SumStats> Fields[] = {
        {"rename", &SumStats::CountRename},
        {"loginDay", &SumStats::LoginDay},
        {"shop_exchangeGold", &SumStats::NumOfCoinExchangeFromDiamondTimes},
        {"shop_exchangeEnergy", &SumStats::NumOfEnergyExchangeFromDiamondTimes},
    };
    // A key that the data lacks leaves its field alone, so these two fall back to 0 here, while
    // CountRename and LoginDay keep their last values.
    NumOfCoinExchangeFromDiamondTimes = 0;
    NumOfEnergyExchangeFromDiamondTimes = 0;
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZStats::DailyStats::LoadJSON(const Json& data) {
    static const engine::JsonField<DailyStats> Fields[] = {
        {"shop_exchangeGold", &DailyStats::NumOfCoinExchangeFromDiamondTimes},
        {"shop_exchangeEnergy", &DailyStats::NumOfEnergyExchangeFromDiamondTimes},
        {"shop_exchangeAssault", &DailyStats::NumOfDiamondToBuyAssaultTicketTimes},
        {"shop_exchangeCrusade", &DailyStats::NumOfDiamondToBuyChallengeTicketTimes},
        {"shop_exchangeRobbery", &DailyStats::NumOfDiamondToBuyRobberyTicketTimes},
    };
    *this = {};
    // After the reset, which would drop it, and before the fields, so lookups by key work even if
    // a field cannot be read.
    mRawData = engine::Share(data);
    return engine::ReadRecord(data, *this, Fields);
}

int ZStats::DailyStats::GetDailyRefill(std::string_view name) const { return CountOf("rfill_", name); }
int ZStats::DailyStats::GetDailyShopRefresh(std::string_view name) const { return CountOf("refresh_", name); }

// For example, "rfill_" and "gold" ask for "rfill_gold"; before the first load the count is 0.
int ZStats::DailyStats::CountOf(std::string_view family, std::string_view name) const {
    return mRawData ? engine::Get<int>(*mRawData, std::string(family).append(name)) : 0;
}

std::string ZStats::DailyStats::GetValueOfKey(std::string_view key) const {
    return mRawData ? engine::Get<std::string>(*mRawData, key) : "";
}
