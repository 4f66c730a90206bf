/*
 * Runs the guide as a trail of items, from the one first looked for down to the material now
 * shown. Each step into a recipe adds an item to mTrail and its position to the cached index list,
 * so the list has one entry fewer than the trail. SetGetItemInfo redraws everything for the end of
 * the trail. The cached positions and the last action let OnEnter replay the same path after a
 * visit to another screen.
 */
#include "ui/screens/inventory/CGetItem.h"

#include "data/CUserCache.Account.h"
#include "model/items/ZItemInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/PanelLink.h"
#include "ui/screens/inventory/CInventoryMainPanel.h"
#include "ui/screens/inventory/CItemEquipPopupV2.h"

using CUserCache::GetItemAction;
using CUserCache::MemCache_GetItemTrackingAction;
using CUserCache::MemCache_GetItemTrackingIndexList;

CGetItem::CGetItem(CUxBase& screen) : ItemPage(screen), mItemFindV2(screen), mItemQuickBuy(screen) {
    for (ItemSubPage* page : std::initializer_list<ItemSubPage*>{&mItemFindV2, &mItemQuickBuy}) {
        page->OnClickBack.Add(this, &CGetItem::SlideBack);
        // Beside the equip popup an exit closes everything; otherwise it only leads back to the
        // guide.
        page->OnClickExit.Add(this, [this] { itemEquipPopup ? OnClickExit() : SlideBack(); });
        page->OnStepBack.Add(this, [this](size_t step) {
            SlideBack();
            OnClickTrackingIcon(step);
        });
    }
    mItemFindV2.OnLeaveForNode.Add(this, &CGetItem::OnClickExit);
    mItemQuickBuy.OnBought.Add(this, &CGetItem::OnBought);
}

void CGetItem::OnEnter(const std::string& itemID) {
    ShowPage("PopupGetItem", "GetItemTrackingIcon_");
    OnNamedTap("//BackPanel/BackBtn", [this] { OnClickBack(); });
    OnNamedTap("layerImage", [this] { OnClickExit(); });
    mScrollView = Need<CUxScrollView>("//OptionGetItem/Scroll");
    // Set before SetGetItemInfo, which takes the item to show from the page's trail.
    mTrail = {itemID};
    SetGetItemInfo();
    if (CUserCache::GetDoShowGetItemFlow() == 1) return ShowGetItemTrackingInfoBack();
    // A fresh start drops the positions of an earlier visit, which would no longer fit the new
    // trail.
    MemCache_GetItemTrackingIndexList.clear();
    SlideBack();
}

void CGetItem::ShowGetItemTrackingInfoBack() {
    // Cleared first, so that a return is replayed only once.
    CUserCache::SetDoShowGetItemFlow(0);
    // The list is moved out because OnClickItem appends to it again. {2, 1} opens the second
    // material, then the first material of that one.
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
    // The old rows are already gone here, so an unknown item shows an empty list.
    if (!itemInfo) return;
    SetItemCraftOption();
    SetItemLocationOption();
    SetQuickBuyItemOption();
    SetDirectOption();
    mScrollView->Reposition();
    mScrollView->MoveToStart(ScrollSeconds);
}

void CGetItem::OnClickItem(int material) {
    // Replayed positions come through here too, so one that the recipe does not have is ignored.
    if (!itemInfo || material < 1 || material > std::ssize(itemInfo->Recipe)) return;
    MemCache_GetItemTrackingIndexList.push_back(material);
    mTrail.push_back(itemInfo->Recipe[static_cast<size_t>(material - 1)].first);
    SetGetItemInfo();
}

void CGetItem::OnClickTrackingIcon(size_t step) {
    SetTrackingIconByIndex(step);
    // Step 0 is the first item and has no position, so going back to step 1 keeps one entry.
    MemCache_GetItemTrackingIndexList.resize(step);
    SetGetItemInfo();
}

void CGetItem::OnClickCraft() { Craft(*itemInfo, {this, &CGetItem::onCraftItemComplete}); }

void CGetItem::onCraftItemComplete() {
    // The craft completes through a callback, and the guide may have been closed meanwhile.
    if (!IsShown()) return;
    TellOfNewItems();
    // The search ends when the crafted item was the first of the trail, or when the equip popup is
    // served and the first item is now owned. Otherwise the rows are redrawn with the new stock.
    const bool isFound = mTrail.size() == 1 || (itemEquipPopup && ItemViews::Owned(GetOriginalItemID()) > 0);
    isFound ? OnClickBack() : SetGetItemInfo();
}

void CGetItem::OnClickFind() {
    // Remembered so that a replay opens this page again.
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
    TellOfNewItems();
}

void CGetItem::TellOfNewItems() const {
    if (itemEquipPopup) itemEquipPopup->OnItemsChange();
    if (mInventoryMainPanel) mInventoryMainPanel->OnItemsChange();
}

void CGetItem::OnClickDirect(std::string_view target) {
    MemCache_GetItemTrackingAction = GetItemAction::NoAction;
    // When the link can't be followed, the guide stays open and no return is noted.
    if (!FollowPanelLink(target)) return;
    OnClickExit();
    // OnClickExit leaves the cached positions alone, so the next OnEnter can replay them.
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
    // Keeps a second call from hiding the pages and returning the rows again.
    if (!IsShown()) return;
    mItemFindV2.HidePage();
    mItemQuickBuy.HidePage();
    ReturnScrollViewUx();
    HidePage();
}
