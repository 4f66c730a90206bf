/*
 * Lists the wares of one catalogue, works out what each costs this player, and opens the popup
 * that sells it. Refresh picks the offers out of the player's shop pack and fills the rows; each
 * row then chooses its kind of price and keeps the sum and the VIP level that a tap will need. A
 * countdown to the pack's reset asks the server for new wares and fills the list again. The pack
 * pointer is the shared state: while it is empty, taps and the countdown do nothing.
 */
#include "ui/screens/shop/CShopMainPanel.h"

#include "data/CLanguageManager.h"
#include "engine/Clock.h"
#include "engine/drawing/Material.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/account/ZVIP.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/ZShopItemInfo.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/framework/widgets/CUxCountDown.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/Sales.h"
#include "ui/screens/shop/CShopItemInfoPopupV2.h"
#include "ui/screens/shop/CShopRefreshPopup.h"
#include "ui/screens/shop/TradePopups.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::ToText;

namespace {

// The slots Price1 to Price4 of a row; those that are not needed get hidden.
constexpr size_t TagsOfWare = 4;
// The keeper stands where two more would lie.
constexpr size_t WaresBesideKeeper = 6;

// The wares of the "lottery" catalogue carry another tag than its name; the others are tagged by
// the name itself.
std::string TagOf(const std::string& catalog) { return catalog == "lottery" ? "lotteryShop" : catalog; }

// It costs items in place of money.
bool IsTrade(const ZShopItemInfo& offer) { return !offer.TradeItem.empty() && offer.TradeItem != "null"; }

// Only the night's traders take items.
bool HasRow(const ZShopItemInfo& offer, const std::string& catalog) {
    // The tag must match in any case. An offer that asks for items and is tagged "guild" gets no
    // row even in the guild's catalogue.
    return offer.Tag == TagOf(catalog) && (!IsTrade(offer) || offer.Tag == "blackMarket");
}

// Places count from 0 but the slots from 1, so place 0 is "//Price1".
std::string TagPath(size_t place) { return engine::Format("//Price{0}", place + 1); }

}  // namespace

CShopMainPanel::CShopMainPanel(engine::SceneObject* root)
    : UxPart(root), mScroll(Need<CUxScrollView>("Scroll")) {
    OnTap("BtnNewTrade", &CShopMainPanel::OnRefreshButtonClick);
}

void CShopMainPanel::Refresh(std::string catalog, bool defaultSoldOut) {
    constexpr float ScrollSeconds = 0.25f;
    struct Ware {
        std::shared_ptr<ZShopItemInfo> offer;
        bool isOnSale;
    };
    mCatalog = std::move(catalog);
    mShopPackItem = Me().GetShopPack(mCatalog);
    std::vector<Ware> wares;
    // The place is counted over the whole pack, because CanBuyItemAtIndex wants that index and not
    // the row's. If the first offer is left out, the second becomes row 0 but is still asked about
    // as 1. Without a pack the list stays empty.
    for (int place = 0; mShopPackItem && place < std::ssize(mShopPackItem->ListItems); ++place) {
        const auto& offer = mShopPackItem->ListItems[static_cast<size_t>(place)];
        if (HasRow(*offer, mCatalog)) wares.push_back({offer, mShopPackItem->CanBuyItemAtIndex(place)});
    }
    Need("Nothing").Show(wares.empty());
    // Six wares leave the keeper standing, the seventh hides him.
    Need("Keeper").Show(wares.size() <= WaresBesideKeeper);
    SetText("Keeper/Says/Words", LoadKey("_shop_says_" + mCatalog));
    Need<CUxCountDown>("Text")->Start(SecondsToReset(), Own(&CShopMainPanel::AutoRefresh));
    mScroll->Fill<ShopItem>(this, std::move(wares), [this, defaultSoldOut](ShopItem& row, const Ware& ware) {
        // This must run before SetEnable: it makes the button usable again for any ware that is
        // not grey, and would undo the block on one that is sold out.
        row.RefreshDisplay(*this, ware.offer);
        row.SetEnable(ware.isOnSale, defaultSoldOut);
    });
    mScroll->MoveToStart(ScrollSeconds);
}

