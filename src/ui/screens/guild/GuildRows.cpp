/*
 * Fills the rows of the guild screens: history, missions, wishes and replies, members, guilds to
 * join, donations and attendance rewards. Most rows are used in two steps: a setter stores the
 * model object, then a refresh writes it into the labels and pictures. Member data is looked up in
 * the player's guild when needed, so a refresh sees the present role and level. Several rows also
 * write the level or role from the member list back onto the shared player card, which other views
 * of that card may then read.
 */
#include "ui/screens/guild/GuildRows.h"

#include "core/Fraction.h"
#include "core/ZSystem.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Clock.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/AvatarRows.h"
#include "model/account/ZUserVCard.h"
#include "model/account/ZVIP.h"
#include "model/guild/GuildRoles.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZRewardInfo.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/cells/PlayerPicture.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/screens/arena/CUserProfilePopup.h"
#include "ui/screens/guild/GuildHall.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Format;
using engine::ToText;

namespace {

// Used for the VIP line as well as the price: the first colour when the demand is met, the second
// when it is not.
constexpr engine::Color Affordable = engine::Color::Hex(0xFFF5E6), TooDear = engine::Color::Hex(0xE10000);
constexpr engine::Color OwnRow = engine::Color::Hex(0x96AFFF), OtherRow = engine::Color::Hex(0xFFFFFF);

// What the history says, and whose cards it takes.
struct EventText {
    std::string_view kind;
    const char* key;
    // SetEvent refuses an event when a card marked here is not at hand. KICK needs both players,
    // GW_END neither.
    bool namesActor, namesTarget;
};
// A kind that is not listed is not told. ROLE has no key of its own because RoleKey picks one from
// the old and new role.
constexpr EventText EventTexts[] = {
    {"JOIN", "_g_txtHistoryJoin", true, false},
    {"LEAVE", "_g_txtHistoryLeave", true, false},
    {"KICK", "_g_txtHistoryKick", true, true},
    {"NAME", "_g_txtHistoryChangeName", true, false},
    {"NOTICE", "_g_txtHistoryChangeNotice", true, false},
    {"SETTING", "_g_txtHistoryChangeCondition", true, false},
    {"ROLE", "", false, true},
    {"WISH", "_g_txtHistoryWish", true, true},
    {"REPLY", "_g_txtHistoryReply", true, false},
    {"GW_START", "_g_txtGWStart", true, false},
    {"GW_END", "_g_txtGWEnd", false, false},
    {"GW_RETREAT", "_g_txtGWRetreat", true, false},
};

// "Up" tells of a lesser role.
const char* RoleKey(const ZHistory& history) {
    // Junior is lesser whatever came before; senior only after admin. So admin to senior is true,
    // junior to senior false.
    const bool isLesser =
        history.NewRole == "junior" || (history.NewRole == "senior" && history.OldRole == "admin");
    return isLesser ? "_g_txtHistoryChangeRoleUp" : "_g_txtHistoryChangeRoleDown";
}

}  // namespace

// Time and Event share the row and exclude each other. IsTimeRow reads the state set here, so both
// must be switched together.
void CUxGuildHistory::SetTime(int64_t time) {
    const engine::Date date = engine::ToDate(time);
    Need("Time").Show();
    Need("Event").Hide();
    SetText("Time/Text", Format("{0:D2}-{1:D2}-{2:D4}", date.day, date.month, date.year));
}

// Also brings the card's role up to date. The role is put in brackets behind the name, except for
// juniors and for players who are no longer in the guild, who get the bare name.
std::string CUxGuildHistory::_GetName(ZUserVCard& card) {
    const auto member = Me().Guild().GetMember(card._ID);
    const std::string name = engine::Plain(card.Name);
    if (!member) return name;
    card.ManualUpdateGuildRole(member->Role);
    return member->Role == "junior" ? name : Format("{0} ({1})", name, member->GetRoleName());
}

