/*
 * Holds hits until they are sent, newest first, by the one rule chosen when the manager is
 * created. Each queued entry pairs a record with the rule's operation for its kind; without a
 * rule, additions are dropped.
 */
#include "platform/analytics/CAnalyticReportManager.h"

#include "platform/analytics/CAnalyticReportData.h"
#include "platform/analytics/CGAReportRule.h"

CAnalyticReportManager::CAnalyticReportManager(VORN::EAnalyticType analyticType) {
    CreateAnalyticReportRule(analyticType);
}

// Defined here because the header only forward-declares the rule, and unique_ptr needs the whole
// type to delete it.
CAnalyticReportManager::~CAnalyticReportManager() = default;

void CAnalyticReportManager::CreateAnalyticReportRule(VORN::EAnalyticType analyticType) {
    if (analyticType == VORN::EAnalyticType::Web) mAnalyticReportRule = std::make_unique<CGAReportRule>();
}

void CAnalyticReportManager::Add(QueuedHit hit) {
    if (mAnalyticReportRule) mHits.push_back(std::move(hit));
}

void CAnalyticReportManager::Add(CEventHitReportData record) {
    Add(QueuedHit{&CAnalyticReportRule::ReportEventHit,
                  std::make_shared<CEventHitReportData>(std::move(record))});
}

void CAnalyticReportManager::Add(CTransactionHitReportData record) {
    Add(QueuedHit{&CAnalyticReportRule::ReportTransactionHit,
                  std::make_shared<CTransactionHitReportData>(std::move(record))});
}

void CAnalyticReportManager::Add(CItemHitReportData record) {
    Add(QueuedHit{&CAnalyticReportRule::ReportItemHit,
                  std::make_shared<CItemHitReportData>(std::move(record))});
}

void CAnalyticReportManager::Replace(CEventHitReportData record) {
    const auto earlier = std::ranges::find_if(mHits, [&](const QueuedHit& hit) {
        const auto* event = dynamic_cast<const CEventHitReportData*>(hit.data.get());
        return event && event->Category == record.Category && event->Action == record.Action;
    });
    if (earlier == mHits.end()) return Add(std::move(record));
    // The entry keeps its place and its send operation, which still fits because the new record is
    // an event too.
    earlier->data = std::make_shared<CEventHitReportData>(std::move(record));
}

void CAnalyticReportManager::SendNewest() {
    if (mHits.empty()) return;
    // Taken out before sending, so the rule may add hits meanwhile without disturbing this one.
    const QueuedHit hit = std::move(mHits.back());
    mHits.pop_back();
    std::invoke(hit.send, mAnalyticReportRule, *hit.data);
}
