#pragma once

#include "ui/framework/CUxBase.h"

struct ExchangeKind;
class ZShopItemInfo;

// Sells gold, energy, tickets and potions for diamonds, so many times a day and dearer each time. Each kind
// of exchange is a catalog of the shop: "exchangeGold".
class CShopChangeCurrencyPopup final : public CUxBase {
public:
    // In front of all popups.
    static std::shared_ptr<CShopChangeCurrencyPopup> Open(std::string catalog,
                                                          engine::Callback<> bought = nullptr,
                                                          bool isAutoClearCallback = true);
    // The same, but it closes after the first exchange, and then `bought` runs.
    static void SellOne(std::string catalog, const engine::Callback<>& bought = nullptr);

    // Before it is entered. `bought` runs after an exchange that the server has confirmed: after the first
    // one only, or without `isAutoClearCallback` after each.
    void SetCatalog(std::string catalog, engine::Callback<> bought = nullptr,
                    bool isAutoClearCallback = true);
    // It closes after the first attempt, unless a callback is told of its success.
    void SetBuyOnebyOne(bool oneByOne) { mBuyOnebyOne = oneByOne; }
    void HidePopup() { Close(); }

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }

    void Refresh();
    void GetPack(int allowance);
    void ShowOffer();
    void OnClickBuy();
    void RefuseForToday();
    void OnBought();
    void OnRefused();
    static void GoToIAP();

    std::string mCatalog = "exchangeEnergy";
    const ExchangeKind* mExchange = nullptr;   // none for a catalog that is no exchange
    std::shared_ptr<ZShopItemInfo> mShopItem;  // on offer, or the day's last
    bool mIsCanBuy = false;
    engine::Callback<> mBuySuccessfulCallback;
    bool mIsAutoClearCallback = true;
    bool mBuyOnebyOne = false;
};
