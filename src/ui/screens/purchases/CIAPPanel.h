#pragma once

#include "engine/Event.h"
#include "ui/framework/CUxBase.h"

class CUxScrollView;
class ZPackInfo;
class ZStoreInfo;
class ZVIPBonusReward;

// One pack, with a button for each of its offers. Its picture comes from the server.
class CIAPPack final : public UxRow {
public:
    void Show(const ZPackInfo& pack);

    engine::Event<std::shared_ptr<ZStoreInfo>> OnClickBuy;

private:
    void ShowOffer(engine::SceneObject& button, const std::shared_ptr<ZStoreInfo>& offer, bool isBought);
};

// The Counting House: the packs that the server sells, and the player's way through the VIP levels.
class CIAPPanel final : public CUxBase {
public:
    CIAPPanel();

private:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override;
    void OnReturn() override { mIsVisiting = true; }

    void OnProcessIAPMappingComplete(const Answer& answer);
    void Buy(const std::shared_ptr<ZStoreInfo>& offer);
    // A purchase has been delivered.
    void OnProcessVIPPointUpgradeComplete();
    void ProcessVipInfo();
    // A mark for each gift on the way through the level.
    void ProcessVipReward();
    void ClearGifts();

    engine::Bound<CUxScrollView> mPacks;
    std::vector<engine::Ref<engine::SceneObject>> mGifts;
    int mPreviousVIPLevel = 0;  // before the purchase
    int mBoardTab = -1;         // of the notice board, if that has sent the player here
    // He is here already, or comes back from a screen that he has looked at from here.
    bool mIsVisiting = false;
};
