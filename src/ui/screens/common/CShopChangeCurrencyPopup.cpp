/*
 * Sells one kind of exchange, chosen by its catalog, as a row of offers that are used up in order
 * during the day. On entry the catalog is looked up in a table, whose row says how to find the
 * day's allowance and which field of the reward to show. GetPack then picks the offer, and
 * mShopItem and mIsCanBuy carry its choice to the buy button. A purchase is booked on the player's
 * profile at once and then sent. Confirmation moves on to the next offer and runs the callback; a
 * refusal asks the server for a check, and then redraws or closes.
 */
#include "ui/screens/common/CShopChangeCurrencyPopup.h"

#include "data/CLanguageManager.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/ZShopItemInfo.h"
#include "platform/analytics/ExchangeTallies.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/Sales.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Label;
using engine::ToText;

// The pointers to members let one code path serve all kinds. For "exchangeGold" the allowance is
// read from ExchangeGoldMax of the VIP row, and the amount from Gold of the reward. Where
// `allowance` is null, MaxItem of the shop package with the catalog's ID counts instead.
struct ExchangeKind {
    std::string_view catalog, titleKey, icon;
    int ZVIPInfo::*allowance;  // a day; none where it is the same for everybody
    int ZRewardInfo::*amount;
};

namespace {

constexpr char PopupName[] = "ShopChangeCurrencyPopup";

using Vip = ZVIPInfo;
using Reward = ZRewardInfo;

// clang-format off
constexpr ExchangeKind Exchanges[] = {
    {"exchangeGold",         "_ex_titleGold",          "ava_Gold",          &Vip::ExchangeGoldMax,       &Reward::Gold},
    {"exchangeEnergy",       "_ex_titleEnergy",        "ava_Energy",        &Vip::ExchangeEnergyMax,     &Reward::Energy},
    {"exchangeAssault",      "_ex_titleAssaultTicket", "ava_Assault",       &Vip::ExchangeAssaultMax,    &Reward::AssaultTicket},
    {"exchangeCrusade",      "_ex_titleCrusadeTicket", "ava_Crusade",       &Vip::ExchangeCrusadeMax,    &Reward::CrusadeTicket},
    {"exchangeSkillPoint",   "_ex_titleSkillPoint",    "ava_SkillPoint",    &Vip::ExchangeSkillPointMax, &Reward::SkillPoint},
    {"exchangeRaidTicket",   "_ex_titleRaidTicket",    "ava_RaidTicket",    nullptr,                     &Reward::RaidTicket},
    {"exchangePKTicket",     "_ex_titlePKTicket",      "ava_PKTicket",      &Vip::ExchangePKMax,         &Reward::PKTicket},
    {"exchangeBossTicket",   "_ex_titleBossTicket",    "ava_BossTicket",    &Vip::ExchangeBossMax,       &Reward::BossTicket},
    {"exchangeAssaultHP",    "_ex_titleAssaultHP",     "ava_hp_4",          nullptr,                     &Reward::AssaultHP},
    {"exchangeAssaultFP",    "_ex_titleAssaultFP",     "ava_fp_4",          nullptr,                     &Reward::AssaultFP},
    {"exchangeAssaultRP",    "_ex_titleAssaultRP",     "ava_pd_4",          nullptr,                     &Reward::AssaultRP},
    {"exchangeRobbery",      "_ex_titleRobbery",       "ava_RobberyTicket", &Vip::ExchangeRobberyMax,    &Reward::RobberyTicket},
    {"exchangeCastleTicket", "_ex_titleCastleTicket",  "ava_CastleTicket",  &Vip::ExchangeCastleMax,     &Reward::CastleTicket},
};
// clang-format on

const ExchangeKind* FindExchange(std::string_view catalog) {
    // Searching an array gives a plain pointer into it, valid for the whole run. A catalog without
    // a row becomes null, and Refresh then draws nothing.
    const ExchangeKind* found = std::ranges::find(Exchanges, catalog, &ExchangeKind::catalog);
    return found == std::end(Exchanges) ? nullptr : found;
}

// A missing VIP row or package gives 0, which means that nothing can be bought.
int AllowanceOf(const ExchangeKind& exchange) {
    if (exchange.allowance) {
        const auto vip = ZVIP::InfoOfPlayer();
        return vip ? (*vip).*exchange.allowance : 0;
    }
    const auto pack = CDataManager::Instance()->GetShopPackageByID(exchange.catalog);
    return pack ? pack->MaxItem : 0;
}

// A fraction is dropped here, and rounded up where the price is shown.
int ChargedPrice(const ZShopItemInfo& offer) {
    if (offer.SaleOffValue >= 1) return offer.SaleOffValue;
    if (offer.SaleOffMulti > 0) return engine::Truncate(static_cast<float>(offer.Price) * offer.SaleOffMulti);
    return offer.Price;
}

}  // namespace

