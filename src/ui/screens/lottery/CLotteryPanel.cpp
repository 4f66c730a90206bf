/*
 * Runs a draw as a chain of phases, from the tap on a pack to the popup with the reward. DoRequest
 * moves on to Asking, the server's answer to Answered, and UpdateLottery, called on each update,
 * to Exploding and Presenting as the gem's effects allow. From Presenting the popup either closes,
 * which EndDraw turns back into Choosing, or orders again without going through Choosing.
 * OnBuyItemComplete, EndDraw and OnClickBack test mPhase first, so that a call at the wrong time
 * changes nothing.
 */
#include "ui/screens/lottery/CLotteryPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/layout/GridGroup.h"
#include "engine/scene/Animator.h"
#include "features/ZEventManager.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/shop/ZShopItemInfo.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/lottery/CLotteryPanel.Packs.h"
#include "ui/screens/lottery/CLotteryRewardPopup.h"
#include "ui/screens/lottery/LotteryEffects.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

constexpr std::string_view Disappear = "FXLottery_Panel_Disappear";
constexpr float SpacingOfTwo = 150, SpacingOfThree = -50;

// What the account's rules answer for a VIP pack.
constexpr int NotShown = 0, ForSale = 2;

void SettleLotteryPoints() {
    CHUDPanel* bar = CHUDPanel::Find();
    if (!bar) return;
    bar->SetActiveBonusEffectLotteryPoint(false);
    bar->UpdateLotteryPoint();
}

// The bar has noted what the draw added.
void ShowGainedPoints() {
    CHUDPanel* bar = CHUDPanel::Find();
    const int bonus = CUserCache::GetLotteryPointBonus();
    // Without a bar the bonus stays stored for a later call; once shown it is set to 0, so that it
    // is not counted up twice.
    if (!bar || bonus <= 0) return;
    bar->ChangeLotteryPoint(bonus);
    CUserCache::SetLotteryPointBonus(0);
}

}  // namespace

// Defined here, where the pack classes are complete: the list's unique_ptr needs that to delete
// them.
CLotteryPanel::CLotteryPanel() = default;
CLotteryPanel::~CLotteryPanel() = default;

void CLotteryPanel::OnInit() {
    FX_Lotter = Need<engine::Animator>("");
    FX_BG = Need<engine::Animator>("FXLottery_BG");
    FX_Gem = Need<LotteryGem>("FXLottery_Gem");
}

void CLotteryPanel::OnEnter() {
    // Set before Refresh, as the packs look at the phase when they decide whether the free button
    // invites.
    mPhase = Phase::Choosing;
    CUxManager::Instance()->PushFlow(this);
    Refresh();
    ArrangeBar();
    FX_Lotter->Play("FXLottery_Panel_Appear");
    mTimer.SetCountDown(1);
}

bool CLotteryPanel::OnVisible() {
    Lobby::TellTutorial(*this, "enter");
    return true;
}

void CLotteryPanel::OnUpdateUx(float seconds) {
    UpdateLottery();
    if (mPhase == Phase::Leaving && FX_Lotter->IsDone(Disappear)) SearchStop::OnBack();
    mTimer.Update(seconds);
    if (!mTimer.IsJustDone()) return;
    // Once a second, so that the waiting times count down and a ticket that falls due shows up.
    RefreshPack();
    mTimer.SetCountDown(1);
}

bool CLotteryPanel::OnInvisible() {
    Clear();
    SettleLotteryPoints();
    return SearchStop::OnInvisible();
}

void CLotteryPanel::Refresh() {
    Clear();
    CDataManager* tables = CDataManager::Instance();
    int index = 0;
    for (const auto& row : tables->GetShopItemByShopCatalog("lottery")) {
        // The index moves on even when the scene has no such card, so a row keeps its place: the
        // first goes to "TicketLottery (0)".
        if (const auto card = May(engine::Format("Grid/TicketLottery ({0})", index++)))
            AddPack(std::make_unique<LotteryPack>(*this, card, row));
    }
    const engine::Bound<> vipCard = May("Grid/TicketLotteryVIP");
    for (const auto& row : tables->GetShopItemByShopCatalog("lotteryvip")) {
        if (auto* events = ZServerManager::Find<ZEventManager>())
            events->UpdateEventAnnouncementForShopItem(row);
        const int access = tables->GeneralInfo().Account.IsCanBuyLotteryPackVIP(row->_ID);
        if (vipCard && access != NotShown)
            AddPack(std::make_unique<LotteryPackVIP>(*this, vipCard, row, access == ForSale));
    }
    Need<engine::GridGroup>("Grid")->SetSpacing({mListPacks.size() >= 3 ? SpacingOfThree : SpacingOfTwo, 0});
}

void CLotteryPanel::AddPack(std::unique_ptr<LotteryPackBase> pack) {
    pack->Show();
    mListPacks.push_back(std::move(pack));
}