// Without the pack, the refresh button, the countdown's end and taps on rows all return early,
// until Refresh fetches a pack again.
void CShopMainPanel::OnInvisible() { mShopPackItem = nullptr; }

void CShopMainPanel::StampSoldOut(const ZShopItemInfo& offer) const {
    for (const CUxScrollView::Item& item : mScroll->GetListItems()) {
        // Places in the list may hold no row, or a row without an offer; both are passed over.
        auto* row = item ? item->Get<ShopItem>() : nullptr;
        if (!row || !row->shopInfo()) continue;
        if (row->shopInfo()->_ID == offer._ID) row->SetEnable(false, false);
        // Every filled row is priced again, not just the one sold. ShowPrice does not touch the
        // stamp or the button, so rows already sold stay closed.
        row->ShowPrice();
    }
}

void CShopMainPanel::OnRefreshButtonClick() {
    if (!mShopPackItem) return;
    if (const auto popup = ShowPopup<CShopRefreshPopup>("ShopPackRefresh")) popup->SetData(*this);
}

// By the server's clock: it has nothing new before that.
double CShopMainPanel::SecondsToReset() const {
    if (!mShopPackItem) return 0;
    // Both times are in ticks, so the difference is divided down to seconds. It falls below zero
    // once the reset time has passed, which AutoRefreshComplete takes as a sign that nothing new
    // has come.
    const int64_t left = engine::ToUtc(mShopPackItem->ResetTime) - ZTimeManager::GetServerTimeNowAsDateTime();
    return static_cast<double>(left) / engine::TicksPerSecond;
}

void CShopMainPanel::AutoRefresh() {
    if (!mShopPackItem) return;
    // Success and failure end in the same method, since it judges by the reset time of the pack
    // and not by the answer.
    Send(EOnlineAction::ActionShopPackCheck, {}, &CShopMainPanel::AutoRefreshComplete,
         &CShopMainPanel::AutoRefreshComplete);
}

void CShopMainPanel::AutoRefreshComplete() {
    constexpr double SecondsToNextTry = 60;
    // Refresh comes first because it fetches the pack again, whose reset time is tested below. It
    // also starts the countdown itself, so the shorter wait for another try has to be set after
    // it.
    Refresh(mCatalog, true);
    OnNewDay.Raise();
    const bool isNew = SecondsToReset() > 0;
    if (!isNew) Need<CUxCountDown>("Text")->Start(SecondsToNextTry, Own(&CShopMainPanel::AutoRefresh));
    Dialogs::TellWithButton("_txtNotification", LoadKey(isNew ? "_txt_refreshshopok" : "_txt_refreshshopf"),
                            "txtCONFIRM");
}

void CShopMainPanel::ShopItem::RefreshDisplay(CShopMainPanel& list, std::shared_ptr<ZShopItemInfo> offer) {
    mParent = &list;
    mShopInfo = std::move(offer);
    Sales::Update(mShopInfo);
    ShowWare();
    ShowPrice();
    OnTap("BtnBuy", &ShopItem::OnShowInfoButtonClick)->SetUsable(!mShopInfo->IsGrey);
}

void CShopMainPanel::ShopItem::ShowPrice() {
    // Cleared first, so that nothing remains from an earlier ware or price. Grey wares and trades
    // keep these values, as neither is paid for with a sum of money here.
    mRequireVIP = 1;
    mRequireMoney = 0;
    ShowSale(false);
    // The order decides: grey hides the price of any ware, and an offer that asks for items is
    // shown as a trade whatever its tag.
    if (mShopInfo->IsGrey) {
        ShowTags({}, false);
    } else if (IsTrade(*mShopInfo)) {
        ShowTrade();
    } else if (mShopInfo->Tag == "vip") {
        ShowVIPPrice();
    } else {
        ShowOrdinaryPrice();
    }
}

