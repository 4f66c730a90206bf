#pragma once

#include "ui/screens/inventory/CItemFindV2.h"

class CItemEquipPopupV2;

// A page that only crafts, beside an equip popup that has stepped aside: an item over its one to four
// ingredients. A tap on one of them shows its own recipe, or where it drops.
class CItemRecipeV2 : public ItemPage {
public:
    explicit CItemRecipeV2(CItemEquipPopupV2& popup);

    void OnEnter(const std::string& itemRecipeID);
    void HideRecipePanel();

private:
    void SetRecipeInfo();
    void FillRecipeData(std::string_view size);

    void OnClickSubItem(const std::string& itemID);
    void OnClickTrackingIcon(size_t step) override;
    void OnClickCraft();
    void onCraftItemComplete();
    void OnClickCancel();
    void OnClickExit();

    CItemEquipPopupV2& itemEquipPopup;
    CItemFindV2 itemFindIns;
};
