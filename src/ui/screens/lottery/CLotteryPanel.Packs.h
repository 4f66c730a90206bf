#pragma once

#include "ui/screens/lottery/CLotteryPanel.h"

// A card of the lottery: it shows the prices of a pack, and orders its draws from the screen.
class CLotteryPanel::LotteryPackBase : public engine::Object {
public:
    using Row = std::shared_ptr<const ZShopItemInfo>;

    LotteryPackBase(CLotteryPanel& parent, engine::SceneObject* root, Row row);
    virtual ~LotteryPackBase() = default;

    // As things stand now.
    virtual void Show() = 0;
    void Hide() { mRoot.Hide(); }
    // Or tells the player why not.
    virtual void Buy(Draw draw) = 0;

    // That of a single draw.
    const Row& Info() const { return mLotteryInfo; }
    // Whether a ticket pays for the next single draw.
    virtual bool IsFree() const { return false; }
    // The picture of the gem while that row is drawn.
    virtual std::string_view GemOf(const ZShopItemInfo& row) const = 0;

protected:
    void BindButton(std::string_view path, Draw draw);
    void ShowPrice(std::string_view button, const ZShopItemInfo& row) const;

    CLotteryPanel& mParent;
    engine::Bound<> mRoot;
    Row mLotteryInfo;
};

// For gold or for diamonds: one draw, ten, or one for a ticket that comes back with time.
class CLotteryPanel::LotteryPack final : public LotteryPackBase {
public:
    LotteryPack(CLotteryPanel& parent, engine::SceneObject* root, const Row& row);

    void Show() override;
    void Buy(Draw draw) override;
    bool IsFree() const override;
    std::string_view GemOf(const ZShopItemInfo& row) const override;

private:
    std::string RefillText() const;

    std::string mTicket;                     // "" for a pack of another currency
    Row mLotteryBuyFree, mLotteryBuy10Info;  // none where the shop has no such row
};

// Single draws among the six heroes whom it shows.
class CLotteryPanel::LotteryPackVIP final : public LotteryPackBase {
public:
    LotteryPackVIP(CLotteryPanel& parent, engine::SceneObject* root, const Row& row, bool enoughVIPCanBuy);

    void Show() override;
    void Buy(Draw draw) override;
    std::string_view GemOf(const ZShopItemInfo&) const override { return "Gem3"; }

private:
    void ShowHeroes(std::string_view key, std::string_view slotName) const;

    bool mEnoughVIPCanBuy;
};
