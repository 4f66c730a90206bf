#include "ui/screens/inventory/CGetItem.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/Market.h"
#include "ui/screens/inventory/CInventoryMainPanel.h"
#include "ui/screens/inventory/CItemEquipPopupV2.h"

using CUserCache::GetItemAction;
using CUserCache::MemCache_GetItemTrackingAction;
using CUserCache::MemCache_GetItemTrackingIndexList;

CGetItem::CGetItem(CUxBase& screen) : ItemPage(screen), mItemFindV2(screen), mItemQuickBuy(screen) {
    mItemFindV2.OnClickBack.Add(this, &CGetItem::SlideBack);
    mItemFindV2.OnClickExit.Add(this, [this] { itemEquipPopup ? OnClickExit() : SlideBack(); });
    mItemFindV2.OnLeaveForNode.Add(this, &CGetItem::OnClickExit);
    mItemFindV2.OnStepBack.Add(this, [this](size_t step) {
        SlideBack();
        OnClickTrackingIcon(step);
    });
    mItemQuickBuy.OnClickCancel.Add(this, &CGetItem::SlideBack);
    mItemQuickBuy.OnClickExit.Add(this, [this] { itemEquipPopup ? OnClickExit() : SlideBack(); });
    mItemQuickBuy.OnStepBack.Add(this, [this](size_t step) {
        SlideBack();
        OnClickTrackingIcon(step);
    });
    mItemQuickBuy.OnBought.Add(this, &CGetItem::OnBought);
}

void CGetItem::OnEnter(const std::string& itemID) {
    ShowPage("PopupGetItem", "GetItemTrackingIcon_");
    OnNamedTap("//BackPanel/BackBtn", [this] { OnClickBack(); });
    OnNamedTap("layerImage", [this] { OnClickExit(); });
    mScrollView = Need<CUxScrollView>("//OptionGetItem/Scroll");
    mTrail = {itemID};
    SetGetItemInfo();
    if (CUserCache::GetDoShowGetItemFlow() == 1) return ShowGetItemTrackingInfoBack();
    MemCache_GetItemTrackingIndexList.clear();
    SlideBack();
}

void CGetItem::ShowGetItemTrackingInfoBack() {
    CUserCache::SetDoShowGetItemFlow(0);
    for (const int material : std::exchange(MemCache_GetItemTrackingIndexList, {})) OnClickItem(material);
    switch (MemCache_GetItemTrackingAction) {
        case GetItemAction::FindItem: return OnClickFind();
        case GetItemAction::QuickBuy: return OnClickQuickBuy();
        case GetItemAction::NoAction: return SlideBack();
    }
}

void CGetItem::SetGetItemInfo() {
    constexpr float ScrollSeconds = 0.25f;
    itemInfo = CDataManager::Instance()->GetItemInfo(ItemID());
    ShowTrail();
    ReturnScrollViewUx();
    if (!itemInfo) return;
    SetItemCraftOption();
    SetItemLocationOption();
    SetQuickBuyItemOption();
    SetDirectOption();
    mScrollView->Reposition();
    mScrollView->MoveToStart(ScrollSeconds);
}

void CGetItem::OnClickItem(int material) {
    if (!itemInfo || material < 1 || material > std::ssize(itemInfo->Recipe)) return;
    MemCache_GetItemTrackingIndexList.push_back(material);
    mTrail.push_back(itemInfo->Recipe[static_cast<size_t>(material - 1)].first);
    SetGetItemInfo();
}

void CGetItem::OnClickTrackingIcon(size_t step) {
    SetTrackingIconByIndex(step);
    MemCache_GetItemTrackingIndexList.resize(step);
    SetGetItemInfo();
}

void CGetItem::OnClickCraft() { Craft(*itemInfo, {this, &CGetItem::onCraftItemComplete}); }

void CGetItem::onCraftItemComplete() {
    if (!IsShown()) return;
    if (itemEquipPopup) itemEquipPopup->OnItemsChange();
    if (mInventoryMainPanel) mInventoryMainPanel->RefreshGridView(itemInfo->Type, true);
    const bool isFound = mTrail.size() == 1 || (itemEquipPopup && ItemViews::Owned(GetOriginalItemID()) > 0);
    isFound ? OnClickBack() : SetGetItemInfo();
}

void CGetItem::OnClickFind() {
    MemCache_GetItemTrackingAction = GetItemAction::FindItem;
    Play("ItemPopupPanel_slide_left");
    mItemFindV2.OnEnter(ItemID(), mTrail);
}

void CGetItem::OnClickQuickBuy() {
    MemCache_GetItemTrackingAction = GetItemAction::QuickBuy;
    Play("ItemPopupPanel_slide_left");
    mItemQuickBuy.OnEnter(mTrail);
}

void CGetItem::OnBought() {
    if (!IsShown()) return;
    ShowTrail();
    if (itemEquipPopup) itemEquipPopup->OnItemsChange();
    if (mInventoryMainPanel) mInventoryMainPanel->RefreshGridView(itemInfo->Type, true);
}

// "ShopPanel.guild" names a panel and one of its boards.
void CGetItem::OnClickDirect(std::string_view target) {
    const std::string panel(target.substr(0, target.find('.')));
    MemCache_GetItemTrackingAction = GetItemAction::NoAction;
    int unlockLevel = 0;
    if (CDataManager::Instance()->IsPanelLockAtLevel(panel, Me().Level(), unlockLevel))
        return Dialogs::Tell(engine::Format(CLanguageManager::LoadKey("_main_contentUnlockat"), unlockLevel));
    OnClickExit();
    if (panel == "ShopPanel") {
        Market::Open(target.substr(std::min(panel.size() + 1, target.size())));
    } else {
        CUxManager::Instance()->ShowPanelOfScene(panel);
    }
    CUserCache::SetDoShowGetItemFlow(1);
}

void CGetItem::SlideBack() {
    MemCache_GetItemTrackingAction = GetItemAction::NoAction;
    Play(itemEquipPopup ? "ItemPopupPanel_slide_right" : "ItemPopupPanel_slide_left_to_center");
}

void CGetItem::OnClickBack() {
    HideGetItemPanel();
    if (itemEquipPopup) itemEquipPopup->ComeBack();
}

void CGetItem::OnClickExit() {
    HideGetItemPanel();
    if (itemEquipPopup) itemEquipPopup->HidePopup(false);
}

void CGetItem::HideGetItemPanel() {
    if (!IsShown()) return;
    mItemFindV2.HideFindPanel();
    mItemQuickBuy.HideQuickBuyPanel();
    ReturnScrollViewUx();
    HidePage();
}
