/*
 * Answers questions about items (stock, price, recipe, gift boxes) and fills in the widgets that
 * show them. Counts come from the player's profile and item data from the tables. Gems and tablets
 * are told apart from plain items by their dynamic type, for prices as well as for cells.
 */
#include "ui/screens/common/ItemViews.h"

#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/drawing/Sprite.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/gems/ZArtisan.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/dialogs/Dialogs.h"

using CLanguageManager::LoadKey;
using engine::Need;
using engine::SceneObject;

namespace ItemViews {

int Owned(std::string_view itemID) { return Me().GetQuantityItem(itemID); }

bool IsGemStorageFull() { return ZArtisan::Instance()->GemCount() >= ZArtisan::Instance()->MaxGemContain(); }

void MindTheGems(engine::Callback<> go, engine::Callback<> stay) {
    if (!IsGemStorageFull()) return go();
    Dialogs::AskYesNo("_artisan_titleFullGem", LoadKey("_artisan_contentFullGem"), std::move(go),
                      std::move(stay));
}

void NoteNewGiftBoxes() {
    ZUserProfile::Items boxes;
    Me().FilterItemByType(boxes, VORN::EItemType::gift_box);
    // Entries with nothing left would otherwise count as a kind that the player has.
    std::erase_if(boxes, [](const std::shared_ptr<ZItem>& box) { return box->Quantity <= 0; });
    const int kinds = static_cast<int>(boxes.size()), counted = CUserCache::GetNumOfGiftBoxes();
    // Only a rise raises the flag, but the count is stored on a fall too. From 3 kinds down to 2
    // nothing is announced, and a later third kind is new again.
    if (kinds > counted) CUserCache::SetDoShowGiftBoxNotification(1);
    if (kinds != counted) CUserCache::SetNumOfGiftBoxes(kinds);
}

Price SellPrice(const ZItem& item) {
    // The item's own type is tried before its table row, so that a gem or tablet gives its own
    // price. An item with no row costs 0 in no currency.
    if (const auto* gem = dynamic_cast<const ZGem*>(&item)) return {gem->SellPrice(), gem->SellCurrency()};
    if (const auto* tablet = dynamic_cast<const ZRecipe*>(&item))
        return {tablet->SellPrice(), tablet->SellCurrency()};
    const auto info = item.Info();
    return info ? Price{info->SellPrice, info->SellCurrency} : Price();
}

std::string Describe(const ZItemInfo& info, int star) {
    // A star without figures gets the description just as the table has it, with no macros
    // expanded.
    const StatBonus* figures = info.GetExtraAttribute(star);
    if (!figures) return info.Description();
    return ZCore::ZTextHelper::ExpandStringMacro(info.Description(), {figures->begin(), figures->end()});
}

bool IsItemFindingInfoAvailable(const ZItemInfo& info) {
    return !info.Recipe.empty() || !info.ListDropLocation.empty() || info.VIPInfo || info.DirectionInfo;
}

void TellNoInformation() { Dialogs::Refuse(LoadKey("_main_txtNoInformation")); }

bool IsAbleToCraft(const ZItemInfo& info) {
    // Each material must be there in full: 2 owned of 3 needed fails. An empty recipe passes,
    // since nothing is lacking.
    return std::ranges::all_of(info.Recipe,
                               [](const auto& material) { return Owned(material.first) >= material.second; });
}

void ShowIcon(SceneObject* image, std::string_view itemID) {
    const auto info = CDataManager::Instance()->GetItemInfo(itemID);
    // An ID without a table row still gets a picture, looked up by the ID itself.
    Need<engine::Image>(image, "")->SetSprite(info ? info->Avatar() : CUxAssetManager::LoadItemIcon(itemID));
}

void ShowWare(SceneObject* image, engine::Sprite* picture) {
    constexpr float SizeOfTablet = 0.92f;
    const bool isTablet = picture && ZCore::ZTextHelper::Contains(picture->Name(), "ava_rcp");
    Need<engine::Image>(image, "")->SetSprite(picture);
    // The scale is set for other wares as well, so an image that showed a tablet before goes back
    // to full size.
    image->SetLocalScale(engine::Vector3::One() * (isTablet ? SizeOfTablet : 1));
}

void ShowCell(SceneObject* holder, const std::shared_ptr<ZItem>& item) {
    const engine::Bound<> plain = Need(holder, "ItemSmall");
    const engine::Bound<> gem = Need(holder, "GemSmall");
    const engine::Bound<> tablet = Need(holder, "RecipeSmall");
    // All three are hidden first, since the holder may still show a cell of another kind from an
    // earlier call.
    for (const engine::Bound<>& cell : {plain, gem, tablet}) cell.Hide();
    // A cell shows itself when it is made.
    if (dynamic_cast<const ZGem*>(item.get())) {
        const CGemSmall cell(gem, item);
    } else if (dynamic_cast<const ZRecipe*>(item.get())) {
        const CRecipeSmall cell(tablet, item);
    } else {
        // A null item lands here too, because both casts give null for it.
        const CItemSmall cell(plain, item);
    }
}

void ShowPrice(SceneObject* line, const Price& price) {
    Need<engine::Label>(line, "txtPrice")->SetText(engine::ToText(price.amount));
    // The icon's name is the currency's with "ava_" in front; without a currency the sprite is
    // cleared.
    Need<engine::Image>(line, "imgCurrency")
        ->SetSprite(price.currency.empty() ? nullptr : CUxAssetManager::LoadAvatar("ava_" + price.currency));
}

std::string Stock(std::string_view itemID, int needed, std::string_view between) {
    const int owned = Owned(itemID);
    // Only the owned number turns red: 2 of 3 with "/" between gives a red 2 and a plain "/3".
    // Having exactly enough is not red.
    return engine::Format(owned < needed ? "<color=#FF8A80>{0}</color>{1}{2}" : "{0}{1}{2}", owned, between,
                          needed);
}

}  // namespace ItemViews
