#pragma once

#include "engine/Event.h"
#include "engine/Json.h"
#include "engine/scene/Component.h"

#include <deque>

namespace ZClientV2 {
class ZResponse;
}
class ZStoreInfo;

// Finishes a purchase for which the publisher has charged the player: sends the receipt until the server has
// settled it, then shows what it brought.
class CIAPManager : public engine::Component {
public:
    static void Init() { Instance(); }
    static CIAPManager* Instance();

    // What is being bought. The screens set it before they start a payment.
    static void SetStoreInfo(std::shared_ptr<const ZStoreInfo> storeInfo);

    // The publisher's answer to a payment.
    void PurchaseProcessingResult(const std::string& orderID);
    // Another payment begins. An order that is not settled yet waits for the next log-in.
    void ResetPayment();
    // The player stands in the lobby. Orders that an earlier log-in has left unsettled go out again.
    void ResumePayment();
    // Where a subscription's daily reward is claimed.
    void GoJournal();

    // The server has delivered a purchase.
    engine::Event<> OnDelivered;
    // The journal is about to be entered for that.
    engine::Event<> OnJournalShown;

protected:
    void Created() override;

private:
    void SendReceipt();
    void OnProcessPurchasingIAPComplete(const ZClientV2::ZResponse* answer);
    void ResumeNext();
    // False when it was tried often enough.
    bool TryAgain();
    engine::Routine WaitToTryAgain(std::string orderID);
    void PutOff(std::string_view reasonKey);
    void Settle(const ZClientV2::ZResponse& answer);
    void Complete(const engine::Json& profile);
    void ShowRewards(const engine::Json& rewards);
    void ReportPurchase(const engine::Json& transaction) const;
    void CheckBankChestLevel(bool onlySetBankChestLevel);

    std::shared_ptr<const ZStoreInfo> StoreInfo;
    // The order that the server has not settled, and what it was for.
    std::string cacheOrderID;
    std::shared_ptr<const ZStoreInfo> mOrdered;
    bool mIsLate = false;  // the player has been told that it has to wait
    int countTry = 0;
    int mSentUnder = 0;  // the log-in under which it was sent last
    std::deque<engine::SharedJson> mToResume;
    // As they were when the receipt was sent.
    int mCurVIPLevel = 0;
    int mCurBankChestLevel = 0;
};
