/*
 * Turns progress and participation into analytics events: growth of the account and of characters,
 * campaign and assault battles, purchases by lottery, and special events. Most functions fill in
 * an event and hand it to Report, which drops it without a player profile and adds the player's
 * level, VIP level and key. The play time goes straight to the report manager instead. Nothing is
 * remembered between calls, so a second call for the same moment sends a second event, and the
 * callers decide what counts as a first win or a new level.
 */
#include "platform/CAnalyticTrackingMethod.h"

#include "core/CGameUtility.Text.h"
#include "core/ZSystem.h"
#include "engine/Numbers.h"
#include "model/account/ZStats.h"
#include "model/account/ZVIP.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultV2.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/skills/SkillRows.h"
#include "platform/analytics/CAnalyticReportData.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "platform/analytics/Report.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

// How far the player and the heroes have come, and what they take part in. An event reads: category, action,
// label, value, subject.
namespace CAnalyticTrackingMethod {

namespace {

using engine::Format;
using engine::ToText;

// Gives, for a hero with ID 12 and the name Ann, "Hero_12_Ann". Without an info row the name is
// empty and the text ends in an underscore, so the category keeps its three parts.
std::string CategoryOf(bool isHero, std::string_view id, const ZCharacterInfo* info) {
    return Format("{0}_{1}_{2}", isHero ? "Hero" : "Pet", id, info ? info->Name() : "");
}

// The value reached goes into the label as text, and the event's value stays 1, so that one event
// stands for one step up. Reaching grade 5 gives label "5", value 1.
void ReportGrowth(const ZCharacter& character, std::string_view action, int reached,
                  std::string_view subject) {
    Report({CategoryOf(character.IsHero(), character._ID(), character.Info().get()), action, ToText(reached),
            1, subject});
}

// Report checks for a player too, but the login days and the name are read from the profile before
// that, so the check is needed here as well.
void ReportAccount(std::string_view action, const std::string& label, Extras extras) {
    constexpr int LoginDays = 8;
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    // This replaces the metrics in extras, while the dimensions that the caller has put there
    // stay.
    extras.metrics = {{LoginDays, ToText(player->Stats().Sum.LoginDay)}};
    Report({"Progression_Account", action, label, 1, CGameUtility::ConvertName(player->Name())},
           std::move(extras));
}

// "Campaign_Main_1_20003"
std::string LabelOf(const ZNodeInfo& node, std::string_view suffix = "") {
    // The suffix follows the type directly, without an underscore of its own: suffix "1" turns
    // "Campaign_Elite_2_21005" into "Campaign_Elite1_2_21005".
    return Format("{0}{1}_{2}_{3}", engine::EnumName(node.Type), suffix, node.Chapter, node._ID);
}

}  // namespace

// Uses the manager's Replace where Report uses Add, so the common dimensions must be set here. The
// player's key is the label and is not repeated as a dimension.
void SendAccountPlayTimeAnalyticReport(float seconds) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    std::map<int, std::string> dimensions{
        {Level, LevelText()}, {Subject, player->Name()}, {VIP, VIPText(player->VIP()._VIP)}};
    // The value is in whole milliseconds, with the fraction cut off: 1.2345 seconds become 1234.
    CAnalyticReportManager::Instance()->Replace({"Account", "PlayTime", PlayerKeyText(),
                                                 engine::Truncate<int64_t>(seconds * 1000),
                                                 std::move(dimensions), std::nullopt});
}

void _SendAccountLoginAnalyticReport() {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    const engine::Date today =
        engine::ToDate(ZCore::ZSystem::FromMillisecondsSinceUnixEpoch(ZTimeManager::GetServerTimeNow()));
    // Month and day are padded to two digits, so 5 March 2024 gives "20240305" and the texts sort
    // by date.
    const std::string day = Format("{0}{1:D2}{2:D2}", today.year, today.month, today.day);
    Report({"Account", "Daily login", PlayerKeyText(), 1, player->Name()}, {{{Day, day}}});
}

// The level reached is set as a dimension too, because Report would otherwise fill in what the
// profile holds at this moment. Level 7 appears as "007" in both places.
void SendProgressionAccountAnalyticReport(int level) {
    ReportAccount("LevelUp", LevelText(level), AtLevel(LevelText(level)));
}

void SendProgressionAccountV2AnalyticReport(int level) {
    ReportAccount("LevelUp_V2", LevelText(level), AtLevel(LevelText(level)));
}

// The empty extras leave the level and VIP dimensions to Report, which reads them from the
// profile. The label alone carries the level passed in, for example "03".
void SendProgressionAccountVIPAnalyticReport(int level) { ReportAccount("VIPUp", VIPText(level), {}); }

