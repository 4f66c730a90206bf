/*
 * Ties the shop's component, panel and popup classes to the names they are registered under. A
 * popup takes two names, and they need not resemble the class: CShopRefreshPopup goes by
 * ShopPackRefresh and PopupShopRefresh. A class that is not registered here has no name from this
 * function.
 */
#include "ui/screens/shop/ShopScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/shop/CShopItemInfoPopupV2.h"
#include "ui/screens/shop/CShopMainPanel.h"
#include "ui/screens/shop/CShopPanel.h"
#include "ui/screens/shop/CShopRefreshPopup.h"
#include "ui/screens/shop/TradePopups.h"

void RegisterShopScreens() {
    engine::RegisterComponent<CShopMainPanel::ShopItem>("ShopItem");
    RegisterPanel<CShopPanel>("ShopPanel");
    RegisterPopup<CShopBlackMarketInfoPopup>("ShopBlackMarketInfoPopup", "PopupShopBlackMarketInfo");
    RegisterPopup<CShopChangeCurrencyPopup>("ShopChangeCurrencyPopup", "PopupChangeCurrency");
    RegisterPopup<CShopGreenMarketInfoPopup>("ShopGreenMarketInfoPopup", "PopupShopGreenMarketInfo");
    RegisterPopup<CShopItemInfoPopupV2>("ShopItemInfo", "PopupShopItemInfo");
    RegisterPopup<CShopRefreshPopup>("ShopPackRefresh", "PopupShopRefresh");
}
