/*
 * Drains analytics hits on a timer and keeps count of the play time. Each round sends at most one
 * earlier hit of each kind and one from the queue, then restarts the countdown. Started loads the
 * earlier hits, and ApplicationPause writes back what is still unsent.
 */
#include "platform/analytics/CAnalyticReportHandler.h"

#include "engine/scene/ComponentSingleton.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "platform/analytics/CAnalyticReportRule.h"

namespace {

// Takes from the back, and removes the hit only after logging, so one whose logging throws stays
// for the next round.
template <class Hit>
void SendLast(std::vector<Hit>& hits, CAnalyticReportRule& rule,
              void (CAnalyticReportRule::*log)(const Hit&)) {
    if (hits.empty()) return;
    (rule.*log)(hits.back());
    hits.pop_back();
}

}  // namespace

CAnalyticReportHandler* CAnalyticReportHandler::Instance() {
    auto* handler = engine::OnlyComponent<CAnalyticReportHandler>("GAInit");
    handler->Owner()->GetOrAdd<engine::Tracker>();
    return handler;
}

void CAnalyticReportHandler::Started() {
    mTimer.SetCountDown(ExecutionInterval);
    if (CAnalyticReportRule* rule = CAnalyticReportManager::Instance()->AnalyticReportRule())
        rule->DoDispatchHits();
    LoadAllRemainingAnalyticReport();
}

void CAnalyticReportHandler::FrameStep(float seconds) {
    if (DoStartPlayTime) m_PeriodOfPlayTime += seconds;
}

void CAnalyticReportHandler::LateStep(float seconds) {
    mTimer.Update(seconds);
    if (!mTimer.IsJustDone()) return;
    ExecuteRemainingAnalyticReport();
    ExecuteAnalyticReport();
    mTimer.SetCountDown(ExecutionInterval);
}

void CAnalyticReportHandler::ApplicationPause(bool begins) {
    // Only a change of state touches the play clock: DoPause starts as false, so a first call with
    // false does not start it.
    if (std::exchange(DoPause, begins) != begins) DoStartPlayTime = !begins;
    // The sum is not reset here, so each report carries the total of this run so far.
    if (DoLogin) CAnalyticTrackingMethod::SendAccountPlayTimeAnalyticReport(m_PeriodOfPlayTime);
    SaveAllRemainingAnalyticReport();
}

void CAnalyticReportHandler::ExecuteRemainingAnalyticReport() {
    if (CAnalyticReportRule* rule = CAnalyticReportManager::Instance()->AnalyticReportRule()) {
        SendLast(mEarlierHits.events, *rule, &CAnalyticReportRule::LogEvent);
        SendLast(mEarlierHits.transactions, *rule, &CAnalyticReportRule::LogTransaction);
        SendLast(mEarlierHits.items, *rule, &CAnalyticReportRule::LogItem);
    }
    CAnalyticTrackingMethod::SendExchangesOfPastDays();
}

void CAnalyticReportHandler::ExecuteAnalyticReport() { CAnalyticReportManager::Instance()->SendNewest(); }

void CAnalyticReportHandler::SaveAllRemainingAnalyticReport() const {
    // Borrowed pointers: the queue keeps owning the records and must not change until WriteData
    // returns.
    std::vector<const CAnalyticReportData*> queued;
    for (const auto& hit : CAnalyticReportManager::Instance()->Hits()) queued.push_back(hit.data.get());
    OfflineStore::WriteData(queued, mEarlierHits);
}

void CAnalyticReportHandler::LoadAllRemainingAnalyticReport() { mEarlierHits = OfflineStore::Take(); }
