/*
 * Draws the guild's current and next mission, and lets the player give items towards the current
 * one. The tab draws from the profile first and fetches the guild only when ZGuildManager asks for
 * it. The popup fixes the mission and what it still needs in OnEnter; taps and holds then raise
 * the count in a cell together with the common mCurQuantity. Confirming collects the counts from
 * the cells, and the answer makes the tab redraw or reload.
 */
#include "ui/screens/guild/CGuildMissionPanel.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "features/ZGuildManager.h"
#include "model/account/ZVIP.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/guild/CGuildPanel.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/guild/GuildRows.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Format;

CGuildMissionPanel::CGuildMissionPanel(CGuildPanel& hall, engine::SceneObject* root) : GuildTab(hall, root) {
    OnTap("Current//Add", &CGuildMissionPanel::OnClickDonate);
}

void CGuildMissionPanel::OnVisible() {
    Refresh();
    if (ZGuildManager::IsNeedUpdateGuild()) Reload();
}

void CGuildMissionPanel::Refresh() const {
    const auto current = Need<CUxGuildMission>("Current"), next = Need<CUxGuildMission>("Next");
    current->SetInfo(Me().Guild().CurrentMission());
    current->Refresh(true);
    next->SetInfo(Me().Guild().NextMission());
    next->Refresh(false);
}

void CGuildMissionPanel::Reload() {
    // The hall decides what a refusal means: the player leaves it, unless there was simply no
    // answer.
    const auto refused = [this](const Answer& answer) { mHall.OnRefused(answer); };
    GuildHall::Requests().GetGuild(AwaitAnswer([this] { Refresh(); }, refused));
}

void CGuildMissionPanel::OnClickDonate() {
    const auto popup = ShowPopup<CGuildDonatePopup>("GuildDonatePopup");
    if (popup) popup->SetTypeIcon(Need<engine::Image>("Current/Top/Icon")->GetSprite());
}

void CGuildDonatePopup::OnInit() {
    mBoard = Need<CUxScrollView>("//Items");
    CloseWith({"Dim", "//Exit"});
    OnTap("//Confirm", &CGuildDonatePopup::OnClickDonate);
}

void CGuildDonatePopup::SetTypeIcon(engine::Sprite* icon) const {
    Need<engine::Image>("//Type")->SetSprite(icon);
}

void CGuildDonatePopup::OnEnter() {
    mTaskInfo = Me().Guild().CurrentMission();
    // Without a mission the popup closes before anything is filled. _LoadQuantity and
    // OnClickDonate use mTaskInfo without a check and rely on this.
    if (!mTaskInfo) return Close();
    const auto vip = Me().VIP().Info();
    mNextVIPInfo = CDataManager::Instance()->GetVIPHasGuildCoinBonusGreater(vip ? vip->GuildCoinBonus : 0);
    mCurQuantity = 0;
    // What the guild still needs, fixed for this opening: with a Turn of 50 and a progress of 42,
    // the player can choose 8 at most.
    mTotalQuantity = mTaskInfo->Turn - Me().Guild().CurrentMissionProgress;
    std::vector<std::shared_ptr<ZItem>> items;
    for (const auto& item : Me().ListItem()) {
        const auto info = item->Info();
        if (info && item->Quantity > 0 && info->Tag == mTaskInfo->Target) items.push_back(item);
    }
    Need("//Nothing").Show(items.empty());
    Need<CUxButton>("//Confirm")->SetUsable(false);
    mBoard->Fill<CUxGuildItemDonate>(
        this, std::move(items),
        [this](CUxGuildItemDonate& cell, const std::shared_ptr<ZItem>& item) { ShowItem(cell, item); });
    _LoadQuantity();
}

void CGuildDonatePopup::ShowItem(CUxGuildItemDonate& cell, const std::shared_ptr<ZItem>& item) {
    // A press sets the delay to 20. The next 20 hold events count it down to 0, and from the 21st
    // on each one tries to take an item, so a short tap does not take several.
    constexpr int HoldsIgnored = 20;
    cell.SetData(item);
    CUxButton& button = *engine::Need<CUxButton>(cell.Owner(), "");
    OnTap(&button, [this, &cell] { _Select(cell); });
    button.onPress.Set(this, [this](const engine::PointerEvent*) { mHoldDelay = HoldsIgnored; });
    button.onHold.Set(this, [this, &cell](const engine::PointerEvent*) { OnHoldSelect(cell); });
}

void CGuildDonatePopup::OnHoldSelect(CUxGuildItemDonate& cell) {
    mHoldDelay > 0 ? void(--mHoldDelay) : _Select(cell);
}

void CGuildDonatePopup::_Select(CUxGuildItemDonate& cell) {
    // The limit is tested first, so a full selection does not reach cell.Select(). When a cell
    // returns false, mCurQuantity stays as it is and keeps in step with the cells.
    if (mCurQuantity >= mTotalQuantity || !cell.Select()) return;
    ++mCurQuantity;
    Need<CUxButton>("//Confirm")->SetUsable(true);
    _LoadQuantity();
}

void CGuildDonatePopup::_LoadQuantity() const {
    const auto vip = Me().VIP().Info();
    // The bonus is passed beside the coins and is not added in: 3 items at 10 coins give 30,
    // whatever the bonus.
    const int coins = mCurQuantity * mTaskInfo->GuildCoinForDonate, bonus = vip ? vip->GuildCoinBonus : 0;
    SetText("//Quantity", Format("{0}/{1}", mCurQuantity, mTotalQuantity));
    SetText("//GuildCoin", mNextVIPInfo ? LoadKey("_g_txtGuildCoinWithVIPBonusAndSuggest", coins, bonus,
                                                  mNextVIPInfo->_VIP, mNextVIPInfo->GuildCoinBonus)
                                        : LoadKey("_g_txtGuildCoinWithVIPBonus", coins, bonus));
}

void CGuildDonatePopup::OnClickDonate() {
    engine::JsonObject gifts;
    for (const CUxScrollView::Item& item : mBoard->GetListItems()) {
        const auto* cell = item ? item->Get<CUxGuildItemDonate>() : nullptr;
        if (cell && cell->SelectedQuantity() > 0) gifts[cell->Data()->_ID] = cell->SelectedQuantity();
    }
    if (gifts.empty()) return;
    // The mission may have moved on since OnEnter, so the tab fetches the guild anew instead of
    // redrawing what the profile holds.
    const auto refused = [this](const Answer& answer) {
        Close();
        if (const CGuildPanel* hall = GuildHall::Panel()) hall->MissionPanel().Reload();
        Dialogs::ShowRefusal(answer);
    };
    GuildHall::Requests().GuildDonateItem(mTaskInfo->ID, gifts,
                                          AwaitAnswer(&CGuildDonatePopup::OnDonated, refused));
}

void CGuildDonatePopup::OnDonated(const Answer& answer) {
    if (const CGuildPanel* hall = GuildHall::Panel()) hall->MissionPanel().Refresh();
    if (const engine::Json* reward = answer.ProfilePart("RewardInfo")) {
        if (const auto popup = ShowPopup<CRewardPopup>("RewardPopup")) popup->SetReward(*reward);
    }
    Close();
}
