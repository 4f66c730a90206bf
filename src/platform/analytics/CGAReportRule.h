#pragma once

#include "platform/analytics/CAnalyticReportRule.h"

// The rule of the web analytics service: hands everything to the tracker on the scene object "GAInit", and
// does nothing while there is none.
class CGAReportRule final : public CAnalyticReportRule {
public:
    CGAReportRule();

    void SetupGAInfo(std::string_view trackingID, std::string_view bundleID);
    // The server has named another account.
    void SwitchTrackingID(std::string_view newTrackingID);
    void DispatchHits();
    void StartSession();
    void StopSession();

    void DoDispatchHits() override { DispatchHits(); }
    void ReportEventHit(const CAnalyticReportData& analyticReportData) override;
    void ReportTransactionHit(const CAnalyticReportData& analyticReportData) override;
    void ReportItemHit(const CAnalyticReportData& analyticReportData) override;
    void LogScreen(const engine::ScreenHit& hit) override { Log(hit); }
    void LogEvent(const engine::EventHit& hit) override { Log(hit); }
    void LogException(const engine::ExceptionHit& hit) override { Log(hit); }
    void LogTiming(const engine::TimingHit& hit) override { Log(hit); }
    void LogTransaction(const engine::TransactionHit& hit) override { Log(hit); }
    void LogItem(const engine::ItemHit& hit) override { Log(hit); }

private:
    bool FindTracker();
    void SetTrackingID(std::string_view trackingID);
    void Log(engine::Hit hit);

    engine::Ref<engine::Tracker> mTracker;
};
