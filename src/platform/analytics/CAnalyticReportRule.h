#pragma once

#include "engine/device/Tracker.h"

struct CAnalyticReportData;

// How hits reach an analytics service. A rule overrides what its service understands.
class CAnalyticReportRule {
public:
    virtual ~CAnalyticReportRule() = default;

    // Asks the service to send what it holds.
    virtual void DoDispatchHits() {}

    // Each ignores a record of another kind.
    virtual void ReportEventHit(const CAnalyticReportData&) {}
    virtual void ReportTransactionHit(const CAnalyticReportData&) {}
    virtual void ReportItemHit(const CAnalyticReportData&) {}

    // `rule.LogEvent({"Account", "Daily login", key, 1})`
    virtual void LogScreen(const engine::ScreenHit&) {}
    virtual void LogEvent(const engine::EventHit&) {}
    virtual void LogException(const engine::ExceptionHit&) {}
    virtual void LogTiming(const engine::TimingHit&) {}
    virtual void LogSocial(const engine::SocialHit&) {}
    virtual void LogTransaction(const engine::TransactionHit&) {}
    virtual void LogItem(const engine::ItemHit&) {}
};
