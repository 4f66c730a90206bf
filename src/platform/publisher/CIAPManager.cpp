/*
 * Takes a paid order to the server and hands out what was bought. An order is stored first, then
 * sent as a receipt; the answer leads to another try, to putting it off until a later log-in, or
 * to settling it with rewards and analytics. ResumePayment sends the stored orders again after a
 * log-in. The fields cacheOrderID, mOrdered, mIsLate and countTry describe the single order in
 * progress, so stored orders go out one after another, each started when the one before is
 * finished.
 */
#include "platform/publisher/CIAPManager.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Log.h"
#include "engine/device/Preferences.h"
#include "engine/scene/ComponentSingleton.h"
#include "engine/scene/Routine.h"
#include "features/ZEventManager.Events.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "model/shop/PurchaseRows.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/AskServer.h"
#include "session/OnlineActionTypes.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "session/connection/ZServerConnector.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"

#include <boost/json.hpp>

namespace {

// NotSettled is asked again after a pause. Delivered means that the server has already handed out
// the order, so it can be forgotten.
constexpr int NotSettled = 4090, Delivered = 4094;
// With a pause of one second before each try, an order is retried for at least 30 seconds before
// it is put off.
constexpr int MostTries = 30;
// Errors found here keep the order for later; other answers go to Settle. NotSettled has to stay
// in the table, because a missing answer is treated as that error and Settle dereferences the
// answer.
constexpr Dialogs::Refusal Refusals[] = {
    {400, "_main_txtMissingArguments"},       {NotSettled, "_main_txtErrorCallCustomerSupport"},
    {4091, "_main_txtMissingStoreProductID"}, {4092, "_main_txtMissingStoreInfoConfiguration"},
    {4093, "_main_txtDoubleCheckFailed"},
};

int LoginNumber() { return ZClientV2::ZServerConnector::GetInstance()->LoginNumber(); }

// What the player has paid for is kept until it is settled, also when the game ends.
std::string OrdersKey() { return CUserCache::GetSubID() + "UnsettledOrders"; }

// Content that is missing, unreadable or not a list counts as no orders.
engine::JsonArray UnsettledOrders() {
    const std::optional<engine::Json> kept = engine::ParseJson(engine::Secrets::Get(OrdersKey()));
    return kept && kept->is_array() ? kept->get_array() : engine::JsonArray();
}

// The text of the order is its identity, so it must be compared in the same form in which Remember
// stored it.
engine::JsonArray UnsettledOrdersBut(const std::string& order) {
    engine::JsonArray others;
    for (const engine::Json& kept : UnsettledOrders()) {
        if (engine::Get<std::string>(kept, "Order") != order) others.push_back(kept);
    }
    return others;
}

void Forget(const std::string& order) {
    engine::Secrets::Set(OrdersKey(), engine::WriteJson(UnsettledOrdersBut(order)));
}

// An older entry of the same order is dropped first, so storing it again as late replaces it and
// moves it to the end. ResumeNext rebuilds the offer from this entry.
void Remember(const std::string& order, const ZStoreInfo& offer, bool isLate) {
    engine::JsonArray orders = UnsettledOrdersBut(order);
    orders.push_back({{"Order", order},
                      {"IsLate", isLate},
                      {"StoreInfoID", offer.StoreInfoID},
                      {"ProductInfoID", offer.ProductInfoID},
                      {"RewardID", offer.RewardID}});
    engine::Secrets::Set(OrdersKey(), engine::WriteJson(orders));
}

int VIPLevel() { return ZUserProfile::Instance() ? ZUserProfile::Instance()->VIP()._VIP : 0; }

std::string DaysLeftOf(const ZSubscription& subscription) {
    const auto& states = ZUserProfile::Instance()->Subscription();
    const auto state = states.find(subscription.SubscriptionID);
    if (state == states.end()) return "";
    // The third field holds the days: "a|b|12" gives "12". With fewer than three fields the text
    // is empty.
    const std::vector<std::string_view> fields = engine::Split(state->second, '|');
    return fields.size() > 2 ? std::string(fields[2]) : "";
}

// The last chest that the task's count has reached, or else the first.
int ChestLevelOf(const ZTask& task) {
    // The chests must be in rising order of Turn. With turns 10, 20 and 30, a count of 25 finds
    // the third chest as the first beyond it, index 2, and gives 1. A count of 20 also gives 1, a
    // count of 5 gives 0, and a count of 40 gives 2.
    const std::vector<ZTaskInfo::ZBankChest>& chests = task.Info()->BankChestList;
    const auto beyond =
        std::ranges::find_if(chests, [&](const auto& chest) { return chest.Turn > task.CountTarget; });
    return std::max(static_cast<int>(beyond - chests.begin()) - 1, 0);
}

}  // namespace

CIAPManager* CIAPManager::Instance() { return engine::OnlyComponent<CIAPManager>("CIAPManager"); }

