#pragma once

#include "features/ZPopupManager.h"
#include "ui/framework/CUxBase.h"

class ZTask;

// A promotion: its button leads to where the task can be done, and then claims the reward.
class CIAPFirstPopup_01 final : public CUxBase, public PromotionPopup {
public:
    void SetPopupInfo(std::shared_ptr<ZPopupInfo> popupInfo) override { mPopupInfo = std::move(popupInfo); }

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Hide(); }

    void Hide();
    void OnClickBuyButton();
    void OnClickClaimButton();
    void OnClaimRewardComplete();

    std::shared_ptr<ZPopupInfo> mPopupInfo;
    std::shared_ptr<ZTask> mTask;
};
