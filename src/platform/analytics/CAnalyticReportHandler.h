#pragma once

#include "core/ZTimer.h"
#include "platform/analytics/OfflineStore.h"

// Sends the analytics hits, a few every ten seconds, keeps the unsent ones for the next start, and measures
// how long the player plays.
class CAnalyticReportHandler : public engine::Component {
public:
    static CAnalyticReportHandler* Instance();

    // The log-in screen sets both when a player is in.
    bool DoStartPlayTime = false;
    bool DoLogin = false;

    // The newest hit of each kind from an earlier run, and the exchanges of a day that is over.
    void ExecuteRemainingAnalyticReport();
    // The newest hit of the queue.
    void ExecuteAnalyticReport();
    void SaveAllRemainingAnalyticReport() const;
    void LoadAllRemainingAnalyticReport();

protected:
    void Started() override;
    void FrameStep(float seconds) override;
    void LateStep(float seconds) override;
    void ApplicationPause(bool begins) override;

private:
    static constexpr float ExecutionInterval = 10;

    ZCore::ZTimer mTimer;
    OfflineStore::Hits mEarlierHits;
    float m_PeriodOfPlayTime = 0;
    bool DoPause = false;
};
