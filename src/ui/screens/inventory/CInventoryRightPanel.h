#pragma once

#include "ui/screens/inventory/CGetItem.h"

namespace ZClientV2 {
class ZResponse;
}
class CInventoryPanel;
class ZItem;

// The selected item of the inventory, and what can be done with it: sell it, use it, find more, open it.
class CInventoryRightPanel : public UxPart {
public:
    CInventoryRightPanel(CInventoryPanel& panel, CInventoryMainPanel& grid);

    // When the player is back from looking for this item, the guide opens again.
    void Refresh(std::shared_ptr<ZItem> item);
    void Hide() { mGetItemPanel.HideGetItemPanel(); }

    // What came out of a gift box, or why nothing did.
    static void ShowGift(const ZClientV2::ZResponse& answer);

    CGetItem& GetItemPanel() { return mGetItemPanel; }

private:
    void ShowDescription(const ZItemInfo& info) const;
    void ShowExpiry() const;
    void ShowButtons(const ZItemInfo& info) const;
    void SetupGiftInfo(const ZItemInfo& info) const;

    void OnButtonSellClick();
    void OnButtonUseClick();
    void OnButtonFindClick();
    void OnButtonOpenGift();

    CInventoryPanel& mPanel;
    CInventoryMainPanel& mMainPanel;
    std::shared_ptr<ZItem> SelectedItem;
    CGetItem mGetItemPanel;
};
