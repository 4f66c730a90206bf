/*
 * Fills the shop panel from two sides: the packs that the server's mapping answer allows, and the
 * player's VIP progress with its gift marks. Each entry draws the progress at once, while the
 * packs wait for the answer. A tap on an offer goes from the pack's row through OnClickBuy to Buy,
 * which notes the VIP level and starts the payment. The delivery event later compares that level
 * with the new one, celebrates a rise and shows the gifts. Pack rows and gift marks are taken from
 * a pool, so leaving the panel clears both.
 */
#include "ui/screens/purchases/CIAPPanel.h"

#include "core/Fraction.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Slider.h"
#include "features/ZIAPManager.h"
#include "features/ZQuestManager.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "model/shop/PurchaseRows.h"
#include "platform/publisher/CIAPManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "session/OnlineActionTypes.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CDialog1ButtonPopup.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/framework/widgets/WebPicture.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/events/CMainEventPopup.h"
#include "ui/screens/purchases/VIPPopups.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Format;

namespace {

bool IsSubscribed(const ZStoreInfo& offer) {
    // The flag belongs to the player and not to an offer: while it is set, each offer that has a
    // subscription row counts as subscribed.
    return ZQuestManager::Instance()->HasSubActive &&
           CDataManager::Instance()->GetSubscriptionByStoreID(offer.StoreInfoID);
}

// It counts for this visit alone. -1 for none.
int TakeBoardTab() {
    const std::string previous = CUserCache::GetPreviousPopupInfo();
    // Clearing it right after the read keeps a later visit from being sent back to the notice
    // board again.
    CUserCache::SetPreviousPopupInfo("", -1);
    const std::vector<std::string_view> parts = engine::Split(previous, '_');
    // "MainEventPopup_2" gives 2. A name without a number, or one of another popup, gives -1.
    return parts.front() == "MainEventPopup" ? engine::ParseNumber<int>(parts.back()).value_or(-1) : -1;
}

void CelebrateLevel(int level) {
    const auto dialog = ShowPopup<CDialog1ButtonPopup>("Dialog1ButtonPopup");
    if (!dialog) return;
    dialog->SetContent(LoadKey("_vip_txtUpVIPCompleteTitle"),
                       Format("{0} {1}", LoadKey("_vip_txtUPVIPCompleteContent"), level),
                       LoadKey("_vip_txtUpVIPCompleteConfirm"));
    dialog->SetEffect(/*isFirework=*/true, /*isGradeUp=*/false);
}

}  // namespace

void CIAPPack::Show(const ZPackInfo& pack) {
    std::vector<std::shared_ptr<ZStoreInfo>> offers;
    for (const std::string_view id : engine::Split(pack.StoreInfoID, '|'))
        offers.push_back(CDataManager::Instance()->GetStoreInfoByStoreInfoID(id));
    // A single unknown ID makes the pack incomplete, and then none of its buttons is shown. The
    // test also guards the next one, which dereferences every offer.
    const bool isWhole = std::ranges::none_of(offers, [](const auto& offer) { return !offer; });
    const bool isBought =
        isWhole && std::ranges::any_of(offers, [](const auto& offer) { return IsSubscribed(*offer); });
    // Runs through Buy_0, Buy_1 and so on until a number is missing, so the buttons must be
    // numbered without a gap. With two offers and three buttons, Buy_2 is switched off. One
    // subscribed offer marks all the buttons as bought.
    for (size_t place = 0; auto* button = Owner()->FindDescendant(Format("Buy_{0}", place)); ++place) {
        button->SetActive(isWhole && place < offers.size());
        if (button->IsActive()) ShowOffer(*button, offers[place], isBought);
    }
    ShowWebPicture(Need<engine::Image>("StoreImage"), pack.StoreImageURL);
}

