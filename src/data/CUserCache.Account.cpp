/*
 * Stores values in the device preferences under keys that begin with GetSubID, so each account and
 * server has its own set and a change of either switches all of them at once. The public functions
 * pair a setter and a getter over a few helpers for numbers, switches, times and "|"-joined lists.
 * Nothing is cached here: a getter reads the preferences anew, and its fallback applies until a
 * value is stored. Lists have three ways of being read, which differ in how they treat an empty
 * first entry, so a getter's choice of helper matters.
 */
#include "data/CUserCache.Account.h"

#include "engine/device/Preferences.h"

namespace CUserCache {

namespace {

namespace Preferences = engine::Preferences;

// Parties are numbered from 0, so these are 0 to 4.
constexpr int CampaignParties = 5;
constexpr std::string_view NewGemsKey = "GemIDv3";
constexpr size_t MostNewGems = 20;
// Lies outside the day numbers, so that a tally begun on day 0 can be told from none.
constexpr int NoTally = -1;

// The suffix follows the account prefix with nothing between. With the prefix "42S1", "DailyBonus"
// is kept under "42S1DailyBonus". Changing a suffix orphans what players have stored under it.
std::string Key(std::string_view suffix) { return GetSubID().append(suffix); }
// Gives each team or pack its own entry: "CampaignParty_" and 2 make "CampaignParty_2".
std::string Numbered(std::string_view suffix, int number) {
    return std::string(suffix) + engine::ToText(number);
}

void SetNumber(std::string_view suffix, int value) { Preferences::SetInt(Key(suffix), value); }
int GetNumber(std::string_view suffix, int otherwise = 0) {
    return Preferences::GetInt(Key(suffix), otherwise);
}
// Only exactly 1 is on; 0, 2 or -1 are off. The fallback is a number too, so passing 1 makes a
// switch start on.
bool IsOn(std::string_view suffix, int otherwise = 0) { return GetNumber(suffix, otherwise) == 1; }

void SetText(std::string_view suffix, std::string_view text) { Preferences::SetText(Key(suffix), text); }
std::string GetText(std::string_view suffix) { return Preferences::GetText(Key(suffix)); }

// Times go as text because the number settings pass through int, which is too small for
// milliseconds.
void SetTime(std::string_view suffix, int64_t time) { SetText(suffix, engine::ToText(time)); }
// Text that is absent or no number reads as time 0, which is earlier than any real event.
int64_t GetTime(std::string_view suffix) { return engine::ParseNumber<int64_t>(GetText(suffix)).value_or(0); }

// IDs must not contain "|", or they come back as several. An empty list is stored as empty text
// and so reads like one that was never stored.
void SetList(std::string_view suffix, const IDs& ids) { SetText(suffix, engine::Join(ids, "|")); }

// Never empty: a list that was not stored has one empty entry.
IDs GetPieces(std::string_view suffix) {
    // The pieces are views into this text, so it has to live until they are copied into strings on
    // return.
    const std::string text = GetText(suffix);
    const std::vector<std::string_view> pieces = engine::Split(text, '|');
    return {pieces.begin(), pieces.end()};
}

// Without an empty first entry.
IDs GetList(std::string_view suffix) {
    // Taking front() is allowed because GetPieces gives at least one entry. Only the first is
    // checked: "|a|b" gives a and b, while "a||b" keeps its empty middle entry.
    IDs ids = GetPieces(suffix);
    if (ids.front().empty()) ids.erase(ids.begin());
    return ids;
}

// Nothing at all when the first entry is empty.
IDs GetListWithLeader(std::string_view suffix) {
    // For teams that do not count without their first member: "|a|b" gives an empty list, where
    // GetList would give a and b. Later gaps stay, so positions are kept.
    IDs ids = GetPieces(suffix);
    return ids.front().empty() ? IDs() : ids;
}

// Compares whole IDs, so "g1" is not found in a list that holds only "g10".
bool IsListed(std::string_view suffix, std::string_view id) {
    return std::ranges::count(GetList(suffix), id) > 0;
}

// A board of the mail box: when the player last looked at it, and whether a letter has come since.
struct MailBoard {
    std::string_view lastLook, hasNew;