std::shared_ptr<CShopChangeCurrencyPopup> CShopChangeCurrencyPopup::Open(std::string catalog,
                                                                         engine::Callback<> bought,
                                                                         bool isAutoClearCallback) {
    auto popup = ShowPopupOnTop<CShopChangeCurrencyPopup>(PopupName);
    // The catalog has to arrive before OnEnter, which looks it up. The result is null if the popup
    // could not be shown, and `bought` is then dropped.
    if (popup) popup->SetCatalog(std::move(catalog), std::move(bought), isAutoClearCallback);
    return popup;
}

void CShopChangeCurrencyPopup::SellOne(std::string catalog, const engine::Callback<>& bought) {
    CUxManager* screens = CUxManager::Instance();
    // `bought` is captured by value, since the reference is gone by the time the server answers.
    // The popup is hidden first, so that `bought` may open something of its own.
    const auto close = [screens, bought] {
        screens->HidePopup(PopupName);
        bought();
    };
    Open(std::move(catalog), {screens, close});
}

void CShopChangeCurrencyPopup::SetCatalog(std::string catalog, engine::Callback<> bought,
                                          bool isAutoClearCallback) {
    mCatalog = std::move(catalog);
    mBuySuccessfulCallback = std::move(bought);
    mIsAutoClearCallback = isAutoClearCallback;
}

void CShopChangeCurrencyPopup::OnInit() {
    OnTap("Dim", &CShopChangeCurrencyPopup::HidePopup);
    OnTap("Board/Exit", &CShopChangeCurrencyPopup::HidePopup);
    OnTap("Board/Buy", &CShopChangeCurrencyPopup::OnClickBuy);
}

void CShopChangeCurrencyPopup::OnEnter() {
    // Puts back what "PopupChangeCurrency_Buy" may have left from an earlier exchange.
    Need<engine::Animator>("")->Play("PopupChangeCurrency_Default");
    mExchange = FindExchange(mCatalog);
    Refresh();
}

// Runs on entry and again after an exchange or a correction, as each may change the offer and the
// count.
void CShopChangeCurrencyPopup::Refresh() {
    if (!mExchange) return;
    Need<Label>("Board/Title")->SetText(LoadKey(mExchange->titleKey));
    Need<engine::Image>("Board/RewardIcon")->SetSprite(CUxAssetManager::LoadAvatar(mExchange->icon));
    GetPack(AllowanceOf(*mExchange));
    if (mShopItem) ShowOffer();
}

// The pack holds the day's exchanges in their order.
void CShopChangeCurrencyPopup::GetPack(int allowance) {
    const auto pack = Me().GetShopPack(mCatalog);
    if (!pack || pack->ListItems.empty()) return;
    // The allowance comes from another table than the items, so it is cut to their number: 10 with
    // 8 items becomes 8. Without this the loop and the index below could run past the end.
    allowance = std::clamp(allowance, 0, static_cast<int>(pack->ListItems.size()));
    // Items that can no longer be bought count as exchanges made, up to the first that can.
    int made = 0;
    while (made < allowance && !pack->CanBuyItemAtIndex(made)) ++made;

    mIsCanBuy = made < allowance;
    // With an allowance of 5 and two made, the item at index 2 is on offer, under "2/5". After all
    // five, index 4 stays on show under "5/5", but cannot be bought. An allowance of 0 would give
    // index -1, so it is raised to 0, which exists because the pack is not empty.
    mShopItem = pack->ListItems[static_cast<size_t>(mIsCanBuy ? made : std::max(allowance - 1, 0))];
    Need<Label>("Board/Chance")->SetText(engine::Format("{0}/{1}", made, allowance));
}