void CIAPPack::ShowOffer(engine::SceneObject& button, const std::shared_ptr<ZStoreInfo>& offer,
                         bool isBought) {
    SetText(button, "Text", LoadKey(isBought ? "_main_txtAlreadyBought" : "txtBUY"));
    engine::Need(&button, "Force").Show(offer->StoreInfoID == CUserCache::MemCache_IAPStoreInfoID);
    // The handler holds the offer by value, which keeps it alive for as long as the button can be
    // tapped.
    OnTap(engine::Need<CUxButton>(&button, ""), [this, offer] {
        OnClickBuy.Raise(offer);
    })->SetUsable(!isBought);
}

CIAPPanel::CIAPPanel() {
    // Listens from construction on, not from OnEnter, so a delivery is handled even while the
    // panel is closed.
    CIAPManager::Instance()->OnDelivered.Add(this, &CIAPPanel::OnProcessVIPPointUpgradeComplete);
}

void CIAPPanel::OnInit() {
    mPacks = Need<CUxScrollView>("PanelShop/Scroll");
    OnTap("//Shop", [] {
        if (Lobby::Admit("Unlock_Shop")) ShowPanel("ShopPanel");
    });
    OnTap("//VIPInfo", [] { ShowPopup("PopupVIPInfo"); });
}

void CIAPPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    // The tab is read only when the flag was down. After OnReturn has raised it, mBoardTab keeps
    // its value, since a second read would find the stored name already cleared.
    if (!std::exchange(mIsVisiting, true)) mBoardTab = TakeBoardTab();
    CHUDPanel::Arrange({Back, Menu, Diamond}, Own(&CIAPPanel::OnBack));
    // Both stay hidden until the mapping answer tells whether there is a pack to sell.
    Need("//TakesNoMoney").Hide();
    Need("//PlayMoney").Hide();
    ProcessVipInfo();
    // The catalogue's answer comes before the other one.
    if (auto* catalogue = ZServerManager::Find<ZIAPManager>()) catalogue->Refresh(true, true);
    Send(EOnlineAction::IAPMapping, {}, &CIAPPanel::OnProcessIAPMappingComplete);
}

void CIAPPanel::OnExit() {
    mIsVisiting = false;
    mPacks->RemoveAllItem();
    ClearGifts();
    // The offer to be pointed out is forgotten on leaving, so its mark lasts for one stay.
    CUserCache::MemCache_IAPStoreInfoID.clear();
}

void CIAPPanel::OnProcessIAPMappingComplete(const Answer& answer) {
    std::set<std::string> allowed;
    // An answer without this part leaves the set empty; then no pack passes, and the panel shows
    // TakesNoMoney.
    if (const engine::Json* list = answer.ProfilePart("TranslateIAP")) {
        for (const engine::Json& id : engine::Items(*list)) allowed.insert(engine::Text(id));
    }
    mPacks->RemoveAllItem();
    for (const auto& pack : CDataManager::Instance()->GetListPackInfoAvailable()) {
        constexpr std::string_view Types[] = {"One", "BigOne", "BigThree"};
        if (!allowed.contains(pack->PackInfoID) || std::ranges::count(Types, pack->PackType) == 0) continue;
        // The type is part of the row's name in the pool, "IAPPack_BigOne" for one, which is why
        // other types are skipped above.
        engine::SceneObject* row = CPoolerManager::Instance()->UseUx("IAPPack_" + pack->PackType);
        mPacks->AddItem(row);
        const auto view = engine::Need<CIAPPack>(row, "");
        view->Show(*pack);
        // A pooled row may still carry the listener of its last use. Without this, one tap could
        // start several payments.
        view->OnClickBuy.Clear();
        view->OnClickBuy.Add(this, &CIAPPanel::Buy);
    }
    mPacks->Reposition();
    mPacks->MoveToStartInstance();
    Need("//TakesNoMoney").Show(mPacks->Count() == 0);
    Need("//PlayMoney").Show(mPacks->Count() > 0);
}

void CIAPPanel::Buy(const std::shared_ptr<ZStoreInfo>& offer) {
    const auto product = CDataManager::Instance()->GetProductID(offer->ProductInfoID, "");
    CIAPManager::SetStoreInfo(offer);
    // Has to be noted before the payment starts, as the delivery compares the new level with it.
    mPreviousVIPLevel = Me().VIP()._VIP;
    ZServerManager::Instance()->Payment(product.value_or(""));
}