    // Looking also clears the flag, so the two entries must be written together; the flag is not
    // worked out again from the times when it is read.
    void Look(int64_t time) const {
        SetTime(lastLook, time);
        SetNumber(hasNew, 0);
    }
    void Receive(int64_t time) const {
        // Only a letter strictly newer than the last look raises the flag. After a look at 1000, a
        // letter of 1000 changes nothing and one of 1001 sets it. An older letter does not lower a
        // flag that is already up. Before the first look the stored time is 0, so any positive
        // time counts as new.
        if (time > GetTime(lastLook)) SetNumber(hasNew, 1);
    }
};
constexpr MailBoard CommunityMail{"_CommunityEmailCheckTime", "_CommunityEmailChecked"};
constexpr MailBoard TournamentMail{"_TournamentEmailCheckTime", "_TournamentEmailChecked"};

}  // namespace

void SetCampaignTeamAttack(const IDs& ids) { SetList("_CampaignTeamAttack", ids); }
// Read with GetPieces, so empty places keep their position, the first one included. Callers must
// expect an empty ID in the result.
IDs GetCampaignTeamAttack() { return GetPieces("_CampaignTeamAttack"); }
void SetCampaignTeamParty(const IDs& ids, int partyIndex) {
    SetList(Numbered("CampaignParty_", partyIndex), ids);
}
IDs GetCampaignTeamParty(int partyIndex) { return GetPieces(Numbered("CampaignParty_", partyIndex)); }
void SetCampaignTeamPartyIndex(int partyIndex) { SetNumber("CampaignPartyIndex", partyIndex); }
int GetCampaignTeamPartyIndex() { return GetNumber("CampaignPartyIndex"); }

// Stores empty teams in all the parties, but leaves the chosen party index and the separate attack
// team as they are.
void ClearCampaignTeamParties() {
    for (int party = 0; party < CampaignParties; ++party) SetCampaignTeamParty({}, party);
}

// Looks at the party of the stored index, or party 0 when none is stored. An ID counts as a pet by
// its lower-case "p" at the front; the empty ID of an unsaved party does not match, so the answer
// is then false.
bool CheckPetInCurrentParty() {
    return std::ranges::any_of(GetCampaignTeamParty(GetCampaignTeamPartyIndex()),
                               [](const std::string& id) { return id.starts_with('p'); });
}

void SetCastleTeamAttack(int teamNo, const IDs& ids) { SetList(Numbered("_Castle_TeamAttack", teamNo), ids); }
IDs GetCastleTeamAttack(int teamNo) { return GetList(Numbered("_Castle_TeamAttack", teamNo)); }
void SetAssaultV2TeamAttack(const IDs& ids) { SetList("_as_TeamAttack", ids); }
IDs GetAssaultV2TeamAttack() { return GetList("_as_TeamAttack"); }
void SetCrusadeTeamAttack(int pack, const IDs& ids) { SetList(Numbered("_CrusadeTeamAttack_", pack), ids); }
// Without a first member the whole team is dropped here, as for robbery; the castle, assault, PK,
// boss and guild war teams lose only the empty entry.
IDs GetCrusadeTeamAttack(int pack) { return GetListWithLeader(Numbered("_CrusadeTeamAttack_", pack)); }
void SetRobberyTeamAttack(const IDs& ids) { SetList("_RobberyTeamAttack", ids); }
IDs GetRobberyTeamAttack() { return GetListWithLeader("_RobberyTeamAttack"); }
void SetPKTeamAttack(const IDs& ids) { SetList("_pk_TeamAttack", ids); }
IDs GetPKTeamAttack() { return GetList("_pk_TeamAttack"); }
void SetBossTeamAttack(const IDs& ids) { SetList("_BossTeamAttack", ids); }
IDs GetBossTeamAttack() { return GetList("_BossTeamAttack"); }
void SetGuildWarTeamAttack(const IDs& ids) { SetList("_gw_TeamAttack", ids); }
IDs GetGuildWarTeamAttack() { return GetList("_gw_TeamAttack"); }

void SetActiveAuto(int on) { SetNumber("AutoSkill", on); }
bool GetActiveAuto() { return IsOn("AutoSkill"); }
void SetCampaignXSpeed(int speed) { SetNumber("Campaign_XSpeed", speed); }
// Speed is 1 until one is stored, in the other modes as well. The range is not enforced here, so
// callers have to pass a valid speed.
int GetCampaignXSpeed() { return GetNumber("Campaign_XSpeed", 1); }
void SetCrusadeXSpeed(int speed) { SetNumber("Crusade_XSpeed", speed); }
int GetCrusadeXSpeed() { return GetNumber("Crusade_XSpeed", 1); }
void SetBossXSpeed(int speed) { SetNumber("Boss_XSpeed", speed); }
int GetBossXSpeed() { return GetNumber("Boss_XSpeed", 1); }
void SetAssaultV2XSpeed(int speed) { SetNumber("AssaultV2_XSpeed", speed); }
int GetAssaultV2XSpeed() { return GetNumber("AssaultV2_XSpeed", 1); }
void SetCastleXSpeed(int speed) { SetNumber("Castle_XSpeed", speed); }
int GetCastleXSpeed() { return GetNumber("Castle_XSpeed", 1); }
void SetRobberyXSpeed(int speed) { SetNumber("Robbery_XSpeed", speed); }
int GetRobberyXSpeed() { return GetNumber("Robbery_XSpeed", 1); }
void SetPKXSpeed(int speed) { SetNumber("PK_XSpeed", speed); }
int GetPKXSpeed() { return GetNumber("PK_XSpeed", 1); }

void SetCastleHistoryNoti(int on) { SetNumber("Castle_HistoryNoti", on); }
bool GetCastleHistoryNoti() { return IsOn("Castle_HistoryNoti"); }
void SetCastleHistoryTime(int64_t time) { SetTime("Castle_History", time); }
int64_t GetCastleHistoryTime() { return GetTime("Castle_History"); }
void SetAssaultV2HistoryNoti(int on) { SetNumber("_as_HistoryNoti", on); }
bool GetAssaultV2HistoryNoti() { return IsOn("_as_HistoryNoti"); }
void SetAssaultV2HistoryTime(int64_t time) { SetTime("_as_HistoryTime", time); }
int64_t GetAssaultV2HistoryTime() { return GetTime("_as_HistoryTime"); }
void SetAssaultV2LadderNoti(int on) { SetNumber("_as_LadderNoti", on); }
// This notice and the reward notice start on for a new account, while the history notices start
// off.
bool GetAssaultV2LadderNoti() { return IsOn("_as_LadderNoti", 1); }
void SetAssaultV2RewardNoti(int on) { SetNumber("_as_RewardNoti", on); }
bool GetAssaultV2RewardNoti() { return IsOn("_as_RewardNoti", 1); }
void SetRobberyHistoryNoti(int on) { SetNumber("_RobberyHistoryNoti", on); }
bool GetRobberyHistoryNoti() { return IsOn("_RobberyHistoryNoti"); }
void SetRobberyHistoryTime(int64_t time) { SetTime("_RobberyHistoryTime", time); }
int64_t GetRobberyHistoryTime() { return GetTime("_RobberyHistoryTime"); }
void SetPKHistoryTime(std::string_view time) { SetText("_PKHistory", time); }
std::string GetPKHistoryTime() { return GetText("_PKHistory"); }
// A comparison of text, not of order: any time that differs from the stored one is new, even an
// earlier one.
bool CheckNewPKHistory(std::string_view time) { return time != GetPKHistoryTime(); }

// The three values share one entry, so they change together. League 3, rank 12 and end 5000 become
// "3|12|5000"; the order must match Fields in the getter.
void SetAssaultV2Rank(int leagueID, int rank, int64_t endTime) {
    SetText("_as_Rank_", engine::Format("{0}|{1}|{2}", leagueID, rank, endTime));
}

std::string GetAssaultV2Rank(std::string_view field) {
    static constexpr std::string_view Fields[] = {"leagueID", "rank", "endTime"};
    const IDs values = GetPieces("_as_Rank_");
    // The position in Fields is the position in the stored text: "rank" is 1 and picks "12" from
    // "3|12|5000". An unknown name gives 3, one past the end, which the next line turns into an
    // empty text.
    const auto place = static_cast<size_t>(std::ranges::find(Fields, field) - Fields);
    // The count is checked first because an entry that was never stored has a single piece, and
    // indexing it for "rank" would run past its end.
    return values.size() == std::size(Fields) && place < values.size() ? values[place] : "";
}

void SetCommunityEmailCheckTime(int64_t time) { CommunityMail.Look(time); }
void SetCommunityEmailTime(int64_t time) { CommunityMail.Receive(time); }
bool CheckHasNewCommunityEmail() { return IsOn(CommunityMail.hasNew); }
void SetTournamentEmailCheckTime(int64_t time) { TournamentMail.Look(time); }
void SetTournamentEmailTime(int64_t time) { TournamentMail.Receive(time); }
bool CheckHasNewTournamentEmail() { return IsOn(TournamentMail.hasNew); }

void AddNewGem(std::string_view gemID) {
    // A gem already listed keeps its place, so adding it again does not make it newer.
    if (CheckNewGem(gemID)) return;
    IDs gems = GetList(NewGemsKey);
    // The list runs from oldest to newest, so the front one makes room: with 20 stored, the first
    // goes and the new one becomes the twentieth.
    if (gems.size() >= MostNewGems) gems.erase(gems.begin());
    gems.emplace_back(gemID);
    SetList(NewGemsKey, gems);
}

void RemoveNewGem(std::string_view gemID) {
    IDs gems = GetList(NewGemsKey);
    // Stores the list only if something was taken out, which spares a write when the gem was not
    // new.
    if (std::erase(gems, gemID) > 0) SetList(NewGemsKey, gems);
}

bool CheckNewGem(std::string_view gemID) { return IsListed(NewGemsKey, gemID); }
// Removing the last gem stores empty text, which reads as no list at all, so this turns false
// again.
bool CheckHasNewGem() { return !GetListWithLeader(NewGemsKey).empty(); }

void SetPopupEventIDs(const IDs& ids) { SetList("PopupEvent", ids); }
// An empty ID is never new. SetPopupEventIDs replaces the whole list, so an event left out of it
// counts as new again.
bool CheckNewPopupEventID(std::string_view id) { return !id.empty() && !IsListed("PopupEvent", id); }

void SetViewOwnedCharacterMode(int on) { SetNumber("_OwnedChar", on); }
bool IsViewOwnedCharacterMode() { return IsOn("_OwnedChar", 1); }
void SetAlmighty(int on) { SetNumber("UseAlmighty", on); }
bool GetAlmighty() { return IsOn("UseAlmighty", 1); }
void SetDoShowGetItemFlow(int on) { SetNumber("_DoShowGetItemFlow", on); }
int GetDoShowGetItemFlow() { return GetNumber("_DoShowGetItemFlow"); }
void SetIsFirstTimeEnterMine(int on) { SetNumber("FirstTimeEnterMine", on); }
int GetIsFirstTimeEnterMine() { return GetNumber("FirstTimeEnterMine"); }
void SetPreviousPopupInfo(std::string_view popupName, int tabIndex) {
    // Popup "Shop" with tab 2 is stored as "Shop_2".
    SetText("SavePopupName", engine::Format("{0}_{1}", popupName, tabIndex));
}
std::string GetPreviousPopupInfo() { return GetText("SavePopupName"); }
// The caller's key is used directly as the suffix, so it must not equal one used elsewhere here,
// such as "DailyBonus", or the two would overwrite each other.
void SetLockMainMenu(std::string_view key, int shown) { SetNumber(key, shown); }
bool GetLockMainMenu(std::string_view key) { return IsOn(key); }

void SetDailyBonus(int bonus) { SetNumber("DailyBonus", bonus); }
// A stored bonus wins even when it is 0; the profile's number is used only while nothing is
// stored.
int GetDailyBonus(int ofProfile) { return GetNumber("DailyBonus", ofProfile); }
void SetCurUserLevel(int level) { SetNumber("CurUserLevel", level); }
int GetCurUserLevel() { return GetNumber("CurUserLevel"); }

// The setters of this tally and of the four below store what they are given and add nothing up.
// Callers read the old total, add to it and store the sum, and must reset the amounts themselves
// when a new day begins.
void SetCoinExchangeFromDiamondDay(int day) { SetNumber("CoinExchangeFromDiamondDay", day); }
int GetCoinExchangeFromDiamondDay() { return GetNumber("CoinExchangeFromDiamondDay", NoTally); }
void SetCoinExchangeFromDiamondCoin(int coins) { SetNumber("CoinExchangeFromDiamondCoin", coins); }
int GetCoinExchangeFromDiamondCoin() { return GetNumber("CoinExchangeFromDiamondCoin"); }
void SetDiamondExchangeToCoinDiamond(int diamonds) { SetNumber("DiamondExchangeToCoinDiamond", diamonds); }
int GetDiamondExchangeToCoinDiamond() { return GetNumber("DiamondExchangeToCoinDiamond"); }
void SetCoinExchangeFromDiamondCummulativeTime(int times) {
    SetNumber("CoinExchangeFromDiamondCummulativeTime", times);
}
int GetCoinExchangeFromDiamondCummulativeTime() {
    return GetNumber("CoinExchangeFromDiamondCummulativeTime");
}

void SetEnergyExchangeFromDiamondDay(int day) { SetNumber("EnergyExchangeFromDiamondDay", day); }
int GetEnergyExchangeFromDiamondDay() { return GetNumber("EnergyExchangeFromDiamondDay", NoTally); }
void SetEnergyExchangeFromDiamondEnergy(int energy) { SetNumber("EnergyExchangeFromDiamondEnergy", energy); }
int GetEnergyExchangeFromDiamondEnergy() { return GetNumber("EnergyExchangeFromDiamondEnergy"); }
void SetDiamondExchangeToEnergyDiamond(int diamonds) {
    SetNumber("DiamondExchangeToEnergyDiamond", diamonds);
}
int GetDiamondExchangeToEnergyDiamond() { return GetNumber("DiamondExchangeToEnergyDiamond"); }
void SetEnergyExchangeFromDiamondCummulativeTime(int times) {
    SetNumber("EnergyExchangeFromDiamondCummulativeTime", times);
}
int GetEnergyExchangeFromDiamondCummulativeTime() {
    return GetNumber("EnergyExchangeFromDiamondCummulativeTime");
}

// The three ticket tallies keep day, cost and number of purchases, but not how many tickets were
// gained.
void SetDiamondToBuyAssaultTicketDay(int day) { SetNumber("DiamondToBuyAssaultTicketDay", day); }
int GetDiamondToBuyAssaultTicketDay() { return GetNumber("DiamondToBuyAssaultTicketDay", NoTally); }
void SetDiamondToBuyAssaultTicketDiamond(int diamonds) {
    SetNumber("DiamondToBuyAssaultTicketDiamond", diamonds);
}
int GetDiamondToBuyAssaultTicketDiamond() { return GetNumber("DiamondToBuyAssaultTicketDiamond"); }
void SetDiamondToBuyAssaultTicketCummulativeTime(int times) {
    SetNumber("DiamondToBuyAssaultTicketCummulativeTime", times);
}
int GetDiamondToBuyAssaultTicketCummulativeTime() {
    return GetNumber("DiamondToBuyAssaultTicketCummulativeTime");
}

void SetDiamondToBuyChallengeTicketDay(int day) { SetNumber("DiamondToBuyChallengeTicketDay", day); }
int GetDiamondToBuyChallengeTicketDay() { return GetNumber("DiamondToBuyChallengeTicketDay", NoTally); }
void SetDiamondToBuyChallengeTicketDiamond(int diamonds) {
    SetNumber("DiamondToBuyChallengeTicketDiamond", diamonds);
}
int GetDiamondToBuyChallengeTicketDiamond() { return GetNumber("DiamondToBuyChallengeTicketDiamond"); }
void SetDiamondToBuyChallengeTicketCummulativeTime(int times) {
    SetNumber("DiamondToBuyChallengeTicketCummulativeTime", times);
}
int GetDiamondToBuyChallengeTicketCummulativeTime() {
    return GetNumber("DiamondToBuyChallengeTicketCummulativeTime");
}

void SetDiamondToBuyRobberyTicketDay(int day) { SetNumber("DiamondToBuyRobberyTicketDay", day); }
int GetDiamondToBuyRobberyTicketDay() { return GetNumber("DiamondToBuyRobberyTicketDay", NoTally); }
void SetDiamondToBuyRobberyTicketDiamond(int diamonds) {
    SetNumber("DiamondToBuyRobberyTicketDiamond", diamonds);
}
int GetDiamondToBuyRobberyTicketDiamond() { return GetNumber("DiamondToBuyRobberyTicketDiamond"); }
void SetDiamondToBuyRobberyTicketCummulativeTime(int times) {
    SetNumber("DiamondToBuyRobberyTicketCummulativeTime", times);
}
int GetDiamondToBuyRobberyTicketCummulativeTime() {
    return GetNumber("DiamondToBuyRobberyTicketCummulativeTime");
}

}  // namespace CUserCache
