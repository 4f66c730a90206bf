#pragma once

#include "engine/Singleton.h"
#include "platform/analytics/AnalyticTypes.h"

#include <vector>

class CAnalyticReportRule;
struct CAnalyticReportData;
struct CEventHitReportData;
struct CItemHitReportData;
struct CTransactionHitReportData;

// The queue of analytics hits. CAnalyticTrackingMethod fills it, CAnalyticReportHandler empties it.
class CAnalyticReportManager : public engine::Singleton<CAnalyticReportManager> {
public:
    // Counts when the manager is created.
    static inline VORN::EAnalyticType AnalyticType = VORN::EAnalyticType::Web;

    // A record, and the operation of the rule that will send it.
    struct QueuedHit {
        void (CAnalyticReportRule::*send)(const CAnalyticReportData&);
        std::shared_ptr<const CAnalyticReportData> data;
    };

    explicit CAnalyticReportManager(VORN::EAnalyticType analyticType = AnalyticType);
    ~CAnalyticReportManager();

    // None for a service without a rule; nothing is queued then.
    CAnalyticReportRule* AnalyticReportRule() const { return mAnalyticReportRule.get(); }
    // The oldest first.
    const std::vector<QueuedHit>& Hits() const { return mHits; }

    void Add(CEventHitReportData record);
    void Add(CTransactionHitReportData record);
    void Add(CItemHitReportData record);
    // In the place of a queued event of the same category and action, if there is one.
    void Replace(CEventHitReportData record);
    void SendNewest();

private:
    void CreateAnalyticReportRule(VORN::EAnalyticType analyticType);
    void Add(QueuedHit hit);

    std::unique_ptr<CAnalyticReportRule> mAnalyticReportRule;
    std::vector<QueuedHit> mHits;
};