void CShopMainPanel::ShopItem::SetEnable(bool enable, bool defaultSoldOut) {
    Need("SoldOut").Show(!enable);
    // An enabled row leaves the button alone, so a grey ware stays closed to taps.
    if (enable) return;
    Need<CUxButton>("BtnBuy")->SetUsable(false);
    if (!defaultSoldOut) PlayUiSound("sfx_coins");
    Need<engine::Animator>("SoldOut")->Play(defaultSoldOut ? "FxShopPanel_SoldOut_Default"
                                                           : "FxShopPanel_SoldOut_On");
}

void CShopMainPanel::ShopItem::ShowWare() const {
    const auto reward = mShopInfo->GetRewardInfo();
    SetText("Itemname", reward ? reward->Name() : "");
    SetText("//Amount", ToText(mShopInfo->Quantity));
    // Cuts the name at the first '@': "sword@2" gives "sword". Without one, find returns npos and
    // the whole text is kept.
    const auto nameOf = [](const std::string& text) { return text.substr(0, text.find('@')); };
    engine::Sprite* picture = CUxAssetManager::LoadAvatar(nameOf(mShopInfo->AvatarID));
    if (!picture) {
        // The item to display lends its picture when the avatar has none.
        const auto item = CDataManager::Instance()->GetItemInfo(nameOf(mShopInfo->DisplayItem));
        if (item) picture = item->Avatar();
    }
    ItemViews::ShowWare(Need("Itemimg"), picture);
    Need<engine::Image>("Itemimg")->material = CUxAssetManager::GrayIf(mShopInfo->IsGrey);
}

void CShopMainPanel::ShopItem::ShowOrdinaryPrice() {
    const std::optional<int> sale = Sales::PriceOf(*mShopInfo, mShopInfo->Price);
    // With a price of 100 and a sale at 80, 80 is charged, and the tags show 100 struck out beside
    // 80.
    mRequireMoney = sale.value_or(mShopInfo->Price);
    ShowSale(sale.has_value());
    if (sale) return ShowTags({{mShopInfo->Price}, {*sale}}, true);
    ShowTags({{mShopInfo->Price}}, false);
}

// Beside the price stands what a higher level would pay, or what the lowest one pays.
void CShopMainPanel::ShopItem::ShowVIPPrice() {
    const ZShopItemInfo& offer = *mShopInfo;
    const int vip = Me().VIP()._VIP;
    // The level is held between 1 and VIPLevels before it becomes an index: with 10 levels, 0
    // reads the first price and 12 the tenth.
    const int base =
        offer.PriceVIPs[static_cast<size_t>(std::clamp(offer.RequireVIP, 1, offer.VIPLevels) - 1)];
    const int best = offer.GetBestPriceVIP(vip), next = offer.GetNextBestPriceVIP(vip);
    // The player's level cannot buy it at all. The base price is then shown muted, and mRequireVIP
    // makes the tap end in a refusal.
    const bool isLocked = best == ZShopItemInfo::NotForSale;
    const int price = isLocked ? base : best;
    const auto tag = [&offer](int amount, bool isMuted) {
        return Tag{amount, offer.GetVIPByPrice(amount), isMuted};
    };
    const std::optional<int> sale = Sales::PriceOf(offer, price);
    mRequireVIP = offer.GetVIPByPrice(price);
    mRequireMoney = sale.value_or(price);
    ShowSale(sale.has_value());
    // A sale goes before all else. Otherwise, with a base of 100 and a best price of 80, 100 is
    // struck out and 80 charged. If the best is still 100 and the next level pays 80, the 80 is
    // only shown muted and 100 is charged.
    if (sale) {
        ShowTags({tag(price, isLocked), {*sale, mRequireVIP, isLocked}}, true);
    } else if (isLocked) {
        ShowTags({tag(base, true)}, false);
    } else if (best != base) {
        ShowTags({tag(base, false), tag(best, false)}, true);
    } else if (next != ZShopItemInfo::NotForSale && next != base) {
        ShowTags({tag(base, false), tag(next, true)}, false);
    } else {
        ShowTags({tag(base, false)}, false);
    }
}

