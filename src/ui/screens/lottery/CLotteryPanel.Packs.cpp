/*
 * Draws the lottery's cards and decides whether a tap may become an order. A button leads through
 * BindButton to Buy, which picks the shop row, tests the price and hands an Order to the panel's
 * DoRequest, or has the panel refuse. The panel calls Show again and again, so it works everything
 * out anew from the profile and the tables. The panel also calls Buy itself for a repeated draw,
 * which is why the test of the phase sits in the button and not in Buy.
 */
#include "ui/screens/lottery/CLotteryPanel.Packs.h"

#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/account/Currencies.h"
#include "model/account/ZStats.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/shop/ZShopItemInfo.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/ItemViews.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::Label;

namespace {

constexpr std::string_view NotEnoughMoney = "_main_contentNotEnoughMoney";
constexpr size_t HeroesInARow = 3;

std::shared_ptr<const ZShopItemInfo> FirstOfCatalog(std::string_view catalog) {
    const auto rows = CDataManager::Instance()->GetShopItemByShopCatalog(catalog);
    return rows.empty() ? nullptr : rows.front();
}

std::string TicketFor(std::string_view currency) {
    if (currency == "Gold") return "LGTicket";
    return currency == "Diamond" ? "LDTicket" : "";
}

bool CanPay(const ZShopItemInfo& row) {
    return ZUserProfile::GetCurrencyValueByString(row.Currency) >= row.Price;
}

}  // namespace

CLotteryPanel::LotteryPackBase::LotteryPackBase(CLotteryPanel& parent, engine::SceneObject* root, Row row)
    : mParent(parent), mRoot(root), mLotteryInfo(std::move(row)) {
    BindButton("BUY1", Draw::One);
}

void CLotteryPanel::LotteryPackBase::BindButton(std::string_view path, Draw draw) {
    engine::Need<CUxButton>(mRoot, path)->onClick.Set(this, [this, draw](const engine::PointerEvent*) {
        if (mParent.mPhase == Phase::Choosing) Buy(draw);
    });
}

void CLotteryPanel::LotteryPackBase::ShowPrice(std::string_view button, const ZShopItemInfo& row) const {
    const engine::Bound<> price = engine::Need(mRoot, button);
    engine::Need<engine::Image>(price, "Icon")->SetSprite(CUxAssetManager::LoadItemIcon(row.Currency));
    // The button shows DisplayPrice, while CanPay goes by Price.
    engine::Need<Label>(price, "Text")->SetText(engine::ToText(row.DisplayPrice));
}

// A row with ID 1 finds its free draw in the catalog "lottery_1_free" and its draw of ten in
// "lottery_1".
CLotteryPanel::LotteryPack::LotteryPack(CLotteryPanel& parent, engine::SceneObject* root, const Row& row)
    : LotteryPackBase(parent, root, row),
      mTicket(TicketFor(row->Currency)),
      mLotteryBuyFree(FirstOfCatalog(Format("lottery_{0}_free", row->_ID))),
      mLotteryBuy10Info(FirstOfCatalog(Format("lottery_{0}", row->_ID))) {
    BindButton("OpenFree", Draw::Free);
    BindButton("BUY10", Draw::Ten);
}

void CLotteryPanel::LotteryPack::Show() {
    mRoot.Show();
    const bool isFree = IsFree();
    engine::Need(mRoot, "OpenFree").Show(isFree);
    // The free button plays its inviting animation only while a draw can be ordered, and the
    // closing one otherwise.
    const bool invites = isFree && mParent.mPhase == Phase::Choosing;
    engine::Need<engine::Animator>(mRoot, "OpenFree")
        ->Continue(invites ? "FXLottery_OpenFree02" : "FXLottery_CloseFree");
    engine::Need(mRoot, "BUY1").Show(!isFree);
    engine::Need(mRoot, "BUY10").Show(mLotteryBuy10Info != nullptr);
    engine::Need<Label>(mRoot, "OpenFree/TxtCurrentTicket")
        ->SetText(LoadKey("_lot_txtLotteryTicket", ZUserProfile::GetCurrencyValueByString(mTicket)));
    engine::Need<Label>(mRoot, "TimeFree")->SetText(RefillText());
    ShowPrice("BUY1", *mLotteryInfo);
    if (mLotteryBuy10Info) ShowPrice("BUY10", *mLotteryBuy10Info);
}

// Asking for the time comes first: it hands out a ticket that is due.
bool CLotteryPanel::LotteryPack::IsFree() const {
    // A ticket in hand is not enough: while the wait is above 0 the draw is not free.
    return mLotteryBuyFree && Me().CurrencyRefill().GetRemainingTimeMs(mTicket) <= 0 &&
           ZUserProfile::GetCurrencyValueByString(mTicket) > 0;
}

