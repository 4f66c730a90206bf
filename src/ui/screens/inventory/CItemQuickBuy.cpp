/*
 * Sells the present item of the trail at prices that depend on the player's VIP level and on how
 * many he has bought today. SetQuickBuyInfo works out price and turn, and stores in mHasTurn
 * whether OnClickBuy may send the purchase. Once it is complete, the page is filled anew and
 * OnBought tells the owner.
 */
#include "ui/screens/inventory/CItemQuickBuy.h"

#include "data/CLanguageManager.h"
#include "model/account/ZStats.h"
#include "model/account/ZVIP.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/ItemViews.h"

#include <boost/json.hpp>

using engine::ToText;

namespace {

// A day's prices, of the nearest VIP level that has some.
std::vector<int> PricesOf(const ZItemInfo& item) {
    std::vector<int> prices;
    if (!item.VIPInfo) return prices;
    // Goes down from the player's own level: at VIP 3 without a list, a VIP_2 of "10|20" gives 10
    // and 20. VIP 0 gets no prices.
    for (int vip = Me().VIP()._VIP; vip > 0 && prices.empty(); --vip) {
        const std::string list = engine::Get<std::string>(*item.VIPInfo, "VIP_" + ToText(vip));
        for (const std::string_view price : engine::Split(list, '|')) {
            if (const std::optional<int> amount = engine::ParseNumber<int>(price)) prices.push_back(*amount);
        }
    }
    return prices;
}

}  // namespace

void CItemQuickBuy::OnEnter(Trail trail) {
    mTrail = std::move(trail);
    ShowSubPage("PopupQuickBuy", "GetItemTrackingIcon_", "//Exit");
    OnNamedTap("//Confirm", &CItemQuickBuy::OnClickBuy);
    SetQuickBuyInfo();
}

void CItemQuickBuy::SetQuickBuyInfo() {
    const auto item = CDataManager::Instance()->GetItemInfo(ItemID());
    if (!item) return Leave(OnClickBack);
    const std::vector<int> prices = PricesOf(*item);
    const auto most = static_cast<int>(prices.size());
    const std::string tally = Me().Stats().Daily.GetValueOfKey("qb_" + item->_ID);
    // A missing or unreadable tally counts as 0, and the cap keeps bought from passing the end of
    // the list.
    const int bought = std::min(engine::ParseNumber<int>(tally).value_or(0), most);
    // Who gets no price at all hears from the server why.
    mHasTurn = prices.empty() || bought < most;
    ShowTrail();
    ItemViews::ShowIcon(Need("//ImgItem"), item->_ID);
    SetText("Panel//Diamond/Text", ToText(Me().Diamond()));
    SetText("Panel//Turn/Text", engine::Format("{0}/{1}", bought, most));
    // With prices 10 and 20 and one bought, the turn reads 1/2 and the price 20; after the second
    // they read 2/2 and 0.
    SetText("Panel//Price/Text", ToText(bought < most ? prices[static_cast<size_t>(bought)] : 0));
    Need<CUxButton>("//Confirm")->SetGray(!mHasTurn);
}

void CItemQuickBuy::OnClickBuy() {
    if (!mHasTurn) return Dialogs::Refuse(CLanguageManager::LoadKey("_txtRunOutOfTurn"));
    Send(EOnlineAction::QuickBuyItem, {{"itemID", ItemID()}}, &CItemQuickBuy::OnQuickBuyItemComplete);
}

void CItemQuickBuy::OnQuickBuyItemComplete() {
    PlayUiSound("sfx_coins");
    // The page may have been left before the answer came; the owner is told all the same.
    if (IsShown()) SetQuickBuyInfo();
    // The next one is dearer.
    mScreen.Rest();
    OnBought.Raise();
}
