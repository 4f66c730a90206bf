#pragma once

#include "model/items/ItemTypes.h"
#include "ui/framework/UxView.h"
#include "ui/screens/common/CCatalog.h"

class CInventoryPanel;
class CInventoryRightPanel;
class CItemSmall;
class CUxScrollView;
class ZItem;

// The grid of the inventory: the items of one type, of which one is selected and shown beside it.
class CInventoryMainPanel : public UxPart {
public:
    explicit CInventoryMainPanel(CInventoryPanel& panel);
    ~CInventoryMainPanel();

    void OnInvisible();
    // Lists the items of that type and selects the first; with `cachedItem` the selection stays if it can.
    void RefreshGridView(VORN::EItemType filterCatalog, bool cachedItem);
    // For whoever has sold, used or opened something.
    void OnItemsChange();

    CInventoryRightPanel& InventoryRightPanel() const { return *ItemInfoRightPanel; }

private:
    void LoadItem(VORN::EItemType type);
    void ClearItemCollection();
    void ReloadContain(VORN::EItemType type);
    // None when it is not listed.
    std::shared_ptr<ZItem> FindListed(std::string_view itemID) const;
    // The first one; none in an empty grid.
    std::shared_ptr<ZItem> GetItemAvailable() const;
    void ActionSelectItem(std::shared_ptr<ZItem> item);
    void ReloadItemState();

    CInventoryPanel& mInventoryPanel;
    std::unique_ptr<CInventoryRightPanel> ItemInfoRightPanel;
    engine::Bound<CUxScrollView> m_crvItem;
    engine::Bound<> m_PanelDetail, m_goEmpty;
    CCatalog<CItemSmall> m_pItemCollection;
    std::shared_ptr<ZItem> m_pSelectedItem;
};
