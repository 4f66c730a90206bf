/*
 * Keeps settings that belong to the device rather than to an account, and passes values between
 * screens, all through the engine's preferences under fixed keys. Credentials are the exception:
 * SetCustomData and GetCustomData send them to engine::Secrets and move old plain copies there.
 * Sound setters also act on the running audio groups, while the getters only read. GetSubID
 * supplies the prefix under which the account settings are stored in the same preferences.
 */
#include "data/CUserCache.h"

#include "data/HubSlots.h"
#include "engine/device/Preferences.h"
#include "engine/world/AudioSource.h"

namespace CUserCache {

using namespace engine::Preferences;

namespace {

// What no file may hold in clear.
constexpr std::string_view Credentials[] = {"RememberPass", "GuestLoginAccount", "GuestLoginPass"};

// The comparison is exact, including case. A key that is to be kept secret must be in the list
// above, since both custom data functions and Clear go by it.
bool IsCredential(std::string_view key) {
    return std::ranges::find(Credentials, key) != std::end(Credentials);
}

// Earlier versions kept credentials among the settings.
void ProtectOldCredential(std::string_view key) {
    // After a successful move the old key is gone, so later calls end here. If the save failed,
    // the key is still there and the next read tries again.
    if (!Has(key)) return;
    engine::Secrets::Set(key, GetText(key));
    // It leaves its old place once it is on disk in the new one.
    if (engine::Secrets::Save()) Delete(key);
}

// Sets the groups of this run only; storing the value is left to the caller.
void SetVolume(std::initializer_list<const char*> groups, float volume) {
    for (const char* group : groups) engine::AudioGroupNamed(group).volume = volume;
}

void SetMute(std::initializer_list<const char*> groups, int mute) {
    // Only 1 mutes; any other number lets the groups sound.
    for (const char* group : groups) engine::AudioGroupNamed(group).mute = mute == 1;
}

}  // namespace

// Stores the volume for later runs and applies it at once. Reading it back does not touch the
// group, so a stored volume has to be passed through here again to be heard after a start.
void SetVolumeMusic(float volume) {
    SetFloat("VolumeMusic", volume);
    SetVolume({"Music"}, volume);
}
float GetVolumeMusic() { return GetFloat("VolumeMusic", 1); }
void SetVolumeSound(float volume) {
    SetFloat("VolumeSound", volume);
    // Effects and voices share one setting, so both groups have to be named here and in
    // SetMuteSound.
    SetVolume({"SFX", "Voice"}, volume);
}
float GetVolumeSound() { return GetFloat("VolumeSound", 1); }
void SetMuteMusic(int mute) {
    SetInt("MuteMusic", mute);
    SetMute({"Music"}, mute);
}
int GetMuteMusic() { return GetInt("MuteMusic", 0); }
void SetMuteSound(int mute) {
    SetInt("MuteSound", mute);
    SetMute({"SFX", "Voice"}, mute);
}
int GetMuteSound() { return GetInt("MuteSound", 0); }

void SetPowerSaving(int on) { SetInt("PowerSaving", on); }
int GetPowerSaving() { return GetInt("PowerSaving", 0); }
void SetGetNotification(int on) { SetInt("GetNotification", on); }
int GetGetNotification() { return GetInt("GetNotification", 1); }
void SetVibrate(int on) { SetInt("Vibrate", on); }
int GetVibrate() { return GetInt("Vibrate", 0); }
void SetEffect(int on) { SetInt("Effect", on); }
int GetEffect() { return GetInt("Effect", 1); }
void SetGraphicQuality(int quality) { SetInt("Graphic", quality); }
// Gives -1 while no quality is stored, so callers must handle it before using the number as a
// level.
int GetGraphicQuality() { return GetInt("Graphic", -1); }
void SetShadow(int on) { SetInt("Shadow", on); }
bool IsShadow() { return GetInt("Shadow", 1) == 1; }

// Does not mark the language as chosen, so a later suggestion can still replace it until
// SetLanguageChosen is called.
void SetDefaultLanguage(VORN::ELanguage language) { SetInt("DefaultLanguage", static_cast<int>(language)); }
void SuggestLanguage(VORN::ELanguage language) {
    // What is stored may only have been suggested before.
    if (GetInt("LanguageChosen", 0) == 0) SetDefaultLanguage(language);
}
void SetLanguageChosen() { SetInt("LanguageChosen", 1); }
VORN::ELanguage GetDefaultLanguage() {
    const int language = GetInt("DefaultLanguage", static_cast<int>(VORN::ELanguage::VI));
    // The number is checked before the cast, because a stored one may match no language. VI is
    // taken as the highest: a language added after it in the enum would be read as VI until this
    // bound is raised.
    const bool isKnown = language >= 0 && language <= static_cast<int>(VORN::ELanguage::VI);
    return isKnown ? static_cast<VORN::ELanguage>(language) : VORN::ELanguage::VI;
}

// Stored by name, so reordering the enum does no harm, but renaming a member makes its stored
// value unreadable and the getter falls back to Hook.
void SetGameMode(VORN::EGameMode mode) { SetText("GameMode", engine::EnumName(mode)); }
VORN::EGameMode GetGameMode() {
    return engine::ParseEnum<VORN::EGameMode>(GetText("GameMode"), engine::Case::Ignore)
        .value_or(VORN::EGameMode::Hook);
}
void SetGameAction(VORN::EGameAction action) { SetText("GameAction", engine::EnumName(action)); }
VORN::EGameAction GetGameAction() {
    // An absent or unknown name gives SetAttackTeam; upper and lower case do not matter.
    return engine::ParseEnum<VORN::EGameAction>(GetText("GameAction"), engine::Case::Ignore)
        .value_or(VORN::EGameAction::SetAttackTeam);
}
void SetLoadingTheme(int theme) { SetInt("LoadingTheme", theme); }
int GetLoadingTheme() { return GetInt("LoadingTheme", 0); }
void SetUserLevelUp(int levelUp) { SetInt("UserLevelUp", levelUp); }
// Any number but 0 counts here, unlike the shadow switch, which needs exactly 1.
bool GetUserLevelUp() { return GetInt("UserLevelUp", 0) != 0; }

void SetCampaignCurrentNodeID(int id) { SetInt("CampaignCurrentNodeID", id); }
int GetCampaignCurrentNodeID() { return GetInt("CampaignCurrentNodeID", 1); }
void SetCampaignCurrentChapter(int chapter) { SetInt("CampaignCurrentChapter", chapter); }
int GetCampaignCurrentChapter() { return GetInt("CampaignCurrentChapter", 1); }
void SetCrusadePack(int pack) { SetInt("CrusadePack", pack); }
int GetCrusadePack() { return GetInt("CrusadePack", 0); }
void SetCrusadePackLevel(int level) { SetInt("CrusadePackLevel", level); }
int GetCrusadePackLevel() { return GetInt("CrusadePackLevel", 0); }
void SetAssaultV2SelectedBase(int base) { SetInt("as_Base", base); }
int GetAssaultV2SelectedBase() { return GetInt("as_Base", 1); }
void SetAssaultV2SelectedTargetID(std::string_view id) { SetText("as_TargetID", id); }
std::string GetAssaultV2SelectedTargetID() { return GetText("as_TargetID"); }
void SetGuildWarSelectedTargetIndex(int index) { SetInt("gw_TargetIndex", index); }
int GetGuildWarSelectedTargetIndex() { return GetInt("gw_TargetIndex", 0); }
void SetRobberyMatchID(std::string_view id) { SetText("RobberyMatchID", id); }
std::string GetRobberyMatchID() { return GetText("RobberyMatchID"); }

void SetSelectedHero(std::string_view id) { SetText("SelectedHero", id); }
std::string GetSelectedHero() { return GetText("SelectedHero"); }
void SetTrainingMode(std::string_view mode) { SetText("TrainingMode", mode); }
// The fallback is the name of the enum member, as the mode is passed around as text.
std::string GetTrainingMode() { return GetText("TrainingMode", engine::EnumName(ETrainingMode::Low)); }
void SetArtisanGemUpgrade(std::string_view id) { SetText("ArtisanGemUpgrade", id); }
std::string GetArtisanGemUpgrade() { return GetText("ArtisanGemUpgrade"); }
void SetIDItemFind(std::string_view id) { SetText("ItemFind", id); }
std::string GetIDItemFind() { return GetText("ItemFind"); }
void SetLotteryPointBonus(int points) { SetInt("LotteryPointBonus", points); }
int GetLotteryPointBonus() { return GetInt("LotteryPointBonus", 0); }
void SetDoShowGiftBoxNotification(int show) { SetInt("DoShowGiftBoxNotification", show); }
int GetDoShowGiftBoxNotification() { return GetInt("DoShowGiftBoxNotification", 0); }
void SetNumOfGiftBoxes(int count) { SetInt("NumOfGiftBoxes", count); }
int GetNumOfGiftBoxes() { return GetInt("NumOfGiftBoxes", 0); }

void SetRemainTimeFreeLottery(int time) { SetInt("RemainTimeFreeLottery", time); }
// This and the three times below give -1 when nothing is stored, which keeps that apart from a
// remaining time of 0.
int GetRemainTimeFreeLottery() { return GetInt("RemainTimeFreeLottery", -1); }
void SetRemainTimeFreeEnergy(int time) { SetInt("RemainTimeFreeEnergy", time); }
int GetRemainTimeFreeEnergy() { return GetInt("RemainTimeFreeEnergy", -1); }
void SetRemainTimeFullEnergy(int time) { SetInt("RemainTimeFullEnergy", time); }
int GetRemainTimeFullEnergy() { return GetInt("RemainTimeFullEnergy", -1); }
void SetRemainTimeFullMine(int time) { SetInt("RemainTimeFullMine", time); }
int GetRemainTimeFullMine() { return GetInt("RemainTimeFullMine", -1); }

void SetCustomData(std::string_view key, std::string_view value) {
    // Other keys share the preferences with the fixed settings above, so a custom key such as
    // "Shadow" would overwrite that setting.
    if (!IsCredential(key)) return SetText(key, value);
    engine::Secrets::Set(key, value);
    // An old plain copy must go, or the next GetCustomData would move it over the value just set.
    Delete(key);
}

std::string GetCustomData(std::string_view key, std::string_view defaultValue) {
    if (!IsCredential(key)) return GetText(key, defaultValue);
    // Has to come before the read, so that a credential still in its old place is found in the
    // secrets.
    ProtectOldCredential(key);
    return engine::Secrets::Get(key, defaultValue);
}

// Built anew from the current account and server at each call, so account settings should be read
// or written only once both are known. The order of the parts must stay, or stored settings would
// no longer be found.
std::string GetSubID() {
    const HubSlots& hub = *HubSlots::Instance();
    return hub.accountID() + hub.gameName();
}

void Clear() {
    // This empties the settings of all accounts too, as they share these preferences. The secrets
    // are stored apart and need their own deletion. Volumes and mutes of the running audio groups
    // stay as they are.
    DeleteAll();
    for (const std::string_view key : Credentials) engine::Secrets::Delete(key);
}

}  // namespace CUserCache
