/*
 * Passes hits on to an engine::Tracker that is looked up in the scene. The constructor looks for
 * it and, if found, configures and starts it; SwitchTrackingID looks again when it is still
 * missing. The remaining calls just test mTracker, so a hit that comes before the tracker is found
 * is dropped and not queued here.
 */
#include "platform/analytics/CGAReportRule.h"

#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "platform/analytics/CAnalyticReportData.h"
#include "session/ZServerManager.h"

CGAReportRule::CGAReportRule() {
    if (FindTracker()) SetupGAInfo(_BuildConfig::ANALYTIC_TRACKING_ID, _BuildConfig::BUNDLE_ID);
}

// A tracker once found is kept, so the scene is searched again only while there is none.
bool CGAReportRule::FindTracker() {
    if (mTracker) return true;
    if (engine::SceneObject* carrier = engine::Scene::Find("GAInit")) {
        mTracker = carrier->Get<engine::Tracker>();
    } else if (ZServerManager::Instance()) {
        // Without the hub there is no first scene either: a battle or a record is used on its own.
        engine::LogError("[CGAReportRule] Error message - ZServerInit not found");
    }
    return static_cast<bool>(mTracker);
}

// Needs a tracker: both callers check mTracker first. The same ID is set for each platform.
void CGAReportRule::SetTrackingID(std::string_view trackingID) {
    engine::Tracker::Settings& settings = mTracker->settings;
    settings.androidCode = settings.iosCode = settings.otherCode = trackingID;
    settings.bundleVersion = ZServerManager::CLIENT_VERSION_MAJOR + ZServerManager::CLIENT_VERSION_MINOR;
}

// The settings are complete before Start is called.
void CGAReportRule::SetupGAInfo(std::string_view trackingID, std::string_view bundleID) {
    if (!mTracker) return;
    SetTrackingID(trackingID);
    mTracker->settings.bundleIdentifier = bundleID;
    mTracker->Start();
}

void CGAReportRule::SwitchTrackingID(std::string_view newTrackingID) {
    if (!FindTracker()) return;
    SetTrackingID(newTrackingID);
    mTracker->Restart();
}

void CGAReportRule::DispatchHits() {
    if (mTracker) mTracker->Dispatch();
}

void CGAReportRule::StartSession() {
    if (mTracker) mTracker->StartSession();
}

void CGAReportRule::StopSession() {
    if (mTracker) mTracker->StopSession();
}

void CGAReportRule::Log(engine::Hit hit) {
    if (mTracker) mTracker->Log(std::move(hit));
}

// A record of another kind makes the cast null and is ignored. This holds for the two methods
// below as well.
void CGAReportRule::ReportEventHit(const CAnalyticReportData& analyticReportData) {
    const auto* event = dynamic_cast<const CEventHitReportData*>(&analyticReportData);
    if (event) LogEvent(event->AsHit());
}

void CGAReportRule::ReportTransactionHit(const CAnalyticReportData& analyticReportData) {
    const auto* sale = dynamic_cast<const CTransactionHitReportData*>(&analyticReportData);
    if (sale) LogTransaction(sale->AsHit());
}

void CGAReportRule::ReportItemHit(const CAnalyticReportData& analyticReportData) {
    const auto* item = dynamic_cast<const CItemHitReportData*>(&analyticReportData);
    if (item) LogItem(item->AsHit());
}
