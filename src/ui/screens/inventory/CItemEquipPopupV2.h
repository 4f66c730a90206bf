#pragma once

#include "ui/screens/inventory/CGetItem.h"

// The item of an equipment slot, or a hero's soul stone; CUserCache tells which. The player puts it on, or
// has the guide tell him how to get it.
class CItemEquipPopupV2 : public CUxBase {
public:
    void HidePopup(bool withAnimation);

    // Shows the item anew.
    void SetItemInfo();
    // The same after a craft, with the slots of the board below.
    void OnItemsChange();
    // Makes room for a page beside it, and takes no taps until it comes back.
    void StepAside();
    void ComeBack();

    static const std::string& GetItemEquipID();

    // What the hero's board of slots does, which has opened it.
    struct Board {
        engine::Callback<int> Equip;  // wears the item of that slot, from 0
        engine::Callback<> RefreshSlotsItem;
    };
    Board ItemEquipBoard;

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    bool OnInvisible() override;
    void OnBack() override;

private:
    void CheckItemCondition(int quantity, bool isSoulStone, bool isWorn);
    void SetInFront(bool isInFront);
    void Play(std::string_view state) const;
    void OnClickEquipItem();
    void OnClickFindItem();

    CGetItem GetItemPanel{*this};
    std::shared_ptr<ZItemInfo> mItemInfo;
    engine::Bound<CUxButton> ItemEquipBtn, ItemCancelEquipBtn, ItemConfirmBtn, ItemFindBtn;
    bool isAnim = true;  // whether it fades when it closes
};
