/*
 * Sells a restock of the open catalogue for diamonds, a limited number of times a day. OnEnter
 * takes the price and the turns left from the player's VIP data, OnClickBuy checks them and asks
 * the server, and the answer fills the list again. Both hasTurn and mPrice are worked out on entry
 * and used until the popup closes.
 */
#include "ui/screens/shop/CShopRefreshPopup.h"

#include "data/CLanguageManager.h"
#include "model/account/ZStats.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/shop/CShopMainPanel.h"

#include <boost/json.hpp>

using engine::ToText;

void CShopRefreshPopup::SetData(CShopMainPanel& shopMainPanel) { mShopMainPanel = &shopMainPanel; }

void CShopRefreshPopup::OnInit() {
    CloseWith({"Dim", "Panel/Exit"});
    OnTap("Panel/Confirm", &CShopRefreshPopup::OnClickBuy);
}

void CShopRefreshPopup::OnEnter() {
    const auto vip = ZVIP::InfoOfPlayer();
    const std::vector<int>* prices =
        mShopMainPanel && vip ? vip->GetShopResetData(mShopMainPanel->Catalog()) : nullptr;
    // Without a list, VIP data or prices for this catalogue there is nothing to sell.
    if (!prices || prices->empty()) return Close();
    const auto most = static_cast<int>(prices->size());
    const int done = Me().Stats().Daily.GetDailyShopRefresh(mShopMainPanel->Catalog());
    hasTurn = done < most;
    // The prices go by turns done, and their number is the daily limit. With 10, 20 and 50, one
    // turn done shows "1/3" and costs 20. After three no turn is left, and the index is held at
    // the last price, 50.
    mPrice = (*prices)[static_cast<size_t>(std::min(done, most - 1))];
    SetText("Panel/Diamond", ToText(Me().Diamond()));
    SetText("Panel/Turn", engine::Format("{0}/{1}", done, most));
    SetText("//Price", ToText(mPrice));
    Need<CUxButton>("Panel/Confirm")->SetGray(!hasTurn || Me().Diamond() < mPrice);
}

void CShopRefreshPopup::OnClickBuy() {
    // Turns are checked before diamonds, so a player short of both hears about the turns.
    if (!hasTurn) return Dialogs::Refuse(CLanguageManager::LoadKey("_shop_txtNotEnoughTurnToBuy"));
    if (Me().Diamond() < mPrice)
        return Dialogs::Refuse(CLanguageManager::LoadKey("_shop_txtNotEnoughMoneyToBuy"));
    Send(EOnlineAction::RefreshShopPack, {{"shopPack", mShopMainPanel->Catalog()}},
         &CShopRefreshPopup::_OnShopResetComplete, &CShopRefreshPopup::_OnShopResetComplete);
}

void CShopRefreshPopup::_OnShopResetComplete(const Answer& answer) {
    Close();
    if (!mShopMainPanel) return;
    if (answer.IsSuccess()) {
        PlayUiSound("sfx_coins");
        CAnalyticTrackingMethod::SendDiamondOutRefreshShopAnalyticReport(mShopMainPanel->Catalog(), mPrice);
    } else {
        Dialogs::ShowRefusal(answer);
    }
    // Filled again after a refusal too, with the stamps already in place and no coin sound from
    // the rows.
    mShopMainPanel->Refresh(mShopMainPanel->Catalog(), true);
}
