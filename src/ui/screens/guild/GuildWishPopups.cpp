/*
 * Runs the exchange of wishes between guild members, from the list of packs to the reward. The
 * list popup is told its kind and target before it is entered, and fills its rows from the guild's
 * rules; a tapped row opens the wish or reply popup on top and hands it the pack. That popup shows
 * the rewards, checks what the player may do and sends the request. Both outcomes end in one
 * shared helper, which clears the popups and brings the guild's lobby up to date.
 */
#include "ui/screens/guild/GuildWishPopups.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "features/ZGuildManager.h"
#include "model/account/ZVIP.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/guild/CGuildLobbyPanel.h"
#include "ui/screens/guild/CGuildPanel.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/guild/GuildRows.h"

using CLanguageManager::LoadKey;
using engine::Format;

namespace {

std::string Times(int amount) { return Format("x {0}", amount); }

// The sprite is found in two steps: the general table maps a currency's name, such as "Gold", to
// an avatar key, and the asset manager loads that key.
engine::Sprite* PictureOf(std::string_view currency) {
    return CUxAssetManager::LoadAvatar(CDataManager::Instance()->GeneralInfo().Mapping.Map(currency));
}

// Back in the hall: what the player got, or the guild as it really is.
void Return(const ZGuildInfo::PackInfo& pack, bool isAccepted) {
    // At least two popups are stacked by now, the list and the one that sent the request, so they
    // are hidden together before the hall is touched.
    CUxManager::Instance()->HideAllPopup();
    const CGuildPanel* hall = GuildHall::Panel();
    if (!hall) return;
    // A refusal suggests that the guild known here is out of date, so the lobby is loaded again
    // and no reward is shown. An accepted request needs no more than a refresh.
    if (!isAccepted) return hall->LobbyPanel().Reload();
    hall->LobbyPanel().Refresh();
    // The reward is put together from the pack that was sent, not from the answer. A pack with
    // energy 10 and guild points 5 shows just those amounts.
    const auto reward = std::make_shared<ZReward>();
    reward->Energy = pack.MyRewardEnergy;
    reward->RaidTicket = pack.MyRewardRaidTicket;
    reward->GuildPoint = pack.MyRewardGuildPoint;
    if (const auto popup = ShowPopup<CRewardPopup>("RewardPopup")) popup->SetReward(reward);
}

}  // namespace

void CUxGuildPackWishReply::OnClickWish() const {
    // The target goes along with the pack, because the request for a wish names the member it is
    // for. A reply is sent with its level alone.
    if (const auto popup = ShowPopupOnTop<CGuildWishPopup>("GuildWishPopup"))
        popup->SetInfo(mWishInfo, mTargetID);
}

void CUxGuildPackWishReply::OnClickReply() const {
    if (const auto popup = ShowPopupOnTop<CGuildReplyPopup>("GuildReplyPopup")) popup->SetInfo(mReplyInfo);
}

void CGuildPackWishReplyPopup::SetInfo(std::string type, std::string targetID) {
    mType = std::move(type);
    mTargetID = std::move(targetID);
}

void CGuildPackWishReplyPopup::OnInit() {
    mBoard = Need<CUxScrollView>("//Scroll");
    CloseWith({"Dim", "//Exit"});
}

void CGuildPackWishReplyPopup::OnEnter() {
    using enum CHUDPanel::Part;
    // The bar may be absent, hence the test. Gold and diamonds are shown here because wishes are
    // paid for with them.
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->SetActiveTopBar({Back, Menu, Gold, Diamond, GuildPoint});
    _LoadPacks();
}

void CGuildPackWishReplyPopup::OnExit() {
    using enum CHUDPanel::Part;
    // Sets a fixed selection for the hall; what the bar showed before this popup was entered isn't
    // remembered.
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->SetActiveTopBar({Back, Menu, Energy, GuildPoint, GuildCoin});
}