// On false the old text stays in the row, so the caller has to look at the result before using it.
bool CUxGuildHistory::SetEvent(const ZHistory& history) {
    Need("Time").Hide();
    Need("Event").Show();
    // Hidden for each event because only GW_END shows it again, and a row may have held one
    // before.
    Need("//Star").Hide();
    const auto* text = std::ranges::find(EventTexts, history.Message, &EventText::kind);
    if (text == std::end(EventTexts)) return false;
    const auto actor = GuildHall::CardOf(history.ID), target = GuildHall::CardOf(history.TargetID);
    if ((text->namesActor && !actor) || (text->namesTarget && !target)) return false;

    std::string line;
    // A card that is not needed may still be missing, as the actor of a ROLE event; its name is
    // then empty.
    const std::string who = actor ? _GetName(*actor) : "", whom = target ? _GetName(*target) : "";
    if (history.Message == "JOIN") {
        // Uses the bare name, so that a role gained since does not appear beside the joining.
        line = LoadKey(text->key, engine::Plain(actor->Name));
    } else if (history.Message == "ROLE") {
        line = LoadKey(RoleKey(history), whom, history.GetNewRoleName());
    } else if (history.Message == "WISH") {
        // For WISH and REPLY the level picks the pack. If the rules have none for it, the line is
        // told with an empty pack name.
        const auto wish = GuildHall::Rules().GetWishInfo(history.Level);
        line = LoadKey(text->key, who, whom, wish ? LoadKey(wish->Name) : "");
    } else if (history.Message == "REPLY") {
        const auto reply = GuildHall::Rules().GetReplyInfo(history.Level);
        line = LoadKey(text->key, who, reply ? LoadKey(reply->Name) : "");
    } else if (history.Message == "GW_END") {
        // With 5 stars of 9 the gap is filled with "5/9".
        line = LoadKey(text->key, Format("{0}/{1}", history.Star, history.TotalStar));
        Need("//Star").Show();
    } else {
        line = LoadKey(text->key, who, whom);
    }
    const engine::Date date = engine::ToDate(history.Time);
    SetText("Event/Text", Format("{0:D2}:{1:D2} {2}", date.hour, date.minute, line));
    return true;
}

void CUxGuildMission::Refresh(bool isCurMission) {
    Owner()->SetActive(mTaskInfo != nullptr);
    if (!mTaskInfo) return;
    // The guild keeps progress for the current mission only, so one that comes next starts at 0:
    // with a Turn of 10 it reads "0/10".
    const int progress = isCurMission ? Me().Guild().CurrentMissionProgress : 0;
    SetText("Top//Text", LoadKey(mTaskInfo->Title));
    SetText("Bot/Description", LoadKey(mTaskInfo->Description));
    SetText("Bot//Point", Format("{0}/{1}", progress, mTaskInfo->Turn));
    Need<engine::Slider>("Bot//Fill")->SetValue(Fraction(progress, mTaskInfo->Turn));

    std::vector<RewardEntry> rewards;
    if (mTaskInfo->GuildPoint > 0)
        rewards.push_back(RewardEntry::OfCurrency("GuildPoint", mTaskInfo->GuildPoint));
    // Reward is free JSON that maps currency names to amounts, so its shape is checked before it
    // is walked. An amount that is no whole number counts as 0.
    if (mTaskInfo->Reward && engine::IsObject(*mTaskInfo->Reward)) {
        for (const auto& [name, amount] : mTaskInfo->Reward->as_object())
            rewards.push_back(RewardEntry::OfCurrency(name, engine::As<int>(amount).value_or(0)));
    }
    // Beside a button there is no room for more cells than the template has.
    const auto cells = Need("Bot/Rewards");
    const size_t room = cells->Children().size();
    // With three rewards and two cells the first two are shown. Guild points were added first, so
    // they are the last to be cut. The minimum also keeps first() within the span.
    ShowRewards(cells, std::span(rewards).first(std::min(rewards.size(), room)));
}

// Each overload clears the other's info. At most one is set, and Refresh and the tap tell a wish
// from a reply by that.
void CUxGuildPackWishReply::SetData(std::shared_ptr<ZGuildInfo::WishInfo> info, std::string targetID) {
    mWishInfo = std::move(info);
    mReplyInfo = nullptr;
    mTargetID = std::move(targetID);
}

void CUxGuildPackWishReply::SetData(std::shared_ptr<ZGuildInfo::ReplyInfo> info) {
    mReplyInfo = std::move(info);
    mWishInfo = nullptr;
}