// Has to be called before the payment succeeds, since the callback brings an order but no offer,
// and without an offer it is refused.
void CIAPManager::SetStoreInfo(std::shared_ptr<const ZStoreInfo> storeInfo) {
    Instance()->StoreInfo = std::move(storeInfo);
}

void CIAPManager::Created() {
    if (ZServerManager* hub = ZServerManager::Instance())
        hub->OnPaymentSuccessfulCallback(this, &CIAPManager::PurchaseProcessingResult);
}

void CIAPManager::PurchaseProcessingResult(const std::string& orderID) {
    // The order goes into the receipt as it is, so it must be one JSON value and no more.
    if (!engine::ParseShared(orderID) || !StoreInfo) {
        CUxManager::Instance()->HideLoading();
        return Dialogs::Refuse(CLanguageManager::LoadKey("_main_txtPaymentNotAvailable"));
    }
    // This changed text is what gets stored, sent and compared from here on.
    cacheOrderID = engine::Replace(orderID, "orderId", "orderID");
    // A separate reference, so that choosing another offer later does not change the order in
    // progress.
    mOrdered = StoreInfo;
    mIsLate = false;
    // Stored before it is sent, so the order survives if the game ends while the server is being
    // asked.
    Remember(cacheOrderID, *mOrdered, mIsLate);
    SendReceipt();
}

void CIAPManager::SendReceipt() {
    if (!CUxManager::Instance()->IsShowLoading()) CUxManager::Instance()->ShowLoading();
    // The login number, VIP level and chest level are noted before the request, because Complete
    // compares the levels with those after delivery.
    mSentUnder = LoginNumber();
    mCurVIPLevel = VIPLevel();
    // The check below leaves the field alone when there is no bank chest event, so an old value is
    // cleared first.
    mCurBankChestLevel = 0;
    CheckBankChestLevel(true);
    // The order is inserted unquoted, as a nested JSON value: {"orderID":"7"} gives
    // {"Payload":{"orderID":"7"}, ...}.
    const std::string receipt = R"({"Payload":)" + cacheOrderID + R"(, "Store":"tavi"})";
    AskServer(EOnlineAction::IAPPurchase, {{"storeinfoid", mOrdered->StoreInfoID}, {"receipt", receipt}},
              {this, &CIAPManager::OnProcessPurchasingIAPComplete});
}

// An empty cacheOrderID means that no order is in progress; TryAgain and WaitToTryAgain rely on
// this. mOrdered stays, as Complete still needs it.
void CIAPManager::ResetPayment() {
    countTry = 0;
    cacheOrderID.clear();
}

// Does nothing while the login number is the one last sent under, so stored orders are resumed
// once per log-in and an order sent in this one is left to its own retries.
void CIAPManager::ResumePayment() {
    if (mSentUnder == LoginNumber()) return;
    mSentUnder = LoginNumber();
    mToResume.clear();
    for (const engine::Json& kept : UnsettledOrders()) mToResume.push_back(engine::Share(kept));
    ResumeNext();
}

void CIAPManager::ResumeNext() {
    if (mToResume.empty()) return;
    const engine::SharedJson kept = std::move(mToResume.front());
    mToResume.pop_front();
    const auto offer = std::make_shared<ZStoreInfo>();
    offer->LoadJSON(*kept);
    mOrdered = offer;
    // A late order gets a single try in this log-in and fails without a message.
    mIsLate = engine::Get<bool>(*kept, "IsLate");
    countTry = 0;
    cacheOrderID = engine::Get<std::string>(*kept, "Order");
    SendReceipt();
}

void CIAPManager::OnProcessPurchasingIAPComplete(const ZClientV2::ZResponse* answer) {
    // The player has paid: without an answer the order is as unsettled as with that one.
    const int error = answer ? answer->Error : NotSettled;
    // While a retry is pending the loading screen stays up and the next stored order has to wait.
    if (error == NotSettled && TryAgain()) return;
    CUxManager::Instance()->HideLoading();
    const auto refusal = std::ranges::find(Refusals, error, &Dialogs::Refusal::code);
    refusal != std::end(Refusals) ? PutOff(refusal->key) : Settle(*answer);
    ResumeNext();
}

bool CIAPManager::TryAgain() {
    if (cacheOrderID.empty() || mIsLate || countTry >= MostTries) return false;
    ++countTry;
    StartRoutine(WaitToTryAgain(cacheOrderID));
    return true;
}

// The order is taken by value, so the routine owns its copy while it waits and can tell whether
// cacheOrderID has changed since.
engine::Routine CIAPManager::WaitToTryAgain(std::string orderID) {
    const int login = LoginNumber();
    co_await engine::Seconds(1);
    if (login != LoginNumber()) co_return;  // it goes on when the player is back
    // If another order is in progress by now, this routine just ends and leaves the loading screen
    // to that one.
    if (cacheOrderID == orderID) {
        SendReceipt();
    } else if (cacheOrderID.empty()) {
        CUxManager::Instance()->HideLoading();
    }
}

