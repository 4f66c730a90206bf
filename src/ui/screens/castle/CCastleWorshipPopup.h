#pragma once

#include "ui/framework/CUxBase.h"

class CUxScrollView;
class ZCastleOwner;
class ZCastleWorshipInfo;

// What the player may offer to the lord of a castle, and what may come of it.
class CCastleWorshipPopup final : public CUxBase {
public:
    void SetData(std::shared_ptr<const ZCastleOwner> owner);

private:
    using Offer = std::shared_ptr<ZCastleWorshipInfo>;

    void OnInit() override;
    void OnBack() override { Close(); }

    void _RefreshItem();
    void _RefreshReward();
    void ShowOffer(engine::SceneObject& row, const Offer& offer);
    void Choose(const Offer& offer);
    void _OnCastleWorship(int number);
    void _OnCastleWorshipComplete(const Answer& answer);

    std::shared_ptr<const ZCastleOwner> mOwnerData;
    Offer mSelected;  // none while nothing can be offered
};
