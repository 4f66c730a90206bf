#pragma once

#include "engine/Event.h"
#include "model/shop/ZShopPack.h"
#include "ui/framework/UxView.h"

class CUxScrollView;
class ZShopItemInfo;

// What a stall has today.
class CShopMainPanel final : public UxPart {
public:
    class ShopItem;
    using Pack = ZShopPack::ZShopPackItem;

    explicit CShopMainPanel(engine::SceneObject* root);

    // Lists a catalogue anew. Without `defaultSoldOut` the stamps fall as if something were sold just now.
    void Refresh(std::string catalog, bool defaultSoldOut);
    void OnInvisible();

    // The day has ended while it was open.
    engine::Event<> OnNewDay;

    const std::string& Catalog() const { return mCatalog; }
    // None while the player has no such pack.
    const std::shared_ptr<Pack>& ShopPackItem() const { return mShopPackItem; }
    // Its row is stamped as sold.
    void StampSoldOut(const ZShopItemInfo& offer) const;

private:
    void OnRefreshButtonClick();
    double SecondsToReset() const;
    void AutoRefresh();
    void AutoRefreshComplete();

    std::string mCatalog;
    std::shared_ptr<Pack> mShopPackItem;
    engine::Bound<CUxScrollView> mScroll;
};

// One ware, with its price on the button: what a row of the list shows and sells.
class CShopMainPanel::ShopItem final : public UxRow {
public:
    void RefreshDisplay(CShopMainPanel& list, std::shared_ptr<ZShopItemInfo> offer);
    // Whoever has bought something has less to trade, and perhaps a higher VIP level.
    void ShowPrice();
    // Stamped as sold it takes no more taps.
    void SetEnable(bool enable, bool defaultSoldOut);

    const std::shared_ptr<ZShopItemInfo>& shopInfo() const { return mShopInfo; }

private:
    struct Tag {
        int price;
        int vip = 0;  // the level that has it; 0 for everybody
        bool isMuted = false;
    };

    void ShowWare() const;
    void ShowOrdinaryPrice();
    void ShowVIPPrice();
    void ShowTrade() const;
    void ShowTags(std::initializer_list<Tag> tags, bool isFirstStruck) const;
    void ShowSale(bool isOnSale) const;
    void OnShowInfoButtonClick();

    engine::Ref<CShopMainPanel> mParent;
    std::shared_ptr<ZShopItemInfo> mShopInfo;
    int mRequireVIP = 1;
    int mRequireMoney = 0;  // what is charged for it
};
