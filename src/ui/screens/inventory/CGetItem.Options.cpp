/*
 * Builds the guide's rows for the current item: crafting, campaign drops, a VIP purchase and
 * configured links. Each setter adds nothing when the item lacks that source, so all of them can
 * be called in turn. Rows and material cells come from pools, and ReturnScrollViewUx must give
 * them back before the list is built anew.
 */
#include "ui/screens/inventory/CGetItem.h"

#include "data/CLanguageManager.h"
#include "model/account/ZVIP.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/pools/CPoolerManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/ItemViews.h"

// The rows of the guide.

using CLanguageManager::LoadKey;
using engine::Get;

namespace {

// How often a day the offer holds, by the nearest VIP level that it names.
std::string DescribeOffer(const engine::Json& offer, int vip) {
    const std::string key = Get<std::string>(offer, "Description");
    // Walks down from the player's VIP level to 1. At VIP 5, with only VIP_1 and VIP_3 named,
    // VIP_3 is used; if its prices are "10|20|30", the text gets 5 and 3. Without a key or a
    // matching level it is empty.
    for (int level = vip; level >= 1 && !key.empty(); --level) {
        const engine::Json* prices = engine::Find(offer, "VIP_" + engine::ToText(level));
        if (prices) return LoadKey(key, vip, engine::Split(engine::Text(*prices), '|').size());
    }
    return "";
}

}  // namespace

void CGetItem::SetItemCraftOption() {
    if (itemInfo->Recipe.empty()) return;
    const engine::Bound<> row = AddRow("Opt_CraftItem");
    OnTap(engine::Need<CUxButton>(row, "Btn"), [this] {
        OnClickCraft();
    })->SetGray(!ItemViews::IsAbleToCraft(*itemInfo));
    int position = 0;
    for (const auto& [materialID, needed] : itemInfo->Recipe) {
        const engine::Bound<> cell = CPoolerManager::Instance()->UseUx("ItemSmall2");
        // Raised before it is captured below, so each cell's handler holds its own number from 1,
        // as OnClickItem expects.
        cell->SetName("ItemSmall_" + engine::ToText(++position));
        cell->SetParent(engine::Need(row, "GridItem"));
        ItemViews::ShowIcon(engine::Need(cell, "Avatar"), materialID);
        SetText(*cell, "Amount", ItemViews::Stock(materialID, needed, "/"));
        OnTap(engine::Need<CUxButton>(cell, ""), [this, position] { OnClickItem(position); });
        // Remembered apart from the row, because the cells come from a pool of their own.
        mMaterialCells.push_back(cell);
    }
}

void CGetItem::SetItemLocationOption() {
    if (itemInfo->ListDropLocation.empty()) return;
    AddOption(
        {"_main_btnCampaign", "_main_txtGetCampaignItem", "_main_btnFindV2", [this] { OnClickFind(); }});
}

void CGetItem::SetQuickBuyItemOption() {
    if (!itemInfo->VIPInfo) return;
    const engine::Json& offer = *itemInfo->VIPInfo;
    const ZUserProfile& player = Me();
    const int vip = player.VIP()._VIP;
    // Both the VIP level and the account level must reach the offer's minimum, otherwise no row
    // appears.
    if (vip < Get<int>(offer, "VIPLevelRequired") || player.Level() < Get<int>(offer, "AccountLevelRequired"))
        return;
    AddOption({Get<std::string>(offer, "Title"), DescribeOffer(offer, vip), "txtBUY",
               [this] { OnClickQuickBuy(); }});
}

void CGetItem::SetDirectOption() {
    if (!itemInfo->DirectionInfo) return;
    const size_t count = engine::Members(*itemInfo->DirectionInfo).size();
    // The ways are keyed "1", "2" and so on, and shown in that order. The member count is only an
    // upper bound: a number that is absent or holds no object is skipped.
    for (size_t number = 1; number <= count; ++number) {
        const engine::Json* way = engine::Find(*itemInfo->DirectionInfo, engine::ToText(number));
        if (!way || !engine::IsObject(*way)) continue;
        AddOption({Get<std::string>(*way, "Title"), Get<std::string>(*way, "Description"), "_main_txtGO",
                   [this, target = Get<std::string>(*way, "Direct")] { OnClickDirect(target); }});
    }
}

void CGetItem::AddOption(const CommonOption& option) {
    const engine::Bound<> row = AddRow("Opt_Common");
    SetText(*row, "Title", LoadKey(option.title));
    SetText(*row, "Des", LoadKey(option.description));
    SetText(*row, "Btn/Text", LoadKey(option.button));
    OnTap(engine::Need<CUxButton>(row, "Btn"), option.action);
}

engine::Bound<> CGetItem::AddRow(std::string_view poolID) {
    const engine::Bound<> row = CPoolerManager::Instance()->UseUx(poolID);
    mScrollView->AddItem(row);
    return row;
}

void CGetItem::ReturnScrollViewUx() {
    // The list is emptied as it is taken, so a second call returns no cell twice. The cells go
    // back before the rows that hold them are removed.
    for (const engine::Bound<>& cell : std::exchange(mMaterialCells, {})) {
        CPoolerManager::Instance()->ReturnUx(cell);
    }
    mScrollView->RemoveAllItem();
}
