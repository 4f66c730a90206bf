/*
 * Lets the player pick one gift out of a box and sends the choice. SetGiftBoxInfo must come first:
 * it sets the gifts, the box and the selection that the cells and OnClickConfirm rely on.
 * Selection is held as a position in the gift list, from 0, and cells, marks and the request all
 * use that position. The popup closes on confirming, and the answer is passed on to the inventory
 * when it arrives.
 */
#include "ui/screens/inventory/CGiftBoxPopup.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/ZShopItemInfo.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/CSingleItemShopDisplay.h"
#include "ui/screens/inventory/CInventoryMainPanel.h"
#include "ui/screens/inventory/CInventoryRightPanel.h"

#include <boost/json.hpp>

#include <numeric>

void CGiftBoxPopup::OnInit() {
    CloseWith({"Dim", "Board/Exit"});
    mScroll = Need<CUxScrollView>("//ScrollReward");
    OnTap("Board/Confirm", &CGiftBoxPopup::OnClickConfirm);
    // Both taps close only the detail window and leave the popup open.
    OnTap("ItemInfo/Dim", [this] { Need("ItemInfo").Hide(); });
    OnTap("ItemInfo//Confirm", [this] { Need("ItemInfo").Hide(); });
}

void CGiftBoxPopup::SetMainInventoryPanel(CInventoryMainPanel& grid) { mInventoryMainPanel = &grid; }

void CGiftBoxPopup::SetGiftBoxInfo(const std::vector<std::string>& giftBoxInfoList,
                                   std::shared_ptr<ZItem> selectedItem) {
    mGifts = giftBoxInfoList;
    mSelectedItem = std::move(selectedItem);
    // Reset before the list is filled, since ShowGift reads it to mark the selected cell.
    mShopItemIDIndex = 0;
    std::vector<int> places(mGifts.size());
    // The cells are filled from positions and not from shop IDs: three gifts give 0, 1, 2.
    std::iota(places.begin(), places.end(), 0);
    mScroll->Fill<engine::SceneObject>(
        this, std::move(places), [this](engine::SceneObject& cell, int index) { ShowGift(cell, index); });
}

void CGiftBoxPopup::ShowGift(engine::SceneObject& cell, int index) {
    cell.SetName("GiftItem_" + engine::ToText(index));
    const auto offer = CDataManager::Instance()->GetShopItemByID(mGifts[static_cast<size_t>(index)]);
    const auto reward = offer ? offer->GetRewardInfo() : nullptr;
    // Picture, amount and name need both the shop offer and its reward. The mark and the taps are
    // set in any case.
    if (reward) {
        engine::Need<engine::Image>(&cell, "//Avatar")
            ->SetSprite(CUxAssetManager::LoadAvatar(offer->AvatarID));
        SetText(cell, "//Amount", engine::ToText(offer->Quantity));
        SetText(cell, "Itemname", reward->Name());
    }
    engine::Need(&cell, "//Selected").Show(index == mShopItemIDIndex);
    OnTap(engine::Need<CUxButton>(&cell, "BG1"), [this, index] { Select(index); });
    OnTap(engine::Need<CUxButton>(&cell, "BtnLearn"), [this, index] { OnClickItemDetail(index); });
}

void CGiftBoxPopup::Select(int index) {
    mShopItemIDIndex = index;
    // Moves the mark across the existing cells, so the list need not be filled again.
    for (int place = 0; place < mScroll->Count(); ++place)
        engine::Need(mScroll->GetItem(place), "//Selected").Show(place == index);
}

// Looking at the details leaves the selection as it is.
void CGiftBoxPopup::OnClickItemDetail(int index) {
    const auto offer = CDataManager::Instance()->GetShopItemByID(mGifts[static_cast<size_t>(index)]);
    if (!offer) return;
    CSingleItemShopDisplay(Need("ItemInfo//Single")).Show(*offer);
    Need("ItemInfo").Show();
}

void CGiftBoxPopup::OnClickConfirm() {
    Send(EOnlineAction::SelectGiftItem,
         {{"itemID", mSelectedItem->Info()->_ID}, {"giftID", mShopItemIDIndex}},
         &CGiftBoxPopup::OnProcessOpenGiftComplete, &CGiftBoxPopup::OnProcessOpenGiftComplete);
    // Closes without waiting for the answer. Both callbacks lead to the same handler.
    Close();
}

void CGiftBoxPopup::OnProcessOpenGiftComplete(const Answer& answer) {
    // The grid is told of the change first, then the answer goes to the right panel's static
    // ShowGift, which needs no pointer to that panel.
    if (mInventoryMainPanel) mInventoryMainPanel->OnItemsChange();
    CInventoryRightPanel::ShowGift(answer);
}
