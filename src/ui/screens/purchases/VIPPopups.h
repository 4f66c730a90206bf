#pragma once

#include "ui/framework/CUxBase.h"

class ZVIPBonusReward;

// What each VIP level brings, and how far the player is from it.
class CVIPInfoPopup final : public CUxBase {
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }
    void Turn(int step);
    void SetRequirement() const;

    int mCurVipLevelView = 1;
};

// A gift on the way through a VIP level.
class CVIPBonusRewardPopup final : public CUxBase {
public:
    void SetRewardInfo(const std::shared_ptr<ZVIPBonusReward>& gift) const;

private:
    void OnInit() override { CloseWith({"Dim", "Board/Exit", "Board/ConfirmBtn"}); }
    void OnBack() override { Close(); }
};