void CIAPPanel::OnProcessVIPPointUpgradeComplete() {
    const int level = Me().VIP()._VIP;
    // Going from 2 to 3 celebrates 3. The next line then stores 3, so another delivery at the same
    // level stays quiet.
    if (mPreviousVIPLevel > 0 && mPreviousVIPLevel < level) CelebrateLevel(level);
    mPreviousVIPLevel = level;
    // The exchange empties the profile's list, so a gift is shown once.
    for (const engine::SharedJson& gift : std::exchange(Me().ListVIPBonusReward(), {})) {
        if (const auto popup = ShowPopup<CRewardPopup>("RewardPopup")) popup->SetReward(*gift);
    }
    if (IsOpen()) ProcessVipInfo();
}

void CIAPPanel::ProcessVipInfo() {
    const auto& levels = CDataManager::Instance()->ListVIPInfo();
    const ZVIP& vip = Me().VIP();
    const auto most = static_cast<int>(levels.size());
    // Row 0 belongs to level 1. With 10 levels, a player at 3 reads index 2; one at 10 has no next
    // level and reads index 8, the points that led to the top. The slider is then simply full.
    const bool isHighest = vip._VIP >= most;
    const int needed =
        levels[static_cast<size_t>(std::clamp(vip._VIP - (isHighest ? 1 : 0), 1, most) - 1)]->RequiredExp;
    SetText("//CurrentVIP", Format("VIP {0}", vip._VIP));
    SetText("//NextVIP", Format("VIP {0}", isHighest ? vip._VIP : vip._VIP + 1));
    SetText("//Point", Format("{0}/{1}", vip.Exp, needed));
    Need<engine::Slider>("//Fill")->SetValue(isHighest ? 1 : Fraction(vip.Exp, needed));
    ProcessVipReward();
}

void CIAPPanel::ProcessVipReward() {
    // The marks of the last drawing go first, or each refresh would lay a new set over the old
    // one.
    ClearGifts();
    const ZVIP& vip = Me().VIP();
    const auto level = vip.Info();
    if (!level) return;
    const float width = Need<engine::Rectangle>("//Reward/Way")->Size().x;
    for (const auto& gift : CDataManager::Instance()->GetVIPBonusRewardList(vip._VIP)) {
        const engine::Bound<> mark = CPoolerManager::Instance()->UseUx("RewardIndicator");
        mGifts.emplace_back(mark.Get());
        mark->SetParent(Need("//Reward"));
        // The offset counts from the middle of the way. On a width of 400, a gift at 50 of 200
        // points lies at 400 * (0.25 - 0.5) = -100.
        engine::Need<engine::Rectangle>(mark, "")->SetAnchoredPosition(
            {width * (Fraction(gift->VIPPoint, level->RequiredExp) - 0.5f), 0});
        engine::Need(mark, "Received").Show(vip.Exp >= gift->VIPPoint);
        OnTap(engine::Need<CUxButton>(mark, ""), [gift] {
            const auto popup = ShowPopupOnTop<CVIPBonusRewardPopup>("VIPBonusRewardPopup");
            if (popup) popup->SetRewardInfo(gift);
        });
    }
}

void CIAPPanel::ClearGifts() {
    // The list is emptied before the marks go back, so none of them can be returned twice.
    for (const auto& mark : std::exchange(mGifts, {})) CPoolerManager::Instance()->ReturnUx(mark);
}

void CIAPPanel::OnBack() {
    CUxManager* screens = CUxManager::Instance();
    // Without a tab this is a plain step back. Otherwise the panel on top of the flow is shown and
    // the notice board opened again at the tab the player came from.
    if (mBoardTab < 0) return screens->GoBack();
    screens->ShowPanelOfScene(screens->GetPopFlow(),
                              {this, [tab = mBoardTab] { CMainEventPopup::Open(tab); }});
}
