#include "ui/screens/inventory/CInventoryRightPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "model/account/ZVIP.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/inventory/CGiftBoxPopup.h"
#include "ui/screens/inventory/CInventoryMainPanel.h"
#include "ui/screens/inventory/CInventoryPanel.h"
#include "ui/screens/inventory/CInventoryUseExpPopup.h"
#include "ui/screens/inventory/GemTexts.h"
#include "ui/screens/inventory/SellPopups.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using VORN::EItemType;

namespace {

constexpr Dialogs::Refusal GiftRefusals[] = {
    {409, "Item not found in inventory"},
    {4090, "Item number in inventory <= 0"},
    {4091, "Not enough Account level"},
    {4092, "Missing GiftPackInfo Key"},
};

bool MayOpen(const ZItemInfo& box) {
    const ZUserProfile& player = Me();
    return player.Level() >= box.RequiredLevel && player.VIP()._VIP >= box.RequiredVIPLevel;
}

std::string WithLevels(std::string_view key, const ZItemInfo& box) {
    return LoadKey(key, box.RequiredLevel, box.RequiredVIPLevel);
}

void ShowGiftRefusal(const ZClientV2::ZResponse& answer) {
    const auto* known = std::ranges::find(GiftRefusals, answer.Error, &Dialogs::Refusal::code);
    if (known == std::end(GiftRefusals)) return Dialogs::ShowRefusal(answer);
    Dialogs::Refuse(known->key, LoadKey(known->key));
}

}  // namespace

CInventoryRightPanel::CInventoryRightPanel(CInventoryPanel& panel, CInventoryMainPanel& grid)
    : UxPart(engine::Need(panel.ParentPanel, "//ItemInfo")),
      mPanel(panel),
      mMainPanel(grid),
      mGetItemPanel(panel) {
    mGetItemPanel.SetInventoryMainPanel(&grid);
    for (const char* sell : {"SellOrFind/btnSell", "SellOrUse/btnSell", "OpenGift/btnSell"}) {
        OnTap(sell, &CInventoryRightPanel::OnButtonSellClick);
    }
    OnTap("SellOrFind/btnFind", &CInventoryRightPanel::OnButtonFindClick);
    OnTap("SellOrUse/btnUse", &CInventoryRightPanel::OnButtonUseClick);
    OnTap("OpenGift/btnUse", &CInventoryRightPanel::OnButtonOpenGift);
}

void CInventoryRightPanel::Refresh(std::shared_ptr<ZItem> item) {
    const auto info = item ? item->Info() : nullptr;
    if (!info) return;
    SelectedItem = std::move(item);
    ItemViews::ShowCell(Owner(), SelectedItem);
    SetText("ItemName", info->Name());
    ShowDescription(*info);
    ShowExpiry();
    ShowButtons(*info);
    SetupGiftInfo(*info);
    if (CUserCache::GetDoShowGetItemFlow() == 1 && ItemViews::IsItemFindingInfoAvailable(*info))
        OnButtonFindClick();
}

void CInventoryRightPanel::ShowDescription(const ZItemInfo& info) const {
    const auto* tablet = dynamic_cast<const ZRecipe*>(SelectedItem.get());
    const auto* gem = dynamic_cast<const ZGem*>(SelectedItem.get());
    Need("Scroll/DescriptionLarge").Show(tablet != nullptr);
    Need("Scroll/DescriptionSmall").Show(tablet == nullptr);
    if (tablet) {
        SetText("Scroll/DescriptionLarge", LoadRecipeConditions(*tablet) + LoadRecipeAbility(*tablet));
    } else {
        SetText("Scroll/DescriptionSmall", gem ? LoadGemAbility(*gem) : ItemViews::Describe(info));
    }
}

void CInventoryRightPanel::ShowExpiry() const {
    const int64_t left = Me().GetItemExpiredTime(SelectedItem->_ID) - ZTimeManager::GetServerTimeNow();
    SetText("TimeExpired", left < 0 ? "" : LoadKey("_ava_txtExpireIn", ZTimeManager::GetStringTime(left)));
}

