/*
 * Serves the shop: packs, products, store offers and subscriptions. The catalogue is filled from a
 * text first; the pack, product and store tables are then cut out of its parts when a getter first
 * needs them. Packs point to store offers and offers point to products, so whether a pack can be
 * sold is decided by following that chain. Failures are logged and leave the tables as they were.
 */
#include "tables/CDataManager.h"

#include "core/ZLog.h"
#include "core/ZTextHelper.h"
#include "engine/Clock.h"
#include "engine/DateText.h"
#include "model/shop/PurchaseRows.h"

namespace ZLog = ZCore::ZLog;

namespace {

constexpr int LastSubscriptionDay = 30;

// Builds one list of rows from its part of the catalogue.
template <class Row>
void LoadPart(Table<Row>& table, engine::SharedJson ZIAPInfo::*part, std::string_view name, bool isForce) {
    // Rows once loaded are kept, so a new catalogue shows up in them only after a forced load.
    if (table.IsLoaded() && !isForce) return;
    const std::shared_ptr<ZIAPInfo> catalogue = CDataManager::Instance()->IAPInfo();
    // The dereference binds tighter than the member pointer, so this reads as (*catalogue).*part.
    // The copied handle keeps the list alive while the table is filled.
    const engine::SharedJson list = catalogue ? *catalogue.*part : nullptr;
    // An empty list is treated like a missing one. Fill is then not called, so even a forced load
    // keeps the old rows, and a table that was never loaded is tried again next time.
    if (list && !engine::Items(*list).empty()) return table.Fill(*list);
    ZLog::Log(ZLog::LOG_EXCEPTION, "[CDataManager] LoadList{0}(): Could not found {0} in IAPInfo.", name);
}

bool HasEnded(const ZPackInfo& pack) {
    // The text "null" stands for a pack without an end. A date that cannot be read becomes 0 and
    // so counts as long past; a pack also counts as ended at the exact moment of its end.
    return pack.TimeEnd != "null" && engine::ParseLocalDate(pack.TimeEnd).value_or(0) <= engine::LocalNow();
}

}  // namespace

// Fills the catalogue only. The tables built from it are not touched, so those already loaded need
// their own forced load afterwards.
void CDataManager::LoadIAPInfo(const std::optional<std::string>& content) {
    if (!content) return ZLog::Log(ZLog::LOG_EXCEPTION, "[CDataManager] LoadIAPInfo(): Content is null.");
    if (const engine::SharedJson list = engine::ParseShared(*content)) return IAPInfo.Fill(*list);
    ZLog::Log(ZLog::LOG_EXCEPTION, "[CDataManager] LoadIAPInfo(): Content is no JSON.");
}

void CDataManager::LoadListPackInfo(bool isForce) {
    LoadPart(mListPackInfo, &ZIAPInfo::PackInfo, "PackInfo", isForce);
}

void CDataManager::LoadListProductInfo(bool isForce) {
    LoadPart(mListProductInfo, &ZIAPInfo::ProductInfo, "ProductInfo", isForce);
}

void CDataManager::LoadListStoreInfo(bool isForce) {
    LoadPart(mListStoreInfo, &ZIAPInfo::StoreInfo, "StoreInfo", isForce);
}

const Rows<ZProductInfo>& CDataManager::ListProductInfo() {
    LoadListProductInfo(false);
    return mListProductInfo();
}

Rows<ZPackInfo> CDataManager::GetListPackInfoAvailable() {
    const auto isOffered = [this](std::string_view storeInfoID) {
        // An offer must exist and also name a product; either one lacking makes it unavailable.
        const auto offer = GetStoreInfoByStoreInfoID(storeInfoID);
        return offer && CheckAvailableStoreInfo(offer->ProductInfoID);
    };
    LoadListPackInfo(false);
    return mListPackInfo.Filter([&](const ZPackInfo& pack) {
        // Every offer of the pack has to be available: with "a|b", a pack whose offer b is gone is
        // hidden even if a can still be bought.
        return pack.Available == "enable" && !HasEnded(pack) &&
               std::ranges::all_of(engine::Split(pack.StoreInfoID, '|'), isOffered);
    });
}

Rows<ZStoreInfo> CDataManager::GetListStoreInfoAvailable() {
    LoadListStoreInfo(false);
    return mListStoreInfo.Filter(
        [](const ZStoreInfo& offer) { return CheckAvailableStoreInfo(offer.ProductInfoID); });
}

// The catalogue writes a missing product as the text "null", so this compares words and not
// pointers.
bool CDataManager::CheckAvailableStoreInfo(std::string_view productID) { return productID != "null"; }

std::shared_ptr<ZStoreInfo> CDataManager::GetStoreInfoByStoreInfoID(std::string_view storeInfoID) {
    LoadListStoreInfo(false);
    return mListStoreInfo.Find(&ZStoreInfo::StoreInfoID, storeInfoID);
}

std::shared_ptr<ZStoreInfo> CDataManager::GetStoreInfoByProductID(std::string_view productInfoID) {
    LoadListStoreInfo(false);
    return mListStoreInfo.Find(&ZStoreInfo::ProductInfoID, productInfoID);
}

std::optional<std::string> CDataManager::GetProductID(std::string_view productInfoID,
                                                      std::string_view notInclude) {
    for (const auto& product : ListProductInfo()) {
        // The emptiness test comes first because an empty text is contained in any other and would
        // exclude every product. With "old" as the text, "coins_old" is passed over and a later
        // row with the same ProductInfoID can still match.
        const bool isExcluded =
            !notInclude.empty() && ZCore::ZTextHelper::Contains(product->ProductID, notInclude);
        if (product->ProductInfoID == productInfoID && !isExcluded) return product->ProductID;
    }
    return std::nullopt;
}

std::shared_ptr<ZSubscription> CDataManager::GetSubscriptionByID(std::string_view subscriptionID) {
    return ListSubscription.Find(&ZSubscription::SubscriptionID, subscriptionID);
}

std::shared_ptr<ZSubscription> CDataManager::GetSubscriptionByStoreID(std::string_view storeInfoID) {
    return ListSubscription.Find(&ZSubscription::StoreInfoID, storeInfoID);
}

std::optional<std::string> CDataManager::GetRewardIDBySubscriptionID(std::string_view subscriptionID,
                                                                     int day) {
    if (day < 1 || day > LastSubscriptionDay) return std::nullopt;
    const auto subscription = GetSubscriptionByID(subscriptionID);
    // The reward list may be shorter than the limit allows. The signed size keeps the comparison
    // with an int free of sign conversion.
    if (!subscription || day > std::ssize(subscription->Day)) return std::nullopt;
    // Days count from 1 and the list from 0, so day 1 reads entry 0 and day 30 reads entry 29.
    return subscription->Day[static_cast<size_t>(day) - 1];
}