void _SendProgressionTutorialAnalyticReport(std::string_view step) {
    SendProgressionTutorialAnalyticReport(step, "");
}

// The subject is the player's tutorial state as text. The shorter variant above comes here with an
// empty character ID.
void SendProgressionTutorialAnalyticReport(std::string_view step, std::string_view characterID) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (player) Report({"Progression_Tutorial", step, characterID, 1, ToText(player->Tutorial())});
}

void _SendProgressionCharLvUpAnalyticReport(const ZCharacterInfo& info) {
    SendProgressionCharLvUpAnalyticReport(info);
}

// An info row describes a kind of character and is given without a level, so the label is a fixed
// "1". The overload for a ZCharacter reports the level reached.
void SendProgressionCharLvUpAnalyticReport(const ZCharacterInfo& info) {
    Report({CategoryOf(!info.IsPet(), info._ID(), &info), "LevelUp", "1", 1, info.TrackingID()});
}

void SendProgressionCharLvUpAnalyticReport(const ZCharacter& character) {
    ReportGrowth(character, "LevelUp", character.Level(), character.TrackingID());
}

// Grade, star and quality events have the character's own ID as subject, whereas the level event
// uses its tracking ID.
void SendProgressionCharGradeUpAnalyticReport(const ZCharacter& character) {
    ReportGrowth(character, "GradeUp", character.Grade(), character._ID());
}

void SendProgressionCharStarUpAnalyticReport(const ZCharacter& character) {
    ReportGrowth(character, "StarUp", character.Star(), character._ID());
}

void SendProgressionCharQualityUpAnalyticReport(const ZCharacter& character) {
    ReportGrowth(character, "QualityUp", character.Quality(), character._ID());
}

void SendProgressionCharSkillLvUpReport(int slot, const ZSkillLevelInfo& levelInfo,
                                        const ZCharacter& character) {
    constexpr std::string_view Slots[] = {"Skill Ultimate", "Skill 1", "Skill 2", "Skill 3"};
    // Slot 0 is the ultimate and slots 1 to 3 are the numbered skills. A slot outside this range
    // is still reported, with an empty action, instead of reading past the table.
    const std::string_view action = slot >= 0 && slot < std::ssize(Slots) ? Slots[slot] : "";
    ReportGrowth(character, action, levelInfo.Level, levelInfo.TrackingID);
}

void SendItemLotteryAnalyticReport(bool doBuyOne, const ZShopItemInfo& shopItem, std::string_view itemID,
                                   int quantity) {
    // Two choices make four actions, such as "BuyOne_Gold". A currency other than "Gold" counts as
    // Diamond.
    const std::string action =
        Format("{0}_{1}", doBuyOne ? "BuyOne" : "BuyTen", shopItem.Currency == "Gold" ? "Gold" : "Diamond");
    // The pieces are views into the offer's note, which outlives the call. A note of one or two
    // pieces gives its last one as subject, so "a|b" gives "b", and a longer one such as "a|b|c"
    // gives an empty subject.
    const std::vector<std::string_view> note = engine::Split(shopItem.TrackingNote, '|');
    Report({"ItemLottery", action, itemID, quantity, note.size() <= 2 ? note.back() : ""});
}

// Sends one event for each character of a side and skips null entries. Level and VIP level come
// from the caller, since they may differ from what the profile says now.
void ReportAnalyticCharacters(Characters characters, std::string_view action, std::string_view label,
                              int64_t value, std::string_view level, std::string_view vip) {
    for (const std::shared_ptr<ZCharacter>& character : characters) {
        if (!character) continue;
        const std::shared_ptr<const ZCharacterInfo> info = character->Info();
        // Without an info row the character's own ID stands in, and the subject below becomes
        // empty.
        const std::string category =
            CategoryOf(character->IsHero(), info ? info->_ID() : character->_ID(), info.get());
        // Report does not overwrite dimensions that are already there, so these two win over the
        // current values.
        Report({category, action, label, value, info ? info->TrackingID() : ""},
               {{{Level, std::string(level)}, {VIP, std::string(vip)}}});
    }
}

// The result becomes the front of the action: "win" gives "win_Campaign". Nothing is sent unless
// both a player and a campaign node exist.
void SendCharCampaignAnalyticReport(std::string_view result, std::string_view level, Characters characters) {
    const ZUserProfile* player = ZUserProfile::Instance();
    const ZNodeInfo* node = CampaignNode();
    if (!player || !node) return;
    ReportAnalyticCharacters(characters, std::string(result) + "_Campaign", LabelOf(*node), 1, level,
                             VIPText(player->VIP()._VIP));
}

