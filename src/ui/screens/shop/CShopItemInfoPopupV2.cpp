/*
 * Shows one ware with its price and buys it for currency once the player confirms. Refresh must
 * come first, as it hands over the offer and the list that the other methods work on. A confirmed
 * buy changes the profile before the request goes out; success then stamps the row in the list,
 * while a refusal closes the popup and asks for the shop packs again.
 */
#include "ui/screens/shop/CShopItemInfoPopupV2.h"

#include "data/CLanguageManager.h"
#include "engine/Log.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/gems/ZArtisan.h"
#include "model/profile/ZUserProfile.h"
#include "model/shop/ZShopItemInfo.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/CSingleItemShopDisplay.h"
#include "ui/screens/shop/CShopMainPanel.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

// An unknown name is logged and gives none: UpdatePrice then leaves the colour as it is, and
// OnConfirmClick buys nothing.
std::optional<ZUserProfile::EProperties> CurrencyOf(const ZShopItemInfo& offer) {
    const auto currency = engine::ParseEnum<ZUserProfile::EProperties>(offer.Currency);
    if (!currency) engine::LogError("Not valid Currency " + offer.Currency);
    return currency;
}

// Why the gem box cannot take it; none when it can.
const char* FullBoxOf(const ZShopItemInfo& offer) {
    ZArtisan& artisan = *ZArtisan::Instance();
    // Reaching the limit already counts as full: with room for 50 recipes, 49 pass and 50 are
    // refused. Wares with other prefixes are not held back here.
    if (offer.AvatarID.starts_with("ava_rcp") && artisan.RecipeCount() >= artisan.MaxRecipeContain())
        return "_iap_txtRecipeReachedLimit";
    if (offer.AvatarID.starts_with("ava_gem") && artisan.GemCount() >= artisan.MaxGemContain())
        return "_iap_txtGemReachedLimit";
    return nullptr;
}

}  // namespace

void CShopItemInfoPopupV2::OnInit() {
    CloseWith({"layerImage", "Board/Exit"});
    OnTap("Board/Confirm", &CShopItemInfoPopupV2::OnConfirmClick);
}

void CShopItemInfoPopupV2::Refresh(CShopMainPanel& list, std::shared_ptr<ZShopItemInfo> offer, int price) {
    mShopMainPanel = &list;
    mShopItemInfo = std::move(offer);
    // The row has worked this sum out already, with any sale or VIP price in it, so it is not read
    // from the offer again.
    mPrice = price;
    CSingleItemShopDisplay(Need("Board/Single")).Show(*mShopItemInfo);
    UpdatePrice();
}

void CShopItemInfoPopupV2::UpdatePrice() const {
    // A brighter red could hardly be read on gold.
    constexpr engine::Color Affordable = engine::Color::Hex(0x4A2A22), TooDear = engine::Color::Hex(0xB30000);
    Need<engine::Image>("//Icon")->SetSprite(CUxAssetManager::LoadItemIcon(mShopItemInfo->Currency));
    const auto text = Need<engine::Label>("//txtPrice");
    text->SetText(engine::ToText(mPrice));
    // Having just enough is affordable: 100 against a price of 100 is not red.
    if (const auto currency = CurrencyOf(*mShopItemInfo))
        text->SetColor(Me().GetField(*currency) < mPrice ? TooDear : Affordable);
}

// It shows at once, ahead of the server's answer.
void CShopItemInfoPopupV2::OnConfirmClick() {
    // All the checks stand before the first change to the profile, so a refused tap leaves it
    // untouched.
    if (const char* full = FullBoxOf(*mShopItemInfo)) return Dialogs::Refuse(LoadKey(full));
    const auto currency = CurrencyOf(*mShopItemInfo);
    if (!currency) return;
    if (Me().GetField(*currency) < mPrice) return Dialogs::TellNotEnoughMoney();
    // With 500 in hand and a price of 120, 380 are left.
    Me().SetField(*currency, Me().GetField(*currency) - mPrice);
    Me().AddReward(mShopItemInfo->RewardID);
    Send(EOnlineAction::UserBuyItemInShopPack,
         {{"shopID", mShopItemInfo->_ID}, {"shopPack", mShopMainPanel->Catalog()}},
         &CShopItemInfoPopupV2::OnBuyItemComplete, &CShopItemInfoPopupV2::OnRefused);
}

void CShopItemInfoPopupV2::OnBuyItemComplete() {
    Close();
    // Without the list there is no row to stamp, but the reports below go out all the same.
    if (mShopMainPanel) mShopMainPanel->StampSoldOut(*mShopItemInfo);
    CAnalyticTrackingMethod::SendCurrencyOutPurchaseItemAnalyticReport(*mShopItemInfo, mPrice);
    CAnalyticTrackingMethod::SendACGOutPurchaseItemAnalyticReport(*mShopItemInfo, mPrice);
}

void CShopItemInfoPopupV2::OnRefused() {
    Close();
    Dialogs::RefuseWithButton("_txtNotification", LoadKey("_txtFailToBuy"), "txtCONFIRM");
    // Its answer takes back what was shown ahead of it.
    SendQuietly(EOnlineAction::ActionShopPackCheck, {});
}