void CShopChangeCurrencyPopup::ShowOffer() {
    // Comes first, so that the sale text and the price below are read from the updated item.
    Sales::Update(mShopItem);
    const std::string sale = Sales::TextOf(*mShopItem);
    Need("Board/Sale").Show(!sale.empty());
    Need<Label>("Board/Sale/Promotion")->SetText(sale);
    Need<Label>("Board/CostAmount")->SetText(ToText(mShopItem->SalePrice()));
    if (const auto reward = mShopItem->GetRewardInfo())
        Need<Label>("Board/RewardAmount")->SetText(ToText((*reward).*mExchange->amount));
}

// It shows at once, ahead of the server's answer.
void CShopChangeCurrencyPopup::OnClickBuy() {
    // The price is booked before the answer, so a second tap in the meantime would charge twice.
    if (IsWaiting()) return;
    // This also guards mShopItem: mIsCanBuy is true only once GetPack has set an item.
    if (!mIsCanBuy) return RefuseForToday();
    // The item names its currency as text, which must match a property of the profile. Otherwise
    // the purchase ends here, before anything is charged.
    const auto currency = engine::ParseEnum<ZUserProfile::EProperties>(mShopItem->Currency);
    if (!currency) return engine::LogWarning("Not valid Currency " + mShopItem->Currency);

    ZUserProfile& player = Me();
    const int price = ChargedPrice(*mShopItem);
    if (player.GetField(*currency) < price) return Dialogs::TellNotEnoughMoney();
    // Nothing here is undone by hand if the server refuses; OnRefused relies on its next answer
    // for that.
    player.SetField(*currency, player.GetField(*currency) - price);
    player.AddReward(mShopItem->RewardID);
    Send(EOnlineAction::UserBuyItemInShopPack, {{"shopID", mShopItem->_ID}, {"shopPack", mCatalog}},
         &CShopChangeCurrencyPopup::OnBought, &CShopChangeCurrencyPopup::OnRefused);
}

void CShopChangeCurrencyPopup::RefuseForToday() {
    const int highestVip = static_cast<int>(CDataManager::Instance()->ListVIPInfo().size());
    // Levels count from 1, so the number of rows is the highest one. With 15 rows, level 14 is
    // offered the way to "IAPPanel", while level 15 is only told that the limit is reached.
    if (Me().VIP()._VIP < highestVip) {
        Dialogs::RefuseWithButton("_ex_titleOutOfTurn", LoadKey("_ex_contentOutOfTurn"), "_ex_btnOK",
                                  GoToIAP);
    } else {
        Dialogs::RefuseWithButton("_ex_titleReachLimitedTurn", LoadKey("_ex_contentReachLimitedTurn"),
                                  "_ex_btnOK");
    }
}

void CShopChangeCurrencyPopup::OnBought() {
    // Must come before Refresh, which replaces mShopItem with the next offer.
    CAnalyticTrackingMethod::CountExchange(mCatalog, *mShopItem);
    Refresh();
    // The next one is dearer.
    Rest();
    Need<engine::Animator>("")->Play("PopupChangeCurrency_Buy");
    if (mBuySuccessfulCallback) {
        // Copied and cleared before the call, because `bought` may hand this popup a new callback,
        // which clearing afterwards would wipe out. Once it is cleared, the next exchange comes to
        // mBuyOnebyOne instead.
        const engine::Callback<> bought = mBuySuccessfulCallback;
        if (mIsAutoClearCallback) mBuySuccessfulCallback = nullptr;
        bought();
    } else if (mBuyOnebyOne) {
        Close();
    }
}

void CShopChangeCurrencyPopup::OnRefused() {
    Dialogs::RefuseWithButton("_txtNotification", LoadKey("_txtFailToBuy"), "txtCONFIRM");
    // The next answer of the server takes back what was shown ahead of it.
    const auto corrected = [this] { mBuyOnebyOne ? Close() : Refresh(); };
    // Success and failure get the same callback, so the popup is redrawn or closed either way.
    Send(EOnlineAction::ActionShopPackCheck, {}, corrected, corrected);
}

// Static, as it needs nothing of the popup, which is itself among those hidden.
void CShopChangeCurrencyPopup::GoToIAP() {
    CUxManager::Instance()->HideAllPopup();
    ShowPanel("IAPPanel");
}