void CLotteryPanel::Clear() {
    for (const auto& pack : std::exchange(mListPacks, {})) pack->Hide();
}

void CLotteryPanel::RefreshPack() {
    for (const auto& pack : mListPacks) pack->Show();
}

void CLotteryPanel::ArrangeBar() {
    using enum CHUDPanel::Part;
    CHUDPanel::Arrange({Back, Menu, Gold, Diamond, LotteryPoint}, Own(&CLotteryPanel::OnClickBack));
}

void CLotteryPanel::OnClickBack() {
    if (mPhase != Phase::Choosing) return;
    Lobby::HideTutorial();
    FX_Lotter->Play(Disappear);
    mPhase = Phase::Leaving;
}

void CLotteryPanel::DoRequest(Order order) {
    // A repeated draw comes from Presenting, with the draw animations already played, and goes
    // straight to the gem.
    if (mPhase == Phase::Choosing) {
        FX_Lotter->Play("FXLottery_Panel_Draw");
        FX_BG->Play("FXLottery_BG_0");
    }
    mPhase = Phase::Asking;
    mOrder = std::move(order);
    FX_Gem->Charge(mOrder.pack->GemOf(*mOrder.row));
    SettleLotteryPoints();
    CHUDPanel::Arrange({});
    RefreshPack();

    Me().ListNewGemID().clear();
    // Noted before the request goes out, since the popup needs the points as they were before the
    // draw.
    mOldLotteryPoint = Me().LotteryPoint();
    Lobby::SaveTutorialCheckPoint("useLotteryTicket");
    SendQuietly(
        EOnlineAction::Lottery, {{"shopID", mOrder.row->_ID}}, [this] { OnBuyItemComplete(true); },
        [this] { OnBuyItemComplete(false); });
}

void CLotteryPanel::Refuse(std::string_view messageKey) {
    // From Choosing, as when a price cannot be paid, the EndDraw that follows the dialog does
    // nothing.
    Dialogs::Refuse(LoadKey(messageKey), Own(&CLotteryPanel::EndDraw));
}

void CLotteryPanel::OnBuyItemComplete(bool success) {
    if (mPhase != Phase::Asking) return;
    isBuySuccess = success;
    mPhase = Phase::Answered;
}

void CLotteryPanel::UpdateLottery() {
    // The answer may come before the gem is charged or after; both must be there before it
    // explodes. A failed draw does not wait for the burst.
    if (mPhase == Phase::Answered && FX_Gem->IsCharged()) {
        FX_Gem->Explode(isBuySuccess);
        mPhase = Phase::Exploding;
    } else if (mPhase == Phase::Exploding && (!isBuySuccess || FX_Gem->HasBurst())) {
        // The phase must change first: EndDraw, which CalculateItemComplete may call at once,
        // works only in Presenting.
        mPhase = Phase::Presenting;
        CalculateItemComplete();
    }
}

void CLotteryPanel::CalculateItemComplete() {
    if (!isBuySuccess) return Refuse("_main_contentNotEnoughMoney");
    const auto popup = ShowPopup<CLotteryRewardPopup>("LotteryRewardPopup");
    if (!popup || !mOrder.pack) return EndDraw();
    // A free draw counts as one of its pack.
    const auto row = mOrder.isBuyOne ? mOrder.pack->Info() : mOrder.row;
    // Asked after the draw, so it tells of the next one; BuyAgain then uses the same answer that
    // the price on the popup shows.
    mIsNextFree = mOrder.isBuyOne && mOrder.pack->IsFree();
    CAnalyticTrackingMethod::SendDiamondOutBuyLotteryAnalyticReport(mOrder.isBuyOne, *row);
    popup->OldLotteryPoint = mOldLotteryPoint;
    popup->SetLotteryInfo(row);
    popup->SetIcon(CUxAssetManager::LoadItemIcon(row->Currency));
    popup->SetPrice(mIsNextFree ? LoadKey("_main_txtFREE") : engine::ToText(row->DisplayPrice));
    popup->SetBuyType(mOrder.isBuyOne);
    // If a new order has been made before the popup closes, the phase is Asking and EndDraw does
    // nothing.
    popup->OnClose.Add(this, &CLotteryPanel::EndDraw);
    popup->OnClickBuyContinues.Add(this, &CLotteryPanel::BuyAgain);
}

void CLotteryPanel::BuyAgain(bool isBuyOne) {
    if (!mOrder.pack) return EndDraw();
    if (!isBuyOne) return mOrder.pack->Buy(Draw::Ten);
    mOrder.pack->Buy(mIsNextFree ? Draw::Free : Draw::One);
}

void CLotteryPanel::EndDraw() {
    if (mPhase != Phase::Presenting) return;
    mPhase = Phase::Choosing;
    RefreshPack();
    ArrangeBar();
    ShowGainedPoints();
    FX_Lotter->Play("FXLottery_Panel_Appear");
    FX_BG->Play("FXLottery_BG 1");
    FX_Gem->Rest();
}
