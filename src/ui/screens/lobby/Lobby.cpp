/*
 * Answers what the lobby's screens ask about the player and opens other screens by name. ShowPanel
 * and the two popup calls pass through CheckScreen, which looks the name up and shows a short
 * notice when it is not registered. Admit joins a test of that kind with the level that the unlock
 * table asks for. Me needs a profile to exist; the tutorial calls test for one first and so can be
 * made without it.
 */
#include "ui/screens/lobby/Lobby.h"

#include "data/CLanguageManager.h"
#include "model/account/AccountRows.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/UxRegistry.h"
#include "ui/framework/dialogs/CNotificationPopup.h"
#include "ui/framework/dialogs/Dialogs.h"

using CLanguageManager::LoadKey;

namespace Lobby {

namespace {

constexpr float ApologySeconds = 2.5f;

void TellNotBuilt() {
    const auto toast = CUxManager::Instance()->ShowPopup<CNotificationPopup>("NotificationPopup");
    if (!toast) return;
    toast->SetNotificationIcon("Icon_building");
    toast->SetNotificationContent(LoadKey("_main_txtComingSoon"));
    toast->SetNotificationTime(ApologySeconds);
}

bool CheckScreen(std::string_view name) {
    if (HasScreen(name)) return true;
    TellNotBuilt();
    return false;
}

}  // namespace

ZUserProfile& Me() { return *ZUserProfile::Instance(); }

bool IsInGuild() { return !Me().Guild()._ID.empty(); }

bool IsInTutorial() { return ZUserProfile::Instance() && Me().IsTutorial(); }

void HideTutorial() {
    if (IsInTutorial()) CTutorialManager::Instance()->HideTutorial();
}

void TellTutorial(CUxBase& screen, std::string_view note) {
    if (IsInTutorial()) CTutorialManager::Instance()->LoadTutorialMainMenu(screen, note);
}

std::optional<int> UnlockLevel(std::string_view unlockID) {
    const auto row = CDataManager::Instance()->GetUnlockProgression(unlockID);
    return row ? std::optional(row->Level) : std::nullopt;
}

// Reaching the level is enough: with a row at 10, level 9 is locked and level 10 is not.
bool IsLocked(std::string_view unlockID) { return Me().Level() < UnlockLevel(unlockID).value_or(0); }

bool IsBuilt(const ZUnlockProgression& feature) {
    // A feature that lists no scenes counts as built; of several, one that is registered is
    // enough.
    return feature.Scenes.empty() || std::ranges::any_of(feature.Scenes, HasScreen);
}

bool Admit(std::string_view unlockID) {
    const auto feature = CDataManager::Instance()->GetUnlockProgression(unlockID);
    // This test comes before the level, so that nobody is told a level for something that reaching
    // it would not open.
    if (feature && !IsBuilt(*feature)) {
        TellNotBuilt();
        return false;
    }
    if (!IsLocked(unlockID)) return true;
    // The row is there to read: a missing one counts as level 0 in IsLocked, so an account of
    // level 0 or more has returned above.
    Dialogs::Tell(LoadKey(feature->CurrentInfo));
    return false;
}

bool HasScreen(std::string_view name) { return UxRegistry::Get().Find(name) != nullptr; }

void ShowPanel(std::string_view name) {
    if (CheckScreen(name)) CUxManager::Instance()->ShowPanelOfScene(name);
}

std::shared_ptr<CUxBase> ShowPopup(std::string_view name) {
    return CheckScreen(name) ? CUxManager::Instance()->ShowPopup(name) : nullptr;
}

std::shared_ptr<CUxBase> ShowPopupOnTop(std::string_view name) {
    return CheckScreen(name) ? CUxManager::Instance()->ShowPopupOnTop(name) : nullptr;
}

void StopAllSound2DAnd3D() {
    CAudioManager* audio = CAudioManager::Instance();
    audio->StopAllSFX2D();
    audio->StopAllSFX3D();
    audio->StopAllVoice2D();
    audio->StopAllVoice3D();
}

}  // namespace Lobby
