#pragma once

#include "core/ZTimer.h"
#include "ui/framework/CUxBase.h"

// A video for a few diamonds, a few times a day, with a rest after each.
class CWatchAdsRewardPopup final : public CUxBase {
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnBack() override { Close(); }

    void ShowRewardStrip();
    // Whether the rest is over.
    bool ShowRest() const;
    void CheckRefreshAds(bool available);
    void OnClickShowAds();

    ZCore::ZTimer mTimer;
    bool mIsReady = false;
};