// The player has paid, and what is wrong may be mended any day. So each log-in asks once more.
void CIAPManager::PutOff(std::string_view reasonKey) {
    // A late order is already stored as such and needs no change. For others the entry is stored
    // again as late, which limits them to one try in later log-ins.
    if (mIsLate) return;
    if (!cacheOrderID.empty()) Remember(cacheOrderID, *mOrdered, /*isLate=*/true);
    Dialogs::Tell(CLanguageManager::LoadKey(reasonKey));
}

// The rewards in the answer count first, then the error that reports an earlier delivery, then
// plain success. With none of these the order stays stored and is sent again after a later log-in.
void CIAPManager::Settle(const ZClientV2::ZResponse& answer) {
    const bool hasCome = answer.ProfilePart("IAPRewardInfo") != nullptr;
    const bool hadCome = answer.Error == Delivered;
    // Any other refusal says nothing about the order.
    if (!hasCome && !hadCome && !answer.IsSuccess())
        return Dialogs::Tell("_main_titleError", Dialogs::ReasonOf(answer));
    // Must come before ResetPayment, which clears the order's text.
    Forget(cacheOrderID);
    ResetPayment();
    if (hasCome) Complete(*answer.ProfileDocument());
    // Only the answer was lost. The next one brings what the player owns.
    if (hadCome) ZTimeManager::FlushResumeAction();
}

// The profile must contain IAPRewardInfo, as it is dereferenced below; Settle makes sure of that.
// Without a transaction object the purchase is not tracked, but the rewards are still shown.
void CIAPManager::Complete(const engine::Json& profile) {
    engine::LogInfo("BUY SUCCESS STORE ID: " + mOrdered->StoreInfoID + " REWARDS: " + mOrdered->RewardID);
    CheckBankChestLevel(false);
    const engine::Json* transaction = engine::Find(profile, "transactionData");
    if (transaction && transaction->is_object()) ReportPurchase(*transaction);
    ShowRewards(*engine::Find(profile, "IAPRewardInfo"));
    OnDelivered.Raise();
}

void CIAPManager::ReportPurchase(const engine::Json& transaction) const {
    // The profile is read again here: a level of 2 noted before sending and 3 now gives one VIP
    // event for level 3.
    if (mCurVIPLevel < VIPLevel())
        CAnalyticTrackingMethod::SendProgressionAccountVIPAnalyticReport(VIPLevel());
    CAnalyticTrackingMethod::SendDiamondInPurchaseIAPAnalyticReport(*mOrdered, &transaction);
    CAnalyticTrackingMethod::SendIAPECommerceAnalyticReport(*mOrdered, transaction);
}

void CIAPManager::ShowRewards(const engine::Json& rewards) {
    const auto popup = CUxManager::Instance()->ShowPopupOnTop<CRewardPopup>("RewardPopup");
    if (!popup) return;
    popup->SetReward(rewards);
    // Rewards without a known subscription keep the popup as it is. A subscription adds its
    // description with the days left and the way to the journal.
    const auto subscription =
        CDataManager::Instance()->GetSubscriptionByID(engine::Get<std::string>(rewards, "Subs"));
    if (!subscription) return;
    popup->SetAction({this, &CIAPManager::GoJournal});
    popup->SetDescription(
        CLanguageManager::LoadKey(subscription->BuySuccessDescription, DaysLeftOf(*subscription)));
}

void CIAPManager::GoJournal() {
    CUxManager& ux = *CUxManager::Instance();
    ux.PopFlow("AchievementPanel");
    ux.ShowPanelOfScene("AchievementPanel", {this, [this] { OnJournalShown.Raise(); }});
}

// Runs twice per delivered order: with true before sending, to note the level, and with false
// afterwards, to compare. A noted level of 1 and a level of 2 now send one event with "2"; an
// unchanged level sends none.
void CIAPManager::CheckBankChestLevel(bool onlySetBankChestLevel) {
    ZEventManager* events = ZServerManager::Find<ZEventManager>();
    if (!events) return;
    for (const auto& event : events->GetListAvailableEvent()) {
        if (event->EventType != ZEventManager::EEventType::BankChest) continue;
        for (const std::string& taskID : event->EventPopupTaskIDs) {
            const std::shared_ptr<ZTask> task = CDataManager::Instance()->GetTaskByTaskD(taskID);
            if (!task || task->Info()->BankChestList.empty()) continue;
            const int level = ChestLevelOf(*task);
            if (onlySetBankChestLevel) {
                mCurBankChestLevel = level;
            } else if (mCurBankChestLevel < level) {
                CAnalyticTrackingMethod::SendEventBankChestAnalyticReport(taskID, engine::ToText(level));
            }
        }
    }
}
