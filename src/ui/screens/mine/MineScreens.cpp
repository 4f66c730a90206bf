/*
 * Binds the mine's screen classes to string names, CMinePanel as a panel and the other two as
 * popups.
 */
#include "ui/screens/mine/MineScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/mine/CMineCollectionPopup.h"
#include "ui/screens/mine/CMinePanel.h"
#include "ui/screens/mine/CMineUpgradePopup.h"

void RegisterMineScreens() {
    RegisterPanel<CMinePanel>("MinePanel");
    RegisterPopup<CMineCollectionPopup>("PopupCollectMine", "PopupCollectMine");
    RegisterPopup<CMineUpgradePopup>("PopupUpMine", "PopupUpMine");
}
