#pragma once

#include "data/CUserCache.h"

// What this device remembers for the account that is logged in, on the server that it chose. Switches are set
// as whole numbers; 1 is on. Times are server milliseconds.
namespace CUserCache {

using IDs = std::vector<std::string>;

// Campaign teams. One that was never saved reads as one empty ID.
void SetCampaignTeamAttack(const IDs& ids);
IDs GetCampaignTeamAttack();
void SetCampaignTeamParty(const IDs& ids, int partyIndex);
IDs GetCampaignTeamParty(int partyIndex);
void SetCampaignTeamPartyIndex(int partyIndex);
int GetCampaignTeamPartyIndex();
void ClearCampaignTeamParties();
bool CheckPetInCurrentParty();

// The teams that last went into the other modes.
void SetCastleTeamAttack(int teamNo, const IDs& ids);
IDs GetCastleTeamAttack(int teamNo);
void SetAssaultV2TeamAttack(const IDs& ids);
IDs GetAssaultV2TeamAttack();
void SetCrusadeTeamAttack(int pack, const IDs& ids);
IDs GetCrusadeTeamAttack(int pack);
void SetRobberyTeamAttack(const IDs& ids);
IDs GetRobberyTeamAttack();
void SetPKTeamAttack(const IDs& ids);
IDs GetPKTeamAttack();
void SetBossTeamAttack(const IDs& ids);
IDs GetBossTeamAttack();
void SetGuildWarTeamAttack(const IDs& ids);
IDs GetGuildWarTeamAttack();

// In battle: automatic skills, and each mode's speed from 1 to 3.
void SetActiveAuto(int on);
bool GetActiveAuto();
void SetCampaignXSpeed(int speed);
int GetCampaignXSpeed();
void SetCrusadeXSpeed(int speed);
int GetCrusadeXSpeed();
void SetBossXSpeed(int speed);
int GetBossXSpeed();
void SetAssaultV2XSpeed(int speed);
int GetAssaultV2XSpeed();
void SetCastleXSpeed(int speed);
int GetCastleXSpeed();
void SetRobberyXSpeed(int speed);
int GetRobberyXSpeed();
void SetPKXSpeed(int speed);
int GetPKXSpeed();

// Histories and leagues: whether there is news, and when the player last looked.
void SetCastleHistoryNoti(int on);
bool GetCastleHistoryNoti();
void SetCastleHistoryTime(int64_t time);
int64_t GetCastleHistoryTime();
void SetAssaultV2HistoryNoti(int on);
bool GetAssaultV2HistoryNoti();
void SetAssaultV2HistoryTime(int64_t time);
int64_t GetAssaultV2HistoryTime();
void SetAssaultV2LadderNoti(int on);
bool GetAssaultV2LadderNoti();
void SetAssaultV2RewardNoti(int on);
bool GetAssaultV2RewardNoti();
void SetAssaultV2Rank(int leagueID, int rank, int64_t endTime);
// "leagueID", "rank" or "endTime"; "" when it is not known.
std::string GetAssaultV2Rank(std::string_view field);
void SetRobberyHistoryNoti(int on);
bool GetRobberyHistoryNoti();
void SetRobberyHistoryTime(int64_t time);
int64_t GetRobberyHistoryTime();
void SetPKHistoryTime(std::string_view time);
std::string GetPKHistoryTime();
bool CheckNewPKHistory(std::string_view time);

// Mail: the player looked at that time; a letter of that time came; one is newer than the last look.
void SetCommunityEmailCheckTime(int64_t time);
void SetCommunityEmailTime(int64_t time);
bool CheckHasNewCommunityEmail();
void SetTournamentEmailCheckTime(int64_t time);
void SetTournamentEmailTime(int64_t time);
bool CheckHasNewTournamentEmail();

// The newest twenty gems that the player has not looked at.
void AddNewGem(std::string_view gemID);
void RemoveNewGem(std::string_view gemID);
bool CheckNewGem(std::string_view gemID);
bool CheckHasNewGem();

// The events that the player has seen.
void SetPopupEventIDs(const IDs& ids);
bool CheckNewPopupEventID(std::string_view id);

// Screens.
void SetViewOwnedCharacterMode(int on);
bool IsViewOwnedCharacterMode();
// Whether almighty soul stones count towards stars and quality.
void SetAlmighty(int on);
bool GetAlmighty();
// 1 while the player is on the way to where an item is found.
void SetDoShowGetItemFlow(int on);
int GetDoShowGetItemFlow();
void SetIsFirstTimeEnterMine(int on);
int GetIsFirstTimeEnterMine();
// Where the purchase screen returns to: "<popup>_<tab>".
void SetPreviousPopupInfo(std::string_view popupName, int tabIndex);
std::string GetPreviousPopupInfo();
// Whether the main menu has shown that a mode opened, by its unlock ID.
void SetLockMainMenu(std::string_view key, int shown);
bool GetLockMainMenu(std::string_view key);

// The profile's own until one is stored.
void SetDailyBonus(int bonus);
int GetDailyBonus(int ofProfile);
// The account level that the analytics heard of last.
void SetCurUserLevel(int level);
int GetCurUserLevel();

// What was bought with diamonds, for the analytics: the login day on which each tally began (-1 for none),
// what it gave, what it cost, and how often.
void SetCoinExchangeFromDiamondDay(int day);
int GetCoinExchangeFromDiamondDay();
void SetCoinExchangeFromDiamondCoin(int coins);
int GetCoinExchangeFromDiamondCoin();
void SetDiamondExchangeToCoinDiamond(int diamonds);
int GetDiamondExchangeToCoinDiamond();
void SetCoinExchangeFromDiamondCummulativeTime(int times);
int GetCoinExchangeFromDiamondCummulativeTime();

void SetEnergyExchangeFromDiamondDay(int day);
int GetEnergyExchangeFromDiamondDay();
void SetEnergyExchangeFromDiamondEnergy(int energy);
int GetEnergyExchangeFromDiamondEnergy();
void SetDiamondExchangeToEnergyDiamond(int diamonds);
int GetDiamondExchangeToEnergyDiamond();
void SetEnergyExchangeFromDiamondCummulativeTime(int times);
int GetEnergyExchangeFromDiamondCummulativeTime();

void SetDiamondToBuyAssaultTicketDay(int day);
int GetDiamondToBuyAssaultTicketDay();
void SetDiamondToBuyAssaultTicketDiamond(int diamonds);
int GetDiamondToBuyAssaultTicketDiamond();
void SetDiamondToBuyAssaultTicketCummulativeTime(int times);
int GetDiamondToBuyAssaultTicketCummulativeTime();

void SetDiamondToBuyChallengeTicketDay(int day);
int GetDiamondToBuyChallengeTicketDay();
void SetDiamondToBuyChallengeTicketDiamond(int diamonds);
int GetDiamondToBuyChallengeTicketDiamond();
void SetDiamondToBuyChallengeTicketCummulativeTime(int times);
int GetDiamondToBuyChallengeTicketCummulativeTime();

void SetDiamondToBuyRobberyTicketDay(int day);
int GetDiamondToBuyRobberyTicketDay();
void SetDiamondToBuyRobberyTicketDiamond(int diamonds);
int GetDiamondToBuyRobberyTicketDiamond();
void SetDiamondToBuyRobberyTicketCummulativeTime(int times);
int GetDiamondToBuyRobberyTicketCummulativeTime();

}  // namespace CUserCache