void CGuildPackWishReplyPopup::_LoadPacks() {
    constexpr int FirstOfTheRich = 11;
    // Players of VIP 11 and above start at the end of the list, others at its beginning: VIP 10
    // sees the first pack, VIP 11 the last. The scroll is handed to Fill as its closing step,
    // since the rows must be there before the board can move to them.
    const auto placed = Own([this] {
        Me().VIP()._VIP >= FirstOfTheRich ? mBoard->MoveToEndInstance() : mBoard->MoveToStartInstance();
    });
    // The type is compared as plain text. One that is neither "wish" nor "reply" leaves the title
    // and the board as they were.
    if (mType == "wish") {
        SetText("//Title", LoadKey("_g_titleWish"));
        const auto show = [this](CUxGuildPackWishReply& row,
                                 const std::shared_ptr<ZGuildInfo::WishInfo>& wish) {
            row.SetData(wish, mTargetID);
            row.Refresh();
        };
        mBoard->Fill<CUxGuildPackWishReply>(this, GuildHall::Rules().ListWish, show, placed);
    } else if (mType == "reply") {
        SetText("//Title", LoadKey("_g_titleReply"));
        const auto show = [](CUxGuildPackWishReply& row,
                             const std::shared_ptr<ZGuildInfo::ReplyInfo>& reply) {
            row.SetData(reply);
            row.Refresh();
        };
        mBoard->Fill<CUxGuildPackWishReply>(this, GuildHall::Rules().ListReply, show, placed);
    }
}

void CGuildWishPopup::SetInfo(std::shared_ptr<ZGuildInfo::WishInfo> info, std::string targetID) {
    mInfo = std::move(info);
    mTargetID = std::move(targetID);
}

void CGuildWishPopup::OnEnter() {
    // Without a pack there is nothing to show, and the confirm button isn't bound on this entry.
    if (!mInfo) return;
    // The partner gets one currency on show, and diamonds win. With 20 diamonds and 1000 gold the
    // popup says "x 20" beside the diamond; with 0 diamonds it says "x 1000" beside the gold.
    const bool isDiamond = mInfo->PartnerRewardDiamond > 0;
    SetText("//MyReward/Value", Times(mInfo->MyRewardEnergy));
    SetText("//MyReward/Value2", Times(mInfo->MyRewardGuildPoint));
    SetText("//ReplyReward/Value", Times(mInfo->ReplyRewardEnergy));
    SetText("//PartnerReward/Value",
            Times(isDiamond ? mInfo->PartnerRewardDiamond : mInfo->PartnerRewardGold));
    Need<engine::Image>("//PartnerReward/Icon")->SetSprite(PictureOf(isDiamond ? "Diamond" : "Gold"));
    // Three conditions must hold together: the VIP rank for this level of wish, the gold and the
    // diamonds. Exact amounts suffice, so 500 gold pays a price of 500, and a price of 0 is met by
    // an empty purse.
    const bool isAffordable = Me().VIP()._VIP >= CDataManager::Instance()->GetVIPByGuildWish(mInfo->_Level) &&
                              Me().Gold() >= mInfo->PriceGold && Me().Diamond() >= mInfo->PriceDiamond;
    // Bound past the null check above, because OnClickWish reads the pack without testing it.
    OnTap("Panel/Confirm", &CGuildWishPopup::OnClickWish)->SetUsable(isAffordable);
}

void CGuildWishPopup::OnClickWish() {
    // The pack's level identifies the wish in the request. Both answers are tied to this popup, as
    // they read its pack when they arrive.
    GuildHall::Requests().SendWish(
        mTargetID, mInfo->_Level,
        AwaitAnswer([this] { Return(*mInfo, true); }, [this] { Return(*mInfo, false); }));
}

void CGuildReplyPopup::OnEnter() {
    if (!mReplyInfo) return;
    const std::pair<std::string_view, int> rewards[] = {{"Energy", mReplyInfo->MyRewardEnergy},
                                                        {"RaidTicket", mReplyInfo->MyRewardRaidTicket},
                                                        {"GuildPoint", mReplyInfo->MyRewardGuildPoint}};
    // Counts from 1, since the places in the scene are named "//Reward/1" to "//Reward/3". The
    // order of the array decides which reward stands where, and an amount of 0 still takes its
    // place as "x0".
    int slot = 0;
    for (const auto& [currency, amount] : rewards) {
        engine::SceneObject* place = Need(Format("//Reward/{0}", ++slot));
        SetText(*place, "Text", Format("x{0}", amount));
        engine::Need<engine::Image>(place, "Icon")->SetSprite(PictureOf(currency));
    }
    // A reply costs nothing, so the VIP rank for its level is the sole condition.
    const bool isAllowed =
        Me().VIP()._VIP >= CDataManager::Instance()->GetVIPByGuildReply(mReplyInfo->_Level);
    OnTap("Panel/Confirm", &CGuildReplyPopup::OnClickReply)->SetUsable(isAllowed);
}

void CGuildReplyPopup::OnClickReply() {
    GuildHall::Requests().ReplyWish(mReplyInfo->_Level, AwaitAnswer([this] { Return(*mReplyInfo, true); },
                                                                    [this] { Return(*mReplyInfo, false); }));
}
