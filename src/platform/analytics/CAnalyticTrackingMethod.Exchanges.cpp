/*
 * Keeps running totals of diamond exchanges in the user cache and turns them into analytics
 * events. CountExchange adds a purchase to the counters of its catalogue, ReportFlow reads them,
 * and CloseDay reports and then clears them. SendExchangesOfPastDays, which the report handler
 * calls in its rounds, closes a tally once the player's log-in day has moved past it. The single
 * senders report the current totals without clearing them.
 */
#include "platform/CAnalyticTrackingMethod.h"

#include "core/SaturatedSum.h"
#include "data/CUserCache.Account.h"
#include "model/account/ZStats.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/ZShopItemInfo.h"
#include "platform/analytics/ExchangeTallies.h"
#include "platform/analytics/Report.h"

// The exchanges of diamonds are counted on the device and reported once a day.
namespace CAnalyticTrackingMethod {

namespace {

using namespace CUserCache;
using Today = ZStats::DailyStats;

// Holds only two function pointers, so the tables below can be constexpr while the values
// themselves live in CUserCache.
struct Counter {
    int (*get)();
    void (*set)(int);

    void Add(int amount) const { set(SaturatedSum(get(), amount)); }
};

// One side of an exchange, and its hit.
struct Flow {
    std::string_view category, action;
    Counter amount;
};

struct Exchange {
    Counter day;  // the log-in day on which the counting began; -1 while it does not run
    Counter times;
    // Points to the matching count in the daily statistics, which ReportFlow adds to the device's
    // own.
    int Today::*timesAtServer;
    // Empty for tickets, where just the diamonds paid are reported.
    std::optional<Flow> received;
    Flow paid;
};

constexpr std::string_view DiamondOut = "Currency_Diamond_Out";

// clang-format off
constexpr Exchange ForGold{
    {GetCoinExchangeFromDiamondDay, SetCoinExchangeFromDiamondDay},
    {GetCoinExchangeFromDiamondCummulativeTime, SetCoinExchangeFromDiamondCummulativeTime},
    &Today::NumOfCoinExchangeFromDiamondTimes,
    Flow{"Currency_Coin_In", "ExchangeFromDiamond", {GetCoinExchangeFromDiamondCoin, SetCoinExchangeFromDiamondCoin}},
    Flow{DiamondOut, "ExchangeToCoin", {GetDiamondExchangeToCoinDiamond, SetDiamondExchangeToCoinDiamond}}};
constexpr Exchange ForEnergy{
    {GetEnergyExchangeFromDiamondDay, SetEnergyExchangeFromDiamondDay},
    {GetEnergyExchangeFromDiamondCummulativeTime, SetEnergyExchangeFromDiamondCummulativeTime},
    &Today::NumOfEnergyExchangeFromDiamondTimes,
    Flow{"Currency_Energy_In", "ExchangeFromDiamond", {GetEnergyExchangeFromDiamondEnergy, SetEnergyExchangeFromDiamondEnergy}},
    Flow{DiamondOut, "ExchangeToEnergy", {GetDiamondExchangeToEnergyDiamond, SetDiamondExchangeToEnergyDiamond}}};
constexpr Exchange ForAssault{
    {GetDiamondToBuyAssaultTicketDay, SetDiamondToBuyAssaultTicketDay},
    {GetDiamondToBuyAssaultTicketCummulativeTime, SetDiamondToBuyAssaultTicketCummulativeTime},
    &Today::NumOfDiamondToBuyAssaultTicketTimes,
    std::nullopt,
    Flow{DiamondOut, "BuyTicket_Assault", {GetDiamondToBuyAssaultTicketDiamond, SetDiamondToBuyAssaultTicketDiamond}}};
constexpr Exchange ForChallenge{
    {GetDiamondToBuyChallengeTicketDay, SetDiamondToBuyChallengeTicketDay},
    {GetDiamondToBuyChallengeTicketCummulativeTime, SetDiamondToBuyChallengeTicketCummulativeTime},
    &Today::NumOfDiamondToBuyChallengeTicketTimes,
    std::nullopt,
    Flow{DiamondOut, "BuyTicket_Challenge", {GetDiamondToBuyChallengeTicketDiamond, SetDiamondToBuyChallengeTicketDiamond}}};
constexpr Exchange ForRobbery{
    {GetDiamondToBuyRobberyTicketDay, SetDiamondToBuyRobberyTicketDay},
    {GetDiamondToBuyRobberyTicketCummulativeTime, SetDiamondToBuyRobberyTicketCummulativeTime},
    &Today::NumOfDiamondToBuyRobberyTicketTimes,
    std::nullopt,
    Flow{DiamondOut, "BuyTicket_Robbery", {GetDiamondToBuyRobberyTicketDiamond, SetDiamondToBuyRobberyTicketDiamond}}};
// clang-format on

struct Catalog {
    std::string_view name;
    const Exchange& exchange;
    int ZRewardInfo::*amount;
};

// Links a shop catalogue to its counters and to the reward field that holds the received amount.
// The crusade catalogue counts under the challenge tickets.
constexpr Catalog Catalogs[] = {
    {"exchangeGold", ForGold, &ZRewardInfo::Gold},
    {"exchangeEnergy", ForEnergy, &ZRewardInfo::Energy},
    {"exchangeAssault", ForAssault, &ZRewardInfo::AssaultTicket},
    {"exchangeCrusade", ForChallenge, &ZRewardInfo::CrusadeTicket},
    {"exchangeRobbery", ForRobbery, &ZRewardInfo::RobberyTicket},
};
constexpr std::string_view PotionCatalogs[] = {"exchangeAssaultHP", "exchangeAssaultFP", "exchangeAssaultRP"};

void ReportFlow(const Exchange& exchange, const Flow& flow) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    // Exchanges counted on the device and those of the daily statistics are added: 2 and 1 give
    // the label "3". The sum is 64-bit, so it cannot overflow.
    const int64_t times = int64_t{exchange.times.get()} + player->Stats().Daily.*exchange.timesAtServer;
    const int amount = flow.amount.get();
    if (times < 1 || amount < 1) return;
    const std::string label = engine::ToText(times);
    Report({flow.category, flow.action, label, amount, label});
}

// Needs a profile: without one ReportFlow returns silently and the totals would be cleared
// unreported. The times are cleared after both reports, because both flows read them.
void CloseDay(const Exchange& exchange) {
    if (exchange.received) {
        ReportFlow(exchange, *exchange.received);
        exchange.received->amount.set(0);
    }
    ReportFlow(exchange, exchange.paid);
    exchange.paid.amount.set(0);
    exchange.times.set(0);
    exchange.day.set(-1);
}

}  // namespace

