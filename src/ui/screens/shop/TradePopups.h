#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"
#include "ui/screens/common/CCatalog.h"

class CItemSmall;
class CShopMainPanel;
class CUxScrollView;
class ZItem;
class ZItemInfo;
class ZShopItemInfo;

namespace Trades {

// One of the things that a ware of the black market costs.
struct Need {
    std::shared_ptr<ZItemInfo> item;
    int count = 0;
    int owned = 0;
};
// At most four; none for a ware that has a price.
std::vector<Need> NeedsOf(const ZShopItemInfo& offer);

}  // namespace Trades

// Goods for goods: what the player has of each thing, and where to find the rest.
class CShopBlackMarketInfoPopup final : public CUxBase {
public:
    void SetShopInfo(CShopMainPanel& panel, std::shared_ptr<ZShopItemInfo> offer);

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }

    void ShowNeed(engine::SceneObject* slot, const Trades::Need& need);
    void OnBuyButtonClick();
    void OnBuyItemComplete();

    engine::Ref<CShopMainPanel> mShopMainPanel;
    std::shared_ptr<ZShopItemInfo> mShopInfo;
    bool isCanBuy = false;
};

// The player hands in things that he does not need, until they are worth the ware.
class CShopGreenMarketInfoPopup final : public CUxBase {
public:
    enum class EBoardType { Equipable, RecipeItem, Consumable, SoulStone, GiftBox };

    CShopGreenMarketInfoPopup();
    ~CShopGreenMarketInfoPopup() override;

    void SetShopInfo(CShopMainPanel& panel, std::shared_ptr<ZShopItemInfo> offer);

private:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override { Close(); }

    void RefreshRewardInfo();
    void RefreshGridView(int board);
    void RefreshItemState() const;
    void RefreshSellInfo() const;
    void RefreshMain();
    void ActionSelectItem(std::shared_ptr<ZItem> item);
    void CloseSellInfo();
    void OnIncreaseClick();
    void OnDecreaseClick() { ChangeCount(-1); }
    void ChangeCount(int step);
    // To the next ware that is still on offer.
    void Step(int direction);
    void OnBuyButtonClick();
    void OnBuyItemComplete();
    int Chosen(const ZItem& item) const;

    engine::Ref<CShopMainPanel> m_pShopMainPanel;
    std::shared_ptr<ZShopItemInfo> m_pShopInfo;
    engine::Bound<CUxScrollView> mBoard;
    UxTabs mTabs;
    CCatalog<CItemSmall> m_pItemCollection;
    std::shared_ptr<ZItem> m_pSelectedItem;
    std::vector<std::pair<std::string, int>> mHandedIn;  // IDs and how many of each, as they were chosen
    int m_nTotalGreenMaterial = 0;
    int mRequireMoney = 0;
};
