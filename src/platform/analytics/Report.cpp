/*
 * Builds the texts that analytics events share and queues the events. Report takes what the caller
 * has set, adds the player's current level, VIP level and key where these are missing, and passes
 * the result to the report manager.
 */
#include "platform/analytics/Report.h"

#include "match/MatchRecords.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "platform/analytics/CAnalyticReportData.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "tables/CDataManager.h"

namespace CAnalyticTrackingMethod {

std::string LevelText(int level) { return engine::Format("{0:D3}", level); }

// Without a player the level counts as 0, which gives "000".
std::string LevelText() {
    return LevelText(ZUserProfile::Instance() ? ZUserProfile::Instance()->Level() : 0);
}

std::string VIPText(int vip) { return engine::Format("{0:D2}", vip); }

std::string PlayerKeyText() { return ZAccount::Instance()->_ID() + "_" + ZServerManager::GAMENAME; }

const ZNodeInfo* CampaignNode() {
    const auto& match = CDataManager::Instance()->CampaignMatchInfo;
    return match ? match->NodeInfo.get() : nullptr;
}

void Report(const Event& event, Extras extras) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    // Inserting into a map keeps existing keys. An event made with AtLevel("012") therefore stays
    // at "012" when the player has reached 13 meanwhile.
    extras.dimensions.insert(
        {{Level, LevelText()}, {VIP, VIPText(player->VIP()._VIP)}, {PlayerKey, PlayerKeyText()}});
    // An event without a subject gets no such dimension, unlike one whose subject is empty.
    if (event.subject) extras.dimensions.emplace(Subject, *event.subject);
    CAnalyticReportManager::Instance()->Add(CEventHitReportData(
        std::string(event.category), std::string(event.action), CAnalyticReportData::Text(event.label),
        event.value, std::move(extras.dimensions), std::move(extras.metrics)));
}

}  // namespace CAnalyticTrackingMethod