void CUxGuildPackWishReply::Refresh() {
    // Both kinds share PackInfo, so name, picture and price need no case of their own. Only the
    // VIP table and the popup differ.
    const ZGuildInfo::PackInfo* pack = mWishInfo.get();
    if (!pack) pack = mReplyInfo.get();
    if (!pack) return;
    CDataManager* tables = CDataManager::Instance();
    const int vip =
        mWishInfo ? tables->GetVIPByGuildWish(pack->_Level) : tables->GetVIPByGuildReply(pack->_Level);
    const auto write = [this](std::string_view path, std::string text, bool isMet) {
        const auto label = Need<engine::Label>(path);
        label->SetText(std::move(text));
        label->SetColor(isMet ? Affordable : TooDear);
    };
    SetText("Name", LoadKey(pack->Name));
    Need<engine::Image>("Avatar")->SetSprite(CUxAssetManager::LoadAvatar(pack->Avatar));
    write("VIP", LoadKey("_main_txtRequireVIP", vip), Me().VIP()._VIP >= vip);

    // Gold goes before diamonds. A pack with gold 0 and diamonds 50 costs 50 diamonds; with both
    // at 0 the price is 0 and "Free" is shown instead.
    const bool isGold = pack->PriceGold > 0;
    const int price = isGold ? pack->PriceGold : pack->PriceDiamond;
    Need("Free").Show(price <= 0);
    Need("Price").Show(price > 0);
    write("Price/Text", ToText(price), price <= (isGold ? Me().Gold() : Me().Diamond()));
    Need<engine::Image>("Price/Icon")
        ->SetSprite(CUxAssetManager::LoadAvatar(isGold ? "ava_Gold" : "ava_Diamond"));
    // The kind is chosen when the tap comes, from the info the row holds by then.
    OnTap("BG", [this] { mWishInfo ? OnClickWish() : OnClickReply(); });
}

// Needs a card. The member list's level is written to it before the portrait takes it; for the
// player's own row the profile's level then replaces that one.
void CUxGuildMember::SetData(std::shared_ptr<ZUserVCard> data) {
    mVCardData = std::move(data);
    const auto member = GuildMemberData();
    if (member) mVCardData->ManualUpdateLevel(member->Level);
    const bool isMine = mVCardData->_ID == Me().ID();
    const auto portrait = CUxButtonUser::FindOrTake(Need("Avatar"));
    portrait->Init();
    portrait->SetData(mVCardData, member && member->IsBot());
    portrait->SetEnable(!isMine);
    if (isMine) mVCardData->ManualUpdateLevel(Me().Level());
    SetMyUI(isMine);
}

void CUxGuildMember::SetMyUI(bool isMine) const {
    // The background is optional: a row without an image on its owner stays as it is.
    if (auto* background = Owner()->Get<engine::Image>()) background->color = isMine ? OwnRow : OtherRow;
}

// A null key leaves the old caption in the hidden button; the next real key overwrites it.
void CUxGuildMember::SetButtonName(std::string_view button, const char* key) const {
    Need(button).Show(key != nullptr);
    if (key) SetText(Format("{0}/Text", button), LoadKey(key));
}

// Looked up at each call instead of being stored, so somebody who has left the guild yields null
// and not an old record.
std::shared_ptr<ZGuild::MemberInfo> CUxGuildMember::GuildMemberData() const {
    return mVCardData ? Me().Guild().GetMember(mVCardData->_ID) : nullptr;
}

engine::Bound<CUxButton> CUxGuildMember::ButtonLeft() const { return Need<CUxButton>("ButtonLeft"); }
engine::Bound<CUxButton> CUxGuildMember::ButtonRight() const { return Need<CUxButton>("ButtonRight"); }
engine::Bound<CUxButton> CUxGuildMember::ButtonBody() const { return Need<CUxButton>(""); }

