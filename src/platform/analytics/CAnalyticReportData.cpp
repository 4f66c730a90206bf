/*
 * Turns loosely given analytics values into fixed records, and those into the hits a tracker
 * takes. The constructors replace an absent text by "NULL" at once, and AsHit copies the stored
 * values without further checks.
 */
#include "platform/analytics/CAnalyticReportData.h"

#include "engine/device/Tracker.h"

// The custom maps keep their absence here, unlike the texts; only AsHit turns it into an empty
// map.
CEventHitReportData::CEventHitReportData(Text category, Text action, Text label, int64_t value,
                                         Customs customDimensionDic, Customs customMetricDic)
    : Category(OrNull(std::move(category))),
      Action(OrNull(std::move(action))),
      Label(OrNull(std::move(label))),
      Value(value),
      CustomDimensionDic(std::move(customDimensionDic)),
      CustomMetricDic(std::move(customMetricDic)) {}

engine::EventHit CEventHitReportData::AsHit() const {
    const std::map<int, std::string> none;
    // Values go by position, so their order must follow the fields of the hit. value_or returns a
    // copy, not a reference to the local map.
    return {
        Category, Action, Label, Value, CustomDimensionDic.value_or(none), CustomMetricDic.value_or(none)};
}

CTransactionHitReportData::CTransactionHitReportData(Text transID, Text affiliation, double revenue,
                                                     double tax, double shipping, Text currencyCode)
    : TransID(OrNull(std::move(transID))),
      Affiliation(OrNull(std::move(affiliation))),
      Revenue(revenue),
      Tax(tax),
      Shipping(shipping),
      CurrencyCode(OrNull(std::move(currencyCode))) {}

engine::TransactionHit CTransactionHitReportData::AsHit() const {
    // Revenue, tax and shipping are all doubles, so a swap here would still compile.
    return {TransID, Affiliation, Revenue, Tax, Shipping, CurrencyCode};
}

CItemHitReportData::CItemHitReportData(Text transID, Text name, Text sku, Text category, double price,
                                       int64_t quantity, Text currencyCode)
    : TransID(OrNull(std::move(transID))),
      Name(OrNull(std::move(name))),
      SKU(OrNull(std::move(sku))),
      Category(OrNull(std::move(category))),
      Price(price),
      Quantity(quantity),
      CurrencyCode(OrNull(std::move(currencyCode))) {}

engine::ItemHit CItemHitReportData::AsHit() const {
    return {TransID, Name, SKU, Category, Price, Quantity, CurrencyCode};
}
