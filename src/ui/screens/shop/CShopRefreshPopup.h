#pragma once

#include "ui/framework/CUxBase.h"

class CShopMainPanel;

// New wares for diamonds, so many times a day and dearer each time.
class CShopRefreshPopup final : public CUxBase {
public:
    void SetData(CShopMainPanel& shopMainPanel);

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }

    void OnClickBuy();
    void _OnShopResetComplete(const Answer& answer);

    engine::Ref<CShopMainPanel> mShopMainPanel;
    int mPrice = 0;
    bool hasTurn = false;
};