// Call SetData first, since the card is read unchecked. Somebody who has only applied has no
// member record and keeps the level and role of the card.
void CUxGuildMember::RefreshAll() {
    const auto portrait = CUxButtonUser::FindOrTake(Need("Avatar"));
    portrait->Refresh();
    const auto member = GuildMemberData();
    if (member) {
        // Comes after Refresh so that the bot's level from the member list is what stays on the
        // portrait.
        if (member->IsBot()) portrait->SetLevel(member->Level);
        // The higher level wins: a card at 12 is not set back by a member record at 10.
        mVCardData->ManualUpdateLevel(std::max(mVCardData->Level, member->Level));
        mVCardData->ManualUpdateGuildRole(member->Role);
    }
    SetText("Name", engine::Plain(mVCardData->Name));
    SetText("Role", member && member->Role != "junior" ? Format("({0})", member->GetRoleName()) : "");
    RefreshOnline();
}

bool CUxGuildMember::RefreshOnline() const {
    const auto card = mVCardData
                          ? ZServerManager::Find<ZVCardManager>()->GetExistedUserOnlineVCard(mVCardData->_ID)
                          : nullptr;
    // No card and a card without status are treated alike: both labels are emptied and the result
    // is false.
    const int64_t last = card ? card->LastActiveTime : ZUserOnlineVCard::NoStatus;
    // At most one label has text: "Online" for a player who is there now, "Offline" with the time
    // since for one last seen earlier.
    const bool isOnline = last == ZUserOnlineVCard::OnlineNow, isKnown = last != ZUserOnlineVCard::NoStatus;
    SetText("Online", isOnline ? LoadKey("_t_txtOnline") : "");
    SetText("Offline", isKnown && !isOnline ? ZTimeManager::GetStringTimeAgo(last) : "");
    return isOnline;
}

// Must run before Refresh, which uses both the card and the portrait kept here.
void CUxGuildMember_old::SetData(std::shared_ptr<ZUserVCard> data) {
    mVCardData = std::move(data);
    mAvatar = CUxButtonUser::FindOrTake(Need("Avatar"));
    mAvatar->Init();
    mAvatar->SetData(mVCardData);
    OnTap(mAvatar, &CUxGuildMember_old::OnClickProfile);
    mAvatar->SetEnable(mVCardData->_ID != Me().ID());
}

void CUxGuildMember_old::OnClickProfile() {
    if (!mVCardData) return;
    // The mode is set before the popup is asked for, and stays set even if no popup comes.
    CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_Attack);
    if (const auto popup = ShowPopup<CUserProfilePopup>("UserProfilePopup")) popup->SetData(mVCardData);
}

void CUxGuildMember_old::Refresh() const {
    const auto member = Me().Guild().GetMember(mVCardData->_ID);
    SetText("Name", engine::Plain(mVCardData->Name));
    SetText("Role", member && member->Role != "junior" ? member->GetRoleName() : "");
    mAvatar->Refresh();
}

void CUxGuildItem::Refresh() const {
    if (!mInfo) return;
    // Puts caption and value in two colours within one label by rich text tags.
    const auto line = [](std::string_view key, const std::string& value) {
        return Format("<color=#FFF5E6FF>{0}: </color><color=#FFE673FF>{1} </color>", LoadKey(key), value);
    };
    // Reaching the level is enough: with 10 required, a player at 9 is too young and one at 10 is
    // not.
    const bool isTooYoung = Me().Level() < mInfo->RequiredLevel;
    const std::string level = LoadKey("_main_txtRequiredAccLv", mInfo->RequiredLevel);
    ShowPlayerPicture(Need("Avatar"), mInfo->AvatarInfo().get(), mInfo->FrameInfo().get());
    SetText("Name", engine::Plain(mInfo->Name()));
    SetText("Member",
            line("_g_txtMember", Format("{0}/{1}", mInfo->CountMember(), GuildHall::Rules().Base.MaxMember)));
    SetText("GuildPoint", line("_g_txtGuildPoint", ToText(mInfo->GuildPoint)));
    // Only the label that is about to be shown gets the text; the two lines below switch between
    // them.
    SetText(isTooYoung ? "RequiredLevel_Fail" : "RequiredLevel", level);
    Need("RequiredLevel").Show(!isTooYoung);
    Need("RequiredLevel_Fail").Show(isTooYoung);
}