void SendItemCampaignAnalyticReport(std::string_view level) {
    ZUserProfile* player = ZUserProfile::Instance();
    const ZNodeInfo* node = CampaignNode();
    if (!player || !node || player->ListRewardJson().empty() || !player->ListRewardJson().front()) return;
    // Looks at the first entry of the reward list alone. An empty list or a null first entry ends
    // the call before the entry is dereferenced.
    const auto items = engine::Get<std::string>(*player->ListRewardJson().front(), "ListItemID");
    // The pieces are views into items, so that string has to stay a named variable for the length
    // of the loop. An ID without an item row is passed over.
    for (const std::string_view item : engine::Split(items, '|')) {
        if (CDataManager::Instance()->GetItemInfo(item))
            Report({"ItemCampaign", LabelOf(*node), item, 1, item}, AtLevel(level));
    }
}

void SendCampaignWinFirstTimeAnalyticReport(std::string_view level) {
    const ZNodeInfo* node = CampaignNode();
    if (node)
        Report({"GameMode_Campaign", "WinFirstTime", LabelOf(*node), 1, node->TrackingID}, AtLevel(level));
}

void SendCampaignTryBeforeWinAnalyticReport(std::string_view level) {
    constexpr int FirstNode = 20001, NodesPerTier = 1000;
    const ZNodeInfo* node = CampaignNode();
    if (!node) return;
    // Integer division numbers the tiers of elite nodes: 20003 gives 2 / 1000 = 0, 21001 gives
    // 1000 / 1000 = 1, and 22000 gives 1999 / 1000 = 1. Other node types have tier 0, and tier 0
    // adds no suffix to the label.
    const int tier =
        node->Type == VORN::ENodeType::Campaign_Elite ? (node->_ID - FirstNode) / NodesPerTier : 0;
    const std::string label = LabelOf(*node, tier > 0 ? ToText(tier) : "");
    Report({"GameMode_Campaign", "TryBeforeWin", label, 1, node->TrackingID}, AtLevel(level));
}

// Reports the three sides of an assault battle. The league is that of the player's profile, while
// the VIP level is read from FakeProfileA, so both must exist.
void SendCharAssaultAnalyticReport(std::string_view result, std::string_view level, Characters attackers,
                                   Characters assistants, Characters opponents) {
    const ZUserProfile* player = ZUserProfile::Instance();
    const auto league = player ? player->AssaultV2().LeagueInfo() : nullptr;
    const auto attacker = CDataManager::Instance()->FakeProfileA;
    if (!league || !attacker) return;
    const auto report = [&](Characters side, std::string_view outcome) {
        ReportAnalyticCharacters(side, Format("{0}_Assault", outcome),
                                 Format("{0} {1}", league->Name(), league->_ID), 1, level,
                                 VIPText(attacker->VIP()._VIP));
    };
    report(attackers, result);
    report(assistants, result);
    // The result is told from the attackers' side, so opponents get the reverse: "win" becomes
    // "lose", and other results become "win".
    report(opponents, result == "win" ? "lose" : "win");
}

// Here name and ID of the league are joined by an underscore, in the battle events above by a
// space.
void SendProgressionAssaultLeagueUpAnalyticReport(std::string_view leagueName, std::string_view leagueID) {
    Report({"GameMode_Assault", "LeagueUp", Format("{0}_{1}", leagueName, leagueID), 1, leagueID});
}

void SendGameModeCastleAttackAnalyticReport(std::string_view nodeID) {
    Report({"GameMode_Castle", "Attack", nodeID, 1, nodeID});
}

void SendAdsWatchVideoAnalyticReport() {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (player) Report({"Ads", "WatchVideo", "", 1, player->CurReward().TrackingID});
}

void SendEventAchievementAnalyticReport(std::string_view eventID, std::string_view taskID) {
    Report({"Event_Achievement", eventID, taskID, 1, taskID});
}

void SendEventPromotionAnalyticReport(std::string_view eventID, std::string_view packID) {
    Report({"Event_Promotion", eventID, packID, 1, packID});
}

// The subject is the eventID, unlike in the two functions above, which repeat their label.
// CIAPManager passes a task's ID as eventID and the chest's index as levelID.
void SendEventBankChestAnalyticReport(std::string_view eventID, std::string_view levelID) {
    Report({"Event_BankChest", eventID, levelID, 1, eventID});
}

}  // namespace CAnalyticTrackingMethod
