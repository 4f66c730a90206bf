#pragma once

#include "ui/screens/inventory/CItemFindV2.h"
#include "ui/screens/inventory/CItemQuickBuy.h"

class CInventoryMainPanel;
class CItemEquipPopupV2;
class ZItemInfo;

// The guide to an item: a row for each way to get it, and a step into each material of its recipe. When it
// sends the player to another screen, CUserCache keeps where he stood, and it opens there again.
class CGetItem : public ItemPage {
public:
    explicit CGetItem(CUxBase& screen);

    // It serves one of these two.
    void SetItemEquipPopup(CItemEquipPopupV2* popup) { itemEquipPopup = popup; }
    void SetInventoryMainPanel(CInventoryMainPanel* grid) { mInventoryMainPanel = grid; }

    void OnEnter(const std::string& itemID);
    // Closes it, and hands the front back to the equip popup.
    void OnClickBack();
    // With the sources, if they are shown.
    void HideGetItemPanel();

    // The item that the player first looked for.
    const std::string& GetOriginalItemID() const { return mTrail.front(); }

private:
    // A row with two texts and a button, as language keys or ready.
    struct CommonOption {
        std::string title, description, button;
        std::function<void()> action;
    };

    void SetGetItemInfo();
    void SetItemCraftOption();
    void SetItemLocationOption();
    void SetQuickBuyItemOption();
    void SetDirectOption();
    void AddOption(const CommonOption& option);
    engine::Bound<> AddRow(std::string_view poolID);
    void ReturnScrollViewUx();

    // Steps into a material of the recipe, counted from 1.
    void OnClickItem(int material);
    void OnClickTrackingIcon(size_t step) override;
    void ShowGetItemTrackingInfoBack();

    void OnClickCraft();
    void onCraftItemComplete();
    void OnBought();
    void TellOfNewItems() const;
    void OnClickFind();
    void OnClickQuickBuy();
    void OnClickDirect(std::string_view target);
    // To its place: beside the equip popup, or in the middle.
    void SlideBack();
    // Closes the equip popup as well.
    void OnClickExit();

    CItemEquipPopupV2* itemEquipPopup = nullptr;
    CInventoryMainPanel* mInventoryMainPanel = nullptr;
    CItemFindV2 mItemFindV2;
    CItemQuickBuy mItemQuickBuy;
    std::shared_ptr<ZItemInfo> itemInfo;  // of the item that is shown
    engine::Bound<CUxScrollView> mScrollView;
    std::vector<engine::Bound<>> mMaterialCells;
};
