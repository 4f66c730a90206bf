#include "ui/screens/lobby/Lobby.h"

#include "data/CLanguageManager.h"
#include "model/account/AccountRows.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/UxRegistry.h"
#include "ui/framework/dialogs/Dialogs.h"

using CLanguageManager::LoadKey;

namespace Lobby {

namespace {

bool HasScreen(std::string_view name) {
    if (UxRegistry::Get().Find(name)) return true;
    Dialogs::Toast(LoadKey("_main_txtComingSoon"));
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

bool IsLocked(std::string_view unlockID) { return Me().Level() < UnlockLevel(unlockID).value_or(0); }

bool Admit(std::string_view unlockID) {
    if (!IsLocked(unlockID)) return true;
    Dialogs::Tell(LoadKey(CDataManager::Instance()->GetUnlockProgression(unlockID)->CurrentInfo));
    return false;
}

void ShowPanel(std::string_view name) {
    if (HasScreen(name)) CUxManager::Instance()->ShowPanelOfScene(name);
}

std::shared_ptr<CUxBase> ShowPopup(std::string_view name) {
    return HasScreen(name) ? CUxManager::Instance()->ShowPopup(name) : nullptr;
}

std::shared_ptr<CUxBase> ShowPopupOnTop(std::string_view name) {
    return HasScreen(name) ? CUxManager::Instance()->ShowPopupOnTop(name) : nullptr;
}

}  // namespace Lobby
