#include "ui/screens/inventory/CInventoryMainPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "model/gems/ZArtisan.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/pools/CPoolerManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/inventory/CInventoryLeftPanel.h"
#include "ui/screens/inventory/CInventoryPanel.h"
#include "ui/screens/inventory/CInventoryRightPanel.h"

using VORN::EItemType;

namespace {

// What a hero wears does not lie in the inventory.
bool IsListed(const ZItem& item) {
    const auto* gem = dynamic_cast<const ZGem*>(&item);
    const auto* tablet = dynamic_cast<const ZRecipe*>(&item);
    return item.Info() && item.Quantity > 0 && !(gem && gem->isEquiped) && !(tablet && tablet->isEquiped);
}

std::unique_ptr<CItemSmall> TakeCell(EItemType board, const std::shared_ptr<ZItem>& item) {
    CPoolerManager* pools = CPoolerManager::Instance();
    switch (board) {
        case EItemType::gem: return std::make_unique<CGemSmall>(pools->UseUx("GemSmall"), item);
        case EItemType::tablet: return std::make_unique<CRecipeSmall>(pools->UseUx("RecipeSmall"), item);
        default: return std::make_unique<CItemSmall>(pools->UseUx("ItemSmall"), item);
    }
}

}  // namespace

CInventoryMainPanel::CInventoryMainPanel(CInventoryPanel& panel)
    : UxPart(engine::Need(panel.ParentPanel, "PanelInventory")),
      mInventoryPanel(panel),
      ItemInfoRightPanel(std::make_unique<CInventoryRightPanel>(panel, *this)),
      m_crvItem(Need<CUxScrollView>("Scroll")),
      m_PanelDetail(Need("PanelDetail")),
      m_goEmpty(Need("Empty")) {}

CInventoryMainPanel::~CInventoryMainPanel() = default;

void CInventoryMainPanel::OnInvisible() {
    ClearItemCollection();
    ItemInfoRightPanel->Hide();
}

void CInventoryMainPanel::RefreshGridView(EItemType filterCatalog, bool cachedItem) {
    LoadItem(filterCatalog);
    ReloadContain(filterCatalog);

    std::shared_ptr<ZItem> kept;
    if (CUserCache::GetDoShowGetItemFlow() == 1) {
        kept = FindListed(CUserCache::MemCache_InventoryItemID);
    } else if (cachedItem && m_pSelectedItem) {
        kept = FindListed(m_pSelectedItem->_ID);
    }
    // The search for one item must not go on with another.
    if (!kept) CUserCache::SetDoShowGetItemFlow(0);
    ActionSelectItem(kept ? kept : GetItemAvailable());
    CUserCache::SetDoShowGetItemFlow(0);

    m_crvItem->Reposition();
    m_crvItem->MoveToStartInstance();
}

void CInventoryMainPanel::OnItemsChange() {
    if (m_pSelectedItem) RefreshGridView(m_pSelectedItem->Info()->Type, true);
    mInventoryPanel.LeftPanel().RefreshTabStatus();
}

void CInventoryMainPanel::LoadItem(EItemType type) {
    ClearItemCollection();
    ZUserProfile::Items items;
    Me().FilterItemByType(items, type);
    for (const std::shared_ptr<ZItem>& item : items) {
        if (!IsListed(*item)) continue;
        std::unique_ptr<CItemSmall> cell = TakeCell(type, item);
        if (!cell->Root()) continue;
        cell->Root()->SetName(item->_ID);
        cell->AddListener();
        cell->OnSelectItem.Add(this, &CInventoryMainPanel::ActionSelectItem);
        const bool leads = type == EItemType::soulstone && item->Info()->Tag == "sou_hero";
        leads ? m_pItemCollection.Insert(std::move(cell)) : m_pItemCollection.Add(std::move(cell));
    }
    for (const auto& cell : m_pItemCollection) m_crvItem->AddItem(cell->Root());
}

void CInventoryMainPanel::ClearItemCollection() {
    m_pItemCollection.Clear();
    m_crvItem->RemoveAllItem();
}

void CInventoryMainPanel::ReloadContain(EItemType type) {
    const bool isLimited = type == EItemType::gem || type == EItemType::tablet;
    Need("Contain/txtNoLimit").Show(!isLimited);
    Need("Contain/txtLimit").Show(isLimited);
    if (!isLimited) return;
    ZArtisan* artisan = ZArtisan::Instance();
    const auto [count, most] = type == EItemType::gem
                                   ? std::pair(artisan->GemCount(), artisan->MaxGemContain())
                                   : std::pair(artisan->RecipeCount(), artisan->MaxRecipeContain());
    SetText("Contain/txtLimit", CLanguageManager::LoadKey("txtlimit", count, most));
}

std::shared_ptr<ZItem> CInventoryMainPanel::FindListed(std::string_view itemID) const {
    for (const auto& cell : m_pItemCollection) {
        if (cell->Item()->_ID == itemID) return cell->Item();
    }
    return nullptr;
}

std::shared_ptr<ZItem> CInventoryMainPanel::GetItemAvailable() const {
    return m_pItemCollection.Count() > 0 ? (*m_pItemCollection.begin())->Item() : nullptr;
}

void CInventoryMainPanel::ActionSelectItem(std::shared_ptr<ZItem> item) {
    m_pSelectedItem = std::move(item);
    m_PanelDetail.Show(m_pSelectedItem != nullptr);
    m_goEmpty.Show(m_pSelectedItem == nullptr);
    if (!m_pSelectedItem) return;
    CUserCache::MemCache_InventoryItemID = m_pSelectedItem->_ID;
    ReloadItemState();
    ItemInfoRightPanel->Refresh(m_pSelectedItem);
}

void CInventoryMainPanel::ReloadItemState() {
    using enum CItemSmall::EButtonState;
    for (const auto& cell : m_pItemCollection) {
        const bool isSelected = cell->Item() == m_pSelectedItem;
        if (isSelected && m_pSelectedItem->Info()->Type == EItemType::gem) {
            CUserCache::RemoveNewGem(m_pSelectedItem->_ID);
            cell->Refresh();
        }
        cell->SetState(isSelected ? Selected : Enable);
    }
    mInventoryPanel.LeftPanel().RefreshTabStatus();
}
