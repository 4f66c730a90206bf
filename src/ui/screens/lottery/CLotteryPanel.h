#pragma once

#include "core/ZTimer.h"
#include "ui/screens/common/SearchStop.h"

namespace engine {
class Animator;
}
class LotteryGem;
class ZShopItemInfo;

// The lottery: a card for each pack, and a gem that bursts into what was drawn. One draw runs at a time.
class CLotteryPanel : public SearchStop {
public:
    // CLotteryPanel.Packs.h has the cards.
    class LotteryPackBase;
    class LotteryPack;
    class LotteryPackVIP;

    enum class Draw { One, Free, Ten };

    CLotteryPanel();
    ~CLotteryPanel() override;

protected:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnUpdateUx(float seconds) override;
    bool OnInvisible() override;
    void OnBack() override { OnClickBack(); }

private:
    // From a tap until the player is back at the cards; buying again goes round once more.
    enum class Phase { Choosing, Asking, Answered, Exploding, Presenting, Leaving };

    struct Order {
        engine::Ref<LotteryPackBase> pack;
        std::shared_ptr<const ZShopItemInfo> row;
        bool isBuyOne = true;
    };

    void Refresh();
    void AddPack(std::unique_ptr<LotteryPackBase> pack);
    void Clear();
    void RefreshPack();
    void ArrangeBar();
    void OnClickBack();

    // The cards call these two.
    void DoRequest(Order order);
    void Refuse(std::string_view messageKey);

    void OnBuyItemComplete(bool success);
    void UpdateLottery();
    void CalculateItemComplete();
    void BuyAgain(bool isBuyOne);
    void EndDraw();

    std::vector<std::unique_ptr<LotteryPackBase>> mListPacks;
    engine::Bound<engine::Animator> FX_Lotter, FX_BG;
    engine::Bound<LotteryGem> FX_Gem;
    ZCore::ZTimer mTimer;  // for the count-downs of the tickets

    Phase mPhase = Phase::Choosing;
    Order mOrder;
    bool isBuySuccess = false;
    bool mIsNextFree = false;  // as the reveal has promised
    int mOldLotteryPoint = 0;
};
