#pragma once

#include "data/SettingTypes.h"
#include "engine/Callback.h"

#include <string>
#include <string_view>
#include <vector>

// What this device remembers between runs, and what screens hand each other during one. Switches are whole
// numbers; 1 is on.
namespace CUserCache {

// Sound and options. The four sound settings are heard at once.
void SetVolumeMusic(float volume);
float GetVolumeMusic();
void SetVolumeSound(float volume);
float GetVolumeSound();
void SetMuteMusic(int mute);
int GetMuteMusic();
void SetMuteSound(int mute);
int GetMuteSound();
void SetPowerSaving(int on);
int GetPowerSaving();
void SetGetNotification(int on);
int GetGetNotification();
void SetVibrate(int on);
int GetVibrate();
// Whether the battle camera shakes.
void SetEffect(int on);
int GetEffect();
// -1 while no quality was chosen.
void SetGraphicQuality(int quality);
int GetGraphicQuality();
void SetShadow(int on);
bool IsShadow();
void SetDefaultLanguage(VORN::ELanguage language);
// Counts until the player has chosen one in the options.
void SuggestLanguage(VORN::ELanguage language);
void SetLanguageChosen();
VORN::ELanguage GetDefaultLanguage();

// From the screens into a battle, and back.
void SetGameMode(VORN::EGameMode mode);
VORN::EGameMode GetGameMode();
void SetGameAction(VORN::EGameAction action);
VORN::EGameAction GetGameAction();
// -1 for none.
void SetLoadingTheme(int theme);
int GetLoadingTheme();
// Whether a level-up still has to be shown.
void SetUserLevelUp(int levelUp);
bool GetUserLevelUp();

// Campaign and modes.
void SetCampaignCurrentNodeID(int id);
int GetCampaignCurrentNodeID();
void SetCampaignCurrentChapter(int chapter);
int GetCampaignCurrentChapter();
void SetCrusadePack(int pack);
int GetCrusadePack();
void SetCrusadePackLevel(int level);
int GetCrusadePackLevel();
void SetAssaultV2SelectedBase(int base);
int GetAssaultV2SelectedBase();
void SetAssaultV2SelectedTargetID(std::string_view id);
std::string GetAssaultV2SelectedTargetID();
void SetGuildWarSelectedTargetIndex(int index);
int GetGuildWarSelectedTargetIndex();
void SetRobberyMatchID(std::string_view id);
std::string GetRobberyMatchID();

// Heroes, items and notices.
void SetSelectedHero(std::string_view id);
std::string GetSelectedHero();
// The name of an ETrainingMode.
void SetTrainingMode(std::string_view mode);
std::string GetTrainingMode();
void SetArtisanGemUpgrade(std::string_view id);
std::string GetArtisanGemUpgrade();
void SetIDItemFind(std::string_view id);
std::string GetIDItemFind();
void SetLotteryPointBonus(int points);
int GetLotteryPointBonus();
void SetDoShowGiftBoxNotification(int show);
int GetDoShowGiftBoxNotification();
void SetNumOfGiftBoxes(int count);
int GetNumOfGiftBoxes();

// How long until a reminder is due; -1 for none.
void SetRemainTimeFreeLottery(int time);
int GetRemainTimeFreeLottery();
void SetRemainTimeFreeEnergy(int time);
int GetRemainTimeFreeEnergy();
void SetRemainTimeFullEnergy(int time);
int GetRemainTimeFullEnergy();
void SetRemainTimeFullMine(int time);
int GetRemainTimeFullMine();

// Texts under keys of the caller. Remembered passwords and guest accounts are kept encrypted.
void SetCustomData(std::string_view key, std::string_view value);
std::string GetCustomData(std::string_view key, std::string_view defaultValue = "");
// What begins the keys of the account that is logged in, on the server that it chose.
std::string GetSubID();
// Forgets everything, credentials too.
void Clear();

// Only for this run of the game.
enum class GetItemAction { NoAction, FindItem, QuickBuy };

inline int FirstOwnerOfCastleNodeID = 0;  // above 0: the castle screen comes next
inline std::string RobberyEnemyID;
inline ECharacterBoardType MemCache_RoleCharacterSelectionIndex = ECharacterBoardType::All;
inline int MemCache_CharacterSelectionIndex = 0;
inline int MemCache_HeroSelectionEquipIndex = 0;
inline std::string MemCache_HeroSelectionEquipItemID;
inline engine::Callback<> MemCache_RefreshEquipBoard;
inline EInventoryBoardType MemCache_InventoryBoardType = EInventoryBoardType::Equipable;
inline std::string MemCache_InventoryItemID;
inline std::vector<int> MemCache_GetItemTrackingIndexList;
inline GetItemAction MemCache_GetItemTrackingAction = GetItemAction::NoAction;
inline std::string MemCache_IAPStoreInfoID;
inline int64_t GlobalChatDelayTime = 0;  // server milliseconds

}  // namespace CUserCache
