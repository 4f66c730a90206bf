/*
 * Walks down a recipe and crafts the item at the end of the trail. OnEnter starts the trail,
 * SetRecipeInfo draws its present item, and a tap on an ingredient either lengthens the trail or,
 * for one with no recipe, opens the find page on top. A step back goes through
 * OnClickTrackingIcon, whether the icon was tapped here or on the find page. A finished craft
 * refreshes the equip popup first, then closes or redraws this page.
 */
#include "ui/screens/inventory/CItemRecipeV2.h"

#include "engine/scene/Animator.h"
#include "model/items/ZItemInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/inventory/CItemEquipPopupV2.h"

namespace {

// The layouts, by the number of their ingredients.
constexpr std::string_view Sizes[] = {"One", "Two", "Three", "Four"};

std::shared_ptr<ZItemInfo> RowOf(std::string_view itemID) {
    return CDataManager::Instance()->GetItemInfo(itemID);
}

}  // namespace

CItemRecipeV2::CItemRecipeV2(CItemEquipPopupV2& popup)
    : ItemPage(popup), itemEquipPopup(popup), itemFindIns(popup) {
    // The find page's own back button needs no handler, as this page still lies beneath it.
    itemFindIns.OnClickExit.Add(this, &CItemRecipeV2::OnClickExit);
    itemFindIns.OnLeaveForNode.Add(this, &CItemRecipeV2::OnClickExit);
    itemFindIns.OnStepBack.Add(this, &CItemRecipeV2::OnClickTrackingIcon);
}

void CItemRecipeV2::OnEnter(const std::string& itemRecipeID) {
    ShowPage("ItemRecipe", "ItemRecipeTrackingIcon_");
    OnNamedTap("//ItemRecipeConfirm/CraftBtn", [this] { OnClickCraft(); });
    OnNamedTap("//ItemRecipeConfirm/CancelRecipeBtn", [this] { OnClickCancel(); });
    OnNamedTap("layerImage", [this] { OnClickExit(); });
    Need<engine::Animator>("//ItemRecipeInfo")->Play("ItemRecipeInfo_Default");
    mTrail = {itemRecipeID};
    SetRecipeInfo();
}

void CItemRecipeV2::HideRecipePanel() {
    itemFindIns.HidePage();
    HidePage();
}

void CItemRecipeV2::SetRecipeInfo() {
    ShowTrail();
    ItemViews::ShowIcon(Need("//MainItem/MainItemImage"), ItemID());
    const auto info = RowOf(ItemID());
    size_t ingredients = 0;
    for (const std::string_view size : Sizes) {
        // For two ingredients, One compares with 1 and stays hidden, while Two matches and is
        // filled. A recipe of none or of more than four shows no layout.
        const bool fits = info && info->Recipe.size() == ++ingredients;
        Need(engine::Format("//{0}SubItem", size)).Show(fits);
        if (fits) FillRecipeData(size);
    }
}

void CItemRecipeV2::FillRecipeData(std::string_view size) {
    const auto info = RowOf(ItemID());
    int position = 0;
    for (const auto& [ingredient, needed] : info->Recipe) {
        const engine::Bound<> cell = Need(engine::Format("//{0}_SubItem_{1}", size, position++));
        ItemViews::ShowIcon(engine::Need(cell, "Image"), ingredient);
        SetText(*cell, "Quantity", ItemViews::Stock(ingredient, needed, " / "));
        OnTap(engine::Need<CUxButton>(cell, ""), [this, itemID = ingredient] { OnClickSubItem(itemID); });
    }
}

void CItemRecipeV2::OnClickSubItem(const std::string& itemID) {
    const auto info = RowOf(itemID);
    // An unknown item goes on the trail like one with a recipe, and is then drawn without name or
    // layout.
    if (info && info->Recipe.empty()) return itemFindIns.OnEnter(itemID, mTrail);
    mTrail.push_back(itemID);
    SetRecipeInfo();
}

void CItemRecipeV2::OnClickTrackingIcon(size_t step) {
    // ShowTrail hides the icons beyond the trail, so step lies within mTrail.
    const auto info = RowOf(mTrail[step]);
    if (info && info->Recipe.empty()) return itemFindIns.OnEnter(info->_ID, mTrail);
    SetTrackingIconByIndex(step);
    SetRecipeInfo();
}

void CItemRecipeV2::OnClickCraft() {
    if (const auto info = RowOf(ItemID())) Craft(*info, {this, &CItemRecipeV2::onCraftItemComplete});
}

void CItemRecipeV2::onCraftItemComplete() {
    // An answer that arrives after the page has closed changes nothing here.
    if (!IsShown()) return;
    itemEquipPopup.OnItemsChange();
    // One entry means that the item the page was opened for has been crafted. With more, it was an
    // ingredient, and the player stays to go on.
    if (mTrail.size() == 1) return OnClickCancel();
    SetRecipeInfo();
    Need<engine::Animator>("//ItemRecipeInfo")->Play("ItemRecipeInfo_On");
}

void CItemRecipeV2::OnClickCancel() {
    HideRecipePanel();
    itemEquipPopup.ComeBack();
}

void CItemRecipeV2::OnClickExit() {
    HideRecipePanel();
    itemEquipPopup.HidePopup(false);
}
