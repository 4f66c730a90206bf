/*
 * Fetches the purchase configuration from the server and rebuilds what depends on it: the answer's
 * text is loaded first, then the lists of packs, products and stores, and CIAPManager is
 * initialised last.
 */
#include "features/ZIAPManager.h"

#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "platform/publisher/CIAPManager.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"

void ZIAPManager::Refresh(bool isForce, bool isFlushNow) {
    const ZUserProfile* profile = ZUserProfile::Instance();
    // The exchange clears the profile's note as it reads it, also on a forced call, so one change
    // is not asked for twice. Without a profile nothing counts as changed.
    const bool hasChanged = profile && std::exchange(profile->Notice().ConfigIAP, 0) > 0;
    if (isForce || hasChanged) Request(isFlushNow);
}

void ZIAPManager::Request(bool isFlushNow) {
    ZServerManager::Instance()->GetOnlineConfig("IAP_CONFIG", {this, &ZIAPManager::OnGetOnlineConfigComplete},
                                                isFlushNow);
}

void ZIAPManager::OnGetOnlineConfigComplete(const ZClientV2::ZResponse& response) {
    if (!response.IsSuccess()) return Request(true);
    const engine::Json* text = response.Data ? engine::Find(*response.Data, "d") : nullptr;
    if (!text) return;
    CDataManager* data = CDataManager::Instance();
    data->LoadIAPInfo(engine::Text(*text));
    data->LoadListPackInfo(true);
    data->LoadListProductInfo(true);
    data->LoadListStoreInfo(true);
    CIAPManager::Init();
}