std::string CLotteryPanel::LotteryPack::RefillText() const {
    const std::shared_ptr<ZCurrencyInfo> ticket = CDataManager::Instance()->GetCurrencyInfo(mTicket);
    if (!ticket) return "";
    if (const int64_t wait = Me().CurrencyRefill().GetRemainingTimeMs(mTicket); wait > 0)
        return LoadKey("_lot_txtLotteryTicketRefill2", ZCore::ZTextHelper::FormatDisplayTime(wait));
    // With a maximum of 5 and 2 refills today, 3 are left and the text gets 3 and 5; after all 5,
    // the text for none left is used.
    const int left = ticket->ActiveRegenMax - Me().Stats().Daily.GetDailyRefill(mTicket);
    if (left < 1) return LoadKey("_lot_txtLotteryTicketRefill3");
    return LoadKey("_lot_txtLotteryTicketRefill1", left, ticket->ActiveRegenMax);
}

void CLotteryPanel::LotteryPack::Buy(Draw draw) {
    const Row& single = draw == Draw::Free ? mLotteryBuyFree : mLotteryInfo;
    // The last field tells one draw from ten and is true for a free draw too.
    const Order order{this, draw == Draw::Ten ? mLotteryBuy10Info : single, draw != Draw::Ten};
    // A kind of draw without a row is refused here like one that cannot be paid, before the row is
    // read.
    if (!order.row || !CanPay(*order.row)) return mParent.Refuse(NotEnoughMoney);
    // The tutorial's free draw goes straight to the request, without the step through MindTheGems.
    const bool isLesson = draw == Draw::Free && Me().IsTutorial() && CTutorialManager::IsTutorialLottery();
    if (isLesson) return mParent.DoRequest(order);
    // The order is captured by value because the callback may run after this method has returned.
    // The second callback matters for a repeated draw, which it ends; on a first one the phase is
    // still Choosing and EndDraw does nothing.
    ItemViews::MindTheGems({this, [this, order] { mParent.DoRequest(order); }},
                           {this, [this] { mParent.EndDraw(); }});
}

std::string_view CLotteryPanel::LotteryPack::GemOf(const ZShopItemInfo& row) const {
    // Odd IDs get one gem and even IDs the other: 3 gives "Gem", 4 gives "Gem2".
    return row._ID % 2 != 0 ? "Gem" : "Gem2";
}

CLotteryPanel::LotteryPackVIP::LotteryPackVIP(CLotteryPanel& parent, engine::SceneObject* root,
                                              const Row& row, bool enoughVIPCanBuy)
    : LotteryPackBase(parent, root, row), mEnoughVIPCanBuy(enoughVIPCanBuy) {}

void CLotteryPanel::LotteryPackVIP::Show() {
    mRoot.Show();
    engine::Need<CUxButton>(mRoot, "BUY1")->SetGray(!mEnoughVIPCanBuy);
    ShowPrice("BUY1", *mLotteryInfo);
    ShowHeroes("Top", "TopHero_");
    ShowHeroes("Bot", "Hero_");
}

void CLotteryPanel::LotteryPackVIP::ShowHeroes(std::string_view key, std::string_view slotName) const {
    const engine::SharedJson& display = mLotteryInfo->DisplayItem2;
    const std::string list = display ? engine::Get<std::string>(*display, key) : "";
    std::vector<std::string_view> heroIDs = engine::Split(list, '|');
    // The views point into list, which must live as long as they do. Resizing to three makes the
    // loop's indexes valid: "a|b" gains an empty third ID, and a fourth ID is dropped.
    heroIDs.resize(HeroesInARow);
    for (size_t index = 0; index < HeroesInARow; ++index) {
        const auto hero = CDataManager::Instance()->GetCharacterInfo(heroIDs[index]);
        const auto slot = engine::Need<engine::Image>(mRoot, Format("{0}{1}", slotName, index));
        slot.Show(hero != nullptr);
        if (hero) slot->SetSprite(hero->Avatar());
    }
}

void CLotteryPanel::LotteryPackVIP::Buy(Draw) {
    // The kind of draw is ignored, as this pack has single draws only. The VIP condition is tested
    // before the money, so its message wins when both fail.
    if (!mEnoughVIPCanBuy) return mParent.Refuse("_main_txtNotEnoughConditionToBuyLotteryVIP");
    if (!CanPay(*mLotteryInfo)) return mParent.Refuse(NotEnoughMoney);
    mParent.DoRequest({this, mLotteryInfo});
}
