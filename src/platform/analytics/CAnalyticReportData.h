#pragma once

#include <map>
#include <optional>
#include <string>

// The records of the analytics queue. They are filled once and never changed.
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

    const std::string Category, Action, Label;
    const int64_t Value;
    const Customs CustomDimensionDic, CustomMetricDic;
};

struct CTransactionHitReportData : CAnalyticReportData {
    CTransactionHitReportData(Text transID, Text affiliation, double revenue, double tax, double shipping,
                              Text currencyCode);

    const std::string TransID, Affiliation;
    const double Revenue, Tax, Shipping;
    const std::string CurrencyCode;
};

struct CItemHitReportData : CAnalyticReportData {
    CItemHitReportData(Text transID, Text name, Text sku, Text category, double price, int64_t quantity,
                       Text currencyCode);

    const std::string TransID, Name, SKU, Category;
    const double Price;
    const int64_t Quantity;
    const std::string CurrencyCode;
};
