#include "platform/CAnalyticTrackingMethod.h"

#include "data/CUserCache.Account.h"
#include "model/account/ZStats.h"
#include "model/profile/ZUserProfile.h"
#include "platform/analytics/Report.h"

// The exchanges of diamonds are counted on the device and reported once a day.
namespace CAnalyticTrackingMethod {

namespace {

using namespace CUserCache;
using Today = ZStats::DailyStats;

struct Counter {
    int (*get)();
    void (*set)(int);
};

// One side of an exchange, and its hit.
struct Flow {
    std::string_view category, action;
    Counter amount;
};

struct Exchange {
    Counter day;  // the log-in day on which the counting began; -1 while it does not run
    Counter times;
    int Today::*timesAtServer;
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

void ReportFlow(const Exchange& exchange, const Flow& flow) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    const int64_t times = int64_t{exchange.times.get()} + player->Stats().Daily.*exchange.timesAtServer;
    const int amount = flow.amount.get();
    if (times < 1 || amount < 1) return;
    const std::string label = engine::ToText(times);
    Report({flow.category, flow.action, label, amount, label});
}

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
        if (day >= 0 && day < player->Stats().Sum.LoginDay) CloseDay(*exchange);
    }
}

}  // namespace CAnalyticTrackingMethod
