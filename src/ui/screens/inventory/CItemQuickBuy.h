#pragma once

#include "engine/Event.h"
#include "ui/screens/inventory/ItemPage.h"

// Sells a missing item for diamonds, a few times a day and dearer each time.
class CItemQuickBuy final : public ItemPage {
public:
    using ItemPage::ItemPage;

    void OnEnter(Trail trail);
    void HideQuickBuyPanel();

    // How the player has left it, for the page that opened it.
    engine::Event<> OnClickCancel, OnClickExit;  // by its button; by the dim layer
    engine::Event<size_t> OnStepBack;            // to that step of the trail
    engine::Event<> OnBought;

private:
    void SetQuickBuyInfo();
    void OnClickBuy();
    void OnQuickBuyItemComplete();
    void OnClickTrackingIcon(size_t step) override;
    void Leave(const engine::Event<>& way);

    bool mHasTurn = false;
};
