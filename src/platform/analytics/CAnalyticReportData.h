#pragma once

#include <map>
#include <optional>
#include <string>

namespace engine {
struct EventHit;
struct ItemHit;
struct TransactionHit;
}  // namespace engine

// The records of the analytics queue. They are filled once and never changed; AsHit is what a tracker takes.
struct CAnalyticReportData {
    virtual ~CAnalyticReportData() = default;

    // A text that may be absent; the record then says "NULL".
    using Text = std::optional<std::string>;

protected:
    static std::string OrNull(Text text) { return std::move(text).value_or("NULL"); }
};

struct CEventHitReportData : CAnalyticReportData {
    using Customs = std::optional<std::map<int, std::string>>;

    CEventHitReportData(Text category, Text action, Text label, int64_t value, Customs customDimensionDic,
                        Customs customMetricDic);
    engine::EventHit AsHit() const;

    const std::string Category, Action, Label;
    const int64_t Value;
    const Customs CustomDimensionDic, CustomMetricDic;
};

struct CTransactionHitReportData : CAnalyticReportData {
    CTransactionHitReportData(Text transID, Text affiliation, double revenue, double tax, double shipping,
                              Text currencyCode);
    engine::TransactionHit AsHit() const;

    const std::string TransID, Affiliation;
    const double Revenue, Tax, Shipping;
    const std::string CurrencyCode;
};

struct CItemHitReportData : CAnalyticReportData {
    CItemHitReportData(Text transID, Text name, Text sku, Text category, double price, int64_t quantity,
                       Text currencyCode);
    engine::ItemHit AsHit() const;

    const std::string TransID, Name, SKU, Category;
    const double Price;
    const int64_t Quantity;
    const std::string CurrencyCode;
};
