#pragma once

#include "ui/framework/CUxBase.h"

class CInventoryMainPanel;
class CUxScrollView;
class ZItem;

// A box of which the player chooses one gift.
class CGiftBoxPopup final : public CUxBase {
public:
    void SetMainInventoryPanel(CInventoryMainPanel& grid);
    // The gifts are shop items.
    void SetGiftBoxInfo(const std::vector<std::string>& giftBoxInfoList, std::shared_ptr<ZItem> selectedItem);

private:
    void OnInit() override;
    void OnBack() override { Close(); }

    void ShowGift(engine::SceneObject& cell, int index);
    void Select(int index);
    void OnClickItemDetail(int index);
    void OnClickConfirm();
    void OnProcessOpenGiftComplete(const Answer& answer);

    engine::Ref<CInventoryMainPanel> mInventoryMainPanel;
    engine::Bound<CUxScrollView> mScroll;
    std::vector<std::string> mGifts;
    std::shared_ptr<ZItem> mSelectedItem;
    int mShopItemIDIndex = 0;
};