void CInventoryRightPanel::ShowButtons(const ZItemInfo& info) const {
    const ItemViews::Price price = ItemViews::SellPrice(*SelectedItem);
    ItemViews::ShowPrice(Need("SellDescription"), price);
    Need("SellDescription").Show(price.amount > 0);

    const bool isPotion = info.Type == EItemType::consumable_item;
    const bool isGift = info.Type == EItemType::gift_box;
    Need("SellOrUse").Show(isPotion);
    Need("OpenGift").Show(isGift);
    Need("SellOrFind").Show(!isPotion && !isGift);
    Need<CUxButton>("SellOrFind/btnFind")->SetGray(!ItemViews::IsItemFindingInfoAvailable(info));
}

void CInventoryRightPanel::SetupGiftInfo(const ZItemInfo& info) const {
    const bool hasContents = !info.GiftShopItemIDList.empty();
    Need("OpenGift/btnSell").Show(info.SellPrice > 0);
    for (const char* part : {"OpenGift/btnUse", "ScrollGift", "GiftRequirement"})
        Need(part).Show(hasContents);
    Need("Scroll").Show(!hasContents);
    if (!hasContents) return;
    SetText("GiftRequirement", WithLevels("_txtGiftRequirement", info));
    SetText("ScrollGift/Text", info.Description());
}

void CInventoryRightPanel::OnButtonSellClick() {
    const EItemType type = SelectedItem->Info()->Type;
    const bool isSingle = type == EItemType::gem || type == EItemType::tablet;
    const auto popup = ShowPopup<SellPopup>(isSingle ? "InventorySellInfo" : "InventorySellAmountInfo");
    if (!popup) return;
    popup->SetItem(SelectedItem);
    popup->OnConfirmComplete.Add(&mMainPanel, &CInventoryMainPanel::OnItemsChange);
}

void CInventoryRightPanel::OnButtonUseClick() {
    const auto popup = ShowPopup<CInventoryUseExpPopup>("UseExp");
    if (!popup) return;
    popup->mAutoCastComponent = mPanel.m_pAutoCastComponent;
    popup->mItemSelected = SelectedItem;
    popup->OnPopupClose.Add(&mMainPanel, &CInventoryMainPanel::OnItemsChange);
}

void CInventoryRightPanel::OnButtonFindClick() {
    const auto info = SelectedItem->Info();
    ItemViews::IsItemFindingInfoAvailable(*info) ? mGetItemPanel.OnEnter(info->_ID)
                                                 : ItemViews::TellNoInformation();
}

void CInventoryRightPanel::OnButtonOpenGift() {
    const auto box = SelectedItem->Info();
    if (!MayOpen(*box)) {
        Dialogs::Refuse("_main_txtRequireAccAndVIPLevelTitle",
                        WithLevels("_main_txtRequireAccAndVIPLevelContent", *box));
    } else if (box->GiftShopItemIDList.size() > 1) {
        const auto popup = ShowPopup<CGiftBoxPopup>("GiftBoxPopup");
        if (!popup) return;
        popup->SetMainInventoryPanel(mMainPanel);
        popup->SetGiftBoxInfo(box->GiftShopItemIDList, SelectedItem);
    } else {
        const auto answered = [this](const Answer& answer) {
            mMainPanel.OnItemsChange();
            ShowGift(answer);
        };
        Send(EOnlineAction::SelectGiftItem, {{"itemID", box->_ID}, {"giftID", 0}}, answered, answered);
    }
}

void CInventoryRightPanel::ShowGift(const ZClientV2::ZResponse& answer) {
    if (!answer.IsSuccess()) return ShowGiftRefusal(answer);
    const engine::Json* reward = answer.ProfilePart("RewardInfo");
    if (!reward) return;
    if (const auto popup = ShowPopupOnTop<CRewardPopup>("RewardPopup")) popup->SetReward(*reward);
}
