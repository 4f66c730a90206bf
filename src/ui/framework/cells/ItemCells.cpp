/*
 * Draws items of the player on rows that the caller supplies. CItemSmall holds the row and the
 * item, and its ShowItem draws what all items share and puts the state back to Enable. The gem and
 * recipe cells run that first, through the base constructor or base Refresh, and then add frame
 * and level from their own type of item. AddListener turns presses and releases of the row's
 * button into the two events, which carry the item.
 */
#include "ui/framework/cells/ItemCells.h"

#include "data/CLanguageManager.h"
#include "engine/drawing/Material.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/items/ZItemInfo.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/buttons/CUxButton.h"

using engine::May;
using engine::SceneObject;

CItemSmall::CItemSmall(SceneObject* root, std::shared_ptr<ZItem> item)
    : m_goItem(root), m_pItem(std::move(item)) {
    ShowItem();
}

void CItemSmall::Refresh(SceneObject* root, std::shared_ptr<ZItem> item) {
    m_goItem = root;
    m_pItem = std::move(item);
    ShowItem();
}

void CItemSmall::Refresh() { ShowItem(); }

void CItemSmall::ShowItem() {
    const std::shared_ptr<ZItemInfo> info = ItemInfo();
    const int quantity = m_pItem ? m_pItem->Quantity : 0;
    // Gems and tablets stay visible even with a quantity of 0. Any other item, or no item at all,
    // is hidden then.
    const bool isSingle =
        info && (info->Type == VORN::EItemType::gem || info->Type == VORN::EItemType::tablet);
    SetActive(quantity > 0 || isSingle);
    Avatar()->SetSprite(info ? info->Avatar() : nullptr);
    May<engine::Label>(Root(), "//Amount")->SetText(engine::ToText(quantity));
    SetTime(info && info->ValidTime > 0);
    SetUsable(true);
    // Comes with every drawing, so a caller who wants another state must set it again after each
    // Refresh.
    SetState(EButtonState::Enable);
}

void CItemSmall::SetState(EButtonState state) {
    using enum EButtonState;
    m_eState = state;
    const bool isFramed = state == Selected || state == EnableSelectedTick;
    // A framed state skips this line, so a button that Disable has turned off stays off when
    // Selected follows.
    if (!isFramed) Button()->SetEnable(state != Disable);
    Avatar()->material = CUxAssetManager::GrayIf(state == Disable);
    Part("Selected").Show(isFramed);
    Part("SelectedTick").Show(state == SelectedTick || state == EnableSelectedTick);
}

void CItemSmall::AddListener() {
    Button()->onPress.Set(this, [this](const engine::PointerEvent*) { OnFocusItem.Raise(m_pItem); });
    Button()->onRelease.Set(this, [this](const engine::PointerEvent* pointer) {
        // A release at the end of a drag is no selection. One without a pointer event counts as a
        // selection.
        if (!pointer || !pointer->dragging) OnSelectItem.Raise(m_pItem);
    });
}

void CItemSmall::RemoveListener() {
    Button()->onPress.Clear();
    Button()->onRelease.Clear();
}

std::shared_ptr<ZItemInfo> CItemSmall::ItemInfo() const { return m_pItem ? m_pItem->Info() : nullptr; }

engine::Bound<engine::Image> CItemSmall::Avatar() const { return May<engine::Image>(Root(), "//Avatar"); }

engine::Bound<CUxButton> CItemSmall::Button() const { return May<CUxButton>(Root(), ""); }

engine::Bound<> CItemSmall::Part(std::string_view name) const { return m_goItem->FindDescendant(name); }

void CItemSmall::ShowRank(std::string_view frame, engine::Sprite* picture, int level) {
    May<engine::Image>(Part(frame), "")->SetSprite(picture);
    May<engine::Label>(Part("Level"), "//Lv")->SetText(CLanguageManager::LoadKey("_main_txtLevelOf", level));
}

CGemSmall::CGemSmall(SceneObject* root, std::shared_ptr<ZItem> item) : CItemSmall(root, std::move(item)) {
    // The base constructor draws only the common part, so the gem's own marks must be added here.
    ShowGem();
    const auto* gem = dynamic_cast<const ZGem*>(Item().get());
    Part("IsEquip").Show(gem && gem->isEquiped);
}

engine::Sprite* CGemSmall::RarityFrame(const ZGem& gem) {
    return CUxAssetManager::LoadAvatar("RareGem" + engine::ToText(gem.Rare));
}

void CGemSmall::Refresh(SceneObject* root, std::shared_ptr<ZItem> item) {
    CItemSmall::Refresh(root, std::move(item));
    ShowGem();
}

void CGemSmall::Refresh() {
    CItemSmall::Refresh();
    ShowGem();
}

void CGemSmall::ShowGem() {
    const auto* gem = dynamic_cast<const ZGem*>(Item().get());
    // With another kind of item, or none, the frame, the level and the "New" mark stay as last
    // drawn.
    if (!gem) return;
    ShowRank("Rare", RarityFrame(*gem), gem->Level);
    Part("New").Show(gem->isNew());
}

CRecipeSmall::CRecipeSmall(SceneObject* root, std::shared_ptr<ZItem> item)
    : CItemSmall(root, std::move(item)) {
    ShowRecipe();
}

void CRecipeSmall::Refresh(SceneObject* root, std::shared_ptr<ZItem> item) {
    // The base stores the new item first, since ShowRecipe reads it through Item().
    CItemSmall::Refresh(root, std::move(item));
    ShowRecipe();
}

void CRecipeSmall::ShowRecipe() {
    const auto* recipe = dynamic_cast<const ZRecipe*>(Item().get());
    if (!recipe) return;
    // An offset of 2 gives the picture "RecipeOffset2".
    const std::string border = "RecipeOffset" + engine::ToText(recipe->Offset());
    ShowRank("Border", CUxAssetManager::LoadAvatar(border), recipe->Level);
}