void CShopMainPanel::ShopItem::ShowTags(std::initializer_list<Tag> tags, bool isFirstStruck) const {
    constexpr engine::Color Muted{0.72f, 0.72f, 0.72f}, Usual{1, 1, 1};
    for (size_t place = 0; place < TagsOfWare; ++place) {
        const engine::Bound<> slot = Need(TagPath(place));
        slot.Show(place < tags.size());
        // Slots beyond the tags are hidden and left as they are; an empty list hides all four.
        if (place >= tags.size()) continue;
        const Tag& tag = tags.begin()[place];
        engine::Need<engine::Image>(slot, "Icon")
            ->SetSprite(CUxAssetManager::LoadItemIcon(mShopInfo->Currency));
        const auto text = engine::Need<engine::Label>(slot, "txtPrice");
        text->SetText(ToText(tag.price));
        text->SetColor(tag.isMuted ? Muted : Usual);
        engine::Need(slot, "Badge").Show(tag.vip > 0);
        engine::Need<engine::Label>(slot, "Badge/VIP")->SetText(ToText(tag.vip));
    }
    Need(TagPath(0) + "/Discount").Show(isFirstStruck);
}

// What it costs instead of money, each with how many the player has.
void CShopMainPanel::ShopItem::ShowTrade() const {
    const std::vector<Trades::Need> needs = Trades::NeedsOf(*mShopInfo);
    for (size_t place = 0; place < TagsOfWare; ++place) {
        const engine::Bound<> slot = Need(TagPath(place));
        slot.Show(place < needs.size());
        if (place >= needs.size()) continue;
        const Trades::Need& need = needs[place];
        engine::Need<engine::Image>(slot, "Icon")->SetSprite(need.item->Avatar());
        const auto text = engine::Need<engine::Label>(slot, "txtPrice");
        // With 3 owned and 5 asked for it reads "3/5".
        text->SetText(engine::Format("{0}/{1}", need.owned, need.count));
        // Colour and badge are set here too, since ShowTags may have left the same slot muted or
        // with a level on it.
        text->SetColor({1, 1, 1});
        engine::Need(slot, "Badge").Hide();
    }
    Need(TagPath(0) + "/Discount").Hide();
}

void CShopMainPanel::ShopItem::ShowSale(bool isOnSale) const {
    Need("Promotion").Show(isOnSale);
    if (isOnSale) SetText("Promotion/Value", Sales::TextOf(*mShopInfo));
}

void CShopMainPanel::ShopItem::OnShowInfoButtonClick() {
    // Tells whether the list is still there and open; OnInvisible takes its pack away.
    if (!mParent || !mParent->ShopPackItem()) return;
    // The two kinds of barter go to their own popups before the VIP level is looked at. Only the
    // last popup is given mRequireMoney, so ShowPrice must have run for this ware.
    if (mShopInfo->Currency == "GreenMaterial") {
        if (const auto popup = ShowPopup<CShopGreenMarketInfoPopup>("ShopGreenMarketInfoPopup"))
            popup->SetShopInfo(*mParent, mShopInfo);
    } else if (!Trades::NeedsOf(*mShopInfo).empty()) {
        if (const auto popup = ShowPopup<CShopBlackMarketInfoPopup>("ShopBlackMarketInfoPopup"))
            popup->SetShopInfo(*mParent, mShopInfo);
    } else if (Me().VIP()._VIP < mRequireVIP) {
        Dialogs::Refuse(LoadKey("_main_txtNotEnoughLevelVIP"));
    } else if (const auto popup = ShowPopup<CShopItemInfoPopupV2>("ShopItemInfo")) {
        popup->Refresh(*mParent, mShopInfo, mRequireMoney);
    }
}
