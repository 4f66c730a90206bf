/*
 * A popup that confirms the purchase of one offer, given to it by Refresh before the player can
 * buy.
 */
#pragma once

#include "ui/framework/CUxBase.h"

class CShopMainPanel;
class ZShopItemInfo;

// The last look at a ware before it is bought.
class CShopItemInfoPopupV2 final : public CUxBase {
public:
    void Refresh(CShopMainPanel& list, std::shared_ptr<ZShopItemInfo> offer, int price);

private:
    void OnInit() override;
    void OnBack() override { Close(); }

    void UpdatePrice() const;
    void OnConfirmClick();
    void OnBuyItemComplete();
    void OnRefused();

    engine::Ref<CShopMainPanel> mShopMainPanel;
    std::shared_ptr<ZShopItemInfo> mShopItemInfo;
    // What is charged, with any sale or VIP price already in it.
    int mPrice = 0;
};