void CountExchange(std::string_view catalog, const ZShopItemInfo& offer) {
    // Potions are not tallied but reported at once, per purchase.
    if (std::ranges::count(PotionCatalogs, catalog) > 0)
        return SendDiamondOutToBuyAssaultPotionAnalyticReport(offer, catalog);
    const Catalog* counted = std::ranges::find(Catalogs, catalog, &Catalog::name);
    const ZUserProfile* player = ZUserProfile::Instance();
    if (counted == std::end(Catalogs) || !player) return;

    const Exchange& exchange = counted->exchange;
    // Each exchange moves the tally to the current log-in day, so an older tally has to be closed
    // beforehand or it merges with today's.
    exchange.day.set(player->Stats().Sum.LoginDay);
    exchange.times.Add(1);
    const auto reward = offer.GetRewardInfo();
    // The arrow binds before .*, so this reads the reward field that the catalogue names. A
    // missing reward counts as 0.
    const int amount = reward ? (*reward).*counted->amount : 0;
    // The exchange itself stays counted, but neither side's amount grows.
    if (amount == 0) return;
    // Two purchases of 100 energy at 50 diamonds each leave times at 2, received at 200 and paid
    // at 100.
    if (exchange.received) exchange.received->amount.Add(amount);
    exchange.paid.amount.Add(offer.SalePrice());
}

// Only gold and energy have a received side to dereference.
void SendCoinInExchangeFromDiamondAnalyticReport() { ReportFlow(ForGold, *ForGold.received); }
void SendDiamondOutExchangeToCoinAnalyticReport() { ReportFlow(ForGold, ForGold.paid); }
void SendEnergyInExchangeFromDiamondAnalyticReport() { ReportFlow(ForEnergy, *ForEnergy.received); }
void SendDiamondOutExchangeToEnergyAnalyticReport() { ReportFlow(ForEnergy, ForEnergy.paid); }
void SendDiamondOutToBuyAssaultTicketAnalyticReport() { ReportFlow(ForAssault, ForAssault.paid); }
void SendDiamondOutToBuyChallengeTicketAnalyticReport() { ReportFlow(ForChallenge, ForChallenge.paid); }
void SendDiamondOutToBuyRobberyTicketAnalyticReport() { ReportFlow(ForRobbery, ForRobbery.paid); }

void SendExchangesOfPastDays() {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    for (const Exchange* exchange : {&ForGold, &ForEnergy, &ForAssault, &ForChallenge, &ForRobbery}) {
        const int day = exchange->day.get();
        // With log-in day 6, a tally of day 5 is closed, one of day 6 goes on, and -1 is skipped
        // as not running.
        if (day >= 0 && day < player->Stats().Sum.LoginDay) CloseDay(*exchange);
    }
}

}  // namespace CAnalyticTrackingMethod
