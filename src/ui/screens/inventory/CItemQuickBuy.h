#pragma once

#include "ui/screens/inventory/ItemPage.h"

// Sells a missing item for diamonds, a few times a day and dearer each time.
class CItemQuickBuy final : public ItemSubPage {
public:
    using ItemSubPage::ItemSubPage;

    void OnEnter(Trail trail);

    engine::Event<> OnBought;

private:
    void SetQuickBuyInfo();
    void OnClickBuy();
    void OnQuickBuyItemComplete();

    bool mHasTurn = false;
};
