/*
 * Asks the player to confirm a sale, sends it and waits for the answer. SetItem keeps the item and
 * has the derived popup draw it, so it must come before a confirm does anything. The confirm picks
 * its request by the item's type, and either answer closes the popup. A sale is then reported with
 * the chosen amount, while a refusal is explained to the player. The item and the amount are
 * shared with the derived popups, one of which lets the player change the amount.
 */
#include "ui/screens/inventory/SellPopups.h"

#include "core/Fraction.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Numbers.h"
#include "engine/widgets/Image.h"
#include "model/gems/ZArtisan.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/inventory/CInventoryPanel.h"

#include <boost/json.hpp>

using VORN::EItemType;

namespace {

constexpr int ItemExpired = 4091;

}  // namespace

void SellPopup::OnInit() {
    CloseWith({"layerImage", "//Exit"});
    OnTap("//Confirm", &SellPopup::OnConfirmClick);
}

// An item without a row is ignored and the earlier one stays, so the code below can read
// mItem->Info() unchecked. The amount starts again at 1, even when the same item is set twice.
void SellPopup::SetItem(std::shared_ptr<ZItem> item) {
    if (!item || !item->Info()) return;
    mItem = std::move(item);
    mCurrentAmount = 1;
    Refresh();
}

void SellPopup::OnConfirmClick() {
    // A second tap during the wait would send the same sale again.
    if (!mItem || IsWaiting()) return;
    ServerAnswered answered = AwaitAnswer(&SellPopup::OnSold, &SellPopup::OnRefused);
    if (mItem->Info()->Type == EItemType::gem) {
        ZArtisan::Instance()->SellGem(mItem->_ID, std::move(answered));
    } else if (mItem->Info()->Type == EItemType::tablet) {
        ZArtisan::Instance()->SellRecipe(mItem->_ID, std::move(answered));
    } else {
        // The amount travels with this request alone; a gem or a tablet is named just by its ID.
        AskServer(EOnlineAction::UserSellItem, {{"itemID", mItem->_ID}, {"quantity", mCurrentAmount}},
                  std::move(answered));
    }
}

void SellPopup::OnSold() {
    Close();
    PlayUiSound("sfx_coins");
    ReportIncome();
    OnConfirmComplete.Raise();
}

void SellPopup::OnRefused(const Answer& refusal) {
    Close();
    if (refusal.Error == ItemExpired) return OnItemExpired();
    Dialogs::ShowRefusal(refusal);
    OnConfirmComplete.Raise();
}

// The reports count a gem at the price of its row, not at that of its rarity.
void SellPopup::ReportIncome() const {
    const auto info = mItem->Info();
    const int64_t price =
        info->Type == EItemType::gem ? info->SellPrice : ItemViews::SellPrice(*mItem).amount;
    CAnalyticTrackingMethod::SendCoinInSellItemAnalyticReport(mItem->_ID, mCurrentAmount,
                                                              engine::Saturate<int>(price));
}

void SellPopup::OnItemExpired() {
    // Set before the inventory is filtered again, so that the filter already meets a quantity of
    // zero.
    mItem->SetQuantity(0);
    Dialogs::Refuse("_main_titleItemExpired", CLanguageManager::LoadKey("_main_contentItemExpired"));
    auto* inventory = CUxManager::Instance()->GetPanel<CInventoryPanel>("InventoryPanel");
    if (inventory && inventory->IsOpen()) inventory->OnRequestFilter(CUserCache::MemCache_InventoryBoardType);
}

void CInventorySellPopup::Refresh() {
    const engine::Bound<> card = Need("SellInfo");
    ItemViews::ShowCell(card, mItem);
    SetText(*card, "ItemName", mItem->Info()->Name());
    ItemViews::ShowPrice(Need("SellInfo/Receive"), ItemViews::SellPrice(*mItem));
}

void CInventorySellAmountPopup::OnInit() {
    // Without this call the exit and confirm buttons would stay unbound.
    SellPopup::OnInit();
    BindStep("//AmountPanel/In", +1);
    BindStep("//AmountPanel/De", -1);
}

void CInventorySellAmountPopup::BindStep(std::string_view path, int step) {
    const auto change = [this, step] {
        if (!mItem || IsWaiting()) return;
        // Keeps the amount between 1 and the stack. With 5 in the stack, a step up from 5 gives
        // min(6, 5) = 5, and a step down from 1 gives 0, which max lifts to 1. As max is applied
        // last, an empty stack also gives 1.
        mCurrentAmount = std::max(std::min(mCurrentAmount + step, mItem->Quantity), 1);
        RefreshAmount();
    };
    // Both handlers hold their own copy of the closure, since the local one ends with this method.
    OnTap(path, change)->onHold.Set(this, [change](const engine::PointerEvent*) { change(); });
}

void CInventorySellAmountPopup::Refresh() {
    ItemViews::ShowIcon(Need("//InventoryItem/Avatar"), mItem->_ID);
    SetText("//InventoryItem/Amount", engine::ToText(mItem->Quantity));
    SetText("//Item'sname", mItem->Info()->Name());
    RefreshAmount();
}

void CInventorySellAmountPopup::RefreshAmount() {
    SetText("//AmountPanel/Quantity", engine::Format("{0}/{1}", mCurrentAmount, mItem->Quantity));
    Need<engine::Image>("//AmountPanel//SubFill")
        ->SetFillAmount(Fraction(mCurrentAmount, mItem->Quantity, 1));
    ItemViews::Price price = ItemViews::SellPrice(*mItem);
    // SellPrice is taken as the price of one unit: at 30 each, an amount of 4 shows 120.
    price.amount *= mCurrentAmount;
    ItemViews::ShowPrice(Need("//Price"), price);
}