void CUxGuildItemDonate::SetData(std::shared_ptr<ZItem> data) {
    // Reset before the null check, so that a row without an item also reports nothing chosen.
    mSelectedQuantity = 0;
    mData = std::move(data);
    if (!mData) return;
    const auto info = mData->Info();
    Need<engine::Image>("Img")->SetSprite(info ? info->Avatar() : nullptr);
    SetText("//Amount", ToText(ExistedQuantity()));
    Need("Selected").Hide();
}

// The item's own quantity is not touched by choosing; what is left is worked out. From a stack of
// 5 with 2 chosen, 3 remain.
int CUxGuildItemDonate::ExistedQuantity() const { return mData ? mData->Quantity - mSelectedQuantity : 0; }

bool CUxGuildItemDonate::Select() {
    // Covers a row without an item too, as its quantity is 0. So the number chosen cannot pass the
    // size of the stack.
    if (ExistedQuantity() < 1) return false;
    ++mSelectedQuantity;
    SetText("//Amount", ToText(ExistedQuantity()));
    Need("Selected").Show();
    return true;
}

// Flattens the rewards of all VIP steps into one list of gifts, shows them in the grid, then goes
// over the cells again to add the VIP mark and the gray.
void CUxGuildAttendanceReward::SetData(const ZGuildInfo::AttendanceInfo::RewardInfo& rewardInfo,
                                       int checkpoint) {
    mRewardInfo = rewardInfo;
    mCheckpoint = checkpoint;
    // From 4 to 10 reads "4-10"; equal ends give a single number.
    const std::string range = mRewardInfo.From == mRewardInfo.To
                                  ? ToText(mRewardInfo.From)
                                  : Format("{0}-{1}", mRewardInfo.From, mRewardInfo.To);
    SetText("Quantity", range);

    // Keeps the VIP level beside each entry, as one reward may become several cells.
    struct Gift {
        RewardEntry entry;
        int vip;
    };
    std::vector<Gift> gifts;
    for (int index = 0; index < std::ssize(mRewardInfo.VIPRewards); ++index) {
        const int vip = mRewardInfo.GetVIPAtIndex(index);
        const auto reward = mRewardInfo.GetRewardInfoAtIndex(index);
        // An index without a VIP level or without a reward is left out, so gifts do not line up
        // with VIPRewards by index.
        if (vip == -1 || !reward) continue;
        const std::pair<std::string_view, int> amounts[] = {
            {"Gold", reward->Gold},           {"Diamond", reward->Diamond},
            {"Energy", reward->Energy},       {"GuildPoint", reward->GuildPoint},
            {"GuildCoin", reward->GuildCoin}, {"RaidTicket", reward->RaidTicket}};
        for (const auto& [name, amount] : amounts) {
            // A step with 100 gold and 5 energy gives two gifts of the same VIP level. Levels
            // below 2 carry no VIP mark.
            if (amount > 0)
                gifts.push_back(
                    {RewardEntry::OfCurrency(name, amount), vip < 2 ? CUxSampleItem::NoVIP : vip});
        }
    }
    std::vector<RewardEntry> entries;
    for (const Gift& gift : gifts) entries.push_back(gift.entry);
    engine::SceneObject* grid = Need("Rewards/Grid");
    ShowRewards(grid, entries);
    // Fetched after ShowRewards has filled the grid. Cell i is taken to show gift i, so the order
    // of entries must stay that of gifts; the loop ends with the shorter list.
    const std::vector<CUxSampleItem*> cells = grid->GetAllBelow<CUxSampleItem>();
    for (size_t i = 0; i < gifts.size() && i < cells.size(); ++i) {
        cells[i]->SetData(gifts[i].entry.picture, gifts[i].entry.amount, gifts[i].vip);
        // For a player at VIP 3 a gift for 4 is gray, one for 3 is not.
        cells[i]->SetGray(gifts[i].vip > Me().VIP()._VIP);
    }
}

// The three marks are switched independently; the caller decides which go together.
void CUxGuildAttendanceReward::SetStatus(bool isLocked, bool isShowReceive, bool isReceived) const {
    Need("Locked").Show(isLocked);
    Need("Receive").Show(isShowReceive);
    Need("Received").Show(isReceived);
}
