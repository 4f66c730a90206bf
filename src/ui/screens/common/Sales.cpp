/*
 * Works out an offer's sale price and badge text. PriceOf and TextOf test the same fields in the
 * same order, a fixed price before a multiplier, so that badge and price agree.
 */
#include "ui/screens/common/Sales.h"

#include "core/CGameUtility.Text.h"
#include "core/ZMathHelper.h"
#include "data/CLanguageManager.h"
#include "features/ZEventManager.h"
#include "model/shop/ZShopItemInfo.h"
#include "session/ZServerManager.h"

using CLanguageManager::LoadKey;

std::optional<int> Sales::PriceOf(const ZShopItemInfo& offer, int price) {
    if (offer.SaleOffValue >= 1) return offer.SaleOffValue;
    if (offer.SaleOffMulti <= 0) return std::nullopt;
    // A price of 99 with a multiplier of 0.5 is 49.5 before rounding.
    return ZCore::ZMathHelper::RoundUp(static_cast<float>(price) * offer.SaleOffMulti);
}

std::string Sales::TextOf(const ZShopItemInfo& offer) {
    if (offer.SaleOffValue >= 1) return LoadKey("_iap_txtSaleOff");
    if (offer.SaleOffMulti <= 0) return "";
    return LoadKey("_iap_txtSaleOffPercent", CGameUtility::ConvertPromotion(offer.SaleOffMulti));
}

void Sales::Update(const std::shared_ptr<ZShopItemInfo>& offer) {
    // Without an event manager the offer stays as it is.
    if (auto* events = ZServerManager::Find<ZEventManager>())
        events->UpdateEventAnnouncementForShopItem(offer);
}
