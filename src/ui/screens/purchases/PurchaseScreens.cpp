/*
 * Ties the purchase, VIP and video screens to the names by which the UI opens them. CIAPPack is
 * registered as a component, since CIAPPanel looks for it on the rows that it takes from the pool.
 */
#include "ui/screens/purchases/PurchaseScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/purchases/CIAPFirstPopup_01.h"
#include "ui/screens/purchases/CIAPPanel.h"
#include "ui/screens/purchases/CWatchAdsRewardPopup.h"
#include "ui/screens/purchases/VIPPopups.h"

void RegisterPurchaseScreens() {
    engine::RegisterComponent<CIAPPack>("CIAPPack");
    RegisterPanel<CIAPPanel>("IAPPanel");
    RegisterPopup<CIAPFirstPopup_01>("IAPFirstPopup_01", "PopupIAPFirstTime_01");
    RegisterPopup<CVIPBonusRewardPopup>("VIPBonusRewardPopup", "PopupVipBonusReward");
    RegisterPopup<CVIPInfoPopup>("PopupVIPInfo", "PopupVipInfo");
    RegisterPopup<CWatchAdsRewardPopup>("WatchAdsRewardPopup", "PopupWatchAdsReward");
}
