/*
 * Gathers checks and actions shared by lobby screens: guild membership, tutorial steps, level
 * locks and silencing sound. The tutorial calls do nothing unless IsInTutorial holds. Locks
 * compare the account level with the unlock table, and Admit adds the refusal message.
 */
#include "ui/screens/common/Lobby.h"

#include "data/CLanguageManager.h"
#include "model/account/AccountRows.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"

using CLanguageManager::LoadKey;

namespace Lobby {

bool IsInGuild() { return !Me().Guild()._ID.empty(); }

// The profile is tested first, so this can be asked before there is one.
bool IsInTutorial() { return ZUserProfile::Instance() && Me().IsTutorial(); }

void HideTutorial() {
    if (IsInTutorial()) CTutorialManager::Instance()->HideTutorial();
}

void TellTutorial(CUxBase& screen, std::string_view note) {
    if (IsInTutorial()) CTutorialManager::Instance()->LoadTutorialMainMenu(screen, note);
}

void SaveTutorialCheckPoint(std::string_view note, bool isFlushRightNow, bool isHideTut) {
    if (IsInTutorial())
        CTutorialManager::Instance()->SaveTutorialCheckPoint(note, isFlushRightNow, isHideTut);
}

std::optional<int> UnlockLevel(std::string_view unlockID) {
    const auto row = CDataManager::Instance()->GetUnlockProgression(unlockID);
    return row ? std::optional(row->Level) : std::nullopt;
}

// A missing row counts as level 0, which no level of 0 or more is below. With a row at 8, level 7
// is locked and level 8 is open.
bool IsLocked(std::string_view unlockID) { return Me().Level() < UnlockLevel(unlockID).value_or(0); }

bool Admit(std::string_view unlockID) {
    if (!IsLocked(unlockID)) return true;
    // The row can be used unchecked here, as a feature without one does not count as locked.
    Dialogs::Refuse(LoadKey(CDataManager::Instance()->GetUnlockProgression(unlockID)->CurrentInfo));
    return false;
}

void StopAllSound2DAnd3D() {
    CAudioManager* audio = CAudioManager::Instance();
    audio->StopAllSFX2D();
    audio->StopAllSFX3D();
    audio->StopAllVoice2D();
    audio->StopAllVoice3D();
}

}  // namespace Lobby
